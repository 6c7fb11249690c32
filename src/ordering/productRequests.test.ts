/*
 * Runs `facetBody` once for each kind of source, or twice for a node, and compares the whole body.
 * The accounts passed in are the same throughout, so a row names accounts only where its source
 * replaces the chosen ones.
 */
import { facetBody, FacetSource } from './productRequests';

/**
 * Its own account list, [1], differs from the chosen [1, 2], which is what the body must carry.
 */
const node = {
  distributionCenterId: 3,
  accountId: 1,
  orderGuideId: 4,
  treeNodeId: 5,
  orderGuideName: 'Guide',
  selectedAccountIds: [1],
};
const searchText = 'milk';

test.each<{ source: FacetSource; expected: object }>([
  { source: { kind: 'search', searchText }, expected: { mappingType: 'FIND_PRODUCT' } },
  {
    source: { kind: 'node', node, searchText },
    expected: { mappingType: 'ORDER_GUIDE', treeNodeId: 5, orderGuideId: 4 },
  },
  {
    source: { kind: 'node', node, fromCatalog: true, searchText },
    expected: { mappingType: 'ORDER_GUIDE', treeNodeId: 5 },
  },
  {
    source: { kind: 'shoppingList', productListId: 6, searchText },
    expected: { mappingType: 'SHOPPING_LIST', productListId: 6, selectedAccountIds: [1, 2, 9] },
  },
  {
    source: { kind: 'order', productIds: [7], accountId: 2, searchText },
    expected: {
      mappingType: 'PREVIOUS_ORDER',
      productIds: [7],
      selectedAccountIds: [2],
      includeDeletedProducts: true,
      stopFilteringOnPermissions: true,
    },
  },
  {
    source: { kind: 'replacement', accountId: 2, leadDays: 0, searchText },
    expected: {
      mappingType: 'FIND_PRODUCT',
      orderableProductsOnly: true,
      selectedAccountIds: [2],
      leadDays: 0,
    },
  },
])('the facets of a $source.kind', ({ source, expected }) => {
  // `toEqual` ignores undefined fields, so the catalog row passes although `orderGuideId` is
  // present as undefined.
  expect(facetBody(source, { chosen: [1, 2], withHidden: [1, 2, 9] })).toEqual({
    ...{ selectedAccountIds: [1, 2], searchText, barCodeSearch: false },
    ...expected,
  });
});
