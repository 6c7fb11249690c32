import { toast } from '#/foundation/messages';
import { translate } from '#/texts';

import { store, useAppSelector } from './store';

/** Whether the service can be reached at this moment. While rendering, use `useIsOnline`. */
export const isOnline = () => store.getState().main.isConnected;

export const useIsOnline = () => useAppSelector(({ main }) => main.isConnected);

/** Runs the action while the service can be reached, else refuses with a toast. */
export const whenOnline =
  <Values extends unknown[], Result>(
    action: (...values: Values) => Result,
    refusal: 'offlineMessage' | 'noInternet' = 'offlineMessage',
  ) =>
  (...values: Values): Result | undefined => {
    if (isOnline()) return action(...values);
    toast.error(translate(refusal));
    return undefined;
  };
