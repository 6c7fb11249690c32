/*
 * Checks the pure rules of the product list: which request body a route, a device form and a query
 * lead to, and which rows are shown in which order.
 */
import type { ProductListParams } from '#/components/navigation';

import { listBody, listedPage, shownRows } from './listRules';

const search: ProductListParams = { data: 'FROM_SEARCH', searchedText: '4006', fromBarcode: true };
const category: ProductListParams = {
  data: {
    distributionCenterId: 3,
    accountId: 1,
    treeNodeId: 5,
    orderGuideName: 'Guide',
    selectedAccountIds: [1],
  },
};
const receipt: ProductListParams = {
  ...search,
  fromScreen: 'Receving',
  recevingData: { receiptId: 8, accountId: 2 },
};

test.each([
  [
    'a cleared box searches everything',
    search,
    'phone',
    {},
    { searchText: '', barCodeSearch: true, findByES: true },
  ],
  ["an empty box stands for the route's text", search, 'tablet', {}, { searchText: '4006' }],
  [
    'no barcode is searched while assigning',
    search,
    'phone',
    { isAssigning: true },
    { barCodeSearch: false },
  ],
  ['a receipt has its own accounts', receipt, 'tablet', {}, { selectedAccountIds: [2, 9] }],
  [
    'a scan in a category',
    category,
    'phone',
    { isScanned: true },
    { barCodeSearch: true, selectedAccountIds: [1] },
  ],
  ['a scan in a category', category, 'tablet', { isScanned: true }, { barCodeSearch: undefined }],
] as const)('%s (%#)', (_, params, form, changes, expected) => {
  const query = { text: '', isScanned: false, filterData: null, isAssigning: false, ...changes };
  // `toMatchObject` compares just the keys that a case names. The accounts are the same in each
  // case, so the receipt's `[2, 9]` comes from its own account 2 plus the hidden 9, and the
  // category's `[1]` from its node, not from `chosen`.
  expect(listBody(params, form, query, { chosen: [1, 2], hiddenId: 9 })).toMatchObject(expected);
});

test('a product shows once for each account, also when two pages hold it; rows without a brand come last', () => {
  const content = [
    { productId: 1, accountId: 1, brand: null },
    { productId: 2, accountId: 1, brand: 'b' },
    { productId: 2, accountId: 2, brand: 'A' },
    { productId: 2, accountId: 1, brand: 'b' },
  ];
  // On page 0 each place equals the index. Place 3 repeats product 2 of account 1 and is dropped;
  // the brands then sort regardless of case as A, b, null, which gives places 2, 1, 0.
  const rows = listedPage({ content, last: true, totalElements: 4, number: 0 }, 0, 0).content;
  expect(shownRows(rows, 2).map(({ place }) => place)).toEqual([2, 1, 0]);
});
