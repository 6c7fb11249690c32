/*
 * Checks how added quantities are summed with a row's own, where ids and quantities may be numbers
 * or text.
 */
import { totalsAfterAdd } from './cartEdits';

test('an add comes on top of what the row of its own account holds', () => {
  const rows = [
    { productId: 1, accountId: 1, cartCaseQuantity: 7 },
    { productId: 1, accountId: 2, cartCaseQuantity: '0.1', cartEachQuantity: null },
  ];
  const added = [1, 9].map((id) => ({
    productId: String(id),
    accountId: '2',
    caseQuantity: 0.2,
    eachQuantity: 1,
  }));
  // 0.1 + 0.2 gives exactly 0.3, and null counts as 0. Account 1's row got nothing and is left
  // out; product 9 has no row.
  expect(totalsAfterAdd(rows, added)).toEqual([
    { productId: 1, accountId: 2, caseQuantity: 0.3, eachQuantity: 1 },
  ]);
});

test('a reorder adds to typed quantities, twice for a product on two lines', () => {
  const item = { productId: '1', accountId: 3, caseQuantity: 1, eachQuantity: 0 };
  const lines = [
    { productId: 1, accountId: 3, cartCaseQuantity: '0.1' },
    { productId: 2, accountId: 3 },
  ];
  expect(totalsAfterAdd(lines, [item, item])).toEqual([
    { productId: 1, accountId: 3, caseQuantity: 2.1, eachQuantity: 0 },
  ]);
});
