import { StringConstant } from '#/foundation/codes';
import { timeZone } from '#/foundation/device';

import { endpoint, get, Id, idList, Ids, post } from './endpoint';
import type { CartAddResult, CartItem, CatalogProduct, ProductFilter } from './products';
import type { ReceiptItemDetail, ReceiptTotalSummary, RejectionImage } from './receipts';
import { longTimeout } from './timeout';

// Orders as the service keeps them: a row of the history, one order's lines and its summary.

/** Without a tracking number a row stands for invoices, or for a receipt, that have no order. */
export type OrderHistoryRow = {
  trackingNumber: Id | null;
  /** 0 when the row has none. */
  invoiceIds?: Id | null;
  receiptId?: Id | null;
  orderId?: Id | null;
  accountId: number;
  accountName: string | null;
  accountCode?: string | null;
  poNumber?: string | null;
  purchaseOrderCode?: string | null;
  orderStatusId: number;
  orderStatusName: string | null;
  distributionCenterName: string | null;
  formattedTotalPrice: string | null;
  itemCount: number | null;
  orderDate?: string | null;
  invoicedDate?: string | null;
  deliveryDate?: string | null;
  submittedByName?: string | null;
  createdBy?: string | null;
  /** "MM/DD/YYYY", followed by a time that is ignored. */
  formattedDatetimeCreated?: string | null;
  formattedDeliveryDate?: string | null;
  totalRows?: number | null;
};

export type OrderHistoryPage = {
  content: OrderHistoryRow[] | null;
  totalElements: number;
  first: boolean;
  /** The page's index, from 0. */
  number: number;
};

/** What asks for the lines of one order; the only account in the list is its own. */
export type OrderLinesQuery = Partial<ProductFilter> & { selectedAccountIds: readonly Id[]; orderId: Id };

/** The lines are those of the first element; without one there are none. */
export type OrderProductsPage = { content: { products: OrderProduct[] | null }[] | null };

/** A line of an order. Its product id is 0 when no catalog holds the product. */
export type OrderProduct = CatalogProduct & {
  leadDays?: number;
  confirmationProductStatus?: { name: string } | null;
  previousOrderItemNote?: string | null;
  orderConfirmedCaseQuantity?: number | null;
  orderConfirmedEachQuantity?: number | null;
  invoicedCaseQuantity?: number | null;
  invoicedEachQuantity?: number | null;
  receiptCasesDetail?: ReceiptItemDetail | null;
  receiptEachDetail?: ReceiptItemDetail | null;
  receiptItemRejectionImages?: RejectionImage[] | null;
  temperatureValue?: number | null;
  temperatureScale?: string | null;
};

/** A line without what the cart holds of it. */
export type LineProduct = Omit<OrderProduct, 'cartCaseQuantity' | 'cartEachQuantity'>;

/** Every field may be absent: a receipt without an order has its totals only. */
export type OrderDetailSummary = {
  confirmed?: boolean | null;
  invoice?: boolean | null;
  receipt?: boolean | null;
  orderInvoicesSummary?: OrderInvoiceSummary[] | null;
  orderReceiptsSummary?: OrderReceiptSummary[] | null;
  orderReceiptHeaderInfo?: OrderReceiptHeaderInfo | null;
  orderReceiptTotalSummary?: ReceiptTotalSummary | null;
  orderStatusId?: number | null;
  orderStatusName?: string | null;

  trackingNumber?: Id | null;
  poNumber?: string | null;
  accountId?: number | null;
  accountName?: string | null;
  accountCode?: string | null;
  distributor?: string | null;
  distributionCenterCode?: string | null;
  submittedBy?: string | null;
  billTo?: { name: string } | null;
  toShipAddress?: { name: string } | null;
  deliveryType?: string | null;
  specialInstructions?: string | null;

  formattedCreatedDate?: string | null;
  formattedSubmittedDate?: string | null;
  formattedDeliveryDate?: string | null;
  formattedConfirmedCreatedDate?: string | null;
  orderCreatedDate?: string | null;
  createdDate?: string | null;

  itemsOrdered?: number | null;
  orderedTotalCases?: number | null;
  orderedTotalEaches?: number | null;
  formattedSubTotalAmount?: string | null;
  formattedTotalAllowances?: string | null;
  formattedTotalTax?: string | null;
  formattedTotalFees?: string | null;
  formattedTotalAmount?: string | null;

  itemsConfirmed?: number | null;
  confirmedTotalCases?: number | null;
  confirmedTotalEaches?: number | null;
  formattedConfirmedSubTotal?: string | null;
  formattedConfirmedTotalAllowances?: string | null;
  formattedConfirmedTotalTax?: string | null;
  formattedConfirmedTotalFees?: string | null;
  formattedConfirmedTotalPrice?: string | null;

  invoiceNumber?: string | null;
  invoiceType?: string | null;
  invoicedTotalCases?: number | null;
  invoiceTaxList?: { code: string | null; formattedAmount: string | null }[] | null;
  formattedInvoicedSubTotalAmount?: string | null;
};

