import type { CheckoutValidation } from '#/api/checkout';

import { isReasonGiven, problemRows, reasonSent } from './findings';

const products = [1, 2, 3].map((productId) => ({ productId, accountId: 9 }));

test.each([
  { name: 'only named products, in the order of the card', named: [[3], [1, '3']], rows: '1:1 3:2' },
  { name: 'a result on the whole order lists all', named: [[], [2]], rows: '1:0 2:1 3:0' },
  { name: 'so does one without a list', named: [null], rows: '1:0 2:0 3:0' },
  {
    name: 'after a correction, only what the service still holds',
    named: [[]],
    isRebuilt: true,
    rows: '1:0 3:0',
  },
])('problem rows: $name', ({ named, isRebuilt = false, rows }) => {
  const answer = {
    orderValidationResults: named.map((problemProductIds) => ({ problemProductIds })),
    checkoutValidationItems: [{ productId: 1 }, { productId: '3' }],
  } as unknown as CheckoutValidation;
  const listed = problemRows(products, answer, isRebuilt);
  expect(listed.map((row) => `${row.productId}:${row.errorsData.length}`).join(' ')).toBe(rows);
});

test.each([
  { picked: null, typed: '', sent: '', onPhone: false, onTablet: false },
  { picked: 'Other', typed: '', sent: 'Other', onPhone: true, onTablet: false },
  { picked: 'OTHER', typed: '', sent: 'OTHER', onPhone: true, onTablet: true },
  { picked: 'OTHER', typed: 'A fair', sent: 'A fair', onPhone: true, onTablet: true },
])('the reason $picked with the text "$typed"', ({ picked, typed, sent, onPhone, onTablet }) => {
  const reason = { approvedReason: picked, approvalReason: typed };
  expect([reasonSent(reason), isReasonGiven(reason, false), isReasonGiven(reason, true)]).toEqual([
    sent,
    onPhone,
    onTablet,
  ]);
});
