/*
 * Makes the creators for shopping lists, their products and the moves between list and cart; each
 * pairs a service call with the stem under which `shoppingListsReducer` keeps the outcome.
 */
import * as api from '#/api';
import type { Id } from '#/api/endpoint';

import { requestAction } from './slice';

export const fetchShoppingList = requestAction('GET_SHOPPING_LIST', api.getShoppingList);
export const addShoppingList = requestAction('CREATE_SHOPPING_LIST', api.createShoppingList);
export const modifyShoppingList = requestAction('UPDATE_SHOPPING_LIST', api.updateShoppingList);
/**
 * A delete goes through the call that updates a list, with 'DELETE' as its fourth argument. The
 * body can only be an empty object, yet it must be passed because `listId` comes after it.
 */
export const deleteShoppingList = requestAction(
  'DELETE_SHOPPING_LIST',
  (unitId: Id, body: Record<string, never>, listId: Id) =>
    api.updateShoppingList(unitId, body, listId, 'DELETE'),
);
export const duplicateShoppingListApi = requestAction('DUPLICATE_SHOPPING_LIST', api.duplicateShoppingList);

export const getSLItems = requestAction('GET_SHOPPING_LIST_ITEMS', api.getSlProducts);
/** Its outcome lands where that of a deleted list does. */
export const shoppingItemDelete = requestAction('DELETE_SHOPPING_LIST', api.deleteShoppingItem);
export const rearrangeShoppingListItemSequence = requestAction(
  'REARRANGE_SHOPPING_LIST_ITEM',
  api.rearrangeShoppingList,
);
export const defaultQuanUpdate = requestAction('UPDATE_DEFAULT_QUAN', api.updateDefaultQuan);

export const addSLToCart = requestAction('ADD_SHOPPING_LIST_TO_CART', api.addShoppingListToCart);
export const addSLItemsToCart = requestAction('ADD_SHOPPING_LIST_ITEMS_TO_CART', api.addShoppingListItems);
/**
 * Takes the item out of the cart; for a product of a list there is `shoppingItemDelete`.
 */
export const deleteItem = requestAction('DELETE_ITEM_FROM_CART', api.deleteItemFromCart);
export const cartUpdateForSLItems = requestAction('ADD_UPDATE_SL_ITEMS_TO_CART', api.addUpdateSLItemsToCart);
