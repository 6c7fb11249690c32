/*
 * Runs the real endpoint functions against a replaced fetch and compares the request that reaches
 * it with tables written out by hand. Each row goes through send, which calls the function by its
 * name and splits the newest fetch call into address, headers and body. Tokens and language come
 * from storage, which has to be filled before a call, so it is reset ahead of each test. One test
 * ties the table to the exports, so that neither can grow without the other. The rest cover what
 * depends on the device or on storage instead of the values passed in.
 */
import * as device from '#/foundation/device';
import { clearFullStorage, storeItem } from '#/foundation/storage';

import * as index from '.';
import { apiHeaders } from './endpoint';
import { getRejectionImagesApi } from './orders';

// What every endpoint function sends: its name, the values it is given, method and address, and the body.

jest.mock('#/foundation/settings', () => ({ BASE_URL: 'https://service.test' }));
// Fixed values, so that the expected addresses and bodies hold on any machine; the time zone, for
// one, turns up as Europe%2FParis in a query. The __esModule flag makes the namespace import below
// the mock object itself and not a copy, which is what lets the tablet test replace isTablet for
// the modules that read it.
jest.mock('#/foundation/device', () => ({
  __esModule: true,
  os: 'android',
  isTablet: false,
  locale: 'en-US',
  timeZone: 'Europe/Paris',
}));

/**
 * Stands for whatever a caller passes in. Its content means nothing to the functions, so finding
 * it again in the request shows that it was handed on as it came.
 */
const body = { sent: 'unchanged' };
/**
 * A form has to reach fetch as this object and not as JSON text, because the HTTP client writes
 * the multipart body and its boundary from it.
 */
const form = new FormData();
/**
 * The body expected of the order history and invoice calls. Only the parts that differ between
 * rows are parameters. The account ids show how the input is read: the text '1,2' becomes ['1',
 * '2'], still texts, an empty text becomes [], and the array [1, 2] keeps its numbers.
 */
const orders = (orderTimeLineMonths: number, selectedAccountIds: unknown[], searchText: string | null) => ({
  searchText,
  timezone: 'Europe/Paris',
  selectedAccountIds,
  filters: null,
  unitId: 7,
  orderTimeLineMonths,
});

/**
 * Addresses are compared as whole texts, so the order of the parameters counts as well as their
 * encoding: 'a&b c' has to become a%26b%20c, while the comma between the ids 4 and 5 stays bare. A
 * parameter that is undefined disappears, as unitId does for getAccounts without a unit; one that
 * is null or empty stays as "name=". A row without a fourth element demands that no body is sent,
 * which is not the same as {}, an empty object that does go out. A function with a default or a
 * branch has a row for each case shown.
 */
