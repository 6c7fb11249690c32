import type { Account, StoreBudgetWorkflow } from '#/api/accounts';
import type { ContactDetails, Region } from '#/api/contactDetails';
import type { Id } from '#/api/endpoint';
import type { ClosedInventoryReminder, LocationNode } from '#/api/inventory';
import type { ProductPage } from '#/api/products';
import type { screenKey } from '#/foundation/codes';

import { request, RequestState, sliceReducer } from './slice';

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
    /** The hidden account included. */
    accounts: request<Account[]>('GET_ACCOUNTS', []),
    searchedProducts: request<ProductPage>('SEARCH_PRODUCT', []),
    dashboardLocations: request<LocationNode[]>('GET_LOCATIONS_DASHBOARD', []),
    budgetHeader: request<StoreBudgetWorkflow[]>('GET_BUDGET_HEADER', []),
    contactInfo: request<ContactDetails>('FETCH_USER_CONTACT_INFO'),
    regions: request<Region[]>('GET_REGIONS'),
    updateContactInfo: request('UPDATE_USER_CONTACT_INFO'),
    fiscalInventoryReminder: request<ClosedInventoryReminder[]>('GET_FISCAL_INVENTORY_REMINDER'),
    resetForceUserInfo: request('RESET_FORCE_USER_INFO'),
    invCloseReminderSeen: request('CLOSE_INV_REMINDER_SEEN'),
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
    /** No request ended: the record has no flags until the next answer or reset. */
    SAVE_ACCOUNTS: (_, stored: Account[]) => ({ accounts: { response: stored } as RequestState<Account[]> }),
    /** A failed save changes nothing: the choice is in force on the device already. */
    SET_ACCOUNT_SELECTION_SUCCESS: () => ({ accountsChange: { success: true }, isAccountsChanged: true }),
    RESET_ACCOUNT_SELECTION_STATE: () => ({ accountsChange: { success: false } }),
  },
});
