/*
 * Tests through real requests which orders the checkout refuses, and when a checkout card stops
 * being known. Each test logs in to a service of its own, fills the cart, opens the checkout and
 * then works with the first card. What it asserts is the reply that an app would get.
 */
import type { CheckoutCard, CheckoutValidation } from '#/api/checkout';

import { demoPassword } from '../demo';
import { products } from '../model/catalog';
import { createService } from '../service';

/** A user's first card, with two cases of the product. */
async function cardWith(username: string, product: keyof typeof products) {
  const service = createService();
  const login = { method: 'POST', body: JSON.stringify({ username, password: demoPassword }) };
  const { token } = await (await service.request('/common/api/auth/login', login)).json();
  const call = (path: string, body?: object) =>
    service.request(`/order/v1/api/${path}`, {
      headers: { 'X-Authorization': `Bearer ${token}` },
      ...(body && { method: 'POST', body: JSON.stringify(body) }),
    });
  const line = { accountId: username === 'buyer' ? 7003 : 7001, productId: products[product].id };
  const setCases = (caseQuantity: number) => call('cart/addUpdateItems', [{ ...line, caseQuantity }]);
  // The cart must be filled before the checkout is opened, since an account without lines gets no
  // card.
  await setCases(2);
  const [{ sessionId, deliveryDates }]: [CheckoutCard] = await (
    await call('checkout/checkoutPageInfo')
  ).json();
  // An order with an offered date and the first delivery method; submit lays its changes over it,
  // so that a test names only what differs.
  const order = { sessionId, deliveryDate: deliveryDates?.[0], organizationDeliveryMethodId: 1 };
  return {
    setCases,
    validate: async (): Promise<CheckoutValidation> =>
      (await call('checkout/validateCheckoutCard', { sessionId })).json(),
    submit: async (changes = {}) => (await call('checkout/submitOrder', { ...order, ...changes })).json(),
  };
}

/**
 * One refused order: who places it, for which product, what differs from the usual order, and the
 * text that the refusal must match. Without a username it is the manager.
 */
type Refused = {
  name: string;
  username?: string;
  product: keyof typeof products;
  changes?: object;
  says: RegExp;
};

// The service checks errors first, then the reason, then the date, and reports the first failure.
// The message therefore shows how far an order came: a date case passes only if nothing earlier
// stopped it.
test.each<Refused>([
  { name: 'below the minimum', username: 'buyer', product: 'milk', says: /errors/ },
  { name: 'without a reason', product: 'caviar', says: /reason/ },
  {
    name: 'on a day that is not offered',
    product: 'milk',
    changes: { deliveryDate: '2099-01-01T00:00:00' },
    says: /date/,
  },
  {
    name: 'for a past day',
    product: 'milk',
    changes: { deliveryDate: '2020-01-01T00:00:00', organizationDeliveryMethodId: 2 },
    says: /date/,
  },
])('an order $name is refused', async ({ username = 'manager', product, changes, says }) => {
  const card = await cardWith(username, product);
  expect((await card.submit(changes)).message).toMatch(says);
});

test('a change through the cart makes a card unknown', async () => {
  const card = await cardWith('manager', 'milk');
  expect(await card.validate()).toMatchObject({ canSubmitOrder: true });
  // This goes through the cart route, which does not tell the card. The card has two cases on
  // record and the cart now holds three, so the lookup no longer finds it.
  await card.setCases(3);
  expect(await card.validate()).toEqual({ sessionIdNotFound: true });
});
