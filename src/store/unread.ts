/*
 * Declares request records by action type, the reducers for shopping lists and the cart, and the
 * cases that change the rows of the open levels. A level is an array of rows and a stack is an
 * array of levels, with the top level first. Each entry of rowCases goes through onLevels and
 * returns only the stack it changes, built as new arrays. The payload types exported here are
 * shared with the action creators, so both ends of an action agree on its shape.
 */
import type { LevelProduct, LocationRow } from './inventory';
import { onLevels, pop, push } from './levels';
import { request, requestTypes, sliceReducer } from './slice';

// What the store keeps under agreed names, and the app does not read.

/**
 * How each of these requests last ended: who sends one goes on from its own answer. The records that the app reads stand
 * in their slices.
 */
export const unread = {
  signIn: {
    logout: request('LOGOUT_USER'),
    userPref: request('USER_PREF'),
    impersonate: request('IMPERSONATE_UNIT'),
    policyAccepted: request('ACCEPT_PRIVACY_POLICY'),
    appVersion: request('GET_APP_VERSION'),
    deleteUserPref: request('DELETE_USER_PREF'),
  },
  inventory: {
    units: request<unknown>('GET_UNITS', []),
    locations: request<unknown>('GET_UNIT_LOCATIONS', []),
    products: request<unknown>('GET_PRODUCTS', []),
    classification: request('CREATE_CLASSIFICATION'),
    renameClassification: request('RENAME_CLASSIFICATION'),
    productsUpdate: request<unknown>('UPDATE_PRODUCTS', [], (payload, extra) =>
      extra === 'Reset_Content' ? 'RESET_CONTENT' : payload,
    ),
    deleteClassification: request('DELETE_CLASSIFICATION'),
    deleteProduct: request('DELETE_PRODUCT'),
    moveProduct: request('MOVE_PRODUCT'),
    addOffCatalogItem: request('ADD_OFFCATALOG_ITEM'),
    scheduleCreated: request('CREATE_INVENTORY_SCHEDULE'),
    closeInventoryInfo: request('GET_CLOSE_INVENTORY_INFO'),
    openFiscalDates: request('GET_OPEN_FISCAL_DATES'),
  },
  dashboard: {
    dashboardLocations: request<unknown>('GET_LOCATIONS_DASHBOARD', []),
    contactInfo: request('FETCH_USER_CONTACT_INFO'),
    regions: request('GET_REGIONS'),
    updateContactInfo: request('UPDATE_USER_CONTACT_INFO'),
    fiscalInventoryReminder: request('GET_FISCAL_INVENTORY_REMINDER'),
    resetForceUserInfo: request('RESET_FORCE_USER_INFO'),
    invCloseReminderSeen: request('CLOSE_INV_REMINDER_SEEN'),
  },
  orderGuides: {
    dcList: request('GET_DC_LIST'),
    category: request('GET_OG_CATEORY_TREE'),
    products: request('GET_OG_PRODUCTS'),
    updateCart: request('UPDATE_CART'),
    addToSL: request('ADD_ITEM_TO_SHOPPING_LIST'),
    productDetails: request('GET_PRODUCT_DETAILS'),
    addUpdateItems: request('ADD_UPDATE_ITEMS'),
    addBarcode: request('ASSOCIATE_BARCODE'),
    subsReplaceOptions: request('GET_SUBSTITUTE_REPLACE_OPTIONS'),
    substituteReplaceItem: request('ITEM_SUBSTITUTE_REPLACE'),
  },
  orderHistory: {
    orderHistory: request('GET_ORDER_HISTORY'),
    orderHistoryDetails: request(['GET_ORDER_HISTORY_DETAILS', 'GET_ORDER_PRODUCTS']),
    addPreviousOrderTocart: request('ADD_FROM_ORDER_TO_CART'),
    addPreviousOrderItemsTocart: request('ADD_PRODUCT_FROM_ORDER_TO_CART'),
    deleteItemsFromcart: request('DELETE_ORDER_PRODUCT'),
    orderSummary: request('ORDER_DETAIL_SUMMARY'),
    orderInvoice: request('GET_ORDER_INVOICE'),
    receiptImage: request('GET_RECEIPT_IMAGE'),
  },
  notifications: {
    acknowledgeBulletins: request('ACKNOWLEDGE_BULLETIN'),
  },
  orderApprovals: {
    orders: request('GET_PENDING_ORDERS'),
    processOrder: request('DDA_ORDER'),
    details: request('WORKFLOW_DETAILS'),
    ordernotes: request('ADD_ORDER_NOTE'),
  },
  receiving: {
    receivingData: request('GET_RECEIVING_DATA'),
    receiptProducts: request('GET_RECEIPT_PRODUCTS'),
    createReceipt: request('START_RECEIPT'),
    savePartialReceipt: request('SAVE_PARTIAL_RECEIPT'),
    receiptDelete: request('RECEIPT_DELETE'),
    rejectReasons: request('GET_RECEIPT_REJECT_REASONS'),
    rejectItem: request('REJECT_ITEM'),
    receiptClose: request('RECEIPT_CLOSE'),
    receiptHeader: request('GET_RECEIPT_HEADER'),
    receiptSummary: request('GET_RECEIPT_SUMMARY'),
    productsAdd: request('ADD_PRODUCTS_TO_RECEIPT'),
    itemDelete: request('RECEIPT_ITEM_DELETE'),
    additionalChargeEdit: request('ADDITIONAL_CHARGE_EDIT'),
    checkDuplicate: request('CHECK_DUPLICATE_RECEIPT'),
    receiptWithoutPo: request('CREATE_RECEIPT_WITHOUT_PO'),
    checkOffcatalogItemData: request('CHECK_OFF_CATALOG_ITEM'),
    receiptProdReview: request('RECEIPT_PRODUCTS_REVIEW'),
  },
};

