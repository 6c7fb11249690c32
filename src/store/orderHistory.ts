/*
 * Builds the filter panel of the earlier orders, whose record is filled under the stem
 * GET_ORDER_FILTERS, and joins it with the records from `unread` into one reducer.
 */
import type { OrderFacets } from '#/api/orders';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { sliceReducer } from './slice';
import { unread } from './unread';

// The filter of the earlier orders.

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
      // Status 99 maps to null instead of an option; for the others the option's id is `filterId`,
      // not `orderStatusId`.
      offer: ({ orderStatuses }) =>
        optionsOf(orderStatuses, ({ orderStatusId, filterId, filterValue }) =>
          orderStatusId === hiddenStatus ? null : { id: filterId, name: filterValue },
        ),
    },
  },
});

/**
 * RESET_ORDER_HISTORY lowers the flags and keeps the replies; FORGET_UNIT takes the whole slice
 * back to its initial state.
 */
export const orderHistoryReducer = sliceReducer({
  requests: {
    ...unread.orderHistory,
    orderFilters: orderFilter.record,
  },
  reset: 'RESET_ORDER_HISTORY',
  ofUnit: 'everything',
});
