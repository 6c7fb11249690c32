import type { Photograph } from '#/foundation/platform/photographs';
import { readFile } from '#/foundation/platform/readFile';

import { del, endpoint, get, Id, post, put } from './endpoint';
import type { OffCatalogItemBody } from './inventory';
import type { BarCodeMapping } from './products';
import type * as receipts from './receipts';

// Receiving: the list of what is expected, and a receipt from its start until it is closed.

export const getReceivingData = endpoint(
  (unitId: Id, page: number = 0, body: ReceiptListQuery, size: number = 20) =>
    post.record<receipts.ReceiptListPage>('GET_RECEIPTS', { query: { unitId, page, size }, body }),
);
export const getReceiptOrderFilters = endpoint((unitId: Id, body: FilterOptionsQuery) =>
  post.record<ReceiptFacets>('RECEIPT_ORDER_FILTER', { query: { unitId }, body }),
);

/** Answers with the new receipt's id. */
export const startReceipt = endpoint((body: StartReceiptBody) => post<number>('CREATE_RECEIPT', { body }));
/** Returns whether the account has a receipt for that day already. */
export const checkDuplicateReceipt = endpoint((body: DuplicateReceiptCheck) =>
  post<boolean>('CHECK_DUPLICATE_RECEIPT', { body }),
);
/** Answers with the receipt's id. */
export const createReceiptWithoutPo = endpoint((body: ReceiptWithoutPoBody) =>
  body.isEdit ? put<number>('EDIT_WITHOUT_PO', { body }) : post<number>('CREATE_WITHOUT_PO', { body }),
);
export const receiptDelete = endpoint((body: ReceiptKey) => post('RECEIPT_DELETE', { body }));

/** An order id of 0 stands for no order too. */
export const getReceiptHeader = endpoint((unitId: Id, accountId: Id, receiptId: Id, orderId?: Id | null) =>
  get.record<receipts.ReceiptHeader>('RECEIPT_HEADER_INFO', {
    unitId,
    accountId,
    receiptId,
    orderId: orderId || null,
  }),
);
export const getReceiptSummary = endpoint((unitId: Id, receiptId: Id) =>
  get.record<receipts.ReceiptTotalSummary>('RECEIPT_TOTAL_SUMMARY', { unitId, receiptId }),
);
export const additionalCharge = endpoint((body: AdditionalCharge) =>
  post('RECEIPT_ADDITIONAL_CHARGES', { body }),
);

/** The page is not sent: the service returns its default page. */
export const getReceiptProducts = endpoint(
  (body: ReceiptProductsQuery, _page?: number, sort: ReceiptSort = 'SEQUENCENO') =>
    post.record<receipts.ReceiptPage>('RECEIPT_PRODUCTS', { query: { sort }, body }),
);
export const savePartialReceipt = endpoint((body: SavePartiallyBody) => post('SAVE_PARTIALLY', { body }));
export const addProductsToReceipt = endpoint((body: AddProductsToReceiptBody) =>
  post.record<AddProductsResult>('ADD_PRODUCTS_TO_RECEIPT', { body }),
);
/** Returns whether an item has that number already. */
export const checkOffCatalogItems = endpoint((unitId: Id, customSKU: string) =>
  get<boolean>('CHECK_OFF_CATALOG_ITEM', { unitId, customSKU }),
);
export const receiptItemDelete = endpoint((body: ReceiptKey & { receiptItemIds: number[] }) =>
  del('RECEIPT_ITEM_DELETE', { body }),
);

export const getRejectReasons = endpoint((unitId: Id) =>
  get.list<receipts.RejectionReason>('REJECTION_REASONS', { unitId }),
);
/** Rejects an item, wholly or in part; without a form it undoes a rejection. */
export const rejectItem = endpoint((...[data, multipart, singleItem]: ItemRejection) =>
  post(
    singleItem ? 'REJECT_RECEIPT_ITEM' : 'REJECT_RECEIPT_ITEMS',
    multipart ? { form: data } : { body: data },
  ),
);

/** The page is not sent: the service returns its default page. */
export const receiptProductsReview = endpoint((body: ReviewQuery, _page?: number) =>
  post.record<receipts.ReceiptPage<receipts.ReviewProduct>>('RECEIPT_PRODUCTS_REVIEW', { body }),
);
/** Closes the receipt; with a form it rejects the whole delivery. */
export const receiptClose = endpoint((...[data, multipart]: Closing) =>
  multipart ? post('CLOSE_RECEIPT', { form: data }) : post('RECEIPT_CLOSE', { body: data }),
);

/** The multipart form of a rejection: its new photographs, then the record. Rejects when a photograph can't be read. */
export async function rejectionForm(
  record: ItemRejectionRequest | RejectAllRequest,
  photographs: readonly Omit<Photograph, 'fileSize'>[],
): Promise<FormData> {
  const form = new FormData();
  for (const { uri, type, fileName } of photographs) {
    // Devices need the file's content too: their HTTP client refuses a bare URI.
    const content = await readFile(uri);
    form.append('rejectionImages', content.slice(0, content.size, type), fileName);
  }
  form.append('params', JSON.stringify(record));
  return form;
}

export type ReceiptKey = { unitId: Id; receiptId: Id };

