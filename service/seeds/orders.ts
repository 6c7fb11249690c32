import { unitIds } from '../demo';
import { daysFromNow } from '../model/format';
import { plainProducts } from '../model/offers';
import { addInvoice, addOrder } from '../model/orders';
import type { Seed } from '../model/world';
import { mara } from './people';

/** Five recent orders, for the dashboard. */
export const demoOrders: Seed = (site) => {
  if (site.unit.id === unitIds.school) return;
  const account = site.unit.accounts[0]!;
  (['confirmed', 'sent', 'invoiced', 'confirmed', 'cancelled'] as const).forEach((stage, index) => {
    const order = addOrder(site, {
      account,
      orderedBy: mara,
      stage: stage === 'invoiced' ? 'confirmed' : stage,
      createdAt: daysFromNow(-1 - index * 3),
      lines: plainProducts(site, account, [12, 31, 1, 6, 2][index]!, index * 7).map((product, line) => [
        product,
        1 + (line % 3),
      ]),
    });
    if (stage === 'invoiced') addInvoice(site, { order });
  });
};
