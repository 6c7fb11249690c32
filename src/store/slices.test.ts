/*
 * Checks the root reducer and the action creators against one table, `slices`, which says for each
 * slice which creator uses which stem and which record or field changes. The table is flattened
 * into rows for three parameterised tests: the reducer's answer to each type, the types that each
 * creator dispatches, and the plain setters. A further test compares the table with what the
 * action modules export, so that a creator without a row is noticed. The remaining tests play
 * longer sequences, such as a sign-out. The reducer tests share the state `start`, which no
 * reducer may mutate.
 */
import type { UnknownAction } from '@reduxjs/toolkit';

import * as dashboard from './dashboardActions';
import * as inventory from './inventoryActions';
import * as notifications from './notificationActions';
import * as approvals from './orderApprovalActions';
import * as orderGuides from './orderGuideActions';
import * as orderHistory from './orderHistoryActions';
import * as receiving from './receivingActions';
import * as cart from './shoppingCartActions';
import * as lists from './shoppingListActions';
import * as signIn from './signInActions';
import { AppDispatch, rootReducer, RootState } from './store';
import * as unused from './unusedActions';

// Every slice with its creators: the requests, the record that each of them updates, and the plain fields.

jest.mock('#/foundation/analytics');

/**
 * `main` has no table below; it appears only in the sign-out test, as the connection flag.
 */
type SliceName = Exclude<keyof RootState, 'main'>;
/**
 * Creators are given by their export names, as plain strings that the compiler does not check; the
 * test of the tables catches a name that no module exports.
 */
type Slice = {
  name: SliceName;
  creators: object;
  reset: [creator: string, type: string];
  /** No record: the outcome leaves no trace. */
  requests: [creator: string, stem: string, record: string | null][];
  /** What is an empty list before the first answer, not null. */
  lists?: string[];
  /** The creator's argument becomes the field's value. */
  setters?: [creator: string, type: string, field: string][];
  /** Tried in the slice's own test. */
  others?: string[];
};

/**
 * Four slices have a filter panel and export these same names, so they share this list under
 * `others`.
 */
const filterEdits = ['expandFilterCatagory', 'selectFilter', 'clearFilters', 'showMoreOrLess'];

/**
 * A new creator needs a row here, or the test of the tables fails. A row under `requests` is
 * enough to have both its reducer cases and its dispatched types tested; a record that starts as
 * an empty list must also be named in `lists`, otherwise null is expected.
 */
