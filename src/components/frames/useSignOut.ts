import { confirmSignOut } from '#/offline/sync/sync';
import { signOut } from '#/session/signIn/signOut';

import { startAt } from '../navigation';
import { useBusy } from '../useBusy';

/**
 * The handler of the sign-out button. Busy from the press on: the check for unsent counts may have to wait for a
 * download.
 */
export function useSignOut() {
  const { busy, run } = useBusy();
  const leave = () =>
    run(async () => {
      if (await confirmSignOut()) await signOut(() => startAt('Landing'));
    });
  return { busy, leave };
}
