import type { CategoryTreeNode, CategoryTreeRequest, DistributionCenterEntry } from '#/api/orderGuides';
import { filterByName } from '#/ordering/lineList';
import type { ProductNode } from '#/ordering/productRequests';

// Distribution centres, their guides or catalogs, and the categories in those: rules for phone and tablet.

export const centreKey = (centre: DistributionCenterEntry) =>
  `${centre.distributionCenterName ?? ''} (${centre.accountCode ?? ''})`;

/** By name in lower case, by character codes; equal ones stay as the service sent them. */
export function sortCentres(centres: readonly DistributionCenterEntry[]): DistributionCenterEntry[] {
  const nameOf = (centre: DistributionCenterEntry) => centre.distributionCenterName?.toLowerCase() ?? '';
  return [...centres].sort((one, other) =>
    nameOf(one) === nameOf(other) ? 0 : nameOf(one) < nameOf(other) ? -1 : 1,
  );
}

/** The order guides or the catalogs of a centre, each as the request for its tree. */
export function guidesOf(centre: DistributionCenterEntry, fromCatalog: boolean): CategoryTreeRequest[] {
  const { distributionCenterId, accountId } = centre;
  const guides = fromCatalog
    ? centre.catalogs?.map((one) => ({
        treeNodeId: one.catalogCategoryId,
        orderGuideName: one.catalogName ?? '',
      }))
    : centre.orderGuides?.map((one) => ({
        orderGuideId: one.orderGuideId,
        treeNodeId: one.catalogCategoryId,
        orderGuideName: one.orderGuideName ?? '',
      }));
  return (guides ?? []).map((guide) => ({ distributionCenterId, accountId, ...guide }));
}

export const childrenOf = (node: CategoryTreeNode | undefined): CategoryTreeNode[] => node?.childNodes ?? [];

export const filterNodes = (nodes: readonly CategoryTreeNode[], text: string) =>
  filterByName(nodes, text, ({ treeNodeName }) => treeNodeName);

/** A category, or a whole guide. */
export type Category = { treeNodeId: CategoryTreeRequest['treeNodeId']; treeNodeName?: string | null };

export const wholeGuide = (guide: CategoryTreeRequest): Category => ({
  treeNodeId: guide.treeNodeId,
  treeNodeName: guide.orderGuideName,
});

/** What the product list is opened with. */
export const productNode = (guide: CategoryTreeRequest, category: Category): ProductNode => ({
  ...guide,
  selectedAccountIds: [guide.accountId],
  treeNodeId: category.treeNodeId,
  treeNodeName: category.treeNodeName ?? '',
});
