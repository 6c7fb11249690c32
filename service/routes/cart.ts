import type { StoreBudgetWorkflow } from '#/api/accounts';
import type { CartSummary } from '#/api/orderGuides';
import type { CartItem } from '#/api/products';

import { Area, visitOf } from '../area';
import { addToCart, cartLines, quantitiesOf, totalOf } from '../model/cart';
import { money, sum } from '../model/format';
import { offerOf } from '../model/offers';

// The cart, and the budgets that it draws on.

export const cart: Area = (app) => {
  app.get('/order/v1/api/cart/cartsummaryinfo', (c) => {
    const lines = cartLines(visitOf(c).site, c.req.query('selectedAccountIds'));
    return c.json<CartSummary>({ itemCount: lines.length, totalPrice: totalOf(lines) });
  });

  app.get('/order/v1/api/orderWorkflow/storeBudgetWorkflow', (c) => {
    const visit = visitOf(c);
    const lines = cartLines(visit.site, c.req.query('selectedAccountIds'));
    const budget = (
      workflowName: string,
      value: number,
      before: number,
      inCart: number,
    ): StoreBudgetWorkflow => {
      const remaining = sum([value, -before, -inCart]);
      return {
        workflowName,
        remainingBalance: remaining,
        remainingBalancetext: money(visit, remaining),
        ...monthNow(),
        budgetSpent: sum([before, inCart]),
        budgetValue: value,
      };
    };
    return c.json([
      budget('Food', 12_000, 7_480, totalOf(lines.filter(({ product }) => !product.overBudget))),
      budget('Disposables', 900, 1_020, totalOf(lines.filter(({ product }) => product.overBudget))),
    ]);
  });

  app.post('/order/v1/api/cart/removeProductQuantity', async (c) => {
    const { site } = visitOf(c);
    for (const item of await c.req.json<CartItem[]>())
      addToCart(site, offerOf(site, item), quantitiesOf(item.caseQuantity, item.eachQuantity), -1);
    return c.json({});
  });
};

function monthNow(now = new Date()) {
  const text = (date: Date) => date.toISOString().slice(0, 10);
  return {
    startDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth(), 1))),
    endDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth() + 1, 0))),
  };
}
