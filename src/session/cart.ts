import { toast } from '#/foundation/messages';
import { fetchBudgetHeader } from '#/store/dashboardActions';
import { fetchCartSummary } from '#/store/orderGuideActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { getAccountIds } from './accounts';

/** After a change of the cart: the summary that every header shows, then the budgets that it draws on. */
export async function refreshCart(): Promise<void> {
  const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
  if (unitId === undefined) return;
  const accountIds = getAccountIds().join(',');
  const summary = await store.dispatch(fetchCartSummary(accountIds, unitId));
  if (!summary.ok) return;
  const budgets = await store.dispatch(fetchBudgetHeader(unitId, accountIds));
  if (!budgets.ok) toast.error(translate('somethingWentWrong'));
}
