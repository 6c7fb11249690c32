import type { ShoppingListInfo, ShoppingListProduct } from '#/api/lists';
import type { CartAddResult } from '#/api/products';

import { request, sliceReducer } from './slice';

// The outcomes of the requests about the unit's shopping lists, and of moving their products into the cart and out.

export const shoppingListsReducer = sliceReducer({
  requests: {
    makeShoppingList: request<ShoppingListInfo>('CREATE_SHOPPING_LIST'),
    shoppingList: request<ShoppingListInfo[]>('GET_SHOPPING_LIST', []),
    update: request<ShoppingListInfo>('UPDATE_SHOPPING_LIST'),
    /** Of a list, or of one of its products. */
    deleteShoppingList: request('DELETE_SHOPPING_LIST'),
    duplicateShoppingList: request('DUPLICATE_SHOPPING_LIST'),
    products: request<ShoppingListProduct[]>('GET_SHOPPING_LIST_ITEMS', []),
    addShoppingListToCart: request<CartAddResult>('ADD_SHOPPING_LIST_TO_CART'),
    addShoppingItems: request<CartAddResult>('ADD_SHOPPING_LIST_ITEMS_TO_CART'),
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
