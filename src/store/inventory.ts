import type {
  FiscalWeek,
  InventoryProduct,
  InventorySummary,
  LocationNode,
  ProductPlace,
} from '#/api/inventory';
import type { Unit } from '#/api/units';

import { LocationStack, noLevels, onLevels, pop, push } from './levels';
import { request, sliceReducer } from './slice';
import { rowCases, unread } from './unread';

// The current unit, what its inventory is doing at the moment, and the levels that are open below a location.

export type SelectedUnit = Unit;

/** A location, area or place as the device keeps it. */
export type LocationRow = Omit<LocationNode, 'localID' | 'children'> & {
  localID: number;
  /** null for a location, which stands at the top. */
  parentId: number | null;
  unitId: number;
  children: boolean | number;
  updatedAt: number;
};

/** A product of a level, or as much of it as the totals need. The screens attach the refs of its inputs to it. */
export type LevelProduct = ProductPlace & Partial<InventoryProduct> & { refea?: unknown; refcs?: unknown };

type Outcome = { success: boolean; error: boolean };

type Fields = {
  selectedUnit: SelectedUnit | null;
  /** Empty until a location is opened. */
  selectedLocationObject: Partial<LocationRow>;
  classificationHeirarchy: LocationStack;
  /** Not read, like `deleteInProgress`. */
  inventoryClosed: Outcome;
  /** A location was deleted: after the next full download of products the locations are downloaded too. */
  deleteInProgress: boolean;
  /** The unit switch waits for the upload that it started. */
  upsyncInProgress: boolean;
  /** The download that the service ordered is running. */
  downsyncInProgress: boolean;
  /** Counts are pending until there is a connection. */
  dataAvailableForUpsync: boolean;
  showInternetToast: boolean;
  manualSyncInProgress: boolean;
  /** A move or an added item downloads the inventory by itself. */
  isAddingInInventory: boolean;
  /** Asks the inventory home for a manual sync when it is next seen. */
  callManualSync: boolean;
  /** An upload is running; no second one starts. */
  isInventoryUpdating: boolean;
  /** A screen that removes inventory is open. */
  isRemovingInventory: boolean;
  /** The fiscal week that is being counted. */
  fiscalData: FiscalWeek | null;
  /** Since the last sign-in. */
  isInventoryModuleOpened: boolean;
  /** Opened from the menu or the rail: the home is to load again. */
  inventoryOpenedFromDrawer: boolean;
  autoSyncEnabled: boolean;
};

const fields: Fields = {
  selectedUnit: null,
  selectedLocationObject: {},
  classificationHeirarchy: noLevels,
  inventoryClosed: { success: false, error: false },
  deleteInProgress: false,
  upsyncInProgress: false,
  downsyncInProgress: false,
  dataAvailableForUpsync: false,
  showInternetToast: false,
  manualSyncInProgress: false,
  isAddingInInventory: false,
  callManualSync: false,
  isInventoryUpdating: false,
  isRemovingInventory: false,
  fiscalData: null,
  isInventoryModuleOpened: false,
  inventoryOpenedFromDrawer: false,
  autoSyncEnabled: true,
};

export const inventoryReducer = sliceReducer({
  requests: {
    ...unread.inventory,
    inventorySummary: request<InventorySummary>('GET_INVENTORY_SUMMARY'),
    /** Closed weeks included. */
    fiscalDates: request<FiscalWeek[]>('GET_FISCAL_DATES'),
  },
  fields,
  reset: 'RESET_INVENTORY',
  onReset: { inventoryClosed: { success: false, error: false } },
  onSignOut: [
    'selectedUnit',
    'units',
    'inventorySummary',
    'fiscalData',
    'isInventoryModuleOpened',
    'inventoryOpenedFromDrawer',
  ],
  ofUnit: ['inventorySummary', 'fiscalData', 'fiscalDates', 'openFiscalDates'],
  setters: {
    CHANGE_UNIT: 'selectedUnit',
    SELECTED_LOCATION: 'selectedLocationObject',
    IS_DELETE_IN_PROGRESS: 'deleteInProgress',
    UPSYNC_IN_PROGRESS: 'upsyncInProgress',
    DOWNSYNC_IN_PROGRESS: 'downsyncInProgress',
    IS_DATA_AVAILABLE_FOR_UPSYNC: 'dataAvailableForUpsync',
    SHOW_INTERNET_TOAST: 'showInternetToast',
    MANUAL_SYNC_IN_PROGRESS: 'manualSyncInProgress',
    IS_ADDING_IN_INVENTORY: 'isAddingInInventory',
    SET_CALL_MANUAL_SYNC: 'callManualSync',
    IS_INVENTORY_UPDATING: 'isInventoryUpdating',
    IS_REMOVING_INVENTORY: 'isRemovingInventory',
    CHANGE_FISCAL: 'fiscalData',
    IS_INVENTORY_MODULE_OPENED: 'isInventoryModuleOpened',
    INVENTORY_OPENED_FROM_DRAWER: 'inventoryOpenedFromDrawer',
    TOGGLE_INV_SYNC_ENABLE_STATE: 'autoSyncEnabled',
  },
  cases: {
    ...rowCases,
    CLOSE_INVENTORY_SUCCESS: () => ({ inventoryClosed: { success: true, error: false } }),
    CLOSE_INVENTORY_ERROR: () => ({ inventoryClosed: { success: false, error: true } }),
    ADD_UNITS_TO_DATABASE: (_, units: Unit[]) => ({
      units: { success: false, error: false, response: units },
    }),

    // The open levels
    ADD_SELECTED_CLASSIFICATIONS: onLevels(({ selectedClassification }, row: LocationRow) => ({
      selectedClassification: push(selectedClassification, row),
    })),
    CHANGE_CLASSIFICATION_INDEX: onLevels(({ currentIndex, selectedClassification }, deeper: boolean) => {
      const next = currentIndex + (deeper ? 1 : -1);
      return next < 0 || next > selectedClassification.length ? {} : { currentIndex: next };
    }),
    REMOVE_HEIRARCHY: onLevels((levels) => ({
      heirarchyData: pop(levels.heirarchyData),
      selectedClassification: pop(levels.selectedClassification),
      productData: pop(levels.productData),
      fullProductData: pop(levels.fullProductData),
    })),
    CLEAR_CLASSIFICATION_DATA: onLevels(() => noLevels),
  },
});
