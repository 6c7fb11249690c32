import { unitIds } from '../demo';
import { daysFromNow } from '../model/format';
import { plainProducts } from '../model/offers';
import { addOrder } from '../model/orders';
import type { Seed } from '../model/world';
import { bea } from './people';

export const demoApprovals: Seed = (site) => {
  const account = site.unit.accounts[0]!;
  const wait = (workflowName: string, lines: number, allowDefer: boolean) =>
    addOrder(site, {
      account,
      orderedBy: bea,
      createdAt: daysFromNow(-1),
      deliveryDate: daysFromNow(3),
      lines: plainProducts(site, account, lines).map((product) => [product, 2]),
      approval: { workflowName, allowDefer },
    });
  if (site.unit.id === unitIds.kiosk) wait('Over budget', 14, true);
  if (site.unit.id === unitIds.grill) wait('New distributor', 1, false);
};
