import { isTablet } from '#/foundation/device';

import { del, endpoint, get, Id, post, put } from './endpoint';
import { longTimeout, usualTimeout } from './timeout';

// A unit's locations, and the products that are counted in them.

// Locations, their areas, and the places in these

export type LocationNode = {
  /** 0 holds the products that belong to no location. */
  classificationId: number;
  localID?: number | null;
  classificationName: string;
  /** The node's place among its siblings. */
  sequence: number | string;
  inventoryStatus: number;
  itemsCost: number;
  itemsCount: number;
  productProgressCurrent: number;
  productProgressTarget: number;
  childClassificationCount: number;
  children: LocationNode[] | null;
};

export type ClassificationBody = {
  classificationId?: number;
  classificationName: string;
  classificationSequence: number | string;
  parentClassificationId?: number;
};
export type ClassificationReply = {
  classificationId: number;
  classificationName: string;
  classificationSequence: number | string;
};

export const getLocations = endpoint(
  (unitId: Id, selectedAccountIds: readonly Id[], fiscalInventoryId: Id | null = null) =>
    post.list<LocationNode>('GET_LOCATIONS_NEW', { body: { unitId, selectedAccountIds, fiscalInventoryId } }),
);

export const classificationApi = endpoint((body: ClassificationBody, unitId: Id, method: 'POST' | 'PUT') =>
  (method === 'POST' ? post : put).record<ClassificationReply>('CREATE_LOCATION', {
    query: { unitId },
    body,
  }),
);

export const deleteClassification = endpoint(
  (body: null, unitId: Id, _method: 'DELETE', classificationId: Id) =>
    del('CREATE_LOCATION', { query: { unitId, classificationId }, body }),
);

// Products and their counts

/** A product in one location; one that is in several locations is listed once for each. */
export type InventoryProduct = {
  productId: number;
  sku: string | null;
  productDescription: string | null;
  gtin: string | null;
  packDescription: string | null;
  splitPackDescription: string | null;
  unitOfMeasure: string | null;
  splitUnitOfMeasure: string | null;
  unitsPerCase: number | null;
  catchWeight: boolean | number | null;
  averageWeight: number | string | null;
  brandName: string | null;
  distributorName: string | null;
  classificationId: number;
  classificationName: string | null;
  classificationNameHierarchy: string | null;
  classificationIdHierarchy: string | null;
  /** null: not counted; 0: none there. */
  caseInventoryCount: number | null;
  eachInventoryCount: number | null;
  parentClassificationId: number | null;
  sequenceNumber: number | null;
  casePrice: number | null;
  eachPrice: number | null;
  snapshotCasePrice: number | null;
  datetimeModified: number | null;
  splittable: boolean | number | null;
  lastClosedCaseInvCount: number | null;
  lastClosedEachInvCount: number | null;
  imageUrl: string | null;
  /** 2 marks an off-catalog item. */
  productTypeId: number | null;
  distributionCenterName: string | null;
  manufacturerName: string | null;
  casePriceUnavailable: boolean | number | null;
  eachPriceUnavailable: boolean | number | null;
  accountProductSku: string | null;
  productAttributeList: unknown;
  approvedBarCodes: string | null;
  upc: string | null;
  suggestedBarCodes: string | null;
};

export type InventoryProductPage = { content: InventoryProduct[]; last?: boolean | null; number: number };

/** What tells a product in one location from the same product in another. */
export type ProductPlace = Pick<InventoryProduct, 'productId' | 'classificationId'>;

export type UpsyncRow = ProductPlace & {
  caseInventoryCount: number;
  eachInventoryCount: number;
  unixTimestamp: Id;
  sequence: number | null;
};

/** The counts that the service now holds. */
export type CountedRow = ProductPlace & Pick<InventoryProduct, 'caseInventoryCount' | 'eachInventoryCount'>;

export type MoveProductRow = ProductPlace & {
  caseInventoryCount: number | null;
  eachInventoryCount: number | null;
  /** Whole seconds, as text. */
  unixTimestamp: string;
  fiscalInventoryId?: Id | null;
};

export type OffCatalogItemBody = {
  productId: -1;
  customSKU: string;
  productDescription: string;
  packDescription: string;
  unitOfMeasure: string;
  casePrice: number;
  distributorName: string;
  sku: string;
  gtin: string;
  manufacturerSKU: string;
  manufacturerName: string;
  brandName: string;
  upc: string;
  catchWeight: 0 | 1;
  averageWeight: string | 0;
  classificationId: number | null;
  classificationIds: [];
  customClassificationIds: [];
  splitUnitOfMeasure: string;
  eachPrice: string;
  splitMinimum: 0 | 1;
  unitsPerCase: string;
};

export const getProducts = endpoint(
  (
    unitId: Id,
    body: { selectedAccountIds: readonly Id[] },
    page: number = 0,
    size: number = 2000,
    fiscalInventoryId: Id | null = null,
  ) =>
    post.record<InventoryProductPage>('PRODUCT', {
      query: { unitId, page, size, fiscalInventoryId, classificationId: null },
      body,
      timeout: longTimeout,
    }),
);

