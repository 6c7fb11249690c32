import { toast } from '#/foundation/messages';
import { translate } from '#/texts';

import { store, useAppSelector } from './store';

/** Whether the service can be reached at this moment. While rendering, use `useIsOnline`. */
export const isOnline = () => store.getState().main.isConnected;

export const useIsOnline = () => useAppSelector(({ main }) => main.isConnected);

/**
 * Calls back whenever the connection returns, until the returned function is called. For screens there is
 * `useOnReconnect`.
 */
export function onReconnect(
  tell: () => void,
  { getState, subscribe }: Pick<typeof store, 'getState' | 'subscribe'> = store,
): () => void {
  let wasConnected = getState().main.isConnected;
  return subscribe(() => {
    const { isConnected } = getState().main;
    const isBack = isConnected && !wasConnected;
    wasConnected = isConnected; // set first: whoever hears of it may dispatch, and so call this again
    if (isBack) tell();
  });
}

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
