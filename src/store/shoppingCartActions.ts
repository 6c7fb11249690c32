/*
 * Makes the creators for the cart, the products saved for later and checkout; each pairs a service
 * call with the stem under which `shoppingCartReducer` keeps the outcome.
 */
import * as api from '#/api';

import { requestAction } from './slice';

export const fetchCartInfo = requestAction('GET_CART_INFO', api.getCartInfo);
export const addItemNotes = requestAction('ADD_NOTE', api.addItemNote);

/**
 * Saving or removing a product updates another record, so the list in `savedProducts` stays as it
 * was until this request is answered again.
 */
export const fetchSavedProducts = requestAction('GET_SAVED_PRODUCTS', api.getSavedProducts);
export const saveProductForLater = requestAction('SAVE_PRODUCT_FOR_LATER', api.saveForLater);
export const removeSavedProducts = requestAction('DELETE_SAVED_PRODUCTS', api.deleteSavedProduct);
export const addProductsToCart = requestAction('SAVE_PRODUCT_TO_CART', api.saveProductToCart);

export const fetchCheckoutInfo = requestAction('GET_CHECKOUT_INFO', api.getCheckoutInfo);
export const checkoutItemUpdate = requestAction('UPDATE_CHECKOUT_ITEM', api.updateCheckoutItem);
export const validateCheckoutCard = requestAction('VALIDATE_CHECKOUT', api.validateCheckout);
export const orderSubmit = requestAction('SUBMIT_ORDER', api.submitOrder);