const slices: Slice[] = [
  {
    name: 'signInReducer',
    creators: signIn,
    reset: ['resetSignIn', 'RESET_SIGNIN'],
    requests: [
      ['signInUser', 'SIGN_IN', 'signIn'],
      ['ssoTokenLogin', 'SIGN_IN', 'signIn'],
      ['logOutUser', 'LOGOUT_USER', 'logout'],
      ['fetchLoginInfo', 'GET_LOGIN_INFO', 'loginInfo'],
      ['unitImpersonate', 'IMPERSONATE_UNIT', 'impersonate'],
      ['fetchUserPref', 'USER_PREF', 'userPref'],
      ['setUserPref', 'USER_PREF', 'userPref'],
      ['userPrefDelete', 'DELETE_USER_PREF', 'deleteUserPref'],
      ['acceptPrivacyPolicy', 'ACCEPT_PRIVACY_POLICY', 'policyAccepted'],
      ['getVersion', 'GET_APP_VERSION', 'appVersion'],
      ['postLoginTracking', 'POST_LOGIN_TRACKING', null],
    ],
    setters: [
      ['cahngeLanguage', 'CHANGE_LANGUAGE', 'selectedLanguage'],
      ['switchRecentLoggedIn', 'IS_RECENT_LOGGED_IN', 'isRecentLoggedIn'],
    ],
    others: ['saveLoginInfo'],
  },
  {
    name: 'inventoryReducer',
    creators: inventory,
    reset: ['resetInventory', 'RESET_INVENTORY'],
    requests: [
      ['fetchUnits', 'GET_UNITS', 'units'],
      ['fetchUnitLocations', 'GET_UNIT_LOCATIONS', 'locations'],
      ['fetchProducts', 'GET_PRODUCTS', 'products'],
      ['fetchProductsOfAccounts', 'GET_PRODUCTS', 'products'],
      ['fetchInventorySummary', 'GET_INVENTORY_SUMMARY', 'inventorySummary'],
      ['getFiscalDates', 'GET_FISCAL_DATES', 'fiscalDates'],
      ['getOpenFiscalDates', 'GET_OPEN_FISCAL_DATES', 'openFiscalDates'],
      ['upsyncProducts', 'UPDATE_PRODUCTS', 'productsUpdate'],
      ['offlineInvTaken', 'OFFLINE_INV_TAKEN', null],
      ['moveProductItem', 'MOVE_PRODUCT', 'moveProduct'],
      ['deleteProductItem', 'DELETE_PRODUCT', 'deleteProduct'],
      ['addProductItemOffCatalog', 'ADD_OFFCATALOG_ITEM', 'addOffCatalogItem'],
      ['callAddClassificationApi', 'CREATE_CLASSIFICATION', 'classification'],
      ['callRenameClassificationApi', 'RENAME_CLASSIFICATION', 'renameClassification'],
      ['callDeleteClassificationApi', 'DELETE_CLASSIFICATION', 'deleteClassification'],
      ['createInventorySchedule', 'CREATE_INVENTORY_SCHEDULE', 'scheduleCreated'],
      ['fetchCloseInventoryInfo', 'GET_CLOSE_INVENTORY_INFO', 'closeInventoryInfo'],
      ['callCloseInventoryApi', 'CLOSE_INVENTORY', 'inventoryClosed'],
    ],
    lists: ['units', 'locations', 'products', 'productsUpdate'],
    setters: [
      ['changeUnit', 'CHANGE_UNIT', 'selectedUnit'],
      ['changeSelectedLocation', 'SELECTED_LOCATION', 'selectedLocationObject'],
      ['setDeleteStatus', 'IS_DELETE_IN_PROGRESS', 'deleteInProgress'],
      ['setUpsyncInProgress', 'UPSYNC_IN_PROGRESS', 'upsyncInProgress'],
      ['setDownsyncInProgress', 'DOWNSYNC_IN_PROGRESS', 'downsyncInProgress'],
      ['dataAvailableForUpsync', 'IS_DATA_AVAILABLE_FOR_UPSYNC', 'dataAvailableForUpsync'],
      ['showInternetToast', 'SHOW_INTERNET_TOAST', 'showInternetToast'],
      ['manualSyncInProgress', 'MANUAL_SYNC_IN_PROGRESS', 'manualSyncInProgress'],
      ['isAddingInInventory', 'IS_ADDING_IN_INVENTORY', 'isAddingInInventory'],
      ['callManualSync', 'SET_CALL_MANUAL_SYNC', 'callManualSync'],
      ['toggleInventoryUpdateState', 'IS_INVENTORY_UPDATING', 'isInventoryUpdating'],
      ['isInventoryRemoving', 'IS_REMOVING_INVENTORY', 'isRemovingInventory'],
      ['updateFiscalData', 'CHANGE_FISCAL', 'fiscalData'],
      ['isInvModuleOpened', 'IS_INVENTORY_MODULE_OPENED', 'isInventoryModuleOpened'],
      ['isInventoryOpenedFromDrawer', 'INVENTORY_OPENED_FROM_DRAWER', 'inventoryOpenedFromDrawer'],
      ['toggleInvAutoSyncEnableState', 'TOGGLE_INV_SYNC_ENABLE_STATE', 'autoSyncEnabled'],
    ],
    others: [
      'addUnitsToReducer',
      'setHeirarchy',
      'addSelectedClassification',
      'setProductHeirarchy',
      'setFullProductHeirarchy',
      'changeClassificationIndex',
      'removeHeirarchy',
      'clearClassifcationData',
      'replaceHeirarchyData',
      'replaceProductHeirarchyData',
      'replaceFullProductHeirarchyData',
      'updateClassificationData',
      'updateProductHeirarchyData',
      'updateFullProductHeirarchyData',
      'updateChildCountInStore',
      'renameHeirarchyData',
      'updateHeirarchyOnDelete',
      'addItemToHeirarchy',
      'forgetUnit',
    ],
  },
  {
    name: 'dashBoardReducer',
    creators: dashboard,
    reset: ['resetDashboard', 'RESET_DASHBOARD_STATES'],
    requests: [
      ['fetchAccounts', 'GET_ACCOUNTS', 'accounts'],
      ['searchProduct', 'SEARCH_PRODUCT', 'searchedProducts'],
      ['fetchLocationsForDashboard', 'GET_LOCATIONS_DASHBOARD', 'dashboardLocations'],
      ['fetchBudgetHeader', 'GET_BUDGET_HEADER', 'budgetHeader'],
      ['getContactInfo', 'FETCH_USER_CONTACT_INFO', 'contactInfo'],
      ['getRegions', 'GET_REGIONS', 'regions'],
      ['contactInfoUpdate', 'UPDATE_USER_CONTACT_INFO', 'updateContactInfo'],
      ['fetchFiscalInventoryReminder', 'GET_FISCAL_INVENTORY_REMINDER', 'fiscalInventoryReminder'],
      ['resetForceUserInfoReview', 'RESET_FORCE_USER_INFO', 'resetForceUserInfo'],
      ['invCloseReminderSeen', 'CLOSE_INV_REMINDER_SEEN', 'invCloseReminderSeen'],
      ['setAccountsSelection', 'SET_ACCOUNT_SELECTION', 'accountsChange'],
    ],
    lists: ['accounts', 'searchedProducts', 'dashboardLocations', 'budgetHeader'],
    setters: [
      ['saveUserDetails', 'SAVE_USER_DETAILS', 'userDetails'],
      ['changeTIstatus', 'CHANGE_DASHBOARD_TAKE_INVENTORY_STATUS', 'takeInventoryStatus'],
      ['changeTabNavigationState', 'CHANGE_TAB_NAVIGATION_SCREEN', 'selectedTabState'],
      ['saveNewAccounts', 'SAVE_NEW_ACCOUNTS', 'newAccounts'],
      ['setIsAccountChanged', 'IS_ACCOUNTS_CHANGED', 'isAccountsChanged'],
      ['fetchDataOnUnitChange', 'FETCH_DATA_ON_UNIT_CHANGE', 'fetchDataAfterUnitChange'],
      ['refetchTabDataAfterChange', 'REFETCH_TABLET_DATA_ON_ACCOUNT_CHANGE', 'refetchTabData'],
      ['setInventoryTab', 'INVENTORY_TYPE_LOADING', 'inventoryLoadingType'],
    ],
    others: ['saveAccounts', 'resetSetAccount'],
  },
  {
    name: 'orderGuideReducer',
    creators: orderGuides,
    reset: ['resetOrderGuides', 'RESET_ORDER_GUIDES_STATES'],
    requests: [
      ['fetchOrderGuides', 'GET_DC_LIST', 'dcList'],
      ['fetchOgCategoryTree', 'GET_OG_CATEORY_TREE', 'category'],
      ['fetchOgProducts', 'GET_OG_PRODUCTS', 'products'],
      ['fetchCartSummary', 'GET_CART_SUMMARY', 'cartSummary'],
      ['cartUpdate', 'UPDATE_CART', 'updateCart'],
      ['addItemToSL', 'ADD_ITEM_TO_SHOPPING_LIST', 'addToSL'],
      ['fetchProductDetails', 'GET_PRODUCT_DETAILS', 'productDetails'],
      ['fetchFilters', 'GET_FILTER_LIST', 'filters'],
      ['addUpdateItemsToCart', 'ADD_UPDATE_ITEMS', 'addUpdateItems'],
      ['associateBarCode', 'ASSOCIATE_BARCODE', 'addBarcode'],
      ['getSubsReplaceOptions', 'GET_SUBSTITUTE_REPLACE_OPTIONS', 'subsReplaceOptions'],
      ['itemSubsReplace', 'ITEM_SUBSTITUTE_REPLACE', 'substituteReplaceItem'],
    ],
    others: [
      'setHeirarchy',
      'changeCategoryIndex',
      'addSelectedCategory',
      'removeCategoryHeirarchy',
      'clearProductData',
      ...filterEdits,
    ],
  },
  {
    name: 'shoppingListsReducer',
    creators: lists,
    reset: ['resetShoppingLists', 'RESET_SHOPPING_LIST_STATES'],
    requests: [
      ['addShoppingList', 'CREATE_SHOPPING_LIST', 'makeShoppingList'],
      ['fetchShoppingList', 'GET_SHOPPING_LIST', 'shoppingList'],
      ['modifyShoppingList', 'UPDATE_SHOPPING_LIST', 'update'],
      ['deleteShoppingList', 'DELETE_SHOPPING_LIST', 'deleteShoppingList'],
      ['duplicateShoppingListApi', 'DUPLICATE_SHOPPING_LIST', 'duplicateShoppingList'],
      ['getSLItems', 'GET_SHOPPING_LIST_ITEMS', 'products'],
      ['shoppingItemDelete', 'DELETE_SHOPPING_LIST', 'deleteShoppingList'],
      ['addSLToCart', 'ADD_SHOPPING_LIST_TO_CART', 'addShoppingListToCart'],
      ['addSLItemsToCart', 'ADD_SHOPPING_LIST_ITEMS_TO_CART', 'addShoppingItems'],
      ['deleteItem', 'DELETE_ITEM_FROM_CART', 'deleteItem'],
      ['rearrangeShoppingListItemSequence', 'REARRANGE_SHOPPING_LIST_ITEM', 'rearrangeItem'],
      ['defaultQuanUpdate', 'UPDATE_DEFAULT_QUAN', 'updateDefaultQuan'],
      ['cartUpdateForSLItems', 'ADD_UPDATE_SL_ITEMS_TO_CART', 'cartUpdateForSLItems'],
    ],
    lists: ['shoppingList', 'products'],
  },
  {
    name: 'shoppingCartReducer',
    creators: cart,
    reset: ['resetShoppingCartStates', 'RESET_CART_STATES'],
    requests: [
      ['fetchCartInfo', 'GET_CART_INFO', 'cartInfo'],
      ['fetchCheckoutInfo', 'GET_CHECKOUT_INFO', 'checkoutInfo'],
      ['saveProductForLater', 'SAVE_PRODUCT_FOR_LATER', 'saveToLater'],
      ['fetchSavedProducts', 'GET_SAVED_PRODUCTS', 'savedProducts'],
      ['removeSavedProducts', 'DELETE_SAVED_PRODUCTS', 'deleteSavedProducts'],
      ['addProductsToCart', 'SAVE_PRODUCT_TO_CART', 'addProductToCart'],
      ['validateCheckoutCard', 'VALIDATE_CHECKOUT', 'validateCheckout'],
      ['orderSubmit', 'SUBMIT_ORDER', 'submitOrder'],
      ['checkoutItemUpdate', 'UPDATE_CHECKOUT_ITEM', 'updateCheckoutItem'],
      ['inventoryCheck', 'CHECK_INVENTORY', 'checkInventory'],
      ['addItemNotes', 'ADD_NOTE', 'addNotesToCart'],
    ],
    lists: ['savedProducts'],
  },
  {
    name: 'orderHistoryReducer',
    creators: orderHistory,
    reset: ['resetOrderHistory', 'RESET_ORDER_HISTORY'],
    requests: [
      ['fetchOrderHistory', 'GET_ORDER_HISTORY', 'orderHistory'],
      ['fetchOrderInvoice', 'GET_ORDER_INVOICE', 'orderInvoice'],
      ['fetchOrderHistoryDetails', 'GET_ORDER_HISTORY_DETAILS', 'orderHistoryDetails'],
      ['fetchOrderProducts', 'GET_ORDER_PRODUCTS', 'orderHistoryDetails'],
      ['fetchOrderSummary', 'ORDER_DETAIL_SUMMARY', 'orderSummary'],
      ['addPreviousOrderToCart', 'ADD_FROM_ORDER_TO_CART', 'addPreviousOrderTocart'],
      ['addPreviousOrderItemsToCart', 'ADD_PRODUCT_FROM_ORDER_TO_CART', 'addPreviousOrderItemsTocart'],
      ['deleteOrderItem', 'DELETE_ORDER_PRODUCT', 'deleteItemsFromcart'],
      ['fetchOrderFilters', 'GET_ORDER_FILTERS', 'orderFilters'],
      ['fetchRejectedImages', 'GET_RECEIPT_IMAGE', 'receiptImage'],
    ],
    others: filterEdits,
  },
  {
    name: 'notificationReducer',
    creators: notifications,
    reset: ['resetNotifications', 'RESET_NOTIFICATIONS'],
    requests: [
      ['fetchBulletins', 'GET_BULLETIN', 'bulletin'],
      ['acknowledgeBulletinsAction', 'ACKNOWLEDGE_BULLETIN', 'acknowledgeBulletins'],
      ['fetchOrderApprovals', 'GET_ORDER_APPROVAL', 'orderApprovals'],
    ],
    setters: [['saveRemainderDay', 'SAVE_REMAINDER_DAY', 'remainderDay']],
    others: ['saveBulletins'],
  },
  {
    name: 'orderApprovalReducer',
    creators: approvals,
    reset: ['resetOrderApprovalStates', 'CLEAR_ORDER_APPROVAL_STATES'],
    requests: [
      ['fetchPendingOrders', 'GET_PENDING_ORDERS', 'orders'],
      ['processOrderWorkflow', 'DDA_ORDER', 'processOrder'],
      ['fetchWorkflowDetails', 'WORKFLOW_DETAILS', 'details'],
      ['addOrderNotes', 'ADD_ORDER_NOTE', 'ordernotes'],
      ['fetchOaFilters', 'GET_OA_FILTER', 'filters'],
    ],
    others: filterEdits,
  },
  {
    name: 'receivingReducer',
    creators: receiving,
    reset: ['resetReceivingStates', 'RESET_RECEIVING_STATES'],
    requests: [
      ['fetchReceivingData', 'GET_RECEIVING_DATA', 'receivingData'],
      ['fetchReceiptProducts', 'GET_RECEIPT_PRODUCTS', 'receiptProducts'],
      ['startCreatingReceipt', 'START_RECEIPT', 'createReceipt'],
      ['partialReceiptSave', 'SAVE_PARTIAL_RECEIPT', 'savePartialReceipt'],
      ['deleteReceipt', 'RECEIPT_DELETE', 'receiptDelete'],
      ['fetchRejectReasons', 'GET_RECEIPT_REJECT_REASONS', 'rejectReasons'],
      ['itemReject', 'REJECT_ITEM', 'rejectItem'],
      ['closeReceipt', 'RECEIPT_CLOSE', 'receiptClose'],
      ['fetchReceiptHeader', 'GET_RECEIPT_HEADER', 'receiptHeader'],
      ['fetchReceiptSummary', 'GET_RECEIPT_SUMMARY', 'receiptSummary'],
      ['addProducts', 'ADD_PRODUCTS_TO_RECEIPT', 'productsAdd'],
      ['deleteItem', 'RECEIPT_ITEM_DELETE', 'itemDelete'],
      ['fetchReceiptOrderFilters', 'GET_RECEIPT_FILTERS', 'receiptOrderFilter'],
      ['editAdditionalCharge', 'ADDITIONAL_CHARGE_EDIT', 'additionalChargeEdit'],
      ['duplicateReceipt', 'CHECK_DUPLICATE_RECEIPT', 'checkDuplicate'],
      ['makeReceiptWithoutPo', 'CREATE_RECEIPT_WITHOUT_PO', 'receiptWithoutPo'],
      ['checkOffCatalogItem', 'CHECK_OFF_CATALOG_ITEM', 'checkOffcatalogItemData'],
      ['reviewReceiptProducts', 'RECEIPT_PRODUCTS_REVIEW', 'receiptProdReview'],
    ],
    others: filterEdits,
  },
];

