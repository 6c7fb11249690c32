/*
 * Builds the action creators for the signed-in user's dashboard state. A request creator pairs an
 * action stem with an API call; the reducer gets the result under that stem with _SUCCESS or
 * _ERROR, and the dispatching caller can await the outcome. A plain creator sends its payload to
 * the setter or case of the same type, so these strings must match the slice's tables.
 */
import * as api from '#/api';
import type { Account } from '#/api/accounts';
import type { Id } from '#/api/endpoint';

import type { InventoryTab, SelectedTab, UserDetails } from './dashboard';
import { accountIdsOf, fiscalIdOf } from './read';
import { plainAction, requestAction, requestActionWith } from './slice';
import type { RootState } from './store';

export const fetchAccounts = requestAction('GET_ACCOUNTS', api.getAccounts);
export const setAccountsSelection = requestAction('SET_ACCOUNT_SELECTION', api.setAccounts);
export const fetchBudgetHeader = requestAction('GET_BUDGET_HEADER', api.getBudgetHeader);
export const searchProduct = requestAction('SEARCH_PRODUCT', api.productSearch);
/**
 * Callers pass only the unit id. The account ids, the hidden account included, and the fiscal id
 * come from the state, so the accounts must be loaded first.
 */
export const fetchLocationsForDashboard = requestActionWith(
  'GET_LOCATIONS_DASHBOARD',
  api.getLocations,
  (state: RootState, unitId: Id) => [unitId, accountIdsOf(state, true), fiscalIdOf(state)],
);
export const getContactInfo = requestAction('FETCH_USER_CONTACT_INFO', api.fetchContactInfo);
export const getRegions = requestAction('GET_REGIONS', api.fetchRegions);
export const contactInfoUpdate = requestAction('UPDATE_USER_CONTACT_INFO', api.updateContactInfo);
export const resetForceUserInfoReview = requestAction('RESET_FORCE_USER_INFO', api.resetUserInfoApi);
export const fetchFiscalInventoryReminder = requestAction(
  'GET_FISCAL_INVENTORY_REMINDER',
  api.getFiscalInventoryReminder,
);
export const invCloseReminderSeen = requestAction('CLOSE_INV_REMINDER_SEEN', api.closeInvReminderSeen);

export const saveUserDetails = plainAction<UserDetails>('SAVE_USER_DETAILS');
export const saveAccounts = plainAction<Account[]>('SAVE_ACCOUNTS');
/**
 * An empty list or null puts the accounts that the service marked back in force.
 */
export const saveNewAccounts = plainAction<number[] | null>('SAVE_NEW_ACCOUNTS');
export const changeTabNavigationState = plainAction<SelectedTab>('CHANGE_TAB_NAVIGATION_SCREEN');
export const setInventoryTab = plainAction<InventoryTab>('INVENTORY_TYPE_LOADING');
export const changeTIstatus = plainAction<boolean>('CHANGE_DASHBOARD_TAKE_INVENTORY_STATUS');
export const setIsAccountChanged = plainAction<boolean>('IS_ACCOUNTS_CHANGED');
/**
 * loadAccounts reads this flag to let the service's choice win over the kept one, then sends false
 * so that later loads use the kept one again.
 */
export const fetchDataOnUnitChange = plainAction<boolean>('FETCH_DATA_ON_UNIT_CHANGE');
export const refetchTabDataAfterChange = plainAction<boolean>('REFETCH_TABLET_DATA_ON_ACCOUNT_CHANGE');
export const resetSetAccount = plainAction('RESET_ACCOUNT_SELECTION_STATE');
