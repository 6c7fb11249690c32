import type { Id } from '#/api/endpoint';
import type { FiscalWeek } from '#/api/inventory';

import type { RequestState } from './slice';
import type { RootState } from './store';

// After a failure a record's `response` is the error body, even after its flags are reset. These helpers check it
// before returning it as a reply.

const isObject = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Error);

export const asList = <Element>({ response }: RequestState<Element[]>): Element[] =>
  Array.isArray(response) ? response : [];

/** A page of rows, or null. */
export const asPage = <Page extends { content: unknown[] }>({ response }: RequestState<Page>): Page | null =>
  isObject(response) && 'content' in response && Array.isArray(response.content) ? response : null;

/** A record, known by a field that every reply of its kind has; or null. */
export const asRecord = <Reply extends object>(
  { response }: RequestState<Reply>,
  field: keyof Reply & string,
): Reply | null => (isObject(response) && field in response ? (response as Reply) : null);

/** The chosen accounts; while nothing is chosen, those that the service marked and that are shown. */
export function accountIdsOf(state: RootState, withHidden: boolean): Id[] {
  const { accounts, newAccounts } = state.dashBoardReducer;
  const known = asList(accounts);
  const marked = known.filter(({ selected, displayAccount }) => selected && displayAccount);
  const ids = newAccounts?.length ? newAccounts : marked.map(({ accountId }) => accountId);
  const hidden = withHidden && known.find(({ displayAccount }) => !displayAccount);
  return hidden ? [...ids, hidden.accountId] : ids;
}

/** Does the enterprise keep eaches off its screens? */
export const hidesEaches = ({ signInReducer }: RootState): boolean =>
  asRecord(signInReducer.loginInfo, 'username')?.hideEachOnMasterInventory === true;

/** Does the enterprise count its inventory by fiscal weeks? */
export const countsByWeek = ({ signInReducer }: RootState): boolean =>
  asRecord(signInReducer.loginInfo, 'username')?.organizationRuleset?.useInventoryFiscalPeriod === true;

/** The fiscal week that inventory is counted for; null where the enterprise has none. */
export const fiscalWeekOf = (state: RootState): FiscalWeek | null =>
  countsByWeek(state) ? state.inventoryReducer.fiscalData : null;

export const fiscalIdOf = (state: RootState): Id | null => fiscalWeekOf(state)?.fiscalInventoryId ?? null;
