import { endpoint, get, Id, idList, Ids, post } from './endpoint';
import type { CatalogProduct } from './products';

// Checkout: one card for each distributor, its validation and its order.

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
