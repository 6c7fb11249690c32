/*
 * Checks two things about a list's items: which sequence numbers an order of rows yields, and
 * which default quantities a save sends on phones and tablets. Results are flattened to short
 * strings, and null stands for nothing to send.
 */
import { defaultsBody, isDefaultQtyUpdated, ListRow, sequenceBody } from './listItems';

const row = (productId: number, fields: Partial<ListRow> = {}): ListRow => ({
  productId,
  accountId: 1,
  sequence: productId,
  ...fields,
});

test.each([
  { name: 'nothing moved', ids: [1, 2, 3], expected: null },
  { name: 'a product of two accounts has one place', ids: [1, 2, 2, 3], expected: null },
  { name: 'moved', ids: [3, 1, 3, 2], expected: ['3 at 1', '1 at 2', '2 at 3'] },
  { name: 'gaps close', ids: [2, 10], expected: ['2 at 1', '10 at 2'] },
  { name: 'filtered, nothing moved', ids: [2, 10], isFiltered: true, expected: null },
  {
    name: 'filtered and moved',
    ids: [10, 2, 9],
    isFiltered: true,
    expected: ['10 at 2', '2 at 9', '9 at 10'],
  },
])('sequence: $name', ({ ids, isFiltered = false, expected }) => {
  // `row` gives a product its id as its held sequence, so `ids` sets both the order and the
  // numbers. Filtered 10, 2, 9 shares out the sorted 2, 9, 10; unfiltered 3, 1, 3, 2 drops the
  // repeat and counts from 1.
  const body = sequenceBody(
    ids.map((id) => row(id)),
    7,
    isFiltered,
  );
  expect(body?.map(({ productId, sequence }) => `${productId} at ${sequence}`) ?? null).toEqual(expected);
});

describe('saved defaults', () => {
  const saved = (cases: number) => ({ shoppingListCaseQuantity: cases, shoppingListEachQuantity: 0 });
  const shown = [row(1, saved(2)), row(1, { ...saved(2), accountId: 2 }), row(2, saved(0)), row(3, saved(5))];
  const hidden = row(4, saved(1));

  test.each([
    { name: 'changed', of: shown[0]!, cases: '3.', phone: ['1: 3'], tablet: ['1: 3', '3: 5'] },
    { name: 'down to 0', of: shown[0]!, cases: '', phone: ['1: 0'], tablet: ['1: 0', '3: 5'] },
    { name: 'stepped up and down', of: shown[0]!, cases: 2, phone: null, tablet: null },
    { name: 'typed as it was', of: shown[0]!, cases: '2', phone: ['1: 2'], tablet: null },
    { name: 'hidden by a filter', of: hidden, cases: 0, phone: ['4: 0'], tablet: ['1: 2', '3: 5', '4: 0'] },
  ])('$name', ({ of, cases, ...expected }) => {
    const pending = new Map([
      [of.productId, { row: of, quantities: { caseQuantity: cases, eachQuantity: 0 } }],
    ]);
    for (const form of ['phone', 'tablet'] as const) {
      const sent = defaultsBody(shown, pending, form, 7).map(
        (one) => `${one.productId}: ${one.caseQuantity}`,
      );
      // The check has to come first: on tablets `defaultsBody` also returns unchanged products
      // above 0, so for 'stepped up and down' it would still give '1: 2' and '3: 5'.
      expect(isDefaultQtyUpdated(shown, pending, form) ? sent : null).toEqual(expected[form]);
    }
  });
});