const calls: [name: string, values: unknown[], address: string, sent?: unknown][] = [
  // Sign-in, tokens and preferences
  [
    'signIn',
    [{ username: 'ana', password: 'secret' }],
    'POST /common/api/auth/login',
    { username: 'ana', password: 'secret' },
  ],
  ['ssoLogin', ['sign-on'], 'POST /common/api/auth/zr/ssoLogin'],
  ['refreshToken', [], 'GET /common/api/auth/token'],
  ['logOut', [], 'POST /common/v1/api/auth/logout', { refreshToken: 'refresh' }],
  ['acceptPolicy', [], 'PUT /common/v1/api/auth/privacy-policy?policyAccepted=1', {}],
  ['getLoginInfo', [7], 'GET /common/v1/api/zrLoginInfo?unitId=7'],
  ['getLoginInfo', [], 'GET /common/v1/api/zrLoginInfo?unitId='],
  ['impersonateUnit', [7], 'POST /common/v1/api/impersonateUnit/7'],
  ['getUserPref', ['/all'], 'GET /user/v1/api/zrUserPreferences/all'],
  ['createUserPref', [body], 'POST /user/v1/api/zrUserPreferences', body],
  ['deleteUserPref', [0], 'DELETE /user/v1/api/zrUserPreferences/0'],
  [
    'getAppVersion',
    [true],
    'GET /common/v1/api/application-property/getByName?clientId=0&propertyName=zr.app.version.android',
  ],
  [
    'getAppVersion',
    [],
    'GET /common/v1/api/application-property/getByName?clientId=0&propertyName=zr.android.app.url',
  ],
  ['loginTracking', [body], 'POST /common/v1/api/loginTracking', body],

  // Inventory and locations
  ['getUnits', [], 'GET /company/v1/api/units'],
  ['getUnitsList', [2, 'a&b c'], 'GET /company/v1/api/unitList?page=2&size=200&searchText=a%26b%20c'],
  [
    'getLocations',
    [7, [1, 2]],
    'POST /company/v1/api/companies/unitLocationSummaryUsingAccounts',
    { unitId: 7, selectedAccountIds: [1, 2], fiscalInventoryId: null },
  ],
  [
    'getLocations',
    [7, [1, 2], 9],
    'POST /company/v1/api/companies/unitLocationSummaryUsingAccounts',
    { unitId: 7, selectedAccountIds: [1, 2], fiscalInventoryId: 9 },
  ],
  [
    'getProducts',
    [7, body],
    'POST /inventory/v1/api/inventory/productsWithAccounts?unitId=7&page=0&size=2000&fiscalInventoryId=&classificationId=',
    body,
  ],
  [
    'getProducts',
    [7, body, 3, 50, 9],
    'POST /inventory/v1/api/inventory/productsWithAccounts?unitId=7&page=3&size=50&fiscalInventoryId=9&classificationId=',
    body,
  ],
  ['getInventorySummary', [7], 'GET /company/v1/api/companies/summaries/7?fiscalInventoryId='],
  ['getInventorySummary', [7, 9], 'GET /company/v1/api/companies/summaries/7?fiscalInventoryId=9'],
  [
    'getFiscalDatesApi',
    [7, true],
    'GET /inventory/v1/api/inventory/fiscalWeekDates?unitId=7&skipClosedWeeks=true',
  ],
  [
    'getFiscalDatesApi',
    [7],
    'GET /inventory/v1/api/inventory/fiscalWeekDates?unitId=7&skipClosedWeeks=false',
  ],
  [
    'updateProducts',
    [7, '1700', [body], ''],
    'POST /inventory/v1/api/inventory/updateInventory?unitId=7&lastSyncUnixTimestamp=1700&fiscalInventoryId=',
    [body],
  ],
  ['offlineTakenInv', [body], 'POST /inventory/v1/api/inventory/offlineInventoryTaken', body],
  [
    'moveProduct',
    [[body], 7, 0],
    'POST /inventory/v1/api/inventory/moveInventoryItem?unitId=7&targetClassificationId=0&fiscalInventoryId=',
    [body],
  ],
  ['deleteProduct', [body, 7], 'DELETE /inventory/v1/api/inventory/deleteInventoryItem?unitId=7', body],
  ['addoffCatalogItem', [7, body], 'POST /catalog/v1/api/addoffCatalogItem/7', body],
  [
    'classificationApi',
    [body, 7, 'POST'],
    'POST /company/v1/api/companies/unitlocation/location?unitId=7',
    body,
  ],
  [
    'classificationApi',
    [body, 7, 'PUT'],
    'PUT /company/v1/api/companies/unitlocation/location?unitId=7',
    body,
  ],
  [
    'deleteClassification',
    [null, 7, 'DELETE', 11],
    'DELETE /company/v1/api/companies/unitlocation/location?unitId=7&classificationId=11',
  ],
  ['inventorySchedule', ['POST', 7, body], 'POST /inventory/v1/api/inventory/inventorySchedule/7', body],
  ['getCloseInventoryInfo', [7], 'GET /inventory/v1/api/inventory/closeInventoryInfo?unitId=7'],
  ['closeInventory', [body], 'POST /inventory/v1/api/inventory/closeInventory', body],

  // Accounts, user settings, announcements and approvals
  ['getAccounts', [7], 'GET /company/v1/api/accounts?unitId=7&includeUDIAccount=true'],
  ['getAccounts', [], 'GET /company/v1/api/accounts?includeUDIAccount=true'],
  ['setAccounts', [[1, 2], 7], 'PUT /company/v1/api/account-selection?unitId=7', [1, 2]],
  [
    'getBudgetHeader',
    [7, '1,2'],
    'GET /order/v1/api/orderWorkflow/storeBudgetWorkflow?unitId=7&selectedAccountIds=1,2',
  ],
  ['productSearch', [body, 7], 'POST /catalog/v1/api/productList/paged?unitId=7&page=0&size=10', body],
  ['fetchContactInfo', [7], 'GET /user/v1/api/settings/contact-details?unitId=7'],
  ['updateContactInfo', [7, body], 'PUT /user/v1/api/settings/contact-details?unitId=7', body],
  ['fetchRegions', [7], 'GET /user/v1/api/settings/regions?unitId=7'],
  ['resetUserInfoApi', [7], 'PUT /user/v1/api/settings/resetForceUserInfoReview?unitId=7'],
  [
    'getFiscalInventoryReminder',
    [7],
    'GET /inventory/v1/api/inventory/closedFiscalInventoryReminder?unitId=7',
  ],
  [
    'closeInvReminderSeen',
    [7, 9],
    'PUT /inventory/v1/api/inventory/closeInvReminderSeen?unitId=7&fiscalInventoryId=9',
    {},
  ],
  ['getBulletins', [7], 'GET /company/v1/api/bulletin?unitId=7'],
  ['acknowledgeBulletins', [4], 'PUT /company/v1/api/acknowledge/bulletins?bulletinIds=4'],
  ['acknowledgeBulletins', [[4, 5]], 'PUT /company/v1/api/acknowledge/bulletins?bulletinIds=4,5'],
  ['getOrderApprovals', [], 'GET /order/v1/api/orderWorkflow/pendingOrders'],
  ['getPendingOrders', [], 'POST /order/v1/api/orderWorkflow/workflows', {}],
  ['getPendingOrders', [body], 'POST /order/v1/api/orderWorkflow/workflows', body],
  ['getOaFilters', [], 'GET /order/v1/api/orderWorkflow/filters'],
  [
    'denyDeferApproveOrder',
    [6, true, false, false],
    'POST /order/v1/api/orderWorkflow/denyOrderWorkflow?workflowApproverRowId=6',
  ],
  [
    'denyDeferApproveOrder',
    [6, false, true, false],
    'POST /order/v1/api/orderWorkflow/deferOrderWorkflow?workflowApproverRowId=6',
  ],
  [
    'denyDeferApproveOrder',
    [6, false, false, true],
    'POST /order/v1/api/orderWorkflow/approveOrderWorkflow?workflowApproverRowId=6',
  ],
  [
    'denyDeferApproveOrder',
    [6, false, false, false, true, body],
    'POST /order/v1/api/orderWorkflow/approveOrderWorkflowSubstitution',
    body,
  ],
  [
    'workflowDetails',
    [7, body],
    'POST /order/v1/api/previousOrder/workflowOrderDetails?unitId=7&timezone=Europe%2FParis',
    body,
  ],
  ['addOrderNote', [7, body], 'POST /order/v1/api/orderWorkflow/itemNote?unitId=7', body],

  // Order guides, catalog and order history
  ['getOrderGuides', [7, body], 'POST /order/v1/api/orderguide/getOrderGuides?unitId=7', body],
  ['getOrderGuides', [7, body, true], 'POST /catalog/v1/api/catalog/catalogList?unitId=7', body],
  ['getOgCategoryTree', [7, body], 'POST /order/v1/api/orderguide/categoryTree?unitId=7', body],
  ['getOgCategoryTree', [7, body, true], 'POST /catalog/v1/api/catalog/categoryTree?unitId=7', body],
  ['getOgProducts', [7, body], 'POST /catalog/v1/api/productList/paged?unitId=7&page=0&size=30', body],
  ['getCartSummary', ['1,2', 7], 'GET /order/v1/api/cart/cartsummaryinfo?selectedAccountIds=1,2&unitId=7'],
  ['getCartSummary', [[], 7], 'GET /order/v1/api/cart/cartsummaryinfo?selectedAccountIds=&unitId=7'],
  ['addUpdateCart', [7, body], 'POST /order/v1/api/cart/addupdatecart/7', body],
  ['addItemToShoppingList', [body], 'POST /catalog/v1/api/shoppinglist/manageProduct', body],
  [
    'getProductDetails',
    [7, 3, 1, [1, 2]],
    'GET /catalog/v1/api/productDetail?unitId=7&productId=3&accountId=1&selectedAccountIds=1,2',
  ],
  ['getFilters', [7, body], 'POST /catalog/v1/api/findproductfilters?unitId=7', body],
  [
    'addUpdateItems',
    [7, [body]],
    'POST /order/v1/api/cart/addUpdateItems?unitId=7&replaceQuantities=true',
    [body],
  ],
  ['addBarcode', [body], 'POST /catalog/v1/api/product/associateBarCode', body],
  [
    'getSubstituteReplaceOptions',
    [undefined, body, 1],
    'POST /catalog/v1/api/productSubstitution/replacementOptions?page=1&size=100',
    body,
  ],
  [
    'getSubstituteReplaceOptions',
    [true, body, 1],
    'POST /catalog/v1/api/shoppinglist/replacementOptions?page=1&size=100',
    body,
  ],
  ['itemSubstituteReplace', [body], 'POST /order/v1/api/cart/substituteProducts', body],
  [
    'getOrderHistory',
    [7, '1,2', 'milk'],
    'POST /order/v1/api/previousOrder/orders?page=0&size=50',
    orders(13, ['1', '2'], 'milk'),
  ],
  [
    'getOrderHistory',
    [7, '', null, null, 2],
    'POST /order/v1/api/previousOrder/orders?page=2&size=50',
    orders(13, [], null),
  ],
  [
    'getOrderInvoice',
    [7, [1, 2], ''],
    'POST /order/v1/api/previousOrder/order-invoice?page=0&size=50',
    orders(-13, [1, 2], ''),
  ],
  ['getOrderFilters', [7, '1,2'], 'GET /order/v1/api/previousOrder/filters?unitId=7&selectedAccountIds=1,2'],
  [
    'getOrderHistoryDetails',
    [7, body],
    'POST /order/v1/api/previousOrder/orderProductsWithFilters?unitId=7',
    body,
  ],
  [
    'getOrderProducts',
    [7],
    'POST /order/v1/api/previousOrder/order-products-details?unitId=7&page=0&size=500',
    {},
  ],
  [
    'getOrderProducts',
    [7, 2, body],
    'POST /order/v1/api/previousOrder/order-products-details?unitId=7&page=2&size=500',
    body,
  ],
  ['orderDetailSummary', [7, 3], 'GET /order/v1/api/previousOrder/detail-summary?unitId=7&orderId=3'],
  [
    'orderDetailSummary',
    [7, 3, true],
    'GET /order/v1/api/previousOrder/detail-summary?unitId=7&invoiceIds=3',
  ],
  ['addPreviousOrder', [7, body], 'POST /order/v1/api/previousOrder/addordertocart?unitId=7', body],
  ['addPreviousOrderItems', [7, [body]], 'POST /order/v1/api/cart/addOrderItems?unitId=7', [body]],
  [
    'getRejectionImagesApi',
    [7, 3, undefined, 'ITEM_REJECT_IMAGE'],
    'GET /order/v1/api/receipts/receiptItemRejectionImage?unitId=7&imageId=3&receiptId=0',
  ],
  [
    'getRejectionImagesApi',
    [7, 3, 8, 'REJECTED_ALL_IMAGE'],
    'GET /order/v1/api/receipts/receiptRejectionImage?unitId=7&imageId=3&receiptId=8',
  ],

  // Shopping lists, cart and checkout
  ['createShoppingList', [body, 7], 'POST /catalog/v1/api/shoppinglist?unitId=7', body],
  ['getShoppingList', [7, '1,2'], 'GET /catalog/v1/api/shoppinglist?unitId=7&selectedAccountIds=1,2'],
  [
    'getShoppingList',
    [7, '1,2', 3],
    'GET /catalog/v1/api/shoppinglist?unitId=7&productId=3&selectedAccountIds=1,2',
  ],
  ['updateShoppingList', [7, body], 'PUT /catalog/v1/api/shoppinglist?unitId=7', body],
  [
    'updateShoppingList',
    [7, {}, 4, 'DELETE'],
    'DELETE /catalog/v1/api/shoppinglist?unitId=7&shoppingListId=4',
    {},
  ],
  [
    'duplicateShoppingList',
    [7, 4],
    'POST /catalog/v1/api/shoppinglist/duplicateShoppingList?unitId=7&shoppingListId=4',
    {},
  ],
  ['getSlProducts', [7, body], 'POST /catalog/v1/api/productList?unitId=7', body],
  [
    'deleteShoppingItem',
    [7, 4, 3],
    'DELETE /catalog/v1/api/shoppinglist/deleteItem?unitId=7&shoppingListId=4&productId=3',
  ],
  ['rearrangeShoppingList', [7, [body]], 'PUT /catalog/v1/api/updateSequence?unitId=7', [body]],
  [
    'updateDefaultQuan',
    [7, [body]],
    'PUT /catalog/v1/api/shoppinglist/updateDefaultQuantities?unitId=7',
    [body],
  ],
  [
    'addShoppingListToCart',
    [7, 4, body, 2],
    'POST /order/v1/api/cart/addShoppingListToCart?unitId=7&shoppingListId=4&shoppingListMultiplyFactor=2',
    body,
  ],
  ['addShoppingListItems', [7, [body]], 'POST /order/v1/api/cart/addShoppingListItems?unitId=7', [body]],
  ['deleteItemFromCart', [7, [body]], 'POST /order/v1/api/cart/removeProductQuantity?unitId=7', [body]],
  ['addUpdateSLItemsToCart', [body], 'POST /order/v1/api/cart/addUpdateShoppingListItem', body],
  ['getCartInfo', [7, '1,2'], 'POST /order/v1/api/cart/getcartpageinfo?unitId=7&selectedAccountIds=1,2'],
  ['saveForLater', [7, 1, 3], 'POST /order/v1/api/cart/saveProductForLater?unitId=7&accountId=1&productId=3'],
  ['getSavedProducts', [7, '1,2'], 'GET /order/v1/api/cart/savedProducts?unitId=7&selectedAccountIds=1,2'],
  ['deleteSavedProduct', [5], 'DELETE /order/v1/api/cart/deleteSavedProduct/5'],
  ['saveProductToCart', [7, [body]], 'POST /order/v1/api/cart/saveProductToCart?unitId=7', [body]],
  [
    'getCheckoutInfo',
    [7, '1,2'],
    'GET /order/v1/api/checkout/checkoutPageInfo?unitId=7&selectedAccountIds=1,2',
  ],
  [
    'updateCheckoutItem',
    [7, 'abc', body],
    'POST /order/v1/api/checkout/updateCheckoutItem?unitId=7&sessionId=abc',
    body,
  ],
  ['validateCheckout', [7, body], 'POST /order/v1/api/checkout/validateCheckoutCard?unitId=7', body],
  ['submitOrder', [7, body], 'POST /order/v1/api/checkout/submitOrder?unitId=7', body],
  ['addItemNote', [7, body], 'POST /order/v1/api/cart/itemNote?unitId=7', body],
  ['checkInventory', [7, body], 'POST /inventory/v1/api/rti/checkInventoryUsingSessionId?unitId=7', body],

  // Receiving
  ['getReceivingData', [7, 2, body], 'POST /order/v1/api/receipts/orders?unitId=7&page=2&size=20', body],
  ['startReceipt', [body], 'POST /order/v1/api/receipts/create', body],
  ['getReceiptProducts', [body, 3, 'BRAND'], 'POST /order/v1/api/receipts/receipt-products?sort=BRAND', body],
  ['getReceiptProducts', [body], 'POST /order/v1/api/receipts/receipt-products?sort=SEQUENCENO', body],
  [
    'getReceiptHeader',
    [7, 1, 8, 3],
    'GET /order/v1/api/receipts/receipt-header?unitId=7&accountId=1&receiptId=8&orderId=3',
  ],
  [
    'getReceiptHeader',
    [7, 1, 8, 0],
    'GET /order/v1/api/receipts/receipt-header?unitId=7&accountId=1&receiptId=8&orderId=',
  ],
  ['getReceiptSummary', [7, 8], 'GET /order/v1/api/receipts/receipt-total-summary?unitId=7&receiptId=8'],
  ['savePartialReceipt', [body], 'POST /order/v1/api/receipts/save-partially', body],
  ['additionalCharge', [body], 'POST /order/v1/api/receipts/createUpdateAdditionalCharges', body],
  ['addProductsToReceipt', [body], 'POST /order/v1/api/receipts/add-products', body],
  ['receiptItemDelete', [body], 'DELETE /order/v1/api/receipts/receipt-items', body],
  ['receiptDelete', [body], 'POST /order/v1/api/receipts/delete', body],
  ['getRejectReasons', [7], 'GET /order/v1/api/receipts/rejection-reasons?unitId=7'],
  ['rejectItem', [form, true, false], 'POST /order/v1/api/receipts/rejectReceiptItems', form],
  ['rejectItem', [body, false, true], 'POST /order/v1/api/receipts/rejectReceiptItem', body],
  ['receiptClose', [form, true], 'POST /order/v1/api/receipts/closeReceipt', form],
  ['receiptClose', [body, false], 'POST /order/v1/api/receipts/close', body],
  ['receiptProductsReview', [body, 1], 'POST /order/v1/api/receipts/receipt-products-review', body],
  ['checkDuplicateReceipt', [body], 'POST /order/v1/api/receipts/check-duplicate', body],
  ['createReceiptWithoutPo', [body], 'POST /order/v1/api/receipts/createWithoutPO', body],
  [
    'createReceiptWithoutPo',
    [{ ...body, isEdit: true }],
    'PUT /order/v1/api/receipts/edit-without-po',
    { ...body, isEdit: true },
  ],
  [
    'checkOffCatalogItems',
    [7, 'A 1&2'],
    'GET /catalog/v1/api/checkDuplicateOffCatalogItem?unitId=7&customSKU=A%201%262',
  ],
  ['getReceiptOrderFilters', [7, body], 'POST /order/v1/api/receipts/orders-filter?unitId=7', body],
];