/**
 * The reset type is the one that resetShoppingLists sends. The list of lists and the list items
 * are declared with an empty array, unlike the plain requests beside them.
 */
export const shoppingListsReducer = sliceReducer({
  requests: {
    makeShoppingList: request('CREATE_SHOPPING_LIST'),
    shoppingList: request<unknown>('GET_SHOPPING_LIST', []),
    update: request('UPDATE_SHOPPING_LIST'),
    deleteShoppingList: request('DELETE_SHOPPING_LIST'),
    duplicateShoppingList: request('DUPLICATE_SHOPPING_LIST'),
    products: request<unknown>('GET_SHOPPING_LIST_ITEMS', []),
    addShoppingListToCart: request('ADD_SHOPPING_LIST_TO_CART'),
    addShoppingItems: request('ADD_SHOPPING_LIST_ITEMS_TO_CART'),
    deleteItem: request('DELETE_ITEM_FROM_CART'),
    rearrangeItem: request('REARRANGE_SHOPPING_LIST_ITEM'),
    cartUpdateForSLItems: request('ADD_UPDATE_SL_ITEMS_TO_CART'),
    updateDefaultQuan: request('UPDATE_DEFAULT_QUAN'),
    /** No request fills it. */
    defaultQtyData: request([]),
  },
  reset: 'RESET_SHOPPING_LIST_STATES',
  ofUnit: ['shoppingList'],
});

/**
 * CHECK_INVENTORY is sent by inventoryCheck, and the reset type by resetShoppingCartStates. A
 * change to either string has to be made at both ends, since nothing but the text links them.
 */
export const shoppingCartReducer = sliceReducer({
  requests: {
    cartInfo: request('GET_CART_INFO'),
    checkoutInfo: request('GET_CHECKOUT_INFO'),
    saveToLater: request('SAVE_PRODUCT_FOR_LATER'),
    savedProducts: request<unknown>('GET_SAVED_PRODUCTS', []),
    deleteSavedProducts: request('DELETE_SAVED_PRODUCTS'),
    addProductToCart: request('SAVE_PRODUCT_TO_CART'),
    validateCheckout: request('VALIDATE_CHECKOUT'),
    submitOrder: request('SUBMIT_ORDER'),
    updateCheckoutItem: request('UPDATE_CHECKOUT_ITEM'),
    checkInventory: request('CHECK_INVENTORY'),
    addNotesToCart: request('ADD_NOTE'),
  },
  reset: 'RESET_CART_STATES',
});

/** Of the schedule's other two requests: their outcome changes nothing here. */
export const scheduleTypes = ['GET_INVENTORY_SCHEDULE', 'UPDATE_INVENTORY_SCHEDULE'].map(requestTypes);

// The rows of the open levels: screens query the device's database instead.

export type LevelAt<Row> = { index: number; data: Row[] };
/**
 * Moves the count by exactly one per action. A row with 2 children goes to 3 when the flag is
 * absent or false, and to 1 when it is true; there is no floor at zero.
 */
export type ChildCountChange = { localID: number; deleteChildCount?: boolean };
/**
 * The row is matched by localID, whereas AddedItems and the rows sent on a delete are matched by
 * classificationId. The two ids must not be swapped.
 */
export type Renaming = { localID: number; classificationName: string };
/**
 * The id names the node that received the items. Its ancestors are found from parentId, so the
 * sender does not list them.
 */
export type AddedItems = { itemCount: number; classificationId: number };

/**
 * These strings double as property names of the state: onStack reads the levels under the name and
 * writes the result back under it.
 */
