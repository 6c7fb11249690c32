import { endpoint, Id, post } from './endpoint';

// Order guides and catalogs.

/** A distribution centre as one account sees it, with its order guides or its catalogs. */
export type DistributionCenterEntry = {
  distributionCenterId: number;
  distributionCenterName: string | null;
  accountId: number;
  accountCode: string | null;
  orderGuides?: { orderGuideId: number; orderGuideName: string | null; catalogCategoryId: number }[] | null;
  catalogs?: { catalogName: string | null; catalogCategoryId: number }[] | null;
};

/** One order guide, or a catalog, which has no `orderGuideId`. */
export type CategoryTreeRequest = {
  distributionCenterId: Id;
  accountId: Id;
  orderGuideId?: Id | null;
  treeNodeId: Id;
  orderGuideName: string;
};

export type CategoryTreeNode = {
  treeNodeId: number;
  treeNodeName: string | null;
  hasChildren: boolean | null;
  childNodes: CategoryTreeNode[] | null;
};

export const getOrderGuides = endpoint(
  (unitId: Id, body: { selectedAccountIds: readonly Id[] }, catalog: boolean = false) =>
    post.list<DistributionCenterEntry>(catalog ? 'GET_CATALOG' : 'GET_ORDER_GUIDE', {
      query: { unitId },
      body,
    }),
);

/** The first element is the root. */
export const getOgCategoryTree = endpoint((unitId: Id, body: CategoryTreeRequest, catalog: boolean = false) =>
  post.list<CategoryTreeNode>(catalog ? 'GET_CATALOG_TREE' : 'GET_OG_CATEGORY_TREE', {
    query: { unitId },
    body,
  }),
);
