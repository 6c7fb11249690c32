/*
 * Checks the demo's data and the model on top of it, from the catalog and search through the cart
 * to orders, receipts and inventory counts. Tests that need a site get one from `visitTo`, change
 * it through the model's own functions and then read back what the app would be told. Many
 * expected values rest on the demo's products and prices, so a change to those can fail a test
 * though the logic is the same.
 */
import fs from 'node:fs';
import path from 'node:path';

import { demoData, unitIds } from '../demo';
import { addOrderable, cartLines, totalOf } from './cart';
import { catalogOf, products } from './catalog';
import { addToCounts, inventoryOf, levelsByProduct, weekOf } from './inventory';
import { keyOf } from './inventoryData';
import { offersOf } from './offers';
import { addInvoice, addOrder, statusOf } from './orders';
import { addReceipt, receiptTotalsOf, receiveAll } from './receipts';
import { rowOf } from './rows';
import { assignBarcode, matchesProduct, passesFilter } from './search';
import type { Visit } from './site';
import { createWorld } from './world';

/**
 * Creates a world for each call, because the tests add to carts, orders and counts and must not
 * build on one another's changes. The unit and the user are looked up separately: nothing here
 * checks that they belong together.
 */
function visitTo(unitId = unitIds.grill, username = 'manager'): Visit {
  const { units, users } = demoData();
  const site = createWorld().siteOf(units.find(({ id }) => id === unitId)!);
  return { site, user: users.find((user) => user.username === username)!, origin: '' };
}

test('every picture that a product names has been drawn', () => {
  const named = Object.values(products).flatMap(({ picture, status, attributes = [] }) => [
    picture,
    status?.picture,
    ...attributes.map((attribute) => attribute.picture),
  ]);
  // A product without a picture, or without a status, gives null or undefined here; that is falsy
  // and does not count as missing.
  const isMissing = (name?: string | null) =>
    name && !fs.existsSync(path.join(__dirname, `../pictures/${name}.png`));
  expect(named.filter(isMissing)).toEqual([]);
});

test('the largest catalog has no id or name twice, and its inventory has the promised size', () => {
  const { site } = visitTo(unitIds.depot);
  const catalog = catalogOf(site.unit);
  // A set drops duplicates, so the size falls short of 20,000 when an id repeats as well as when a
  // product is lacking.
  expect(new Set(catalog.map(({ id }) => id)).size).toBe(20_000);
  expect(new Set(catalog.map(({ name }) => name)).size).toBe(20_000);
  expect(new Set(inventoryOf(site).articles.map(keyOf)).size).toBe(20_000);
});

test('the barcodes and traits that the guide to the demo names lead to their products', () => {
  const { site } = visitTo();
  // A name comes once for each offer, not once for each product: what two accounts sell is found
  // twice, as the lemons are.
  const found = (text: string) =>
    offersOf(site).flatMap(({ product }) => (matchesProduct(site, product, text) ? product.name : []));
  expect(found('2000001000205')).toEqual(['Whole milk']);
  expect(found('2000001001004')).toEqual(['Lemons', 'Lemons']);
  expect(found('400001234563')).toEqual(['Ketchup']);
  expect(found('2000007777774')).toEqual(['Merlot', 'Pinot noir']);
  expect(found('2000009999990')).toEqual([]);
  assignBarcode(site, products.oats, '2000009999990');
  expect(found('2000009999990')).toEqual(['Rolled oats']);

  const { venison, butter, oliveOil, salt } = products;
  // A product that stands nowhere in the inventory may have no entry, which counts as 0 below.
  const levels = levelsByProduct(site);
  expect([venison, butter, oliveOil, salt].map(({ id }) => levels.get(id)?.length ?? 0)).toEqual([
    0, 2, 3, 12,
  ]);
});