/**
 * The keys are the names used in the table. getRejectionImagesApi is added by hand from its own
 * module. Any value the index exports lands here too, even one that is no function, and then needs
 * a row. The cast goes through unknown because the functions take different parameters, while the
 * tests call them all with a plain list of values.
 */
const functions = { ...index, getRejectionImagesApi } as Record<string, unknown> as Record<
  string,
  (...values: unknown[]) => Promise<unknown>
>;

// Every test starts from the same storage and a fresh fetch answer, whatever the one before has
// cleared or restored.
beforeEach(async () => {
  // Keeps the output readable, as request logs the method and address of each call.
  jest.spyOn(console, 'debug').mockImplementation();
  // Every call within a test gets this one Response, and the body of a Response can be read only
  // once. A test that sends more than one request should therefore set an answer for each. The
  // empty object will do as a reply, since only the outgoing side is compared.
  jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{}'));
  // Has to come before the three lines below, or it would wipe what they store.
  await clearFullStorage();
  // The two tokens have different values, so that a header or body shows which one was taken:
  // 'Bearer access' for an ordinary call, 'Bearer refresh' for refreshToken, and the text
  // 'refresh' in the body of logOut.
  await storeItem('accessToken', 'access');
  await storeItem('refreshToken', 'refresh');
  // Differs from the mocked locale, en-US, so that the header shows that the stored language goes
  // before that of the device.
  await storeItem('deviceLanguage', 'fr-CA');
});

