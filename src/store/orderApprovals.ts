/*
 * Describes the approval filter, in which each category turns one part of the service's answer
 * into options, and keeps its record in a slice beside the order requests. Only `orders` is listed
 * as belonging to a unit; the filter is not.
 */
import type { ApprovalFacets, FilterRow } from '#/api/approvals';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { sliceReducer } from './slice';
import { unread } from './unread';

// The filter of the orders that wait for the user's decision.

export type ApprovalFilterKey = 'accountNames' | 'dcNames' | 'orderedBy';

/**
 * A row `{ filterId: 7, filterValue: 'North' }` becomes `{ id: 7, name: 'North' }`. Accounts and
 * distribution centers share this shape.
 */
const toOption = ({ filterId, filterValue }: FilterRow) => ({ id: filterId, name: filterValue });

export const approvalFilter = filterPanel<ApprovalFacets, ApprovalFilterKey>({
  stem: 'GET_OA_FILTER',
  edits: {
    expand: 'EXPAND_OA_FILTER_CATEGORY',
    select: 'SELECT_OA_FILTER_ITEM',
    clear: 'CLEAR_ALL_OA_FILTERS',
    showMore: 'SHOW_MORE_OR_LESS_OA',
  },
  categories: {
    accountNames: { id: 1, offer: ({ accounts }) => optionsOf(accounts, toOption) },
    dcNames: { id: 2, offer: ({ distributorCenters }) => optionsOf(distributorCenters, toOption) },
    orderedBy: { id: 3, offer: ({ submittedBy }) => namesOf(submittedBy) },
  },
});

export const orderApprovalReducer = sliceReducer({
  requests: {
    ...unread.orderApprovals,
    filters: approvalFilter.record,
  },
  reset: 'CLEAR_ORDER_APPROVAL_STATES',
  ofUnit: ['orders'],
});
