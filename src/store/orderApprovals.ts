import type { ApprovalFacets, FilterRow, PendingOrder, WorkflowOrderDetails } from '#/api/approvals';

import { filterPanel, namesOf, optionsOf } from './filterPanel';
import { request, sliceReducer } from './slice';

// Orders that wait for the user's decision, the one under review, and their filter.

export type ApprovalFilterKey = 'accountNames' | 'dcNames' | 'orderedBy';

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
    orders: request<PendingOrder[]>('GET_PENDING_ORDERS'),
    processOrder: request('DDA_ORDER'),
    details: request<WorkflowOrderDetails>('WORKFLOW_DETAILS'),
    ordernotes: request('ADD_ORDER_NOTE'),
    filters: approvalFilter.record,
  },
  reset: 'CLEAR_ORDER_APPROVAL_STATES',
  ofUnit: ['orders'],
});
