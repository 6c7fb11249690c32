import { del, endpoint, get, Id, idList, Ids, post } from './endpoint';
import type { CartItem, CatalogProduct } from './products';

// The cart: its lines, what is saved for later, and the sum in every header.

/** Subtracts the quantities from the cart's lines. */
export const deleteItemFromCart = endpoint((unitId: Id, body: CartItem[]) =>
  post('REMOVE_PRODUCT_QUANTITY', { query: { unitId }, body }),
);
export const addUpdateSLItemsToCart = endpoint((body: ProductInCart) =>
  post('ADD_UPDATE_SL_ITEMS_TO_CART', { body }),
);

export const getCartInfo = endpoint((unitId: Id, selectedAccountIds: Ids) =>
  post.record<CartPageInfo>('GET_CART_INFO', {
    query: { unitId, selectedAccountIds: idList(selectedAccountIds) },
  }),
);
export const saveForLater = endpoint((unitId: Id, accountId: Id, productId: Id) =>
  post('SAVE_FOR_LATER', { query: { unitId, accountId, productId } }),
);
export const getSavedProducts = endpoint((unitId: Id, selectedAccountIds: Ids) =>
  get.list<SavedProduct>('SAVED_PRODUCTS', { unitId, selectedAccountIds: idList(selectedAccountIds) }),
);
export const deleteSavedProduct = endpoint((savedItemId: Id) =>
  del('DELETE_SAVED_PRODUCTS', { at: savedItemId }),
);
export const saveProductToCart = endpoint((unitId: Id, body: SavedItem[]) =>
  post('SAVE_PRODUCT_TO_CART', { query: { unitId }, body }),
);
export const addItemNote = endpoint((unitId: Id, body: CartItemNote) =>
  post('ADD_ITEMS_NOTES_TO_CART', { query: { unitId }, body }),
);

/** What the cart shall hold of a product in total. */
export type ProductInCart = {
  unitId: Id;
  productId: Id;
  caseQuantity: number;
  eachQuantity: number;
  selectedAccountIds: readonly Id[];
};

export type CartPageInfo = {
  totalPrice: number | null;
  itemCount: number | null;
  accountCartProductInfo: AccountCart[] | null;
};
export type AccountCart = {
  accountId: number;
  accountCode: string | null;
  accountName: string | null;
  distributorName: string | null;
  distributionCenterName: string | null;
  /** Notes may be added to this account's lines. */
  showOrderItemNotes: boolean;
  cartProductInfos: CartLine[] | null;
};
export type CartLine = CatalogProduct & { lineItemNotes?: string | null };

/** It has no quantities. */
export type SavedProduct = CatalogProduct & { savedItemId: Id };
export type SavedItem = { savedItemId: Id; productId: Id; accountId: Id };

export type CartItemNote = {
  accountId: Id;
  productId: Id;
  /** null clears the note. */
  itemNotes: string | null;
} & NoteSession;

/** An empty text outside checkout. The phone's cart has a spelling of its own. */
type NoteSession = { sessionId: Id } | { sessionID: Id };

export type CartSummary = {
  /** Lines, not pieces. */
  itemCount: number;
  totalPrice: number;
};

/** New quantities, not a difference; 0 and 0 take the line out. A typed quantity is sent as text. */
export type CartLineUpdate = {
  accountId: Id;
  productId: Id;
  cartEachQuantity: number | string;
  cartCaseQuantity: number | string;
};

/** The same for several lines at once; null is a quantity that the line never had. */
type CartBatchEntry = Pick<CartItem, 'productId' | 'accountId'> &
  Record<'caseQuantity' | 'eachQuantity', number | string | null>;

export const getCartSummary = endpoint((accountIds: Ids, unitId: Id) =>
  get.record<CartSummary>('CART_SUMMARY', { selectedAccountIds: idList(accountIds), unitId }),
);

export const addUpdateCart = endpoint((unitId: Id, body: CartLineUpdate) =>
  post('ADD_UPDATE_CART', { at: unitId, body }),
);

export const addUpdateItems = endpoint((unitId: Id, body: readonly CartBatchEntry[]) =>
  post('ADD_UPDATE_ITEMS', { query: { unitId, replaceQuantities: true }, body }),
);
