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
  accountNumber?: string | null;
  poNumber?: string | null;
  /** 0 not started, 1 and 2 in progress; only 1 continues an existing receipt. */
  receiptStatusId: number;
  receiptStatusName?: string | null;
  distributionCenterName?: string | null;
  orderItemCount?: number | null;
  receiptLineItems?: number | null;
  formattedOrderTotal?: string | null;
  formattedReceiptTotal?: string | null;
  orderDate?: string | null;
  deliveryDate?: string | null;
  submittedByName?: string | null;
  receiptRejectionReasonId?: number | null;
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
  productName: string | null;
  productImageUrl?: string | null;
  offCatalog?: boolean | null;
  /** The customer's own number of an off-catalog item. */
  customerNumber?: string | null;
  completeRejected?: boolean | null;
  partiallyRejected?: boolean | null;
  /** 1 when the case can be split into eaches. */
  splittable?: number | null;
  temperatureValue?: number | null;
  temperatureScale?: TemperatureScale | null;
  /** The inventory locations that hold the product, the preferred one first. */
  classificationIdsMapping?: number[] | null;
  rejectionImages?: RejectionImage[] | null;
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
  documentQuantity?: number | null;
  /** null on an item that was added to the receipt; such a line may be deleted. */
  orderQuantity?: number | null;
  unitOfMeasure?: string | null;
  receivedUnitOfMeasure?: string | null;
  deliveryDate?: string | null;
  /** null until something is entered. */
  receivedQuantity: number | null;
  receivedPrice?: number | null;
  formattedReceivedPrice?: string | null;
  averageWeight?: number | null;
  /** null: nothing was rejected. */
  rejectedQuantity?: number | null;
  rejectionReasonName?: string | null;
  /** The note of the rejection. */
  notes?: string | null;
};

/** A line's cases or eaches in the editor, where a typed quantity is kept as text. */
export type EditedItem = Omit<ReceiptItemDetail, 'receivedQuantity'> & {
  receivedQuantity: number | string | null;
};

/** A stored photograph of a rejection. */
export type RejectionImage = { imageId: Id; imageFileName: string; receiptId?: Id };
export type RejectionReason = { rejectionReasonId: number; rejectionReasonName: string };

/** A line whose product is kept in several inventory locations. */
export type ReviewProduct = ReceiptProduct & {
  classifications: ReviewLocation[] | null;
};
/** `hierarchyString` is the location's path as the user reads it. */
export type ReviewLocation = { classificationId: number; hierarchyString: string | null };

/** A formatted date is "MM/DD/YYYY", a blank and a time. */
export type ReceiptHeader = {
  receiptId: number;
  purchaseOrderCode?: string | null;
  distributorName?: string | null;
  distributionCenterName?: string | null;
  accountName?: string | null;
  accountNumber?: string | null;
  formattedOrderedDate?: string | null;
  formattedSubmittedDate?: string | null;
  formattedReceiptedDate?: string | null;
  formattedDeliveryDate?: string | null;
  formattedDatetimeClosedBy?: string | null;
  submittedBy?: string | null;
  /** None on a receipt without an order. */
  trackingNumber?: string | null;
  invoiceId?: number | null;
  invoiceNumbers?: string | null;
  shipTo?: { name: string } | null;
  billTo?: { name: string } | null;
  deliveryType?: string | null;
  deliveryNote?: string | null;
  notes?: string | null;
  receiptSource?: string | null;
  receivedBy?: string | null;
  closedByFirstName?: string | null;
  closedByLastName?: string | null;
  rejectionReasons?: string | null;
};

/** An additional charge. */
export type ReceiptAdjustment = {
  receiptAdjustmentAmount: number | null;
  receiptAdjustmentDescription: string | null;
  /** 1 tax, 2 freight, 3 discount, 4 a free charge, 5 shipping. */
  receiptAdjustmentTypeId: number;
  /** The row of a free charge, from 1; 0 for the others. */
  sequenceNumber?: number | null;
};

export type ReceiptTotalSummary = {
  receiptAdjustments?: ReceiptAdjustment[] | null;
  formattedTotalShippingAdjustment: string | null;
  formattedTotalTaxAdjustment: string | null;
  formattedTotalFreightAdjustment: string | null;
  formattedTotalDiscountAdjustment: string | null;
  formattedTotalMiscAdjustment: string | null;
  formattedTotalAllAdjustments: string | null;
  totalAllAdjustments: number | null;

  itemsOrdered: number | null;
  itemsReceived: number | null;
  itemsRejected: number | null;
  casesOrdered: number | null;
  casesReceived: number | null;
  eachesOrdered: number | null;
  eachesReceived: number | null;

  totalOrderPrice: number | null;
  totalReceivedPrice: number | null;
  formattedTotalOrderPrice: string | null;
  formattedTotalReceivedPrice: string | null;
  formattedTotalRejectedAmount: string | null;
  createdDate?: string | null;
};