/** Types that are not spelled "<stem>_PROGRESS", "<stem>_SUCCESS" or "<stem>_ERROR". */
const irregularTypes: Record<string, string> = {
  SIGN_IN_ERROR: 'SIGN_IN_FAILURE',
  CREATE_CLASSIFICATION_SUCCESS: 'CREATE_CLASSIFICATION_SUCEESSS',
  RENAME_CLASSIFICATION_SUCCESS: 'RENAME_CLASSIFICATION_SUCEESSS',
  GET_RECEIVING_DATA_PROGRESS: 'GET_RECEIVING_DATA_IN_PROGRESS',
  GET_RECEIPT_PRODUCTS_PROGRESS: 'GET_RECEIPT_PRODUCTS_IN_PROGRESS',
  START_RECEIPT_PROGRESS: 'START_RECEIPT_IN_PROGRESS',
  RECEIPT_DELETE_PROGRESS: 'RECEIPT_DELETE_IN_PROGRESS',
};
/**
 * Spells a type as the reducers expect it: ('SIGN_IN', 'ERROR') gives SIGN_IN_FAILURE from the
 * table, ('GET_UNITS', 'SUCCESS') falls through to GET_UNITS_SUCCESS. The table repeats the
 * irregular spellings instead of using `requestTypes`, so a changed spelling in the engine fails
 * here.
 */
