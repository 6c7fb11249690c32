/*
 * Wraps the service's shopping-list calls with `endpoint`, from loading and changing lists to
 * putting them or their items into the cart. The functions keep no state: each turns its arguments
 * into one request. The unit travels in the query, except where a product is assigned to lists and
 * the body carries it. Ids and sequences read from the replies come back in the change types
 * below, so a caller loads the lists or their products before changing them.
 */
import { del, endpoint, get, Id, idList, Ids, post, put } from './endpoint';
import type { CartAddResult, CartItem, CatalogProduct, ProductListRequest } from './products';

// Shopping lists.

export const createShoppingList = endpoint((body: NewList, unitId: Id) =>
  post.record<ShoppingListInfo>('SHOPPING_LIST', { query: { unitId }, body }),
);
/**
 * With `productId`, the reply's `selected` tells which lists already hold that product.
 */
export const getShoppingList = endpoint((unitId: Id, selectedAccountIds: Ids, productId?: Id) =>
  get.list<ShoppingListInfo>('SHOPPING_LIST', {
    unitId,
    productId,
    selectedAccountIds: idList(selectedAccountIds),
  }),
);
/** Changes a list; with "DELETE" and an empty body it removes the list. */
export const updateShoppingList = endpoint(
  (unitId: Id, body: ListChange | Empty, listId?: Id, method: 'PUT' | 'DELETE' = 'PUT') =>
    method === 'DELETE'
      ? del('SHOPPING_LIST', { query: { unitId, shoppingListId: listId }, body })
      : put.record<ShoppingListInfo>('SHOPPING_LIST', { query: { unitId }, body }),
);
/**
 * No name for the copy is sent, so a caller can't choose one here.
 */
export const duplicateShoppingList = endpoint((unitId: Id, shoppingListId: Id) =>
  post('DUPLICATE_SHOPPING_LIST', { query: { unitId, shoppingListId }, body: {} }),
);

/**
 * The query names the unit alone, so `body` has to say which list is meant.
 */
export const getSlProducts = endpoint((unitId: Id, body: ProductListRequest) =>
  post.list<ShoppingListProduct>('GET_OG_PRODUCTS', { query: { unitId }, body }),
);
/**
 * Names the product without an account, so one that is listed for several accounts can't be
 * removed for just one of them.
 */
export const deleteShoppingItem = endpoint((unitId: Id, shoppingListId: Id, productId: Id) =>
  del('SHOPPING_LIST_ITEM_DELETE', { query: { unitId, shoppingListId, productId } }),
);
export const rearrangeShoppingList = endpoint((unitId: Id, body: ItemPlace[]) =>
  put('UPDATE_SHOPPINGLIST_SEQUENCE', { query: { unitId }, body }),
);
export const updateDefaultQuan = endpoint((unitId: Id, body: DefaultQuantities[]) =>
  put('UPDATE_QUANTITY', { query: { unitId }, body }),
);

export const addShoppingListToCart = endpoint(
  (
    unitId: Id,
    shoppingListId: Id,
    body: { selectedAccountIds: readonly Id[] },
    shoppingListMultiplyFactor: number,
  ) =>
    post.record<CartAddResult>('ADD_SHOPPING_LIST_TO_CART', {
      query: { unitId, shoppingListId, shoppingListMultiplyFactor },
      body,
    }),
);
/**
 * Every row names its own list, so one call can take items from several lists.
 */
export const addShoppingListItems = endpoint((unitId: Id, body: (CartItem & { productListId: Id })[]) =>
  post.record<CartAddResult>('ADD_SHOPPING_LIST_ITEMS', { query: { unitId }, body }),
);

/**
 * Accepts `{}` but no object with a property, whereas the type `{}` would let almost any value
 * through.
 */
type Empty = Record<string, never>;

export type ShoppingListInfo = {
  productListId: Id;
  productListName: string | null;
  /** Shown nowhere; every change sends it back. */
  productListDescription: string | null;
  templateItemCount?: number | null;
  /** The list can't be put into the cart as a whole. */
  disableCartQuantity?: boolean | null;
  isPrivate: boolean;
  createdBy: string | null;
  datetimeCreated: string | null;
  editedOn?: string | null;
  /** The list holds the product that the request named. */
  selected?: boolean;
};

/** One product can be in a list for several accounts. */
export type ShoppingListProduct = CatalogProduct & {
  shoppingListCaseQuantity?: number | null;
  shoppingListEachQuantity?: number | null;
  /** Its place in the list, from 1. */
  sequence: number;
};

/**
 * Requests say `name` and `private` where replies say `productListName` and `isPrivate`, so a
 * loaded list must be mapped before it is sent.
 */
export type NewList = { name: string; private: boolean };
/**
 * `renamed` is the caller's to set; nothing here compares the old name with the new one.
 */
export type ListChange = {
  productListId: Id;
  name: string;
  description: string | null;
  private: boolean;
  renamed: boolean;
};
export type ItemPlace = { productId: Id; sequence: number; productListId: Id };
export type DefaultQuantities = {
  productId: Id;
  productListId: Id;
  caseQuantity: number;
  eachQuantity: number;
};

/** Lists that the product is removed from name it by id only. */
export type ShoppingListAssignment = {
  unitId: Id;
  productId: Id;
  addedShoppingListDetails: readonly {
    productListId: Id;
    productId: Id;
    caseQuantity: number;
    eachQuantity: number;
  }[];
  removedShoppingListIds: readonly Id[];
};

export const addItemToShoppingList = endpoint((body: ShoppingListAssignment) =>
  post('ADD_ITEM_TO_SHOPPING_LIST', { body }),
);
