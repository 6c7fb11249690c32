import type { Id } from './endpoint';
import type { CatalogProduct, ProductFilter } from './products';
import type { ReceiptItemDetail, ReceiptTotalSummary, RejectionImage } from './receipts';

// Orders as the service keeps them: a row of the history, one order's lines and its summary.

/** Without a tracking number a row stands for invoices, or for a receipt, that have no order. */
export type OrderHistoryRow = {
  trackingNumber: Id | null;
  /** 0 when the row has none. */
  invoiceIds: Id;
  receiptId?: Id | null;
  orderId?: Id;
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
  /** "MM/DD/YYYY", and a time that nobody reads. */
  formattedDatetimeCreated?: string | null;
  formattedDeliveryDate?: string | null;
  totalRows?: number;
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
export type OrderProductsPage = { content: { products: OrderProduct[] }[] };

/** A line of an order. Its product id is 0 when no catalog holds the product. */
export type OrderProduct = CatalogProduct & {
  leadDays?: number;
  confirmationProductStatus?: { name: string };
  previousOrderItemNote?: string | null;
  orderConfirmedCaseQuantity?: number;
  orderConfirmedEachQuantity?: number;
  invoicedCaseQuantity?: number;
  invoicedEachQuantity?: number;
  receiptCasesDetail?: ReceiptItemDetail;
  receiptEachDetail?: ReceiptItemDetail;
  receiptItemRejectionImages?: RejectionImage[];
  temperatureValue?: number | null;
  temperatureScale?: string;
};

/** Every field may be absent: a receipt without an order has its totals only. */
export type OrderDetailSummary = {
  confirmed?: boolean;
  invoice?: boolean;
  receipt?: boolean;
  orderInvoicesSummary?: OrderInvoiceSummary[];
  orderReceiptsSummary?: OrderReceiptSummary[];
  orderReceiptHeaderInfo?: OrderReceiptHeaderInfo;
  orderReceiptTotalSummary?: ReceiptTotalSummary;
  orderStatusId?: number;
  orderStatusName?: string;

  trackingNumber?: Id;
  poNumber?: string;
  accountId?: number;
  accountName?: string;
  accountCode?: string;
  distributor?: string;
  distributionCenterCode?: string;
  submittedBy?: string;
  billTo?: { name: string };
  toShipAddress?: { name: string };
  deliveryType?: string;
  specialInstructions?: string;

  formattedCreatedDate?: string;
  formattedSubmittedDate?: string;
  formattedDeliveryDate?: string;
  formattedConfirmedCreatedDate?: string;
  orderCreatedDate?: string;
  createdDate?: string;

  itemsOrdered?: number;
  orderedTotalCases?: number;
  orderedTotalEaches?: number;
  formattedSubTotalAmount?: string;
  formattedTotalAllowances?: string;
  formattedTotalTax?: string;
  formattedTotalFees?: string;
  formattedTotalAmount?: string;

  itemsConfirmed?: number;
  confirmedTotalCases?: number;
  confirmedTotalEaches?: number;
  formattedConfirmedSubTotal?: string;
  formattedConfirmedTotalAllowances?: string;
  formattedConfirmedTotalTax?: string;
  formattedConfirmedTotalFees?: string;
  formattedConfirmedTotalPrice?: string;

  invoiceNumber?: string;
  invoiceType?: string;
  invoicedTotalCases?: number;
  invoiceTaxList?: { code: string; formattedAmount: string }[];
  formattedInvoicedSubTotalAmount?: string;
};

export type OrderInvoiceSummary = {
  invoiceId: Id;
  invoiceNumber: string;
  formattedInvoiceDate: string;
  formattedDeliveryDate: string;
  itemsInvoicedCount: number;
  invoicedTotalCases: number;
  invoicedTotalEaches: number;
  invoiceTotalSummary: {
    formattedTotalAllowances: string;
    formattedTotalTax: string;
    formattedTotalFees: string;
    formattedInvoicedTotalAmount: string;
  };
};

export type OrderReceiptSummary = {
  orderReceiptHeaderInfo: OrderReceiptHeaderInfo;
  orderReceiptTotalSummary: ReceiptTotalSummary;
  rejectionImages: RejectionImage[];
};

/** Status 1 is in progress, 2 completed. */
export type OrderReceiptHeaderInfo = { receiptId: Id; receiptStatusId: number; receiptStatusName: string };
