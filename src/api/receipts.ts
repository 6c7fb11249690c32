import type { Id } from './endpoint';
import type { CatalogProduct } from './products';

// Receipts as the service keeps them: a row of the list, a receipt's lines, its header and its totals.

/** An order, an invoice or a receipt that waits to be received. */
export type ReceiptListRow = {
  receiptId: number | null;
  orderId: number | null;
  /** For a row without an order. */
  invoiceId: number | null;
  accountId: number;
  accountNumber?: string;
  poNumber?: string;
  /** 0 not started, 1 and 2 in progress; only 1 goes on with a receipt that exists. */
  receiptStatusId: number;
  receiptStatusName: string;
  distributionCenterName?: string;
  orderItemCount?: number;
  receiptLineItems?: number;
  formattedOrderTotal?: string;
  formattedReceiptTotal?: string;
  orderDate?: string;
  deliveryDate?: string;
  submittedByName?: string;
};

export type ReceiptListPage = {
  content: ReceiptListRow[];
  /** The page's index, from 0. */
  number: number;
  last: boolean;
  inProgressCount: number;
  notStartedCount: number;
};

export type ReceiptPage<Line = ReceiptProduct> = {
  content: Line[];
  totalElements: number;
  /** The page's index, from 0. */
  number: number;
  last: boolean;
};

/** A line of a receipt: product and account together name it. */
export type ReceiptProduct = Pick<
  CatalogProduct,
  | 'productId'
  | 'accountId'
  | 'sku'
  | 'packDescription'
  | 'brand'
  | 'casePrice'
  | 'eachPrice'
  | 'pricesNotAvailable'
  | 'showEachCartQuantity'
  | 'maximumQuantityCharacters'
  | 'catchWeight'
  | 'catalogProductStatus'
  | 'productAttributeList'
> & {
  productName: string;
  productImageUrl?: string;
  offCatalog?: boolean;
  /** The customer's own number of an off-catalog item. */
  customerNumber?: string;
  completeRejected?: boolean;
  partiallyRejected?: boolean;
  /** 1 when the case can be split into eaches. */
  splittable?: number;
  temperatureValue?: number | null;
  temperatureScale?: TemperatureScale | null;
  /** The inventory locations that hold the product, the preferred one first. */
  classificationIdsMapping?: number[];
  rejectionImages?: RejectionImage[];
  /** null when the line has no such unit. */
  caseDetail: ReceiptItemDetail | null;
  eachDetail: ReceiptItemDetail | null;
};

export type TemperatureScale = 'Fahrenheit' | 'Celsius';

/** The cases, or the eaches, of a line. */
export type ReceiptItemDetail = {
  receiptItemId: number;
  receiptItemRejectionId?: number | null;
  /** Ordered, or invoiced. */
  documentQuantity?: number;
  /** null on an item that was added to the receipt; such a line may be deleted. */
  orderQuantity?: number | null;
  unitOfMeasure?: string;
  receivedUnitOfMeasure?: string;
  deliveryDate?: string;
  /** null until something is entered. */
  receivedQuantity: number | null;
  receivedPrice?: number;
  formattedReceivedPrice?: string;
  averageWeight?: number;
  /** null: nothing was rejected. */
  rejectedQuantity?: number | null;
  rejectionReasonName?: string | null;
  /** Of the rejection. */
  notes?: string | null;
};

/** A stored photograph of a rejection. */
export type RejectionImage = { imageId: Id; imageFileName: string; receiptId?: Id };
export type RejectionReason = { rejectionReasonId: number; rejectionReasonName: string };

/** A line whose product stands in several inventory locations. */
export type ReviewProduct = ReceiptProduct & {
  /** `hierarchyString` is the location's path as the user reads it. */
  classifications: { classificationId: number; hierarchyString: string }[];
};

/** A formatted date is "MM/DD/YYYY", a blank and a time. */
export type ReceiptHeader = {
  receiptId: number;
  purchaseOrderCode?: string;
  distributorName?: string;
  distributionCenterName?: string;
  accountName?: string;
  accountNumber?: string;
  formattedOrderedDate?: string;
  formattedSubmittedDate?: string;
  formattedReceiptedDate?: string;
  formattedDeliveryDate?: string;
  formattedDatetimeClosedBy?: string;
  submittedBy?: string;
  /** None on a receipt without an order. */
  trackingNumber?: string;
  invoiceId?: number;
  invoiceNumbers?: string;
  shipTo?: { name: string };
  billTo?: { name: string };
  deliveryType?: string;
  deliveryNote?: string;
  notes?: string;
  receiptSource?: string;
  receivedBy?: string;
  closedByFirstName?: string;
  closedByLastName?: string;
  rejectionReasons?: string;
};

/** An additional charge. */
export type ReceiptAdjustment = {
  receiptAdjustmentAmount: number;
  receiptAdjustmentDescription: string;
  /** 1 tax, 2 freight, 3 discount, 4 a free charge, 5 shipping. */
  receiptAdjustmentTypeId: number;
};

export type ReceiptTotalSummary = {
  receiptAdjustments?: ReceiptAdjustment[];
  formattedTotalShippingAdjustment: string;
  formattedTotalTaxAdjustment: string;
  formattedTotalFreightAdjustment: string;
  formattedTotalDiscountAdjustment: string;
  formattedTotalMiscAdjustment: string;
  formattedTotalAllAdjustments: string;
  totalAllAdjustments: number;

  itemsOrdered: number;
  itemsReceived: number;
  itemsRejected: number;
  casesOrdered: number;
  casesReceived: number;
  eachesOrdered: number;
  eachesReceived: number;

  totalOrderPrice: number;
  totalReceivedPrice: number;
  formattedTotalOrderPrice: string;
  formattedTotalReceivedPrice: string;
  formattedTotalRejectedAmount: string;
  createdDate?: string;
};
