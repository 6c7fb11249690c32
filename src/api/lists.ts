import { del, endpoint, get, Id, idList, Ids, post, put } from './endpoint';
import type { CartAddResult, CartItem, CatalogProduct, ProductListRequest } from './products';

// Shopping lists, the cart, and checkout.

export const createShoppingList = endpoint((body: NewList, unitId: Id) =>
  post.record<ShoppingListInfo>('SHOPPING_LIST', { query: { unitId }, body }),
);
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
export const duplicateShoppingList = endpoint((unitId: Id, shoppingListId: Id) =>
  post('DUPLICATE_SHOPPING_LIST', { query: { unitId, shoppingListId }, body: {} }),
);

export const getSlProducts = endpoint((unitId: Id, body: ProductListRequest) =>
  post.list<ShoppingListProduct>('GET_OG_PRODUCTS', { query: { unitId }, body }),
);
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
export const addShoppingListItems = endpoint((unitId: Id, body: (CartItem & { productListId: Id })[]) =>
  post.record<CartAddResult>('ADD_SHOPPING_LIST_ITEMS', { query: { unitId }, body }),
);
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

export const getCheckoutInfo = endpoint((unitId: Id, selectedAccountIds: Ids) =>
  get.list<CheckoutCard>('CHECKOUT', { unitId, selectedAccountIds: idList(selectedAccountIds) }),
);
export const updateCheckoutItem = endpoint((unitId: Id, sessionId: Id, body: CheckoutItemUpdateRequest) =>
  post.record<CheckoutItemUpdateResult>('UPDATE_CHECKOUT_ITEM', { query: { unitId, sessionId }, body }),
);
export const validateCheckout = endpoint((unitId: Id, body: ValidateCheckoutRequest) =>
  post.record<CheckoutValidation>('VALIDATE_CHECKOUT', { query: { unitId }, body }),
);
export const submitOrder = endpoint((unitId: Id, body: SubmitOrderRequest) =>
  post('SUBMIT_ORDER', { query: { unitId }, body }),
);
export const checkInventory = endpoint((unitId: Id, body: object) =>
  post('CHECK_INVENTORY', { query: { unitId }, body }),
);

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

export type NewList = { name: string; private: boolean };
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

/** The distributor's settings for its stock check; they are sent back as they came. */
type StockCheck = { realTimeInventoryWebService?: unknown; realTimeInventoryFileFeed?: unknown };

/** An order to one distributor before it is sent. */
export type CheckoutCard = StockCheck & {
  sessionId: Id;
  accountId: number;
  accountName: string | null;
  accountCode: string | null;
  distributorName: string | null;
  products: CatalogProduct[] | null;
  totalPrice: number | null;
  totalLineItems: number | null;
  leadDays?: number | null;
  deliveryMethods: DeliveryMethod[] | null;
  deliveryDates: string[] | null;
  defaultRealTimeInventoryOn: boolean;
  /** It holds special-order items. */
  orderHasSOOItem: boolean;
  showPurchaseOrderNumber: boolean;
  maximumPurchaseOrderNumberLength: number | null;
  showSeparateInvoices: boolean;
  showRealTimeInventory: boolean;
  showBypassBudgetsForOrder: boolean;
  showSpecialInstructions: boolean;
};

export type DeliveryMethod = {
  organizationDeliveryMethodId: Id;
  localizedDeliveryMethodName: string;
  /** Any date from today on may be chosen; else only the card's `deliveryDates`. */
  allowDateSelectionFlag: boolean;
};

/** 0 and 0 take the product off the card. */
export type CheckoutItemUpdateRequest = { productId: Id; eachQuantity: Id; caseQuantity: Id };
export type CheckoutItemUpdateResult = {
  sessionIdNotFound: boolean;
  checkoutCardInfo?: Pick<CheckoutCard, 'totalPrice' | 'totalLineItems'> | null;
};

export type ValidateCheckoutRequest = StockCheck & {
  sessionId: Id;
  accountId: Id;
  bypassBudgetsForOrder: boolean;
  realTimeInventory: boolean;
};

export type CheckoutValidation = {
  sessionIdNotFound: boolean;
  distributorStockCheckFailed: boolean;
  needsManagerApproval: boolean;
  canSubmitOrder: boolean;
  errorCount: number | null;
  warningCount: number | null;
  orderValidationResults: OrderValidationResult[] | null;
  /** What the card now holds of the products concerned. */
  checkoutValidationItems:
    { productId: number; cartCaseQuantity: number | null; cartEachQuantity: number | null }[] | null;
  /** The reason with id 0 is no choice. */
  workflowApprovalReasons: { approvalReasonId: number; approvalReason: string }[] | null;
};

export type OrderValidationResult = {
  /** "WARNING"; anything else is an error. */
  orderValidationMessageType: string | null;
  /** "INSUFFICIENT_QUANTITY_ON_HAND_WEB", "ITEM_NOTES_VALIDATION_FOR_CATCH_WEIGHT_ITEM" and others. */
  orderValidationResultType: string | null;
  message: string | null;
  /** Empty when the message is about the whole order. */
  problemProductIds: number[] | null;
  qohProducts?: QuantityOnHandProduct[] | null;
  resolvable: boolean;
  sessionId: Id | null;
};

export type QuantityOnHandProduct = {
  productSku: string;
  distributorInventoryCaseQuantity?: number | null;
  distributorInventoryEachQuantity?: number | null;
  distributorInventoryFutureCaseQuantity?: number | null;
  distributorInventoryFutureEachQuantity?: number | null;
  distributorInventoryFutureCaseDate?: string | null;
};

export type SubmitOrderRequest = {
  sessionId: Id;
  accountId: Id;
  unitId: Id;
  /** A calendar day as "YYYY-MM-DDT00:00:00". */
  deliveryDate: string;
  purchaseOrderNumber: string;
  organizationDeliveryMethodId?: Id;
  deliveryMethodName: string;
  specialInstructions: string;
  separateInvoices: boolean;
  approvalReason?: string;
};
