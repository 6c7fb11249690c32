import { scopedQueue } from '#/api/scope';
import { toastFailure } from '#/api/toastFailure';
import { isTablet } from '#/foundation/device';
import { getUdiAccount, keepChoice } from '#/store/accounts';
import { refetchTabDataAfterChange, resetSetAccount, setAccountsSelection } from '#/store/dashboardActions';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

import { refreshDashboard } from './dashboard';
import { registerPendingWrites } from './pendingWrites';

/** An account as the selector shows it. */
type Choice = { accountId: number; selected: boolean };

/** From a partial choice to all; from all, or from none, to the first alone. */
export function toggleAll<Shown extends Choice>(list: readonly Shown[]): Shown[] {
  const chosen = list.filter((account) => account.selected).length;
  const isPartial = chosen > 0 && chosen < list.length;
  return list.map((account, index) => ({ ...account, selected: isPartial || index === 0 }));
}

/** The last chosen account stays chosen. */
export function toggleOne<Shown extends Choice>(list: readonly Shown[], accountId: number): Shown[] {
  const isLast = list.filter((account) => account.selected).length === 1;
  return list.map((account) =>
    account.accountId === accountId ? { ...account, selected: !account.selected || isLast } : account,
  );
}

const inTurn = scopedQueue();
let newest: readonly number[] = [];

registerPendingWrites({ flush: () => inTurn(async () => {}) });

/**
 * Applies the selection on the device at once and sends it to the service. Quick changes are sent one after another,
 * and of the pending ones only the newest, so that the service ends with the last selection.
 */
export async function saveChoice(ids: number[]): Promise<void> {
  keepChoice(ids);
  newest = ids;
  await inTurn(async () => (newest === ids ? send(ids) : undefined));
}

async function send(ids: number[]): Promise<void> {
  const unitId = unitIdOf();
  if (unitId === null) return;
  const hidden = getUdiAccount();
  const answer = await store.dispatch(
    setAccountsSelection(hidden === undefined ? ids : [...ids, hidden], unitId),
  );
  if (newest !== ids || answer.outdated) return;
  store.dispatch(resetSetAccount());
  if (!answer.ok) toastFailure();
  if (isTablet) store.dispatch(refetchTabDataAfterChange(true));
  void refreshDashboard();
}