export type OrderInvoiceSummary = {
  invoiceId: Id;
  invoiceNumber: string | null;
  formattedInvoiceDate: string | null;
  formattedDeliveryDate: string | null;
  itemsInvoicedCount: number | null;
  invoicedTotalCases: number | null;
  invoicedTotalEaches: number | null;
  invoiceTotalSummary: {
    formattedTotalAllowances: string | null;
    formattedTotalTax: string | null;
    formattedTotalFees: string | null;
    formattedInvoicedTotalAmount: string | null;
  } | null;
};

export type OrderReceiptSummary = {
  orderReceiptHeaderInfo: OrderReceiptHeaderInfo | null;
  orderReceiptTotalSummary: ReceiptTotalSummary | null;
  rejectionImages: RejectionImage[] | null;
};

/** Status 1 is in progress, 2 completed. */
type OrderReceiptHeaderInfo = { receiptId: Id; receiptStatusId: number; receiptStatusName: string };

export type OrderHistoryFilter = {
  accountNames: readonly string[];
  dcNames: readonly string[];
  orderedBy: readonly string[];
  orderStatusIds: readonly Id[];
};

/** What the filter panel of the order history can offer. */
export type OrderFacets = {
  accountNames?: string[];
  dcNames?: string[];
  orderedBy?: string[];
  orderStatuses?: { orderStatusId: number; filterId: Id; filterValue: string }[];
};

/** The unit is sent in the body. */
const previousOrders = (path: 'ORDER_HISTORY_WITH_FILTER' | 'ORDER_INVOICE', orderTimeLineMonths: number) =>
  endpoint(
    (
      unitId: Id,
      accountIds?: Ids,
      searchText: string | null = null,
      filters: OrderHistoryFilter | null = null,
      page: number = 0,
    ) =>
      post.record<OrderHistoryPage>(path, {
        query: { page, size: 50 },
        body: {
          searchText,
          timezone: timeZone,
          selectedAccountIds: idList(accountIds),
          filters,
          unitId,
          orderTimeLineMonths,
        },
      }),
  );

export const getOrderHistory = previousOrders('ORDER_HISTORY_WITH_FILTER', 13);
export const getOrderInvoice = previousOrders('ORDER_INVOICE', -13);

export const getOrderFilters = endpoint((unitId: Id, accountIds: Ids) =>
  get.record<OrderFacets>('ORDER_FILTER', { unitId, selectedAccountIds: idList(accountIds) }),
);

export type OrderProductsQuery = Partial<ProductFilter> & {
  /** The row's tracking number. */
  orderId: Id | null;
  selectedAccountIds: readonly Id[];
  searchText: string;
  /** All of the row's; null when one of several is chosen. */
  invoiceIds: Id | null;
  invoiceId: Id | null;
  unitId: Id;
  receiptId?: Id | null;
  /** None for the order as it was placed. */
  mode?: 'CONFIRMATION' | 'INVOICED' | 'RECEIPT';
};

export const getOrderHistoryDetails = endpoint((unitId: Id, body: OrderLinesQuery) =>
  post.record<OrderProductsPage>('ORDER_HISTORY_DETAILS', { query: { unitId }, body }),
);

export const getOrderProducts = endpoint(
  (unitId: Id, page: number = 0, body: OrderProductsQuery | Record<string, never> = {}) =>
    post.record<OrderProductsPage>('GET_INVOICED_ORDER_HISTORY', {
      query: { unitId, page, size: 500 },
      body,
    }),
);

export const orderDetailSummary = endpoint((unitId: Id, id: Id = 0, byInvoice: boolean = false) =>
  get.record<OrderDetailSummary>(
    'ORDER_HISTORY_DETAILS_SUMMARY',
    byInvoice ? { unitId, invoiceIds: id } : { unitId, orderId: id },
  ),
);

export const addPreviousOrder = endpoint(
  (unitId: Id, body: { orderId: Id; selectedAccountIds: readonly Id[] }) =>
    post.record<CartAddResult>('ADD_PREVIOUS_ORDER_TO_CART', { query: { unitId }, body }),
);

export const addPreviousOrderItems = endpoint((unitId: Id, body: readonly CartItem[]) =>
  post('ADD_PREVIOUS_ORDER_PRODUCTS_TO_CART', { query: { unitId }, body }),
);

export type RejectionImageKind =
  typeof StringConstant.itemRejectedImage | typeof StringConstant.rejectedAllImage;

/** Answers with the picture's bytes as base64 text. */
export const getRejectionImagesApi = endpoint(
  (unitId: Id, imageId: Id, receiptId: Id | null | undefined, kind: RejectionImageKind) =>
    get<string>(
      kind === StringConstant.rejectedAllImage ? 'RECEIPT_ITEMS_REJECT' : 'RECEIPT_REJECT_IMAGE',
      {
        unitId,
        imageId,
        receiptId: receiptId ?? 0,
      },
      { timeout: longTimeout },
    ),
);
