/*
 * Makes the action creators of the inventory: requests to the service, and plain actions that
 * carry one value or none to the reducer. The type string is the only link between a creator and
 * the slice that handles it, so the two must change together. Requests made with
 * `requestActionWith` add the chosen accounts or the fiscal week from the state, so callers pass
 * only the rest. The unit always comes from the caller, even though the store holds a selected
 * one.
 */
import * as api from '#/api';
import type { Id } from '#/api/endpoint';
import type {
  ClassificationBody,
  FiscalWeek,
  InventoryScheduleBody,
  MoveProductRow,
  UpsyncRow,
} from '#/api/inventory';
import type { Unit } from '#/api/units';

import type { LocationRow, SelectedUnit } from './inventory';
import { accountIdsOf, fiscalIdOf } from './read';
import { plainAction, requestAction, requestActionWith } from './slice';
import type { RootState } from './store';

// Requests

export const fetchUnits = requestAction('GET_UNITS', api.getUnitsList);
export const fetchUnitLocations = requestActionWith(
  'GET_UNIT_LOCATIONS',
  api.getLocations,
  (state: RootState, unitId: Id) => [unitId, accountIdsOf(state, true), fiscalIdOf(state)],
);
/**
 * The list follows the parameter order of `api.getProducts`. A page or size that is left out still
 * takes its position as undefined, which keeps the week in the fifth place.
 */
export const fetchProducts = requestActionWith(
  'GET_PRODUCTS',
  api.getProducts,
  (state: RootState, unitId: Id, page?: number, size?: number) => [
    unitId,
    { selectedAccountIds: accountIdsOf(state, true) },
    page,
    size,
    fiscalIdOf(state),
  ],
);
/** For other accounts than the chosen ones. */
export const fetchProductsOfAccounts = requestAction('GET_PRODUCTS', api.getProducts);
export const fetchInventorySummary = requestActionWith(
  'GET_INVENTORY_SUMMARY',
  api.getInventorySummary,
  (state: RootState, unitId: Id) => [unitId, fiscalIdOf(state)],
);
/**
 * Calls the same service function as the next one. The separate types keep the two answers in
 * records of their own, so neither overwrites the other.
 */
export const getFiscalDates = requestAction('GET_FISCAL_DATES', api.getFiscalDatesApi);
export const getOpenFiscalDates = requestAction('GET_OPEN_FISCAL_DATES', api.getFiscalDatesApi);
/**
 * The default week applies only when `weekId` is left out. An explicit null is passed on as null,
 * and an id uploads for that week whatever the store holds.
 */
export const upsyncProducts = requestActionWith(
  'UPDATE_PRODUCTS',
  api.updateProducts,
  (
    state: RootState,
    unitId: Id,
    lastSync: Id,
    rows: readonly UpsyncRow[],
    weekId: Id | null = fiscalIdOf(state),
  ) => [unitId, lastSync, rows, weekId],
);
/** No slice keeps its outcome. */
export const offlineInvTaken = requestAction('OFFLINE_INV_TAKEN', api.offlineTakenInv);
export const moveProductItem = requestActionWith(
  'MOVE_PRODUCT',
  api.moveProduct,
  (state: RootState, rows: readonly MoveProductRow[], unitId: Id, target: Id) => [
    rows,
    unitId,
    target,
    fiscalIdOf(state),
  ],
);
export const deleteProductItem = requestAction('DELETE_PRODUCT', api.deleteProduct);
export const addProductItemOffCatalog = requestAction('ADD_OFFCATALOG_ITEM', api.addoffCatalogItem);
/**
 * Adding and renaming share one service function and differ only in the verb that is fixed here.
 */
export const callAddClassificationApi = requestAction(
  'CREATE_CLASSIFICATION',
  (body: ClassificationBody, unitId: Id) => api.classificationApi(body, unitId, 'POST'),
);
export const callRenameClassificationApi = requestAction(
  'RENAME_CLASSIFICATION',
  (body: ClassificationBody, unitId: Id) => api.classificationApi(body, unitId, 'PUT'),
);
/**
 * The body is null but still comes first, so a call reads `(null, unitId, nodeId)`.
 */
