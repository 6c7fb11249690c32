import { summaryOf } from './cart';

const byWeight = { casePrice: 10, eachPrice: 2, catchWeight: true, averageWeight: 5, unitsPerCase: 6 };
const halfCents = { casePrice: 1.005, eachPrice: 0.125, cartCaseQuantity: 1, cartEachQuantity: 1 };

test.each([
  {
    name: 'a catch weight',
    lines: [{ ...byWeight, cartCaseQuantity: 2, cartEachQuantity: 3 }],
    total: 105,
    count: 1,
  },
  { name: 'each amount is rounded by itself', lines: [halfCents, halfCents], total: 2.28, count: 2 },
  {
    name: 'typed texts',
    lines: [{ casePrice: 4, cartCaseQuantity: '2.5', cartEachQuantity: '' }],
    total: 10,
    count: 1,
  },
  { name: 'a line typed down to 0', lines: [{ casePrice: 4, cartCaseQuantity: '0.' }], total: 0, count: 0 },
  {
    name: 'a line without a price counts',
    lines: [{ casePrice: null, cartCaseQuantity: 1 }],
    total: 0,
    count: 1,
  },
])('totals: $name', ({ lines, total, count }) => {
  const summary = summaryOf(lines.map((line, productId) => ({ ...line, productId })));
  expect(summary).toEqual({ totalPrice: total, itemCount: count });
});
