import { useState } from 'react';

import { startAt } from '#/components/navigation';
import { skipWhileBusy } from '#/foundation/queue';
import { confirmSignOut } from '#/offline/sync/sync';
import { signOut } from '#/session/signIn/signOut';

/**
 * The handler of the sign-out button. Busy from the press on: the check for unsent counts may have to wait for a
 * download.
 */
export function useSignOut() {
  const [busy, setBusy] = useState(false);
  const [once] = useState(skipWhileBusy);

  const leave = () =>
    once(async () => {
      setBusy(true);
      if (await confirmSignOut()) await signOut(() => startAt('Landing'));
      setBusy(false);
    });
  return { busy, leave };
}
