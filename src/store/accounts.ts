import type { Account } from '#/api/accounts';
import type { Outcome } from '#/api/pipeline';
import { captureScope } from '#/api/scope';
import { getJson, storeItem } from '#/foundation/storage';

import { fetchAccounts, fetchDataOnUnitChange, saveAccounts, saveNewAccounts } from './dashboardActions';
import { isOnline } from './online';
import { accountIdsOf, asList } from './read';
import { servesSeveral, unitIdOf } from './signedIn';
import type { RequestState } from './slice';
import { store, Thunk } from './store';

const accounts = () => asList(store.getState().dashBoardReducer.accounts);

/** The account ids that requests carry, on demand with the one account that is never shown. */
export const getAccountIdsWithUdi = (withHidden = false) => accountIdsOf(store.getState(), withHidden);
export const getAccountIds = () => getAccountIdsWithUdi();

export const getUdiAccount = (): number | undefined =>
  accounts().find((account) => !account.displayAccount)?.accountId;

/** True while an account is not chosen: a list of products lacks those that only it sells. */
export const isChoicePartial = (): boolean =>
  accounts().some(({ accountId, displayAccount }) => displayAccount && !getAccountIds().includes(accountId));

/** True when no account may order outside its order guides, and while the accounts are unknown. */
export const isCatalogRestricted = (record: RequestState<Account[]>): boolean =>
  asList(record).every((account) => account.ogrestrictedFlag === true);

export const isCloseToCutoff = (account: Account): boolean =>
  account.accountCutOffTimes?.[0]?.isCloseToCutoff === true;

/**
 * Asks for the accounts of the current unit and settles which of them are chosen. After a change of unit the service's
 * own choice counts, else the one that the device keeps. Without an answer the accounts kept on the device serve.
 */
export async function loadAccounts(): Promise<void> {
  const { dispatch, getState } = store;
  const isCurrent = captureScope();
  const isOfSeveral = servesSeveral(getState().dashBoardReducer.userDetails?.unitId);
  const answer = await dispatch(fetchAccounts((isOfSeveral && unitIdOf()) || undefined));
  if (answer.outdated) return;
  if (!answer.ok) {
    const kept = await getJson<Account[]>('accounts');
    if (kept && isCurrent()) dispatch(saveAccounts(kept));
    return;
  }
  void storeItem('accounts', JSON.stringify(answer.data));
  const isNewUnit = getState().dashBoardReducer.fetchDataAfterUnitChange;
  const kept = isNewUnit ? null : await getJson<number[]>('updateSelectedAccounts');
  if (!isCurrent()) return;
  if (isNewUnit) dispatch(fetchDataOnUnitChange(false));
  if (kept?.length) dispatch(saveNewAccounts(kept));
  else keepChoice(idsOf(answer.data.filter((account) => account.selected && account.displayAccount)));
}

/**
 * Whether the unit's accounts are known. While they are not, such as after a failure at the sign-in, the service is asked
 * for them: whoever requests something of no accounts gets nothing, as if there were nothing.
 */
export async function ensureAccounts(): Promise<boolean> {
  const areKnown = () => accounts().length > 0 || store.getState().dashBoardReducer.accounts.success;
  if (!areKnown() && isOnline()) await loadAccounts();
  return areKnown();
}

/** A request for what the unit's accounts offer: `none` for a unit without accounts, a failure while they are unknown. */
export const ofAccounts =
  <Reply>(request: () => Thunk<Promise<Outcome<Reply>>>, none: Reply): Thunk<Promise<Outcome<Reply>>> =>
  async (dispatch) => {
    if (!(await ensureAccounts())) return { ok: false, data: null, reset: false };
    return accounts().length > 0 ? dispatch(request()) : { ok: true, data: none, reset: false };
  };

/** The app works with these accounts from now on, also after a restart. */
export function keepChoice(ids: number[]): void {
  store.dispatch(saveNewAccounts(ids));
  void storeItem('updateSelectedAccounts', JSON.stringify(ids));
}

const idsOf = (some: readonly Account[]) => some.map((account) => account.accountId);