const typeOf = (stem: string, ending: 'PROGRESS' | 'SUCCESS' | 'ERROR') =>
  irregularTypes[`${stem}_${ending}`] ?? `${stem}_${ending}`;

/**
 * An undefined state makes every slice return its initial value. The type START only has to be one
 * that no slice handles.
 */
const start = rootReducer(undefined, { type: 'START' });
/**
 * Plays the actions from left to right, each on the state that the one before it left. Without
 * actions the given state itself comes back, and an ignored action must keep its identity too,
 * which the `toBe(start)` checks rely on.
 */
const move = (state: RootState, ...actions: UnknownAction[]) => actions.reduce(rootReducer, state);

/** One part of a slice, by the name that the tables above give. */
const held = (state: RootState, slice: SliceName, name: string) =>
  (state[slice] as Record<string, unknown>)[name];
/** The state with another value there; nothing else may differ. */
const holding = (slice: SliceName, name: string, value: unknown) => ({
  ...start,
  [slice]: { ...start[slice], [name]: value },
});

/** Filter panels keep what they build from the reply, two records keep no reply at all. */
const builds = ['filters', 'orderFilters', 'receiptOrderFilter'];
/**
 * These two are left out of the general test of the records and have one of their own below.
 */
const keepsNone = ['inventoryClosed', 'accountsChange'];

