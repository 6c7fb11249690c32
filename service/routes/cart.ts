/*
 * Reads and changes the cart of the unit that a request is for, and works out what is left of two
 * monthly budgets. The writing routes share one path: find the site, turn each named product and
 * account into an offer, then set or add quantities on it. Unless the request names a unit in its
 * path or body, visitOf finds the site from the request alone. The cart itself lives in the site,
 * so these routes keep no state of their own.
 */
import { HTTPException } from 'hono/http-exception';

import type { StoreBudgetWorkflow } from '#/api/accounts';
import type { CartLineUpdate, CartSummary, ProductInCart } from '#/api/cart';
import type { CartItem, SubstitutionRequest } from '#/api/products';

import { Area, visitOf } from '../area';
import { addToCart, cartLines, quantitiesOf, setInCart, totalOf } from '../model/cart';
import { money, sum } from '../model/format';
import { accountsNamed, offerOf, offersFor, productOf } from '../model/offers';

// The cart, and the budgets that it draws on.

export const cart: Area = (app) => {
  app.get('/order/v1/api/cart/cartsummaryinfo', (c) => {
    const lines = cartLines(visitOf(c).site, c.req.query('selectedAccountIds'));
    return c.json<CartSummary>({ itemCount: lines.length, totalPrice: totalOf(lines) });
  });

  app.get('/order/v1/api/orderWorkflow/storeBudgetWorkflow', (c) => {
    const visit = visitOf(c);
    // Denied orders give their money back to the budget; orders that do not draw on it never took
    // any.
    const ordered = visit.site.orders.filter(
      ({ drawsOnBudget, stage }) => drawsOnBudget && stage !== 'denied',
    );
    // Cart and orders count together. Checkout moves lines from the one to the other, so
    // submitting an order does not make its cost vanish from the budgets.
    const lines = [
      ...cartLines(visit.site, c.req.query('selectedAccountIds')),
      ...ordered.flatMap((order) => order.lines),
    ];
    const budget = (
      workflowName: string,
      value: number,
      before: number,
      since: number,
    ): StoreBudgetWorkflow => {
      // With 1,000 in Food lines this is 12,000 - 7,480 - 1,000 = 3,520, and 8,480 is spent. The
      // result may be negative: Disposables starts at 900 - 1,020 = -120 before any line is
      // counted.
      const remaining = sum([value, -before, -since]);
      return {
        workflowName,
        remainingBalance: remaining,
        remainingBalancetext: money(visit, remaining),
        ...monthNow(),
        budgetSpent: sum([before, since]),
        budgetValue: value,
      };
    };
    // The overBudget flag of a product decides which budget its line falls into, so each line
    // counts in exactly one of the two.
    return c.json([
      budget('Food', 12_000, 7_480, totalOf(lines.filter(({ product }) => !product.overBudget))),
      budget('Disposables', 900, 1_020, totalOf(lines.filter(({ product }) => product.overBudget))),
    ]);
  });

  app.post('/order/v1/api/cart/addupdatecart/:unitId', async (c) => {
    const { site } = visitOf(c, c.req.param('unitId'));
    const line = await c.req.json<CartLineUpdate>();
    setInCart(site, offerOf(site, line), quantitiesOf(line.cartCaseQuantity, line.cartEachQuantity));
    return c.json({});
  });

  app.post('/order/v1/api/cart/addUpdateItems', async (c) => {
    const { site } = visitOf(c);
    // All are looked up first: a refused request changes nothing.
    const lines = (await c.req.json<CartItem[]>()).map((item) => ({ ...item, offer: offerOf(site, item) }));
    // The offers come from the lookup above, so nothing is looked up any more once the cart begins
    // to change.
    for (const line of lines) setInCart(site, line.offer, quantitiesOf(line.caseQuantity, line.eachQuantity));
    return c.json({});
  });

  app.post('/order/v1/api/cart/addUpdateShoppingListItem', async (c) => {
    const { unitId, productId, selectedAccountIds, ...item } = await c.req.json<ProductInCart>();
    const { site } = visitOf(c, unitId);
    // One product can be on offer through several of the selected accounts, and each of these
    // offers gets the same quantities.
    for (const offer of offersFor(productOf(site, productId), accountsNamed(site, selectedAccountIds)))
      setInCart(site, offer, quantitiesOf(item.caseQuantity, item.eachQuantity));
    return c.json({});
  });

  app.post('/order/v1/api/cart/substituteProducts', async (c) => {
    const { unitId, substituteProducts } = await c.req.json<SubstitutionRequest>();
    const { site } = visitOf(c, unitId);
    for (const option of substituteProducts)
      setInCart(site, offerOf(site, option), quantitiesOf(option.cartCaseQuantity, option.cartEachQuantity));
    return c.json({});
  });

  app.post('/order/v1/api/cart/addOrderItems', async (c) => {
    const { site } = visitOf(c);
    for (const item of await c.req.json<CartItem[]>()) {
      const offer = offerOf(site, item);
      // The refusal is the text that the user gets to see, so it travels as the message of the
      // 400.
      if (offer.product.refusal) throw new HTTPException(400, { message: offer.product.refusal });
      addToCart(site, offer, quantitiesOf(item.caseQuantity, item.eachQuantity));
    }
    return c.json({});
  });

  app.post('/order/v1/api/cart/removeProductQuantity', async (c) => {
    const { site } = visitOf(c);
    // The same call as for adding; the factor -1 turns the quantities into a deduction.
    for (const item of await c.req.json<CartItem[]>())
      addToCart(site, offerOf(site, item), quantitiesOf(item.caseQuantity, item.eachQuantity), -1);
    return c.json({});
  });
};

/**
 * The first and last day of the current month as plain dates. Year and month are read in local
 * time but put together in UTC, because toISOString writes UTC and could otherwise slip to a
 * neighbouring day. Day 0 of the next month is the last day of this one: in December, month 12 and
 * day 0 give the 31st.
 */
function monthNow(now = new Date()) {
  const text = (date: Date) => date.toISOString().slice(0, 10);
  return {
    startDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth(), 1))),
    endDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth() + 1, 0))),
  };
}
