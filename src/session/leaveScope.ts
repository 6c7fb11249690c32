import { startNewScope } from '#/api/scope';

import { dropPendingWrites } from './pendingWrites';

/** The user or the unit goes: answers that are still out count no more, and edits that still wait are not sent. */
export function leaveScope(): void {
  startNewScope();
  dropPendingWrites();
}
