import { startNewScope } from '#/api/scope';

import { dropPendingWrites } from '../pendingWrites';

/** On a sign-out or a change of unit: pending responses are ignored, and pending edits are not sent. */
export function leaveScope(): void {
  startNewScope();
  dropPendingWrites();
}