/** Many rows were counted without a connection, and may take long on a poor one. */
export const uploadTimeout = (rows: readonly unknown[]) => (rows.length > 500 ? longTimeout : usualTimeout);

/** A reply that orders a reset means: discard the inventory on the device and download it again. */
export const updateProducts = endpoint(
  (unitId: Id, lastSyncUnixTimestamp: Id, rows: readonly UpsyncRow[], fiscalInventoryId: Id | null) =>
    post.list<CountedRow>('UPDATE_PRODUCTS', {
      query: { unitId, lastSyncUnixTimestamp, fiscalInventoryId },
      body: rows,
      timeout: uploadTimeout(rows),
    }),
);

/** The UTC time of the first count made without a connection, to the second and without a zone. */
export const offlineTakenInv = endpoint((body: { unitId: Id; inventoryOfflineTakenDateTime: string }) =>
  post('OFFLINE_INVENTORY_TAKEN', { body }),
);

export const moveProduct = endpoint(
  (
    rows: readonly MoveProductRow[],
    unitId: Id,
    targetClassificationId: Id,
    fiscalInventoryId: Id | null = null,
  ) => post('MOVE_PRODUCT', { query: { unitId, targetClassificationId, fiscalInventoryId }, body: rows }),
);

/** Tablets remove a list of products, phones one at a time. */
export const deleteProduct = endpoint((body: ProductPlace | readonly ProductPlace[], unitId: Id) =>
  del(isTablet ? 'DELETE_MULTIPLE_PRODUCTS' : 'DELETE_PRODUCT', { query: { unitId }, body }),
);

export const addoffCatalogItem = endpoint((unitId: Id, item: OffCatalogItemBody) =>
  post('ADD_OFFCATALOG_ITEM', { at: unitId, body: item }),
);

// Summary, reminder, fiscal weeks and the close of an inventory

export type InventoryScheduleBody = {
  /** UTC date and time. */
  scheduleDate: string;
  /** Days between reminders; 0 for a fixed weekday. */
  frequency: number;
  /** 0 daily, 1 weekly, 2 on a weekday. */
  frequencyType: 0 | 1 | 2;
  /** 1 Monday to 7 Sunday; 0 without a fixed weekday. */
  repeatDayOfWeek: number;
};

export type InventorySummary = {
  inventoryStatus: number;
  /** When the last inventory was closed. */
  inventoryDateTime?: string | null;
  schedule?: (InventoryScheduleBody & { createdOn: string }) | null;
};

export type FiscalWeek = {
  fiscalInventoryId: number;
  weekStartDate: string;
  weekEndDate: string;
  postDate: string;
  periodNumber: number;
  periodWeekNumber: number;
  inventoryStatus: 'OPEN' | 'CLOSED';
};

export type CloseInventoryInfo = {
  showCloseInventoryWarning: boolean;
  closeInventoryCinfirmationMessage: string | null;
};

export type CloseInventoryBody = {
  unitId: number;
  name: string;
  description: string;
  selectedPricingOption: number;
  monthEndInventory: boolean;
  timeZone: string;
  inventoryTakenOn: string;
  /** Only when the close must be certified. */
  certifiedBy?: string;
};

export const getInventorySummary = endpoint((unitId: Id, fiscalInventoryId: Id | null = null) =>
  get.record<InventorySummary>('INVENTORY_SUMMARY', { fiscalInventoryId }, { at: unitId }),
);

export const getFiscalDatesApi = endpoint((unitId: Id, skipClosedWeeks: boolean = false) =>
  get.list<FiscalWeek>('FISCAL_WEEK_DATES', { unitId, skipClosedWeeks }),
);

export const inventorySchedule = endpoint((_method: 'POST', unitId: Id, body: InventoryScheduleBody) =>
  post('INVENTORY_SCHEDULE', { at: unitId, body }),
);

export const getCloseInventoryInfo = endpoint((unitId: Id) =>
  get<CloseInventoryInfo | null>('CLOSE_INVENTORY_INFO', { unitId }),
);

export const closeInventory = endpoint((body: CloseInventoryBody) => post('CLOSE_INVENTORY', { body }));

export const getFiscalInventoryReminder = endpoint((unitId: Id) =>
  get.list<ClosedInventoryReminder>('FISCAL_INVENTORY_REMINDER', { unitId }),
);
export const closeInvReminderSeen = endpoint((unitId: Id, fiscalInventoryId: Id) =>
  put('CLOSE_REMINDER_SEEN', { query: { unitId, fiscalInventoryId }, body: {} }),
);

/** A fiscal week whose inventory must still be closed. */
export type ClosedInventoryReminder = {
  fiscalInventoryId: Id;
  weekStartDate: string;
  weekEndDate: string;
  periodNumber: number;
  periodWeekNumber: number;
  forcePeriodCloseDateTimeUTC: string;
};
