/*
 * Offers the requests around orders that wait for a decision, together with the edits of their
 * filter.
 */
import * as api from '#/api';

import { approvalFilter } from './orderApprovals';
import { requestAction } from './slice';

export const fetchPendingOrders = requestAction('GET_PENDING_ORDERS', api.getPendingOrders);
export const fetchOaFilters = requestAction('GET_OA_FILTER', api.getOaFilters);
/** Denies, defers, approves, or approves with changes. */
export const processOrderWorkflow = requestAction('DDA_ORDER', api.denyDeferApproveOrder);
export const fetchWorkflowDetails = requestAction('WORKFLOW_DETAILS', api.workflowDetails);
export const addOrderNotes = requestAction('ADD_ORDER_NOTE', api.addOrderNote);

/**
 * The product filter exports the same four names from `./orderGuideActions`, so the import path
 * decides which panel an action changes.
 */
export const { expandFilterCatagory, selectFilter, clearFilters, showMoreOrLess } = approvalFilter.actions;
