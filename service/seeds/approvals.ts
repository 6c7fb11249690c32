import { unitIds } from '../demo';
import { totalOf } from '../model/cart';
import { products } from '../model/catalog';
import { daysFromNow } from '../model/format';
import type { ShortLine } from '../model/lists';
import { plainProducts } from '../model/offers';
import { addOrder } from '../model/orders';
import type { Approval, Site } from '../model/site';
import type { Seed } from '../model/world';
import { bea, orderers } from './people';

/** docs/demo.md names the orders that show each state. */
export const demoApprovals: Seed = (site) => {
  if (site.unit.id === unitIds.grill) grillOrders(site);
  if (site.unit.id === unitIds.kiosk) kioskOrders(site);
  if (site.unit.id === unitIds.depot) depotOrders(site);
};

type Fields = Partial<Omit<Approval, 'id'>> & { by?: number; account?: number; hour?: number };
type Lines = Parameters<typeof addOrder>[1]['lines'];

/** `lines` may be a number of plain products. `by` and `account` are places in their lists. */
function wait(site: Site, workflowName: string, daysAgo: number, lines: Lines | number, fields: Fields = {}) {
  const { by, account: place = 0, hour = 12, ...approval } = fields;
  const account = site.unit.accounts[place]!;
  const createdAt = daysFromNow(-daysAgo);
  createdAt.setUTCHours(hour, 20, 0, 0);
  return addOrder(site, {
    ...{ account, createdAt },
    orderedBy: by === undefined ? bea : orderers[by % orderers.length]!,
    deliveryDate: daysFromNow(3),
    lines:
      typeof lines === 'number'
        ? plainProducts(site, account, lines).map((one): ShortLine => [one, 2])
        : lines,
    approval: { workflowName, ...approval },
  });
}

function grillOrders(site: Site): void {
  const { milk, eggs, butter, penne } = products;
  wait(site, 'New distributor', 1, 1, { allowDefer: false, hour: 9 });
  wait(
    site,
    'Weekend brunch',
    4,
    [
      [milk, 2, 3],
      [eggs, 4],
      [butter, 1],
      [penne, 6],
    ],
    { by: 2 },
  );
  wait(site, 'Produce above par', 5, 6, { by: 3, account: 1 });
  wait(site, 'After cut-off', 6, 3, { by: 4 });
}

function kioskOrders(site: Site): void {
  const { milk, eggs, cheddar, saffron, turkey, mozzarella } = products;
  const noted = { product: milk, cases: 2, eaches: 3, note: 'For the coffee bar' };
  wait(site, 'Over budget', 1, 14, { hour: 14 });
  wait(site, 'Catering event', 2, [noted, [cheddar, 1, 1], [saffron, 1], [turkey, 2], [mozzarella, 3]], {
    by: 5,
  });
  const { approval, lines } = wait(
    site,
    'Spending limit',
    3,
    [
      [eggs, 2],
      [milk, 1],
    ],
    { by: 6 },
  );
  approval!.limit = Math.ceil(totalOf(lines)) + 5;
  wait(site, 'Standing order', 3, 4, { by: 7, allowsNotes: false, hour: 10 });
  ['Off-guide items', 'Large quantity', 'Second order today', 'New employee'].forEach((name, index) =>
    wait(site, name, 4 + index, 2 + index, { by: 8 + index }),
  );
}

function depotOrders(site: Site): void {
  wait(site, 'Quarterly stock-up', 1, 500, { hour: 15 });
  const lines = plainProducts(site, site.unit.accounts[0]!, 12).map((one): ShortLine => [one, 3]);
  for (let index = 0; index < 199; index++)
    wait(site, 'Over budget', 2 + Math.floor(index / 10), lines.slice(index % 12), {
      by: index,
      hour: 8 + (index % 10),
    });
}
