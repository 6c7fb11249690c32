/*
 * Fills a site with deliveries to receive, choosing the set by the id of the site's unit. An order
 * comes from `dueOrder`, and `addReceipt` may then open a receipt on it. That receipt is either
 * left open, altered line by line, or passed to `receiveAll`. Everything is written into the given
 * site, so an order must exist before its receipt, and a receipt's line before its details are
 * set.
 */
import { unitIds } from '../demo';
import { products } from '../model/catalog';
import { daysFromNow } from '../model/format';
import type { ShortLine } from '../model/lists';
import { plainProducts } from '../model/offers';
import { addInvoice, addOrder } from '../model/orders';
import type { Product } from '../model/product';
import { addReceipt, receiptLineOf, receiveAll } from '../model/receipts';
import { nextId, Order, ReceiptItem, Site } from '../model/site';
import type { Seed } from '../model/world';
import { mara, orderers } from './people';

export const demoReceiving: Seed = (site) => {
  if (site.unit.id === unitIds.grill) {
    everyKindOfLine(site);
    otherDeliveries(site);
  }
  if (site.unit.id === unitIds.residence) inFrench(site);
  if (site.unit.id === unitIds.depot) {
    // The `ShortLine` return type keeps the pair a tuple; without it TypeScript would infer an
    // array of products and numbers.
    const lines = plainProducts(site, site.unit.accounts[0]!, 300).map((product): ShortLine => [product, 2]);
    receiveAll(addReceipt(site, { order: dueOrder(site, 'PO-BULK', lines) }));
  }
};

/** Ordered before the unit's recent orders, and delivered today unless told otherwise. */
export const dueOrder = (
  site: Site,
  poNumber: string,
  lines: readonly ShortLine[],
  more?: Partial<Omit<Order, 'approval'>>,
) =>
  addOrder(site, {
    account: site.unit.accounts[0]!,
    orderedBy: mara,
    stage: 'confirmed',
    createdAt: daysFromNow(-15),
    deliveryDate: new Date(),
    poNumber,
    lines,
    ...more,
  });

/**
 * Builds one receipt whose lines differ in quantities, temperature and rejection. Milk, cream and
 * brie never go through `arrived`, so they stay as `addReceipt` made them.
 */
function everyKindOfLine(site: Site) {
  const { milk, cream, brie, eggs, cheddar, caviar, salmon, chicken, peas, butter } = products;
  const order = dueOrder(site, 'PO-TRUCK', [
    [milk, 4, 2],
    [cream, 2],
    [brie, 0, 3],
    [eggs, 3, 2], // not sold by the each: that counter is hidden
    [cheddar, 2],
    [caviar, 1],
    [salmon, 2],
    [chicken, 5],
    [peas, 3],
  ]);
  const receipt = addReceipt(site, {
    order,
    charges: [
      { typeId: 5, sequenceNumber: 0, description: 'Shipping', amount: 15 },
      { typeId: 4, sequenceNumber: 1, description: 'Pallet deposit', amount: 12 },
      { typeId: 4, sequenceNumber: 3, description: 'Fuel', amount: 4.5 },
    ],
  });
  // Neither product is on the order, so their lines are added by hand. This must come before the
  // `arrived` calls below, which look lines up by product and would throw on a missing one.
  receipt.lines.push(receiptLineOf(site, butter), receiptLineOf(site, site.ownProducts[0]!));

  // Records what came of a product and returns the line's own `cases` object, not a copy, so that
  // a caller can hang a `rejection` on it.
  function arrived(product: Product, received: number, temperature?: [number, 'Fahrenheit' | 'Celsius']) {
    const line = receipt.lines.find((one) => one.product === product)!;
    // Without a reading both fields become null together. A reading of 0 is kept, since the
    // fallback replaces a missing pair and not a zero.
    [line.temperature, line.temperatureScale] = temperature ?? [null, null];
    return Object.assign<ReceiptItem, Partial<ReceiptItem>>(line.cases!, { received });
  }
  const rejection = (quantity: number, reason: string, note: string | null) => ({
    id: nextId(site, 'rejection'),
    ...{ quantity, reason, note },
  });
  arrived(eggs, 3, [0, 'Celsius']);
  arrived(cheddar, 2, [38, 'Fahrenheit']);
  arrived(caviar, 1);
  // Here the whole received quantity is rejected, 2 of 2; for the chicken below it is 1 of 5.
  arrived(salmon, 2, [52, 'Fahrenheit']).rejection = rejection(2, 'Wrong temperature', null);
  arrived(chicken, 5, [-3, 'Celsius']).rejection = rejection(1, 'Damaged', 'One case was torn open.');
  arrived(peas, 3, [-24, 'Celsius']);
  arrived(butter, 1);
  arrived(site.ownProducts[0]!, 2);
}

/**
 * Adds twenty older orders, one of them with an open receipt, then an invoice and two receipts.
 */
function otherDeliveries(site: Site) {
  const { accounts } = site.unit;
  const account = accounts[0]!;
  // For index 5 this gives PO-7006, asks for 1 + 5 % 4 = 2 products with quantities 2 and 3, is
  // ordered by the first of `orderers`, created 21 days ago and due 8 days ago. Only the first
  // five orderers occur.
  for (let index = 0; index < 20; index++) {
    const seller = accounts[index % accounts.length]!;
    const lines = plainProducts(site, seller, 1 + (index % 4), index % 7);
    const order = dueOrder(
      site,
      `PO-${7001 + index}`,
      lines.map((product, line) => [product, 2 + line]),
      {
        account: seller,
        orderedBy: orderers[index % 5]!,
        createdAt: daysFromNow(-16 - index),
        deliveryDate: daysFromNow(-3 - index),
        isUnderWay: index === 2,
      },
    );
    // Only PO-7004 gets a receipt here, and it is not passed to `receiveAll`.
    if (index === 3) addReceipt(site, { order });
  }

  const lastWeek = { createdAt: daysFromNow(-15), deliveryDate: daysFromNow(-1) };
  addInvoice(site, {
    ...lastWeek,
    account,
    number: 'INV-DOCK',
    lines: [
      [products.rice, 2],
      [products.oats, 1],
    ],
  });
  // With no order to draw on, this receipt states its own account, order date and number, and its
  // line is added afterwards.
  const market = addReceipt(site, {
    ...lastWeek,
    account: accounts.at(-1)!,
    orderDate: daysFromNow(-2),
    poNumber: 'MARKET',
    submittedBy: mara.fullName,
    deliveryNote: 'Bought at the morning market.',
  });
  market.lines.push(receiptLineOf(site, products.strawberries));

  // The day of this one is taken: a receipt without an order is warned of as a duplicate.
  receiveAll(addReceipt(site, { order: dueOrder(site, 'PO-EARLY', [[products.buns, 2]]) }), mara);
}

function inFrench(site: Site) {
  const order = dueOrder(site, 'BC-QUAI', [
    [products.milk, 4, 2],
    [products.cremeFraiche, 2],
  ]);
  // Changes the price for cases on the receipt's first line only, once the receipt exists.
  addReceipt(site, { order }).lines[0]!.cases!.price = 12.5;
}
