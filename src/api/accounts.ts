import { endpoint, get, Id, idList, Ids, put } from './endpoint';

// Accounts and their budgets.

export const getAccounts = endpoint((unitId?: Id) =>
  get.list<Account>('GET_ACCOUNTS', { unitId, includeUDIAccount: true }),
);
export const setAccounts = endpoint((accountIds: readonly Id[], unitId: Id) =>
  put('ACCOUNT_SELECTION', { query: { unitId }, body: accountIds }),
);
export const getBudgetHeader = endpoint((unitId: Id, selectedAccountIds: Ids) =>
  get.list<StoreBudgetWorkflow>('STORE_BUDGET_WORKFLOW', {
    unitId,
    selectedAccountIds: idList(selectedAccountIds),
  }),
);

export type Account = {
  accountId: number;
  accountName: string | null;
  accountCode: string | null;
  distributionCenterName: string | null;
  /** The service's default selection, used while the user has selected none. */
  selected: boolean;
  /** False on the one hidden account of a unit, which is never shown or offered. */
  displayAccount: boolean;
  /** The account may order from its order guides only. */
  ogrestrictedFlag: boolean;
  /** Only the first counts; without any, no cut-off is shown. */
  accountCutOffTimes: AccountCutOffTime[] | null;
};

export type AccountCutOffTime = {
  isCloseToCutoff: boolean;
  nextAvailableOrderDate: string | null;
  cutOffTimeAndZone: string | null;
  nextAvailableDeliveryDate: string | null;
};

/** One budget that applies to the chosen accounts. */
export type StoreBudgetWorkflow = {
  workflowName: string | null;
  /** What is in the cart counts as spent. */
  remainingBalance: number | null;
  remainingBalancetext: string | null;
  startDate: string | null;
  endDate: string | null;
  budgetSpent: number | null;
  budgetValue: number | null;
};
