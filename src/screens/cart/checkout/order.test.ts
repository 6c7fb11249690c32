import type { CheckoutCard } from '#/api/checkout';
import { dayOf } from '#/foundation/day';

import {
  isComplete,
  openCard,
  OrderData,
  submissionOf,
  validationOf,
  withMethod,
  withQuantities,
} from './order';

const today = dayOf('2026-03-01')!;
const card = {
  accountId: 1,
  products: [{ productId: 10, accountId: 2 }],
  deliveryDates: ['2026-03-04T00:00:00+13:00', '2026-03-06T00:00:00'],
  deliveryMethods: [
    { organizationDeliveryMethodId: 5, localizedDeliveryMethodName: 'Truck', allowDateSelectionFlag: false },
    { organizationDeliveryMethodId: 6, localizedDeliveryMethodName: 'Pickup', allowDateSelectionFlag: true },
  ],
} as CheckoutCard;

test.each([
  {
    name: 'the same method again goes back to the first offered day',
    method: 'Truck',
    id: 5,
    day: '2026-03-04',
  },
  { name: 'a method with any date starts today', method: 'Pickup', id: 6, day: '2026-03-01' },
])('$name', ({ method, id, day }) => {
  const picked = { ...openCard(card, today), deliveryDate: dayOf('2026-03-06') };
  const chosen = { ...picked, ...withMethod(picked, method, today) };
  const body = submissionOf(chosen, 7);
  expect(body).toMatchObject({ deliveryDate: `${day}T00:00:00`, organizationDeliveryMethodId: id });
  expect(body).not.toHaveProperty('approvalReason');
});

test.each(['products', 'deliveryMethods', 'deliveryDates'])('a card without %s cannot be sent', (field) => {
  const opened = openCard({ ...card, [field]: null }, today);
  expect(isComplete(opened)).toBe(false);
  expect(validationOf(opened, 'checkout').accountId).toBe(field === 'products' ? 1 : 2);
});

test.each([
  { name: 'moves the total by its price', cases: '3', told: null, total: 27.5, items: 2 },
  { name: 'of 0 takes the line away', cases: 0, told: null, total: 12.5, items: 1 },
  {
    name: 'costs what the service says',
    cases: 3,
    told: { totalPrice: 30, totalLineItems: 2 },
    total: 30,
    items: 2,
  },
])('a quantity $name', ({ cases, told, total, items }) => {
  const products = [10, 11].map((productId) => ({ productId, casePrice: 5, cartCaseQuantity: 1 }));
  const withDeposit = { ...openCard(card, today), products, totalPrice: 17.5 } as OrderData;
  const next = withQuantities(withDeposit, 10, { caseQuantity: cases, eachQuantity: null }, told);
  expect(next).toMatchObject({ totalPrice: total, totalLineItems: items });
});