test('the fields of a filter narrow together, and empty ones not at all', () => {
  const { site } = visitTo();
  // The empty `statusIds` and the null `minPrice` must leave the result alone; the other four
  // fields each have to hold.
  const filter = {
    distributorIds: ['82'],
    attributeIds: [1],
    brands: ['Sunfold'],
    statusIds: [],
    minPrice: null,
    maxPrice: 30,
  };
  expect(
    offersOf(site)
      .filter(passesFilter(site, filter))
      .map(({ product }) => product.name),
  ).toEqual(['Carrots, jumbo']);
});

test('the cart takes what can be ordered, and rows show what it holds', () => {
  const visit = visitTo();
  const account = visit.site.unit.accounts[0]!;
  const { cheddar, mayonnaise, prawns } = products;
  const lines = [cheddar, mayonnaise, prawns].map((product) => ({ account, product, cases: 1, eaches: 1 }));
  // The last argument multiplies the lines: one case and one each of cheddar become two of both.
  // Mayonnaise is reported for its eaches, yet its two cases are taken.
  const { invalidProductInfos } = addOrderable(visit, lines, 2);
  expect(invalidProductInfos).toMatchObject([{ sku: mayonnaise.sku }, { sku: prawns.sku }]);
  expect(rowOf(visit, { account, product: mayonnaise })).toMatchObject({
    cartCaseQuantity: 2,
    cartEachQuantity: 0,
  });
  expect(rowOf(visit, { account, product: cheddar })).toMatchObject({
    casePrice: 6.4, // by the pound
    formattedCasePrice: '$64.00',
    formattedEachPrice: '$32.00',
  });
  // A case of cheddar weighs 10 lb and an each 5 lb, so two of both make 30 lb: 192 + 76 = 268.
  expect(totalOf(cartLines(visit.site))).toBe(268); // 30 lb at $6.40, and 2 cases at $38
});

test("an order's status and totals follow its invoice and its receipt", () => {
  const visit = visitTo(unitIds.residence, 'french');
  const { site, user } = visit;
  const order = addOrder(site, {
    account: site.unit.accounts[0]!,
    orderedBy: user,
    lines: [[products.eggs, 2]],
  });
  const seen = [statusOf(site, order).id];
  // The parameter is unused on purpose: the argument, and with it the change, is evaluated before
  // the body reads the status.
  const after = (_change: unknown) => seen.push(statusOf(site, order).id);
  after(addInvoice(site, { order }));
  const receipt = addReceipt(site, { order });
  after(receipt);
  after(receiveAll(receipt, user));
  // One of two received cases is rejected, so 1 accepted is less than 2 expected and the closed
  // receipt turns to partly received.
  after((receipt.lines[0]!.cases!.rejection = { id: 1, quantity: 1, reason: null, note: null }));
  expect(seen).toEqual([7, 10, 20, 22, 25]);

  // The discount of 30 must not show in the received price, which stays that of the one accepted
  // case. `\s` also matches a no-break space.
  receipt.charges.push({ typeId: 3, sequenceNumber: 0, description: '', amount: 30 });
  expect(receiptTotalsOf(visit, receipt).formattedTotalReceivedPrice).toMatch(/^42,50\s\$$/); // without charges
});

test('what another area adds to the counts makes its row, and adds up; nothing makes none', () => {
  const { site } = visitTo();
  // In floating point 0.1 + 0.2 is 0.30000000000000004, so the exact 0.3 expected below holds only
  // if the sum is rounded.
  for (const cases of [0.1, 0.2]) addToCounts(site, products.venison, 0, { cases, eaches: 1 });
  addToCounts(site, products.lobster, 0, { cases: 0, eaches: 0 });
  const added = [products.venison.id, products.lobster.id];
  const rows = inventoryOf(site).articles.filter(({ productId }) => added.includes(productId));
  // One entry for two products: venison's two additions share a row, and lobster, with zeros only,
  // has none.
  expect(rows.map((row) => weekOf(inventoryOf(site)).get(keyOf(row)))).toEqual([
    { caseInventoryCount: 0.3, eachInventoryCount: 2 },
  ]);
});
