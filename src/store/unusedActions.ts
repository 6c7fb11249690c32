/*
 * Builds actions for resets, a few requests and changes to the open levels. The plain creators
 * take a payload whose type comes from the same declarations as the cases in rowCases, and the
 * request creators tie an action type to an API call. Where a caller passes separate values, a
 * small wrapper gathers them into the one payload object that the case expects.
 */
import * as api from '#/api';

import type { LevelProduct, LocationRow } from './inventory';
import { plainAction, requestAction } from './slice';
import type { AddedItems, ChildCountChange, LevelAt, Renaming } from './unread';

// Creators under agreed names that the app does not use.

export const resetDashboard = plainAction('RESET_DASHBOARD_STATES');
export const resetInventory = plainAction('RESET_INVENTORY');
export const setDeleteStatus = plainAction<boolean>('IS_DELETE_IN_PROGRESS');
export const resetNotifications = plainAction('RESET_NOTIFICATIONS');
export const resetOrderApprovalStates = plainAction('CLEAR_ORDER_APPROVAL_STATES');
export const resetOrderGuides = plainAction('RESET_ORDER_GUIDES_STATES');
/**
 * The orderHistoryDetails record is declared for this type together with GET_ORDER_PRODUCTS.
 */
export const fetchOrderHistoryDetails = requestAction(
  'GET_ORDER_HISTORY_DETAILS',
  api.getOrderHistoryDetails,
);
export const deleteOrderItem = requestAction('DELETE_ORDER_PRODUCT', api.deleteItemFromCart);
export const resetOrderHistory = plainAction('RESET_ORDER_HISTORY');
export const resetReceivingStates = plainAction('RESET_RECEIVING_STATES');
export const inventoryCheck = requestAction('CHECK_INVENTORY', api.checkInventory);
export const resetShoppingCartStates = plainAction('RESET_CART_STATES');
export const resetShoppingLists = plainAction('RESET_SHOPPING_LIST_STATES');

// The rows of the open levels

export const setHeirarchy = plainAction<LocationRow[]>('SET_CLASSIFICATION_OBJECT');
export const setProductHeirarchy = plainAction<LevelProduct[]>('SET_PRODUCT_HEIRARCHY');
/**
 * Written out by hand because replaceLast travels beside the payload, where the reducer case looks
 * for it. Left false, the level is added; true puts it in place of the last one.
 */
export const setFullProductHeirarchy = (level: LevelProduct[], replaceLast = false) => ({
  type: 'SET_FULL_PRODUCT_HEIRARCHY',
  payload: level,
  replaceLast,
});
export const replaceHeirarchyData = plainAction<LocationRow[]>('REPLACE_HEIRARCHY_DATA');
export const replaceProductHeirarchyData = plainAction<LevelProduct[]>('REPLACE_PRODUCT_HEIRARCHY_DATA');
export const replaceFullProductHeirarchyData = plainAction<LevelProduct[]>(
  'REPLACE_FULL_PRODUCT_HEIRARCHY_DATA',
);
/**
 * The index counts from the top level, starting at 0, and data replaces that level entirely.
 */
export const updateClassificationData = plainAction<LevelAt<LocationRow>>('UPDATE_CLASSIFICATION_DATA');
export const updateProductHeirarchyData = plainAction<LevelAt<LevelProduct>>('UPDATE_PRODUCT_HEIRARCHY_DATA');
export const updateFullProductHeirarchyData = plainAction<LevelAt<LevelProduct>>(
  'UPDATE_FULL_PRODUCT_HEIRARCHY_DATA',
);
/**
 * Leaving out the flag raises the count by one, so a deletion has to pass true.
 */
export const updateChildCountInStore = (localID: number, deleteChildCount?: boolean) =>
  updateChildCount({ localID, deleteChildCount });
const updateChildCount = plainAction<ChildCountChange>('UPDATE_CHILD_COUNT');
export const renameHeirarchyData = (localID: number, classificationName: string) =>
  renameRow({ localID, classificationName });
const renameRow = plainAction<Renaming>('RENAME_HEIRARCHY_DATA');
/**
 * Send the rows with their new values, not the deleted ones: they overwrite rows of the same
 * classificationId.
 */
export const updateHeirarchyOnDelete = plainAction<LocationRow[]>('UPDATE_HEIRARCHY_ON_DELETE');
/**
 * Both arguments are numbers, so the compiler does not notice if they are swapped: the count comes
 * first, then the id.
 */
export const addItemToHeirarchy = (itemCount: number, classificationId: number) =>
  addItems({ itemCount, classificationId });
const addItems = plainAction<AddedItems>('UPDATE_HEIRARCHY_ITEM_ADD');