type Stack = 'heirarchyData' | 'productData' | 'fullProductData';
/** Of locations in the first stack, of products in the others. */
type Level = LocationRow[] & LevelProduct[];

/** A case that changes the levels of one stack. */
const onStack = <Payload>(stack: Stack, change: (levels: Level[], payload: Payload) => Level[]) =>
  onLevels((levels, payload: Payload) => ({ [stack]: change(levels[stack] as Level[], payload) }));

/** In an empty list the level becomes the only one. */
const replaceLast = (levels: readonly Level[], level: Level) => [...pop(levels), level];

/** An index that names no level changes nothing. */
const replaceAt = (levels: readonly Level[], { index, data }: LevelAt<Level[number]>) =>
  levels.map((now, at) => (at === index ? data : now));

/** A case that changes single rows, wherever they stand. */
const onRows = <Payload>(change: (row: LocationRow, payload: Payload) => LocationRow) =>
  onLevels(({ heirarchyData }, payload: Payload) => ({
    heirarchyData: heirarchyData.map((level) => level.map((row) => change(row, payload))),
  }));

/**
 * Maps an action type to the case that handles it. The SET cases add a level at the end, the
 * REPLACE cases swap the last one, and the UPDATE cases for classification and product data swap
 * the level at an index: index 1 over levels A and B puts the new data in place of B, while index
 * 2 leaves both as they are. UPDATE_HEIRARCHY_ON_DELETE removes no row: a row whose
 * classificationId is in the payload is replaced whole by the first match, the others stay, and
 * payload rows without a counterpart are ignored.
 */
export const rowCases = {
  SET_CLASSIFICATION_OBJECT: onStack('heirarchyData', push<Level>),
  SET_PRODUCT_HEIRARCHY: onStack('productData', push<Level>),
  SET_FULL_PRODUCT_HEIRARCHY: onLevels(({ fullProductData }, level: Level, { replaceLast: instead }) => ({
    fullProductData: (instead ? replaceLast : push<Level>)(fullProductData as Level[], level),
  })),
  REPLACE_HEIRARCHY_DATA: onStack('heirarchyData', replaceLast),
  REPLACE_PRODUCT_HEIRARCHY_DATA: onStack('productData', replaceLast),
  REPLACE_FULL_PRODUCT_HEIRARCHY_DATA: onStack('fullProductData', replaceLast),
  UPDATE_CLASSIFICATION_DATA: onStack('heirarchyData', replaceAt),
  UPDATE_PRODUCT_HEIRARCHY_DATA: onStack('productData', replaceAt),
  UPDATE_FULL_PRODUCT_HEIRARCHY_DATA: onStack('fullProductData', (levels, change: LevelAt<Level[number]>) =>
    replaceAt(levels, change).map((level) => level.map(withoutHandles) as Level),
  ),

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
};

/**
 * Copies a row without its two handle fields and leaves the original untouched. The full product
 * update runs it over the rows of every level, not just the replaced one. It is declared after
 * rowCases, which works because rowCases mentions it only inside a function that runs later;
 * passing it directly to onStack would fail while the module loads.
 */
const withoutHandles = ({ refea: _refea, refcs: _refcs, ...row }: LevelProduct): LevelProduct => row;

/** The node that got the items has more to count, and so has each node above it. */
function withItemsAdded(
  levels: LocationRow[][],
  { itemCount, classificationId }: AddedItems,
): LocationRow[][] {
  // The id to look for in the next level. It changes during the walk, from the node itself to its
  // parent and so on upwards, and is null once a node without a parent has been counted.
  let sought: number | null = classificationId;
  // Runs from the deepest level to the top, because a parent stands in a level above its child;
  // the other way round, the parent's level would be past before its id was known. Take a top row
  // with id 1 and target 10, and below it a row with id 2, parent 1 and target 4. Adding 3 items
  // to id 2 turns 4 into 7, then 10 into 13.
  return levels.reduceRight<LocationRow[][]>((below, level) => {
    // Compares with the current value of sought, so at most one row per level grows.
    const node = level.find((row) => row.classificationId === sought);
    // A level without the node is kept as the same array and the search goes on unchanged, which
    // skips levels deeper than the node. If the id is in no open level, no count changes.
    if (!node) return [level, ...below];
    // Must follow the check above, as it reads the found node, and must come before the next level
    // is visited.
    sought = node.parentId;
    // A new object is made because the store runs with the immutability check off, so a change to
    // the row in place would go unreported.
    const grown = { ...node, productProgressTarget: node.productProgressTarget + itemCount };
    // Only the found row is exchanged, by identity, and the other rows keep their references.
    // Putting the level in front restores the original order, since the walk goes backwards.
    return [level.map((row) => (row === node ? grown : row)), ...below];
  }, []);
}