/**
 * One row per creator, so `signInReducer` gives 11. Creators that share a stem give a row each:
 * SIGN_IN is tried twice with the same expectations. Only the type of the reset is carried along,
 * because the creator's name is not needed here.
 */
const requests = slices.flatMap(({ name, lists = [], reset, requests: rows }) =>
  rows.map(([creator, stem, record]) => ({ slice: name, creator, stem, record, lists, reset: reset[1] })),
);

// A null record becomes an empty text only to satisfy `includes`; such rows stay in and are
// checked for leaving no trace.
test.each(requests.filter(({ record }) => !keepsNone.includes(record ?? '')))(
  '$slice: $stem moves $record',
  ({ slice, stem, record, lists, reset }) => {
    // The payload is no real reply. A plain record stores whatever it gets, so an object that can
    // be recognised afterwards is enough.
    const success = { type: typeOf(stem, 'SUCCESS'), payload: { a: 'reply' }, extra: null };
    // A different body from the success, so that the checks below can tell which of the two a
    // record holds.
    const failure = { type: typeOf(stem, 'ERROR'), payload: { message: 'no' }, extra: null };
    // `toBe` asks for the very same object: a progress type may not even copy the state, since no
    // record follows it.
    expect(move(start, { type: typeOf(stem, 'PROGRESS'), extra: null })).toBe(start);
    // With no record to fill, neither outcome may change anything. The `return` ends the test
    // here, and below this line `record` is a string.
    if (record === null) return expect(move(start, success, failure)).toBe(start);

    // What a filter panel builds is not compared in detail, only that it is an object; any other
    // record must hold the payload itself.
    const response = builds.includes(record) ? expect.any(Object) : success.payload;
    // An empty list or null, as `lists` says. This checks the table as well: a record missing from
    // `lists` would be compared with null and fail.
    const empty = builds.includes(record) ? expect.any(Object) : lists.includes(record) ? [] : null;
    // Both flags are down before the first request, so a screen can tell "not asked yet" from
    // either outcome.
    expect(held(start, slice, record)).toEqual({ success: false, error: false, response: empty });
    // The whole root state is compared, not just the record. A reply that also reached another
    // record or slice would fail here.
    expect(move(start, success)).toEqual(holding(slice, record, { success: true, error: false, response }));
    // These outlast a failure.
    const kept = ['bulletin', 'accounts', 'cartSummary'].includes(record) ? success : failure;
    // A failure swaps the flags. The response becomes { message: 'no' }, even for a filter panel,
    // but the three records named above still hold { a: 'reply' } from the success before it.
    const failed = { success: false, error: true, response: kept.payload };
    // The failure follows a success on purpose: from `start` alone it would not show whether
    // `success` is lowered and the old reply replaced.
    expect(move(start, success, failure)).toEqual(holding(slice, record, failed));
    // A reset lowers `error` and leaves the response, so after it the error body is still there
    // with both flags false. Readers of a record therefore cannot go by the flags alone.
    const lowered = { ...failed, error: false };
    // This sends the type from the table; that the reset creator really makes this type is checked
    // in the test of the tables.
    expect(move(start, success, failure, { type: reset })).toEqual(holding(slice, record, lowered));
  },
);

