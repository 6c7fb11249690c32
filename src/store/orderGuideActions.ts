/*
 * Offers the requests for order guides, products and the cart, and the steps of a path through the
 * categories. Going down takes three separate actions, for the children, the opened node and the
 * index, and the caller has to keep them in step.
 */
import * as api from '#/api';
import type { CategoryTreeNode } from '#/api/orderGuides';

import { productFilter } from './orderGuides';
import { plainAction, requestAction } from './slice';

export const fetchOrderGuides = requestAction('GET_DC_LIST', api.getOrderGuides);
export const fetchOgCategoryTree = requestAction('GET_OG_CATEORY_TREE', api.getOgCategoryTree);
export const fetchOgProducts = requestAction('GET_OG_PRODUCTS', api.getOgProducts);
export const fetchProductDetails = requestAction('GET_PRODUCT_DETAILS', api.getProductDetails);
/**
 * The type has to equal the `stem` of `productFilter`, whose record takes the answer.
 */
export const fetchFilters = requestAction('GET_FILTER_LIST', api.getFilters);
export const associateBarCode = requestAction('ASSOCIATE_BARCODE', api.addBarcode);
export const addItemToSL = requestAction('ADD_ITEM_TO_SHOPPING_LIST', api.addItemToShoppingList);
/** Takes the account ids before the unit. */
export const fetchCartSummary = requestAction('GET_CART_SUMMARY', api.getCartSummary);
export const cartUpdate = requestAction('UPDATE_CART', api.addUpdateCart);
export const addUpdateItemsToCart = requestAction('ADD_UPDATE_ITEMS', api.addUpdateItems);
export const getSubsReplaceOptions = requestAction(
  'GET_SUBSTITUTE_REPLACE_OPTIONS',
  api.getSubstituteReplaceOptions,
);
export const itemSubsReplace = requestAction('ITEM_SUBSTITUTE_REPLACE', api.itemSubstituteReplace);

/**
 * Adds a level below those already there and does not replace them: first the tree, then the
 * children of each opened node.
 */
export const setHeirarchy = plainAction<CategoryTreeNode[]>('SET_OG_CATEGORY_HEIRARYCHY');
/** True goes one level down, false one up. */
export const changeCategoryIndex = plainAction<boolean>('CHANGE_CATEGORY_INDEX');
export const addSelectedCategory = plainAction<CategoryTreeNode>('ADD_SELECTED_CATEGORY');
/**
 * Drops the last level and the last selected node but not the index; `changeCategoryIndex(false)`
 * lowers that.
 */
export const removeCategoryHeirarchy = plainAction('REMOVE_CATEGORY_HEIRARCHY');
export const clearProductData = plainAction('CLEAR_PRODUCT_DETAILS');

export const { expandFilterCatagory, selectFilter, clearFilters, showMoreOrLess } = productFilter.actions;
