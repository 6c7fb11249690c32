import type {
  RejectionReason,
  ReceiptHeader,
  ReceiptListPage,
  ReceiptPage,
  ReceiptTotalSummary,
  ReviewProduct,
} from '#/api/receipts';
import type { AddProductsResult, ReceiptFacets } from '#/api/receiving';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { request, sliceReducer } from './slice';

// The outcomes of the requests of receiving, and the filter panel of the receipt list.

export const receiptFilter = filterPanel<
  ReceiptFacets,
  'accountNames' | 'dcNames' | 'orderedBy' | 'orderStatuses'
>({
  stem: 'GET_RECEIPT_FILTERS',
  edits: {
    expand: 'EXPAND_RECEIPT_FILTER_CATEGORY',
    select: 'SELECT_RECEIPT_FILTER_ITEM',
    clear: 'CLEAR_ALL_RECEIPT_FILTERS',
    showMore: 'SHOW_MORE_OR_LESS_RECEIPT_ORDER',
  },
  categories: {
    dcNames: { id: 2, offer: ({ distributorNames }) => namesOf(distributorNames) },
    accountNames: {
      id: 1,
      offer: ({ accountNames }) =>
        optionsOf(accountNames, ({ accountName, accountId }, id) => ({ id, name: accountName, accountId })),
    },
    orderedBy: { id: 3, offer: ({ orderedBy }) => namesOf(orderedBy) },
    orderStatuses: { id: 4 },
  },
});

export const receivingReducer = sliceReducer({
  requests: {
    receivingData: request<ReceiptListPage>('GET_RECEIVING_DATA'),
    receiptProducts: request<ReceiptPage>('GET_RECEIPT_PRODUCTS'),
    /** The new receipt's id. */
    createReceipt: request<number>('START_RECEIPT'),
    savePartialReceipt: request('SAVE_PARTIAL_RECEIPT'),
    receiptDelete: request('RECEIPT_DELETE'),
    rejectReasons: request<RejectionReason[]>('GET_RECEIPT_REJECT_REASONS'),
    rejectItem: request('REJECT_ITEM'),
    /** Of closing a receipt, or of rejecting the whole delivery. */
    receiptClose: request('RECEIPT_CLOSE'),
    receiptHeader: request<ReceiptHeader>('GET_RECEIPT_HEADER'),
    receiptSummary: request<ReceiptTotalSummary>('GET_RECEIPT_SUMMARY'),
    productsAdd: request<AddProductsResult>('ADD_PRODUCTS_TO_RECEIPT'),
    itemDelete: request('RECEIPT_ITEM_DELETE'),
    receiptOrderFilter: receiptFilter.record,
    additionalChargeEdit: request('ADDITIONAL_CHARGE_EDIT'),
    checkDuplicate: request<boolean>('CHECK_DUPLICATE_RECEIPT'),
    /** The receipt's id. */
    receiptWithoutPo: request<number>('CREATE_RECEIPT_WITHOUT_PO'),
    checkOffcatalogItemData: request<boolean>('CHECK_OFF_CATALOG_ITEM'),
    receiptProdReview: request<ReceiptPage<ReviewProduct>>('RECEIPT_PRODUCTS_REVIEW'),
  },
  reset: 'RESET_RECEIVING_STATES',
});