export const callDeleteClassificationApi = requestAction(
  'DELETE_CLASSIFICATION',
  (body: null, unitId: Id, nodeId: Id) => api.deleteClassification(body, unitId, 'DELETE', nodeId),
);
export const createInventorySchedule = requestAction(
  'CREATE_INVENTORY_SCHEDULE',
  (unitId: Id, body: InventoryScheduleBody) => api.inventorySchedule('POST', unitId, body),
);
export const fetchCloseInventoryInfo = requestAction('GET_CLOSE_INVENTORY_INFO', api.getCloseInventoryInfo);
/**
 * The inventory reducer has its own cases for the outcome and keeps only the two flags, not the
 * answer.
 */
export const callCloseInventoryApi = requestAction('CLOSE_INVENTORY', api.closeInventory);

// The unit, the week, and what the inventory is doing

export const changeUnit = plainAction<SelectedUnit | null>('CHANGE_UNIT');
/** Clears what every slice holds of the previous unit. */
export const forgetUnit = plainAction('FORGET_UNIT');
/**
 * Replaces the stored list and lowers both flags, so the units do not pass for a request that has
 * just succeeded.
 */
export const addUnitsToReducer = plainAction<Unit[]>('ADD_UNITS_TO_DATABASE');
/**
 * Affects requests dispatched from now on; a products request already under way repeats with the
 * week it began with.
 */
export const updateFiscalData = plainAction<FiscalWeek | null>('CHANGE_FISCAL');
export const setUpsyncInProgress = plainAction<boolean>('UPSYNC_IN_PROGRESS');
export const setDownsyncInProgress = plainAction<boolean>('DOWNSYNC_IN_PROGRESS');
export const dataAvailableForUpsync = plainAction<boolean>('IS_DATA_AVAILABLE_FOR_UPSYNC');
export const showInternetToast = plainAction<boolean>('SHOW_INTERNET_TOAST');
export const manualSyncInProgress = plainAction<boolean>('MANUAL_SYNC_IN_PROGRESS');
export const isAddingInInventory = plainAction<boolean>('IS_ADDING_IN_INVENTORY');
export const callManualSync = plainAction<boolean>('SET_CALL_MANUAL_SYNC');
export const toggleInventoryUpdateState = plainAction<boolean>('IS_INVENTORY_UPDATING');
export const isInventoryRemoving = plainAction<boolean>('IS_REMOVING_INVENTORY');
export const isInvModuleOpened = plainAction<boolean>('IS_INVENTORY_MODULE_OPENED');
export const isInventoryOpenedFromDrawer = plainAction<boolean>('INVENTORY_OPENED_FROM_DRAWER');
/**
 * Sets the given value; it does not flip the current one.
 */
export const toggleInvAutoSyncEnableState = plainAction<boolean>('TOGGLE_INV_SYNC_ENABLE_STATE');

// The levels that are open below a location

export const changeSelectedLocation = plainAction<Partial<LocationRow>>('SELECTED_LOCATION');
/**
 * Dispatch this before `changeClassificationIndex(true)`, which is ignored while no selected row
 * allows the deeper level.
 */
export const addSelectedClassification = plainAction<LocationRow>('ADD_SELECTED_CLASSIFICATIONS');
/** True one level deeper, false one level back. */
export const changeClassificationIndex = plainAction<boolean>('CHANGE_CLASSIFICATION_INDEX');
/**
 * Drops the last entry of the four lists but leaves the index, so going back also takes
 * `changeClassificationIndex(false)`.
 */
export const removeHeirarchy = plainAction('REMOVE_HEIRARCHY');
/**
 * Empties the lists and sets the index to 0 in one step; the selected location stays.
 */
export const clearClassifcationData = plainAction('CLEAR_CLASSIFICATION_DATA');