/**
 * Calls one function by name and returns what it handed to fetch. Everything between the two runs
 * for real, from the path table to the reading of storage.
 */
async function send(name: string, values: unknown[]) {
  // Has to be awaited: the headers are read from storage asynchronously, so fetch is not yet
  // called when the function returns its promise. A name that is not exported throws here.
  await functions[name]!(...values);
  // The newest call is the one just made. The empty default is there for the types, as the second
  // argument of fetch is optional; a call without one would fail on the cache check.
  const [url, { method, headers, body: sent, cache } = {}] = jest.mocked(fetch).mock.lastCall!;
  expect(cache).toBe('no-store'); // a browser would keep tokens and figures on its disk
  // The origin is cut off, so that the tables hold only method, path and query.
  return { address: `${method} ${String(url).replace('https://service.test', '')}`, headers, sent };
}

// The title takes the name, the values as JSON and the address, so that several rows for one
// function can be told apart in the results.
test.each(calls)('%s(%j) sends %s', async (...row) => {
  const [name, values, address, expected] = row; // a shorter row would get jest's callback for its last value
  const { sent, ...call } = await send(name, values);
  expect(call.address).toBe(address);
  // A JSON body is parsed first, so the order of its keys does not matter. A form and a missing
  // body are compared as they are. A null in a row has to be sent as null: getLocations without
  // its third value must send fiscalInventoryId: null and may not leave the key out.
  expect(typeof sent === 'string' ? JSON.parse(sent) : sent).toEqual(expected);
});

