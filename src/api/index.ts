// Every endpoint function under its own name.

export {
  signIn,
  ssoLogin,
  refreshToken,
  logOut,
  acceptPolicy,
  getLoginInfo,
  impersonateUnit,
  getUserPref,
  createUserPref,
  deleteUserPref,
  getAppVersion,
  loginTracking,
} from './signIn';

export { getAccounts, setAccounts, getBudgetHeader } from './accounts';

export { getBulletins, acknowledgeBulletins } from './announcements';

export {
  getOrderApprovals,
  getPendingOrders,
  getOaFilters,
  workflowDetails,
  addOrderNote,
  denyDeferApproveOrder,
} from './approvals';

export {
  getCartSummary,
  addUpdateCart,
  addUpdateItems,
  deleteItemFromCart,
  addUpdateSLItemsToCart,
  getCartInfo,
  saveForLater,
  getSavedProducts,
  deleteSavedProduct,
  saveProductToCart,
  addItemNote,
} from './cart';

export {
  getCheckoutInfo,
  updateCheckoutItem,
  validateCheckout,
  submitOrder,
  checkInventory,
} from './checkout';

export { fetchContactInfo, updateContactInfo, fetchRegions, resetUserInfoApi } from './contactDetails';

export {
  getLocations,
  classificationApi,
  deleteClassification,
  getProducts,
  updateProducts,
  offlineTakenInv,
  moveProduct,
  deleteProduct,
  addoffCatalogItem,
  getInventorySummary,
  getFiscalDatesApi,
  inventorySchedule,
  getCloseInventoryInfo,
  closeInventory,
  getFiscalInventoryReminder,
  closeInvReminderSeen,
} from './inventory';

export {
  addItemToShoppingList,
  createShoppingList,
  getShoppingList,
  updateShoppingList,
  duplicateShoppingList,
  getSlProducts,
  deleteShoppingItem,
  rearrangeShoppingList,
  updateDefaultQuan,
  addShoppingListToCart,
  addShoppingListItems,
} from './lists';

export { getOrderGuides, getOgCategoryTree } from './orderGuides';

export {
  getOrderHistory,
  getOrderInvoice,
  getOrderFilters,
  getOrderHistoryDetails,
  getOrderProducts,
  orderDetailSummary,
  addPreviousOrder,
  addPreviousOrderItems,
} from './orders';

export {
  productSearch,
  getOgProducts,
  getFilters,
  getProductDetails,
  addBarcode,
  getSubstituteReplaceOptions,
  itemSubstituteReplace,
} from './products';

export { getUnits, getUnitsList } from './units';

export {
  getReceivingData,
  getReceiptOrderFilters,
  startReceipt,
  checkDuplicateReceipt,
  createReceiptWithoutPo,
  receiptDelete,
  getReceiptHeader,
  getReceiptSummary,
  additionalCharge,
  getReceiptProducts,
  savePartialReceipt,
  addProductsToReceipt,
  checkOffCatalogItems,
  receiptItemDelete,
  getRejectReasons,
  rejectItem,
  receiptProductsReview,
  receiptClose,
} from './receiving';
