import { holdsDatabase } from '#/offline/oneTab';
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
      // A browser's second tab can't look for unsent counts. They stay, as after any sign-out.
      if (!holdsDatabase() || (await confirmSignOut())) await signOut(() => startAt('Landing'));
    });
  return { busy, leave };
}
