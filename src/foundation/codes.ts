// The codes that screens compare, send and store, spelled as the service and stored data spell them.

export const StringConstant = {
  inventoryStatusClose: 'CLOSED',
  productRebateCase: 'productRebateCase',
  productRebateSplit: 'productRebateSplit',
  monetryRebate: 'monetryRebate',
  percentageRebate: 'percentageRebate',
  itemRejectedImage: 'ITEM_REJECT_IMAGE',
  rejectedAllImage: 'REJECTED_ALL_IMAGE',
  NormalSearch: 'NormalSearch',
  CacheSearch: 'CacheSearch',
  Receiving: 'Receving',
  shoppingListItem: 'shoppingListItem',

  // The app does not use these.
  allTab: 1,
  unCountedTab: 2,
  countedTab: 3,
  inventoryStatusOpen: 'OPEN',
  replaceItem: 'REPLACE_ITEM',
  substituteItem: 'SUBSTITUTE_ITEM',
  dataSyncTurnedOffMsg: 'dataSyncTurnedOffMsg',
  orders: 'ORDER',
  confirmation: 'CONFIRMATION',
  invoice: 'INVOICED',
  receipt: 'RECEIPT',
  orderStatsName_Order: 'SENT',
  orderStatsName_Confirmed: 'CONFIRMED',
  orderStatsName_Invoice: 'INVOICED',
  proceessing: 'proceessing',
  rejected: 'rejected',
  grey: 'grey',
  itemRejection: 'ITEM_REJECTION',
  partialRejection: 'PARTIAL_REJECTION',
  rejectAll: 'REJECT_ALL',
  fahrenheit: 'Fahrenheit',
  celsius: 'Celsius',
  assignedBarcodes: 'assignedBarcodes',
  productDetailPage: 'productDetailPage',
  country: 'country',
  state: 'state',
} as const;

/** Marks a quantity field that is typed into with the tablet's own keypad. Not used. */
export const moduleName = { CUSTOM_KEYBOARD_MODULE: 'CUSTOM_KEYBOARD_MODULE' } as const;

/** The keys of the homes in menu and side rail. */
export const screenKey = {
  DASHBOARD: 'DashBoardScreen',
  NOTIFICATION: 'Notifications',
  ORDER_APPROVALS: 'OrderApprovals',
  ORDER_GUIDE: 'OgHome',
  CATALOG: 'CatalogHome',
  ORDER_HISTORY: 'OrderHistory',
  SHOPPING_LIST: 'SlHome',
  RECEIVING: 'ReceivingHome',
  INVENTORY: 'InventoryHome',
} as const;

/** Rows written to the device's database in one insert. */
export const dataLimit = { ANDROID: 20, ANDROID_TABLET: 18, IPHONE: 500, IOS_TABLET: 150 } as const;

export const debounceTimeout = { LOCATION_DATA_MANUAL_UPDATE: 1500 } as const;
