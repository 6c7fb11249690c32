import type { CartPageInfo, SavedProduct } from '#/api/cart';
import type { CheckoutCard, CheckoutItemUpdateResult, CheckoutValidation } from '#/api/checkout';

import { request, sliceReducer } from './slice';

// The outcomes of the requests of the cart page and of checkout.

export const shoppingCartReducer = sliceReducer({
  requests: {
    cartInfo: request<CartPageInfo>('GET_CART_INFO'),
    checkoutInfo: request<CheckoutCard[]>('GET_CHECKOUT_INFO'),
    saveToLater: request('SAVE_PRODUCT_FOR_LATER'),
    savedProducts: request<SavedProduct[]>('GET_SAVED_PRODUCTS', []),
    deleteSavedProducts: request('DELETE_SAVED_PRODUCTS'),
    addProductToCart: request('SAVE_PRODUCT_TO_CART'),
    validateCheckout: request<CheckoutValidation>('VALIDATE_CHECKOUT'),
    submitOrder: request('SUBMIT_ORDER'),
    updateCheckoutItem: request<CheckoutItemUpdateResult>('UPDATE_CHECKOUT_ITEM'),
    checkInventory: request('CHECK_INVENTORY'),
    addNotesToCart: request('ADD_NOTE'),
  },
  reset: 'RESET_CART_STATES',
});