// Here the payload must not be stored at all, which the general test above could not express.
test('two requests keep only that they ended', () => {
  // Each call begins again at `start`, so the outcomes below do not build on one another.
  const outcome = (type: string) => move(start, { type, payload: { a: 'reply' }, extra: null });
  // The expected record has no `response`. `toEqual` would overlook one that is undefined, but not
  // the payload { a: 'reply' }.
  expect(outcome('CLOSE_INVENTORY_SUCCESS')).toEqual(
    holding('inventoryReducer', 'inventoryClosed', { success: true, error: false }),
  );
  // The error body is dropped just as the reply is.
  expect(outcome('CLOSE_INVENTORY_ERROR')).toEqual(
    holding('inventoryReducer', 'inventoryClosed', { success: false, error: true }),
  );
  // A failed selection is ignored altogether: the same state object comes back and no `error` flag
  // is raised.
  expect(outcome('SET_ACCOUNT_SELECTION_ERROR')).toBe(start);
  // Kept for the loop below, which lowers the flag again.
  const chosen = outcome('SET_ACCOUNT_SELECTION_SUCCESS');
  // One success changes two things: the record, and the separate field `isAccountsChanged`.
  expect(chosen.dashBoardReducer).toMatchObject({
    accountsChange: { success: true },
    isAccountsChanged: true,
  });
  // Either reset takes `accountsChange` back to its start, but `isAccountsChanged` must stay true.
  // Comparing the whole slice shows that nothing else was touched.
  for (const lower of [dashboard.resetSetAccount(), unused.resetDashboard()])
    expect(move(chosen, lower).dashBoardReducer).toEqual({
      ...start.dashBoardReducer,
      isAccountsChanged: true,
    });
});

// Runs every creator, including those without a record and the two that keep no reply, and listens
// to what it dispatches. No reducer takes part, so this covers the link from creator to stem and
// the test above the link from stem to record.
test.each(requests)('$slice: $creator reports under $stem', async ({ slice, creator, stem }) => {
  // Keeps debug output out of the test report.
  jest.spyOn(console, 'debug').mockImplementation();
  // The rejection stands for a lost connection: nothing goes over the network, and each creator
  // ends on its failure path without needing a fitting reply.
  jest.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Network request failed'));
  const reported: string[] = [];
  // The creator is called without arguments, since their values do not matter when the request
  // fails. The cast makes the returned function callable directly, without a store.
  const request = creatorOf(slice, creator)() as Parameters<AppDispatch>[0] & CallableFunction;
  // The first argument replaces `dispatch` and only notes the type. The second replaces
  // `getState`, for creators made with `requestActionWith`, which read values from the store.
  // Awaiting the result matters: the error type is dispatched only after the rejection.
  await request(
    ({ type }: UnknownAction) => reported.push(type),
    () => start,
  );
  // Exactly these two, in this order. For START_RECEIPT they are START_RECEIPT_IN_PROGRESS and
  // START_RECEIPT_ERROR.
  expect(reported).toEqual([typeOf(stem, 'PROGRESS'), typeOf(stem, 'ERROR')]);
});

