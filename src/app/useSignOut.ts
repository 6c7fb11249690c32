import { useRef, useState } from 'react';

import { startAt } from '#/components/navigation';
import { confirmSignOut } from '#/offline/sync/sync';
import { signOut } from '#/session/signIn/signOut';

/**
 * The handler of the sign-out button. Busy from the press on: the check for unsent counts may have to wait for a
 * download.
 */
export function useSignOut() {
  const [busy, setBusy] = useState(false);
  const isPending = useRef(false); // a second press comes before the loader is rendered

  async function leave() {
    if (isPending.current) return;
    isPending.current = true;
    setBusy(true);
    if (await confirmSignOut()) await signOut(() => startAt('Landing'));
    isPending.current = false;
    setBusy(false);
  }
  return { busy, leave };
}
