import { timeZone } from '#/foundation/device';

import { endpoint, get, Id, idList, Ids, post, put } from './endpoint';
import type { OrderLinesQuery, OrderProduct } from './orders';
import type { ProductListRequest, ProductPage } from './products';

// Accounts and their budgets, the user's contact details, announcements, reminders and the approval of orders.

export const getAccounts = endpoint((unitId?: Id) =>
  get.list<Account>('GET_ACCOUNTS', { unitId, includeUDIAccount: true }),
);
export const setAccounts = endpoint((accountIds: readonly Id[], unitId: Id) =>
  put('ACCOUNT_SELECTION', { query: { unitId }, body: accountIds }),
);
export const getBudgetHeader = endpoint((unitId: Id, selectedAccountIds: Ids) =>
  get.list<StoreBudgetWorkflow>('STORE_BUDGET_WORKFLOW', {
    unitId,
    selectedAccountIds: idList(selectedAccountIds),
  }),
);
export const productSearch = endpoint((body: ProductListRequest, unitId: Id, page: number = 0) =>
  post.record<ProductPage>('GET_PRODUCTS_PAGED', { query: { unitId, page, size: 10 }, body }),
);

export const fetchContactInfo = endpoint((unitId: Id) =>
  get.record<ContactDetails>('USER_CONTACT_DETAILS', { unitId }),
);
export const updateContactInfo = endpoint((unitId: Id, body: ContactDetails) =>
  put('USER_CONTACT_DETAILS', { query: { unitId }, body }),
);
export const fetchRegions = endpoint((unitId: Id) => get.list<Region>('GET_REGIONS', { unitId }));
export const resetUserInfoApi = endpoint((unitId: Id) => put('RESET_USER_INFO', { query: { unitId } }));

export const getFiscalInventoryReminder = endpoint((unitId: Id) =>
  get.list<ClosedInventoryReminder>('FISCAL_INVENTORY_REMINDER', { unitId }),
);
export const closeInvReminderSeen = endpoint((unitId: Id, fiscalInventoryId: Id) =>
  put('CLOSE_REMINDER_SEEN', { query: { unitId, fiscalInventoryId }, body: {} }),
);

export const getBulletins = endpoint((unitId: Id) => get.list<Bulletin>('GET_BULLETINS', { unitId }));
export const acknowledgeBulletins = endpoint((bulletinIds: Id | readonly Id[]) =>
  put('ACKNOWLEDGE_BULLETIN', { query: { bulletinIds } }),
);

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

export type Account = {
  accountId: number;
  accountName: string | null;
  accountCode: string | null;
  distributionCenterName: string | null;
  /** The service's default selection, used while the user has selected none. */
  selected: boolean;
  /** False on the one hidden account of a unit, which is never shown or offered. */
  displayAccount: boolean;
  /** The account may order from its order guides only. */
  ogrestrictedFlag: boolean;
  /** Only the first counts; without any, no cut-off is shown. */
  accountCutOffTimes: AccountCutOffTime[] | null;
};

export type AccountCutOffTime = {
  isCloseToCutoff: boolean;
  nextAvailableOrderDate: string | null;
  cutOffTimeAndZone: string | null;
  nextAvailableDeliveryDate: string | null;
};

/** One budget that applies to the chosen accounts. */
export type StoreBudgetWorkflow = {
  workflowName: string | null;
  /** What is in the cart counts as spent. */
  remainingBalance: number | null;
  remainingBalancetext: string | null;
  startDate: string | null;
  endDate: string | null;
  budgetSpent: number | null;
  budgetValue: number | null;
};

export type ContactDetails = {
  unitId?: Id;
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  isUserEmailVerified?: boolean;
  addressInfo?: UnitAddress;
};

export type UnitAddress = {
  addressId?: Id | null;
  unitAddressLine1?: string;
  unitAddressLine2?: string;
  unitAddressLine3?: string;
  unitAddressCity?: string;
  unitStateProvinceRegionId?: Id | null;
  unitCountryRegionId?: Id | null;
  unitPostalCode?: string;
};

/** A country, or one of its states. */
export type Region = {
  regionId: Id;
  regionName: string | null;
  regionCode?: string | null;
  states?: Region[] | null;
};

/** A fiscal week whose inventory must still be closed. */
export type ClosedInventoryReminder = {
  fiscalInventoryId: Id;
  weekStartDate: string;
  weekEndDate: string;
  periodNumber: number;
  periodWeekNumber: number;
  forcePeriodCloseDateTimeUTC: string;
};

export type Bulletin = {
  id: Id;
  senderName: string | null;
  subject: string | null;
  /** HTML. */
  body: string | null;
  /** In UTC, but without a zone suffix. */
  dateTimeCreated: string | null;
  unRead?: boolean | null;
  /** 4, as a number or a text, marks an announcement that must be acknowledged. */
  priority: number | string | null;
};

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