/**
 * Slices without setters fall back to an empty list and add no rows.
 */
const setters = slices.flatMap(({ name, setters: rows = [] }) =>
  rows.map(([creator, type, field]) => ({ slice: name, creator, type, field })),
);

// Covers both halves of a setter at once: the action that the creator makes, and the one field
// that the reducer changes with it.
test.each(setters)('$slice: $creator sets $field', ({ slice, creator, type, field }) => {
  // The text 'given' serves for each field, whatever its declared type, because a setter stores
  // the payload unexamined.
  const action = creatorOf(slice, creator)('given') as UnknownAction;
  expect(action).toEqual({ type, payload: 'given' });
  // For `setDeleteStatus`, for example, `deleteInProgress` must become 'given' while the rest of
  // the root state still equals `start`.
  expect(move(start, action)).toEqual(holding(slice, field, 'given'));
});

// Keeps the tables complete in both directions: an exported creator without a row fails, and so
// does a row whose creator exists nowhere.
test.each(slices)('$name: the tables name every creator', ({ creators, reset, requests: rows, ...more }) => {
  // Not every slice has these two lists, so a missing one counts as empty.
  const { setters: fields = [], others = [] } = more;
  // A name listed twice would stay twice and fail the comparison below.
  const named = [reset[0], ...rows.map(([name]) => name), ...fields.map(([name]) => name), ...others];
  // Some creators in the tables are exported by `unusedActions` and not by the slice's own module;
  // those are dropped here. A name found in neither place is kept on purpose, so that a
  // misspelling fails the next line.
  const own = named.filter((name) => name in creators || !(name in unused));
  // Both sides are sorted because the order of the rows has no meaning. `filter` and `Object.keys`
  // return new arrays, so sorting them in place does not disturb the tables.
  expect(own.sort()).toEqual(Object.keys(creators).sort());
  // This goes through `creatorOf`, since a reset creator may be one of those in `unusedActions`.
  expect(creatorOf(more.name, reset[0])()).toEqual({ type: reset[1] });
});

/**
 * Looks a creator up by name among the slice's own and those of `unusedActions`. It is a constant
 * declared below its first uses, which works because the test callbacks run only after the whole
 * module has been evaluated.
 */
const creatorOf = (slice: SliceName, name: string) => {
  const { creators } = slices.find((other) => other.name === slice)!;
  // The slice's own creators are spread last, so they win where both modules export the same name.
  return ({ ...unused, ...creators } as Record<string, (...given: unknown[]) => unknown>)[name]!;
};

// Data saved earlier is put back into the records that requests normally fill. A raised `success`
// would make it look like a fresh answer.
test('a stored record comes back without raising a flag', () => {
  // Only `username` is given: it is the field by which `asRecord` recognises the login info. The
  // cast covers the missing rest.
  const given = { username: 'ana' } as Parameters<typeof signIn.saveLoginInfo>[0];
  // Four slices are restored in one run; the empty lists show that even an empty stored value is
  // taken as it is.
  const restored = move(
    start,
    signIn.saveLoginInfo(given),
    dashboard.saveAccounts([]),
    inventory.addUnitsToReducer([]),
    notifications.saveBulletins([]),
  );
  // The given object ends up as the response itself, with both flags present and false.
  expect(restored.signInReducer.loginInfo).toEqual({ success: false, error: false, response: given });
  expect(restored.dashBoardReducer.accounts).toMatchObject({ response: [] });
  // `toBeFalsy` also accepts a record that has no `success` flag at all, which an exact comparison
  // with false would not.
  expect(restored.dashBoardReducer.accounts.success).toBeFalsy();
  const empty = { success: false, error: false, response: [] };
  // The record of the units must have both flags, explicitly false, as must that of the bulletins
  // below.
  expect(restored.inventoryReducer.units).toEqual(empty);
  expect(restored.notificationReducer.bulletin).toEqual(empty);
});

