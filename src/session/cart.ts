import { toast } from '#/foundation/messages';
import { queue } from '#/foundation/queue';
import { fetchBudgetHeader } from '#/store/dashboardActions';
import { fetchCartSummary } from '#/store/orderGuideActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { getAccountIds } from './accounts';

let refreshes = { unitId: undefined as unknown, inTurn: queue(), waiting: null as Promise<void> | null };

/**
 * After a change of the cart: the summary that every header shows, then the budgets that it counts against. One runs at
 * a time, so that an older summary cannot land last; calls made meanwhile share the next one.
 */
export function refreshCart(): Promise<void> {
  const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
  // Another unit need not wait: late answers for the former one are dropped anyway.
  if (unitId !== refreshes.unitId) refreshes = { unitId, inTurn: queue(), waiting: null };
  const ofUnit = refreshes;
  ofUnit.waiting ??= ofUnit.inTurn(() => {
    ofUnit.waiting = null;
    return load();
  });
  return ofUnit.waiting;
}

async function load(): Promise<void> {
  const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
  if (unitId === undefined) return;
  const accountIds = getAccountIds().join(',');
  const summary = await store.dispatch(fetchCartSummary(accountIds, unitId));
  if (!summary.ok || summary.outdated) return;
  const budgets = await store.dispatch(fetchBudgetHeader(unitId, accountIds));
  if (!budgets.ok && !budgets.outdated) toast.error(translate('somethingWentWrong'));
}