// Fails in both directions: for an exported function that has no row, and for a row whose function
// is gone or renamed. A new endpoint therefore needs a row before the tests pass.
test('the table names every function', () => {
  // The set is needed because many functions have more than one row, such as getLocations with
  // two. Both sides are sorted, as the table follows topics and not the order of the exports.
  const named = [...new Set(calls.map(([name]) => name))].sort();
  expect(Object.keys(functions).sort()).toEqual(named);
});

// The counterpart of the deleteProduct row in the table, where a phone sends a single product to
// deleteInventoryItem. Here a list goes to deleteInventoryItems, with the unit in the query as
// before.
test('a tablet removes a list of products', async () => {
  // Works only for code that reads isTablet at the time of the call. The deviceType header is
  // worked out once, when endpoint.ts is loaded, so it still says Phone here.
  jest.replaceProperty(device, 'isTablet', true);
  // A partial match, as send returns the headers too and they are not the subject here. The body
  // is compared as the exact text.
  expect(await send('deleteProduct', [[body], 7])).toMatchObject({
    address: 'DELETE /inventory/v1/api/inventory/deleteInventoryItems?unitId=7',
    sent: JSON.stringify([body]),
  });
  // Puts isTablet back and removes the spies as well; beforeEach sets those up again for the next
  // test.
  jest.restoreAllMocks();
});