// Follows one state through three stages: `expired`, then `known` with the access code added, then
// `out` after replies and a sign-out.
test('a refused token shows until the next reset; a sign-out leaves only the access code and the connection', () => {
  // These two actions change different parts: one a field of `signInReducer`, the other the
  // connection in `main`.
  const expired = move(
    start,
    { type: 'REFRESH_TOKEN_EXPIRED' },
    { type: 'NETWORK_STATE_CHANGE', payload: false },
  );
  // Compared as a whole, so neither action may touch anything besides its own flag.
  expect(expired).toEqual({
    ...holding('signInReducer', 'isRefreshTokenExpired', true),
    main: { isConnected: false },
  });
  // This is the state that the sign-out must lead back to, so it is taken before any reply
  // arrives.
  const known = move(
    expired,
    { type: 'SAVE_ACCESS_CODE', payload: 'north' },
    { type: 'REMEMBER_ACCESS_CODE', payload: 'true' },
  );
  // One stem from each of five slices: order history, sign-in, notifications, dashboard and cart.
  const stems = ['GET_ORDER_HISTORY', 'GET_LOGIN_INFO', 'GET_BULLETIN', 'GET_BUDGET_HEADER', 'GET_CART_INFO'];
  // The replies and the user details fill records and a field, and the sign-out comes last. A
  // single [{}] is enough as payload, because it differs from both null and an empty list.
  const out = move(
    known,
    ...stems.map((stem) => ({ type: typeOf(stem, 'SUCCESS'), payload: [{}] })),
    { type: 'SAVE_USER_DETAILS', payload: { permissions: ['TAKE_INVENTORY'] } },
    { type: 'CLEAR_STATES_0N_LOGOUT' },
  );
  // The comparison is with `known`, not `start`: the replies are gone, but what was set before
  // them remains. `signInReducer` names four records in its `onSignOut`, and its plain fields are
  // not among them.
  expect(out).toEqual(known);
  // Says outright what the line above only implies, that the access code and the wish to remember
  // it survived.
  expect(out.signInReducer).toMatchObject({ accessCode: 'north', rememberAccessCode: 'true' });
  // The sign-out left the flag true; RESET_SIGNIN lowers it through `onReset`.
  expect(move(out, signIn.resetSignIn()).signInReducer.isRefreshTokenExpired).toBe(false);
});

// Guards against showing one unit's data after a change to another. A slice that forgets to name a
// record of the unit in `ofUnit` fails here, provided that its stem is in the list.
test('nothing of a unit outlasts it', () => {
  // These reach seven slices. A new record that belongs to the unit should have its stem added,
  // since nothing derives this list from the reducers.
  const stems = [
    'GET_ACCOUNTS',
    'GET_BUDGET_HEADER',
    'GET_CART_SUMMARY',
    'GET_SHOPPING_LIST',
    'GET_ORDER_HISTORY',
    'GET_PENDING_ORDERS',
    'GET_ORDER_APPROVAL',
    'GET_BULLETIN',
    'GET_INVENTORY_SUMMARY',
  ];
  // Besides the replies, the chosen accounts are set: they are a plain field, and have to go with
  // the unit as well.
  const known = move(
    start,
    ...stems.map((stem) => ({ type: typeOf(stem, 'SUCCESS'), payload: [{}] })),
    dashboard.saveNewAccounts([7001]),
  );
  // Without this check the next one would prove nothing: had no type matched a record, `known`
  // would still equal `start`.
  expect(known).not.toEqual(start);
  // One action must clear all of them, and the result is compared with the complete initial state.
  expect(move(known, inventory.forgetUnit())).toEqual(start);
});

// The levels form a stack: going down adds a level and a chosen category, going up takes both off
// again.
test('the categories of an order guide: down and up again', () => {
  // A leaf of the tree, so the level below it is empty.
  const node = { treeNodeId: 2, treeNodeName: 'Dairy', hasChildren: false, childNodes: [] };
  const tree = [{ treeNodeId: 1, treeNodeName: 'All', hasChildren: true, childNodes: [node] }];
  // The order follows a user's steps: the first level is shown, a category is chosen, its level of
  // children is added, and the index moves on to it.
  const opened = move(
    start,
    orderGuides.setHeirarchy(tree),
    orderGuides.addSelectedCategory(node),
    orderGuides.setHeirarchy([]),
    orderGuides.changeCategoryIndex(true),
  );
  // After the descent `heirarchyData` has two levels and the index 1 points to the second, the
  // empty one. `selectedCategory` is one shorter, as the first level is reached without a choice.
  const levels = { currentIndex: 1, heirarchyData: [tree, []], selectedCategory: [node] };
  expect(opened.orderGuideReducer.categoryHeirarchy).toEqual(levels);
  // With false the index goes back from 1 to 0, and the removal then drops the last level and the
  // last chosen category. The first level stays, so the tree need not be set again.
  const back = move(opened, orderGuides.changeCategoryIndex(false), orderGuides.removeCategoryHeirarchy());
  expect(back.orderGuideReducer.categoryHeirarchy).toEqual({
    currentIndex: 0,
    heirarchyData: [tree],
    selectedCategory: [],
  });
});
