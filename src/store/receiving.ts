/*
 * Builds the filter panel of the receipts, filled under the stem GET_RECEIPT_FILTERS, and joins
 * its record with those from `unread` into one reducer.
 */
import type { ReceiptFacets } from '#/api/receiving';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { sliceReducer } from './slice';
import { unread } from './unread';

// The filter of the receipts.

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
      // The option's `id` is the one passed to the callback; `accountId` travels beside it and
      // does not replace it.
      offer: ({ accountNames }) =>
        optionsOf(accountNames, ({ accountName, accountId }, id) => ({ id, name: accountName, accountId })),
    },
    orderedBy: { id: 3, offer: ({ orderedBy }) => namesOf(orderedBy) },
    orderStatuses: { id: 4 },
  },
});

/**
 * No `onSignOut` is named, so a sign-out restores every initial value here.
 */
export const receivingReducer = sliceReducer({
  requests: {
    ...unread.receiving,
    receiptOrderFilter: receiptFilter.record,
  },
  reset: 'RESET_RECEIVING_STATES',
});
