import type { OrderDetailSummary, OrderFacets, OrderHistoryPage, OrderProductsPage } from '#/api/orders';
import type { CartAddResult } from '#/api/products';
import type { RejectionImage } from '#/api/receipts';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { request, sliceReducer } from './slice';

// Earlier orders, their lines and their filter.

export type OrderFilterKey = 'accountNames' | 'dcNames' | 'orderedBy' | 'orderStatuses';

/** A status that is never offered. */
const hiddenStatus = 99;

export const orderFilter = filterPanel<OrderFacets, OrderFilterKey>({
  stem: 'GET_ORDER_FILTERS',
  edits: {
    expand: 'EXPAND_ORDER_FILTER_CATEGORY',
    select: 'SELECT_ORDER_FILTER_ITEM',
    clear: 'CLEAR_ALL_ORDER_FILTERS',
    showMore: 'SHOW_MORE_OR_LESS_ORDER',
  },
  categories: {
    accountNames: { id: 1, offer: ({ accountNames }) => namesOf(accountNames) },
    dcNames: { id: 2, offer: ({ dcNames }) => namesOf(dcNames) },
    orderedBy: { id: 3, offer: ({ orderedBy }) => namesOf(orderedBy) },
    orderStatuses: {
      id: 4,
      offer: ({ orderStatuses }) =>
        optionsOf(orderStatuses, ({ orderStatusId, filterId, filterValue }) =>
          orderStatusId === hiddenStatus ? null : { id: filterId, name: filterValue },
        ),
    },
  },
});

/** A photograph as base64 text, and the record that it was requested with. */
type ReceiptImage = { res: string; extraData: { data: RejectionImage } };

export const orderHistoryReducer = sliceReducer({
  requests: {
    /** The recent orders that the dashboard shows. */
    orderHistory: request<OrderHistoryPage>('GET_ORDER_HISTORY'),
    /** Of two requests, whichever answered last. */
    orderHistoryDetails: request<OrderProductsPage>(['GET_ORDER_HISTORY_DETAILS', 'GET_ORDER_PRODUCTS']),
    addPreviousOrderTocart: request<CartAddResult>('ADD_FROM_ORDER_TO_CART'),
    addPreviousOrderItemsTocart: request('ADD_PRODUCT_FROM_ORDER_TO_CART'),
    deleteItemsFromcart: request('DELETE_ORDER_PRODUCT'),
    orderFilters: orderFilter.record,
    orderSummary: request<OrderDetailSummary>('ORDER_DETAIL_SUMMARY'),
    /** The pages of the history list. */
    orderInvoice: request<OrderHistoryPage>('GET_ORDER_INVOICE'),
    receiptImage: request<ReceiptImage>('GET_RECEIPT_IMAGE'),
  },
  reset: 'RESET_ORDER_HISTORY',
  ofUnit: 'everything',
});
