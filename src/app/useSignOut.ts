import { useState } from 'react';

import { startAt } from '#/components/navigation';
import { confirmSignOut } from '#/offline/sync/sync';
import { signOut } from '#/session/signOut';

/** What a press on the sign-out does. Busy from then on: the look for unsent counts may have to wait for a download. */
export function useSignOut() {
  const [busy, setBusy] = useState(false);

  async function leave() {
    setBusy(true);
    if (await confirmSignOut()) await signOut(() => startAt('Landing'));
    setBusy(false);
  }
  return { busy, leave };
}
