import type { Account, StoreBudgetWorkflow } from '#/api/accounts';
import type { Id } from '#/api/endpoint';
import type { ProductPage } from '#/api/products';
import type { screenKey } from '#/foundation/codes';

import { request, RequestState, sliceReducer } from './slice';
import { unread } from './unread';

// The signed-in user, their rights and accounts, and where they are.

/** The claims of the access token. */
export type UserDetails = {
  /** In upper case. */
  permissions?: string[];
  /** "0" for a user of several units. */
  unitId: string;
  unitName: string;
  unitCode: string;
  credentialId: Id;
};

export type SelectedTab = (typeof screenKey)[keyof typeof screenKey] | 'NotificationBoard';

/** The tab that the tablet inventory shows, as in the shared codes. */
export type InventoryTab = { tab: number; keyboardIsOpen: boolean };

type Fields = {
  userDetails: UserDetails | null;
  /** The home last chosen in the menu or the side rail. */
  selectedTabState: SelectedTab;
  /** What the user chose. Empty or null: the accounts that the service marked are in force. */
  newAccounts: number[] | null;
  /** Not read. */
  accountsChange: { success: boolean };
  inventoryLoadingType: InventoryTab | [];

  // Flags set by one screen for another, which clears them when it has acted.
  takeInventoryStatus: boolean;
  isAccountsChanged: boolean;
  fetchDataAfterUnitChange: boolean;
  refetchTabData: boolean;
};

const fields: Fields = {
  userDetails: null,
  selectedTabState: 'DashBoardScreen',
  newAccounts: [],
  accountsChange: { success: false },
  inventoryLoadingType: [],
  takeInventoryStatus: false,
  isAccountsChanged: false,
  fetchDataAfterUnitChange: false,
  refetchTabData: false,
};

export const dashBoardReducer = sliceReducer({
  requests: {
    ...unread.dashboard,
    /** The hidden account included. */
    accounts: request<Account[]>('GET_ACCOUNTS', []),
    searchedProducts: request<ProductPage>('SEARCH_PRODUCT', []),
    budgetHeader: request<StoreBudgetWorkflow[]>('GET_BUDGET_HEADER', []),
  },
  fields,
  reset: 'RESET_DASHBOARD_STATES',
  onReset: { accountsChange: { success: false } },
  ofUnit: ['accounts', 'newAccounts', 'budgetHeader', 'dashboardLocations', 'fiscalInventoryReminder'],
  setters: {
    SAVE_USER_DETAILS: 'userDetails',
    CHANGE_TAB_NAVIGATION_SCREEN: 'selectedTabState',
    SAVE_NEW_ACCOUNTS: 'newAccounts',
    INVENTORY_TYPE_LOADING: 'inventoryLoadingType',
    CHANGE_DASHBOARD_TAKE_INVENTORY_STATUS: 'takeInventoryStatus',
    IS_ACCOUNTS_CHANGED: 'isAccountsChanged',
    FETCH_DATA_ON_UNIT_CHANGE: 'fetchDataAfterUnitChange',
    REFETCH_TABLET_DATA_ON_ACCOUNT_CHANGE: 'refetchTabData',
  },
  cases: {
    /** The last ones stay: without any, a header has no cut-off, and the menu no catalog. */
    GET_ACCOUNTS_ERROR: ({ accounts }) => ({ accounts: { ...accounts, success: false, error: true } }),
    /** No request ended: the record has no flags until the next answer or reset. */
    SAVE_ACCOUNTS: (_, stored: Account[]) => ({ accounts: { response: stored } as RequestState<Account[]> }),
    /** A failed save changes nothing: the choice is in force on the device already. */
    SET_ACCOUNT_SELECTION_SUCCESS: () => ({ accountsChange: { success: true }, isAccountsChanged: true }),
    RESET_ACCOUNT_SELECTION_STATE: () => ({ accountsChange: { success: false } }),
  },
});
