import { scopedQueue } from '#/api/scope';
import { ensureAccounts, getAccountIds } from '#/store/accounts';
import { fetchBudgetHeader } from '#/store/dashboardActions';
import { fetchCartSummary } from '#/store/orderGuideActions';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

const inTurn = scopedQueue();
let loads = 0;
let hasBudgets = true;

/**
 * After a change of the cart: the summary that every header shows, then the budgets that it counts against; false
 * without these. One runs at a time, so that an older summary cannot land last; calls made meanwhile share the next one.
 */
export async function refreshCart(): Promise<boolean> {
  const before = loads;
  const answer = await inTurn(async () => {
    if (loads === before) {
      loads += 1;
      hasBudgets = await load();
    }
    return hasBudgets;
  });
  return answer ?? true;
}

async function load(): Promise<boolean> {
  const unitId = unitIdOf();
  if (unitId === null) return true;
  await ensureAccounts(); // without any, the cart would read as empty
  const accountIds = getAccountIds().join(',');
  const summary = await store.dispatch(fetchCartSummary(accountIds, unitId));
  if (!summary.ok || summary.outdated) return true;
  const budgets = await store.dispatch(fetchBudgetHeader(unitId, accountIds));
  return budgets.ok;
}
