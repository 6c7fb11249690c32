import type { UnknownAction } from '@reduxjs/toolkit';

import type {
  ClassificationReply,
  CloseInventoryInfo,
  CountedRow,
  FiscalWeek,
  InventoryProduct,
  InventoryProductPage,
  InventorySummary,
  LocationNode,
  ProductPlace,
} from '#/api/inventory';
import type { Unit, UnitListPage } from '#/api/units';

import { pop, push, replaceAt, replaceLast } from './levels';
import { request, requestTypes, sliceReducer } from './slice';

// The current unit, the outcomes of the inventory requests, what the inventory is doing at the moment, and the levels
// that are open below a location on a phone.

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

type LocationStack = {
  /** Depth of the level on the screen: 0 for the areas of the selected location. */
  currentIndex: number;
  heirarchyData: LocationRow[][];
  /** The row of each level that was opened to reach the next. */
  selectedClassification: LocationRow[];
  /** A level's first page of products. */
  productData: LevelProduct[][];
  /** All its products, for the totals. */
  fullProductData: LevelProduct[][];
};

type Outcome = { success: boolean; error: boolean };

type Fields = {
  selectedUnit: SelectedUnit | null;
  /** Empty until a location is opened. */
  selectedLocationObject: Partial<LocationRow>;
  classificationHeirarchy: LocationStack;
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

const noLevels: LocationStack = {
  currentIndex: 0,
  heirarchyData: [],
  selectedClassification: [],
  productData: [],
  fullProductData: [],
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

/** A case that changes the open levels and nothing else. */
const onLevels =
  <Payload>(
    change: (levels: LocationStack, payload: Payload, action: UnknownAction) => Partial<LocationStack>,
  ) =>
  (
    { classificationHeirarchy: levels }: Fields,
    payload: Payload,
    action: UnknownAction,
  ): Partial<Fields> => ({
    classificationHeirarchy: { ...levels, ...change(levels, payload, action) },
  });

/** A case that changes single rows, wherever they stand. */
const onRows = <Payload>(change: (row: LocationRow, payload: Payload) => LocationRow) =>
  onLevels(({ heirarchyData }, payload: Payload) => ({
    heirarchyData: heirarchyData.map((level) => level.map((row) => change(row, payload))),
  }));

export const inventoryReducer = sliceReducer({
  requests: {
    units: request<UnitListPage | Unit[]>('GET_UNITS', []),
    locations: request<LocationNode[]>('GET_UNIT_LOCATIONS', []),
    products: request<InventoryProductPage>('GET_PRODUCTS', []),
    classification: request<ClassificationReply>('CREATE_CLASSIFICATION'),
    renameClassification: request<ClassificationReply>('RENAME_CLASSIFICATION'),
    productsUpdate: request<CountedRow[] | 'RESET_CONTENT'>('UPDATE_PRODUCTS', [], (payload, extra) =>
      extra === 'Reset_Content' ? 'RESET_CONTENT' : (payload as CountedRow[]),
    ),
    inventorySummary: request<InventorySummary>('GET_INVENTORY_SUMMARY'),
    deleteClassification: request('DELETE_CLASSIFICATION'),
    deleteProduct: request('DELETE_PRODUCT'),
    moveProduct: request('MOVE_PRODUCT'),
    addOffCatalogItem: request('ADD_OFFCATALOG_ITEM'),
    scheduleCreated: request('CREATE_INVENTORY_SCHEDULE'),
    closeInventoryInfo: request<CloseInventoryInfo>('GET_CLOSE_INVENTORY_INFO'),
    /** Closed weeks included. */
    fiscalDates: request<FiscalWeek[]>('GET_FISCAL_DATES'),
    openFiscalDates: request<FiscalWeek[]>('GET_OPEN_FISCAL_DATES'),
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
    CLOSE_INVENTORY_SUCCESS: () => ({ inventoryClosed: { success: true, error: false } }),
    CLOSE_INVENTORY_ERROR: () => ({ inventoryClosed: { success: false, error: true } }),
    ADD_UNITS_TO_DATABASE: (_, units: Unit[]) => ({
      units: { success: false, error: false, response: units },
    }),

    // The open levels
    SET_CLASSIFICATION_OBJECT: onLevels(({ heirarchyData }, level: LocationRow[]) => ({
      heirarchyData: push(heirarchyData, level),
    })),
    ADD_SELECTED_CLASSIFICATIONS: onLevels(({ selectedClassification }, row: LocationRow) => ({
      selectedClassification: push(selectedClassification, row),
    })),
    SET_PRODUCT_HEIRARCHY: onLevels(({ productData }, level: LevelProduct[]) => ({
      productData: push(productData, level),
    })),
    SET_FULL_PRODUCT_HEIRARCHY: onLevels(
      ({ fullProductData }, level: LevelProduct[], { replaceLast: instead }) => ({
        fullProductData: (instead ? replaceLast : push)(fullProductData, level),
      }),
    ),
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

    REPLACE_HEIRARCHY_DATA: onLevels(({ heirarchyData }, level: LocationRow[]) => ({
      heirarchyData: replaceLast(heirarchyData, level),
    })),
    REPLACE_PRODUCT_HEIRARCHY_DATA: onLevels(({ productData }, level: LevelProduct[]) => ({
      productData: replaceLast(productData, level),
    })),
    REPLACE_FULL_PRODUCT_HEIRARCHY_DATA: onLevels(({ fullProductData }, level: LevelProduct[]) => ({
      fullProductData: replaceLast(fullProductData, level),
    })),
    UPDATE_CLASSIFICATION_DATA: onLevels(({ heirarchyData }, { index, data }: LevelAt<LocationRow>) => ({
      heirarchyData: replaceAt(heirarchyData, index, data),
    })),
    UPDATE_PRODUCT_HEIRARCHY_DATA: onLevels(({ productData }, { index, data }: LevelAt<LevelProduct>) => ({
      productData: replaceAt(productData, index, data),
    })),
    UPDATE_FULL_PRODUCT_HEIRARCHY_DATA: onLevels(
      ({ fullProductData }, { index, data }: LevelAt<LevelProduct>) => ({
        fullProductData: replaceAt(fullProductData, index, data).map((level) => level.map(withoutHandles)),
      }),
    ),

    // Their rows
    UPDATE_CHILD_COUNT: onRows((row, { localID, deleteChildCount }: ChildCountChange) =>
      row.localID === localID
        ? { ...row, childClassificationCount: row.childClassificationCount + (deleteChildCount ? -1 : 1) }
        : row,
    ),
    RENAME_HEIRARCHY_DATA: onRows((row, { localID, classificationName }: Renaming) =>
      row.localID === localID ? { ...row, classificationName } : row,
    ),
    UPDATE_HEIRARCHY_ON_DELETE: onRows(
      (row, rows: LocationRow[]) =>
        rows.find(({ classificationId }) => classificationId === row.classificationId) ?? row,
    ),
    UPDATE_HEIRARCHY_ITEM_ADD: onLevels(({ heirarchyData }, added: AddedItems) => ({
      heirarchyData: withItemsAdded(heirarchyData, added),
    })),
  },
});

/** Of the schedule's other two requests: their outcome changes nothing here. */
export const scheduleTypes = ['GET_INVENTORY_SCHEDULE', 'UPDATE_INVENTORY_SCHEDULE'].map(requestTypes);

export type LevelAt<Row> = { index: number; data: Row[] };
export type ChildCountChange = { localID: number; deleteChildCount?: boolean };
export type Renaming = { localID: number; classificationName: string };
export type AddedItems = { itemCount: number; classificationId: number };

const withoutHandles = ({ refea: _refea, refcs: _refcs, ...row }: LevelProduct): LevelProduct => row;

/** The node that got the items has more to count, and so has each node above it. */
function withItemsAdded(
  levels: LocationRow[][],
  { itemCount, classificationId }: AddedItems,
): LocationRow[][] {
  let sought: number | null = classificationId;
  return levels.reduceRight<LocationRow[][]>((below, level) => {
    const node = level.find((row) => row.classificationId === sought);
    if (!node) return [level, ...below];
    sought = node.parentId;
    const grown = { ...node, productProgressTarget: node.productProgressTarget + itemCount };
    return [level.map((row) => (row === node ? grown : row)), ...below];
  }, []);
}
