import { timeZone } from '#/foundation/device';

import { endpoint, get, Id, post } from './endpoint';
import type { OrderLinesQuery, OrderProduct } from './orders';

// Orders that wait for the user's decision.

export const getOrderApprovals = endpoint(() => get.list<PendingOrder>('ODER_APPROVAL'));
export const getPendingOrders = endpoint((body: PendingOrderQuery = {}) =>
  post.list<PendingOrder>('PENDING_ORDERS_WITH_FILTER', { body }),
);
export const getOaFilters = endpoint(() => get.record<ApprovalFacets>('WORKFLOW_FILTER'));
export const workflowDetails = endpoint((unitId: Id, body: OrderLinesQuery) =>
  post.record<WorkflowOrderDetails>('WORKFLOW_DETAILS', { query: { unitId, timezone: timeZone }, body }),
);
export const addOrderNote = endpoint((unitId: Id, body: OrderItemNote) =>
  post('ADD_ORDER_NOTES_TO_CART', { query: { unitId }, body }),
);

/**
 * The caller sets exactly one of the four flags. Only an approval with changes has a body, which then names the order
 * itself.
 */
export const denyDeferApproveOrder = endpoint(
  (
    workflowApproverRowId: Id,
    deny?: boolean,
    defer?: boolean,
    approve?: boolean,
    approveWithChanges?: boolean,
    body?: ApprovedChanges,
  ) => {
    if (approveWithChanges) return post('ORDER_WORKFLOW', { at: 'approveOrderWorkflowSubstitution', body });
    const at =
      (deny && 'denyOrderWorkflow') || (defer && 'deferOrderWorkflow') || (approve && 'approveOrderWorkflow');
    return post('ORDER_WORKFLOW', { at: at || undefined, query: { workflowApproverRowId }, body });
  },
);

/** An order that waits for the user's decision. */
export type PendingOrder = {
  /** The user's row in the order's workflow: what a decision names. */
  worktableApproverId: Id;
  orderId: Id;
  /** The unit that placed the order, not always the selected one. */
  organizationId: Id;
  poNumber?: string | null;
  workflowName: string | null;
  unitName: string | null;
  unitNumber: string | null;
  totalPrice: number | null;
  /** The name to show stands between square brackets. */
  submittedBy?: string | null;
  orderDatetimeCreated: string | null;
  allowDefer: boolean | null;
  accountName: string | null;
  accountCode: string | null;
  orderDetails: {
    accountId: number;
    items: number | null;
    deliveryDate: string | null;
    createdDatetimeUTC: string | null;
    orderItemNotesEnable: boolean | null;
  } | null;
};

/** An empty list does not filter. */
export type PendingOrderFilters = {
  accountIds: readonly Id[];
  dcIds: readonly Id[];
  submittedBy: readonly string[];
};
export type PendingOrderQuery = Partial<PendingOrderFilters> & { searchText?: string | number };

export type FilterRow = { filterId: Id; filterValue: string };
export type ApprovalFacets = {
  accounts?: FilterRow[];
  distributorCenters?: FilterRow[];
  submittedBy?: string[];
};

export type WorkflowOrderDetails = {
  productInfoBaseList: OrderProduct[] | null;
  previousOrderInfo: PreviousOrderInfo | null;
};

export type PreviousOrderInfo = {
  /** The order's tracking number. */
  id: Id | null;
  distributorName: string | null;
  distributionCenterName: string | null;
  accountName: string | null;
  accountCode: string | null;
  formattedDatetimeCreated: string | null;
  formattedDeliveryDate: string | null;
  submittedByName: string | null;
  shipToName: string | null;
  deliveryMethodCode: string | null;
  itemCount: number | null;
  formattedTotalPrice: string | null;
};

/** Null deletes the note. */
export type OrderItemNote = { orderId: Id; accountId: Id; productId: Id; itemNotes: string | null };

export type ApprovedChanges = {
  worktableApproverId: Id;
  orderId: Id;
  substituteProducts: readonly SubstituteProduct[];
};

/** One changed line: first as approved, then as ordered. */
export type SubstituteProduct = {
  substituteProductId: Id;
  substituteSku?: string | null;
  substituteDescription?: string | null;
  substituteSplitMinimum?: number | null;
  substitutePack?: string | null;
  substituteCasePrice?: number | null;
  substituteUom?: string | null;
  substituteSplitUom?: string | null;
  substituteCaseQtyOrdered: number | string;
  substituteEachQtyOrdered: number | string;
  substituteEachPrice?: number | null;
  substitionReason: string;
  productId: Id;
  description?: string | null;
  pack?: string | null;
  casePrice?: number | null;
  eachPrice?: number | null;
  caseQtyOrdered?: number | null;
  eachQtyOrdered?: number | null;
  splitMinimum?: number | null;
  uom?: string | null;
  splitUom?: string | null;
};