/**
 * Written out instead of taken from apiHeaders, so that a change to the real headers makes a test
 * fail. ssoLogin does without the first two of these, so its row lists its headers one by one.
 */
const common = {
  'x-requested-with': 'XMLHttpRequest',
  applicationName: 'ZR',
  'view-port': 'android',
  deviceType: 'Phone',
};
/**
 * Kept apart from the common headers because a call with a form must go out without it: the client
 * has to set the type itself, together with the boundary.
 */
const json = { 'Content-Type': 'application/json' };
const languageCode = 'fr-CA';

// One row for each way a call is authorised, then two for forms. getUnits uses the access token by
// default. signIn sends no X-Authorization, although a token is stored. refreshToken sends the
// refresh token and also forbids caching by a header, as its reply holds a token. ssoLogin sends
// the token it was given. The two form rows lack only the Content-Type of an ordinary call.
test.each<[name: string, values: unknown[], headers: object]>([
  ['getUnits', [], { 'X-Authorization': 'Bearer access', ...json, ...common, languageCode }],
  ['signIn', [body], { ...json, ...common, languageCode }],
  [
    'refreshToken',
    [],
    { 'X-Authorization': 'Bearer refresh', ...json, ...common, 'Cache-Control': 'no-store', languageCode },
  ],
  [
    'ssoLogin',
    ['sign-on'],
    {
      'X-Authorization': 'Bearer sign-on',
      ...json,
      'view-port': 'android',
      deviceType: 'Phone',
      languageCode,
    },
  ],
  ['rejectItem', [form, true], { 'X-Authorization': 'Bearer access', ...common, languageCode }],
  ['receiptClose', [form, true], { 'X-Authorization': 'Bearer access', ...common, languageCode }],
])('the headers of %s', async (name, values, headers) => {
  // The whole set is compared, so a header too many fails just as a missing one does.
  expect((await send(name, values)).headers).toEqual(headers);
  // Each call adds languageCode to its headers, and a form call deletes Content-Type from them.
  // Both must happen on a copy made for that call; if they reached the shared object, later calls
  // would go out with the wrong headers, and this line would show it.
  expect(apiHeaders).toEqual({ ...json, ...common });
});

// With no token held the header has to be absent altogether, not sent with an empty or null value,
// and the language falls back to the locale of the device.
test('without a token and a stored language a call goes out all the same', async () => {
  // Undoes what beforeEach has stored: both tokens and the language.
  await clearFullStorage();
  // toEqual would let a key with the value undefined pass, but a text such as 'Bearer null' would
  // make it fail.
  expect((await send('getUnits', [])).headers).toEqual({ ...json, ...common, languageCode: 'en-US' });
});
