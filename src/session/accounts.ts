import type { Account } from '#/api/accounts';
import { asList, accountIdsOf } from '#/store/read';
import type { RequestState } from '#/store/slice';
import { store } from '#/store/store';

const accounts = () => asList(store.getState().dashBoardReducer.accounts);

/** The chosen accounts; while nothing is chosen, every account that the service marked, the hidden one too. */
export function getAccountIds(): Account['accountId'][] {
  const chosen = store.getState().dashBoardReducer.newAccounts;
  if (chosen?.length) return chosen;
  return accounts()
    .filter((account) => account.selected)
    .map((account) => account.accountId);
}

/** The account ids that requests carry, on demand with the one account that is never shown. */
export const getAccountIdsWithUdi = (withHidden = false) => accountIdsOf(store.getState(), withHidden);

export const getUdiAccount = (): Account['accountId'] | undefined =>
  accounts().find((account) => !account.displayAccount)?.accountId;

/** True when no account may order outside its order guides, and while the accounts are unknown. */
export const isCatalogRestricted = (record: RequestState<Account[]>): boolean =>
  asList(record).every((account) => account.ogrestrictedFlag === true);