export type ReceiptListQuery = {
  selectedAccountIds: readonly Id[];
  searchText: string;
  statuses: ReceiptStatuses;
  /** Tablets only. */
  filters?: ReceiptFilters | null;
  returnInvoicesWithoutOrder: true;
  excludeClosedReceipts: false;
};

/** null for all, [1, 2] for those in progress, [0] for those not started. */
export type ReceiptStatuses = readonly number[] | null;

export type ReceiptFilters = {
  accountIds: Id[];
  distributorNames: string[];
  orderedBy: string[];
  orderStatusIds: Id[];
};

export type FilterOptionsQuery = { selectedAccountIds: readonly Id[]; status: ReceiptStatuses };
/** What the filter panel can offer; a category without options is absent or empty. */
export type ReceiptFacets = {
  distributorNames?: string[];
  accountNames?: { accountName: string; accountId: Id }[];
  orderedBy?: string[];
};

export type StartReceiptBody = { orderId: Id | null; unitId: Id; invoiceId: Id | null };

/** Days are sent as "YYYY-MM-DD". */
export type DuplicateReceiptCheck = {
  accountId: Id;
  deliveryDate: string;
  /** The receipt that is being changed. */
  currentReceiptId: Id | null;
  unitId: Id;
};

export type ReceiptWithoutPoBody = {
  accountId: Id;
  dateDelivered: string;
  dateSubmitted: string;
  purchaseOrderCode: string;
  receiptId: Id | null;
  submittedByName: string;
  unitId: Id;
  isEdit?: boolean;
  deliveryNote: string;
  invoiceNumber: string;
};

export type AdditionalCharge = ReceiptKey & {
  receiptAdjustmentTypeId: number;
  receiptAdjustmentDescription: string;
  /** As typed; empty takes the charge away. */
  receiptAdjustmentAmount: string;
  /** The row of a free charge, from 1; 0 for the others. */
  sequenceNumber: number;
};

export type ReceiptSort = 'SEQUENCENO' | 'BRAND' | 'PRODUCTDESC';
export type ReceiptProductsQuery = ReceiptKey & {
  selectedAccountIds: readonly Id[];
  searchText: string;
  addClassificationsMapping?: true;
  /** Narrows the answer to a scanned product. */
  productId?: Id;
};

export type SavePartiallyBody = ReceiptKey & { itemsChanged: ItemChange[] };
export type ItemChange = {
  receiptItemId: number;
  /** A number, or the text as typed. */
  receivedQuantity: number | string | null;
  deliveryDate: string | null;
  /** Without the degree sign. */
  temperatureValue: string | null;
  temperatureScale: receipts.TemperatureScale;
  /** Only sent with a price change. */
  receivedPrice?: number | string;
};

export type AddProductsToReceiptBody = ReceiptKey & {
  products: {
    productId: Id;
    unitOfMeasure?: string | null;
    splitUnitOfMeasure?: string | null;
    caseQuantity: number;
    eachQuantity: number | null;
  }[];
  skipAlreadyExistingProducts?: boolean;
  barCodeToMap?: BarCodeMapping;
  offCatalogItem?: OffCatalogItemBody;
};
export type AddProductsResult = {
  /** The products that the receipt held already. */
  productIdError?: unknown[];
  barCodeAssigned?: boolean;
};

type ItemRejection =
  | [form: FormData, multipart: true, singleItem?: boolean]
  | [body: CancelRejectionBody, multipart?: false, singleItem?: boolean];

type RejectionKey = ReceiptKey & { orderId?: Id | null; productId: Id };
export type CancelRejectionBody = RejectionKey & { deletedRejectionItems: DeletedRejection[] };
export type ItemRejectionRequest = RejectionKey & {
  /** File names of stored photographs. */
  rejectionImagesToBeDeleted: string[];
  rejectedItems: RejectedItem[];
  /** Only for a partial rejection, like the next field. */
  receiptRejectionReasonId?: Id | null;
  deletedRejectionItems?: DeletedRejection[];
};

export type DeletedRejection = {
  receiptItemId: number;
  /** 0 while the item has none. */
  receiptItemRejectionId: number;
  receivedQuantity: number | string | null;
};
export type RejectedItem = DeletedRejection & {
  rejectedQuantity: number | string | null;
  /** 0 for none. */
  rejectionReasonId: number;
  rejectionNote: string;
};

export type RejectAllRequest = ReceiptKey & {
  /** 0 for none. */
  receiptRejectionReasonId: number;
  orderId?: Id | null;
  receiptNotes: string;
};

export type ReviewQuery = ReceiptKey & {
  addClassificationsMapping: true;
  /** The receipt's account, then the unit's hidden one where it has one. */
  selectedAccountIds: readonly Id[];
};

type Closing = [form: FormData, multipart: true] | [body: CloseReceiptBody, multipart?: false];

export type CloseReceiptBody = ReceiptKey &
  CloseReceiptDialogResult & { orderId?: Id | null; inventoryQuantities: InventoryQuantity[] };

/** What the user fills in to close a receipt. */
export type CloseReceiptDialogResult = {
  deliveryNote: string;
  invoiceNumber: string;
  receivedBy: string;
  addInInventory: boolean;
  fiscalInventoryId?: Id;
};

/** What a product adds to an inventory location. */
export type InventoryQuantity = {
  productId: number;
  /** 0 for none. */
  classificationId: number;
  caseInventoryCount: number;
  eachInventoryCount: number;
  /** Whole seconds, as text. */
  unixTimestamp: string;
};
