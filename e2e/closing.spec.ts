import type { CloseReceiptBody } from '#/api/receiving';

import { colleagueOn } from '../test/colleague';
import { App, bodiesOf, enter, expect, fail, field, loader, loseAnswer, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { openInventory, openLevels, reopenInventory } from './inventory';
import { openHistory, openOrder, search } from './orders';
import {
  actOnLine,
  continueReceipt,
  fillCloseDialog,
  openReceiving,
  pressClose,
  receiptCall,
} from './receiving';

const closed = 'The order receipt has been closed. It can be found in Order History.';
const intoInventory = 'Add Item(s) to inventory';

/** A counter of the review, which draws only the cards near the screen. */
async function counter(app: App, name: RegExp) {
  const found = app.page.getByRole('textbox', { name });
  await expect(async () => {
    await app.page.getByRole('textbox').last().scrollIntoViewIfNeeded();
    expect(await found.count()).toBeGreaterThan(0);
  }).toPass();
  return found.first();
}

for (const form of ['phone', 'tablet'] as const)
  test(`a close through the review posts every line, also under a search (${form})`, async ({ app }) => {
    await openReceiving(app, 'manager', form);
    await continueReceipt(app, 'PO-READY');
    const closes = bodiesOf<CloseReceiptBody>(app, receiptCall('close'));
    await search(app, 'milk');
    await expect(field(app, 'Venison, diced, cs')).toHaveCount(0);
    await app.press('Whole milk, cs, plus');
    await app.press('Plus');
    await enter(app.page.getByRole('searchbox', { name: /^Search by Item/ }), 'ketchup\n');
    await app.press('Ketchup, cs, plus');
    await app.press('ADD ITEMS');
    await fillCloseDialog(app, { intoInventory: true });
    await app.press('CLOSE RECEIPT');
    await expect(app.control('REVIEW ITEMS')).toBeVisible();
    await app.press('CANCEL');
    await expect(field(app, 'Delivery notes')).toHaveValue('All cold');
    await app.press('CLOSE RECEIPT');
    await app.press('REVIEW ITEMS');

    const butter = app.page.getByRole('textbox', { name: /^Butter, .*, cs$/ });
    await enter(butter.first(), '1.5');
    await enter(butter.last(), '2');
    await expect(butter.first()).toHaveCSS('border-top-color', 'rgb(226, 82, 65)');
    await enter(butter.last(), '1');
    await enter(await counter(app, /^Olive oil.*Salads, cs$/), '6');
    await enter(await counter(app, /^Cheddar.*Grill, cs$/), '2');
    await expect(app.control('UPDATE')).toBeDisabled();
    await enter(await counter(app, /^Cheddar.*Grill, ea$/), '3');

    await app.network.route(receiptCall('close'), (route) => route.abort(), { times: 1 });
    await app.press('UPDATE');
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await app.control('UPDATE').evaluate((button: HTMLElement) => [button.click(), button.click()]);
    await expect(app.text(form === 'phone' ? closed : /^Items were added to inventory/)).toBeVisible();
    await expect(app.text('PO# PO-SIMPLE')).toBeVisible();
    await expect(app.text('PO# PO-READY')).toHaveCount(0);

    expect(closes).toHaveLength(2);
    const posted = closes[1]!.inventoryQuantities.map((one) => [
      one.classificationId > 0,
      one.caseInventoryCount,
      one.eachInventoryCount,
    ]);
    // prettier-ignore
    expect(posted).toEqual([[true, 1.5, 0], [true, 1, 0], [true, 6, 0], [true, 2, 3], [false, 2, 0], [true, 5, 2], [true, 1, 0]]);

    if (form === 'tablet') return;
    await app.open('Manage Inventory');
    await app.press('Sync now');
    await expect(app.control('Sync now')).toBeEnabled();
    await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
    await expect(field(app, 'Whole milk, CS')).toHaveValue('5');
  });

test('what somebody else has changed meanwhile is confirmed and placed before it is posted', async ({
  app,
}) => {
  await openReceiving(app, 'manager', 'tablet');
  await continueReceipt(app, 'PO-READY');
  const colleague = await colleagueOn('PO-READY', app.address);
  const closes = bodiesOf<CloseReceiptBody>(app, receiptCall('close'));
  await fillCloseDialog(app, { intoInventory: true });
  await colleague.receive('Whole milk', 9);
  await app.press('CLOSE RECEIPT');
  await app.press('REVIEW ITEMS');

  await enter(await counter(app, /^Butter, .*, cs$/), '2.5');
  await enter(await counter(app, /^Olive oil.*Salads, cs$/), '6');
  await enter(await counter(app, /^Cheddar.*Grill, cs$/), '2');
  await enter(await counter(app, /^Cheddar.*Grill, ea$/), '3');
  await colleague.receive('Olive oil', 7);
  await app.press('UPDATE');
  await expect(
    app.text(/^Somebody else has changed.*\nWhole milk: 9 CS.*\nOlive oil.*: 7 CS/s),
  ).toBeVisible();
  await app.press('YES');
  await expect(app.control('UPDATE')).toBeDisabled();
  await enter(await counter(app, /^Olive oil.*Salads, cs$/), '7');
  await app.press('UPDATE');
  await expect(app.text(/^Items were added to inventory/)).toBeVisible();
  expect(closes).toHaveLength(1);
  const cases = closes[0]!.inventoryQuantities.map(({ caseInventoryCount }) => caseInventoryCount);
  expect(cases.toSorted()).toEqual([2, 2, 2.5, 7, 9]);
});

test('what somebody counts while the locations are read is not posted unseen', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-SIMPLE');
  const colleague = await colleagueOn('PO-SIMPLE', app.address);
  const closes = bodiesOf<CloseReceiptBody>(app, receiptCall('close'));
  await app.network.route(receiptCall('receipt-products-review'), async (route) => {
    await colleague.receive('Whole milk', 9);
    await route.continue();
  });
  await pressClose(app);
  await enter(field(app, 'Delivery notes'), 'All cold');
  await app.press(intoInventory);
  await app.press('CLOSE RECEIPT');
  await expect(app.text(/^Somebody else has changed.*\nWhole milk: 9 CS/)).toBeVisible();
  await app.press('YES');
  await expect(app.text(closed)).toBeVisible();
  expect(closes.map(({ inventoryQuantities: [milk] }) => milk?.caseInventoryCount)).toEqual([9]);
});

test('what is received adds to a count that was still on the device', async ({ app }) => {
  const levels = ['Walk-in cooler', 'Dairy', 'Top shelf'];
  await openInventory(app, 'manager');
  await openLevels(app, ...levels);
  await enter(field(app, 'Whole milk, CS'), '5');
  await app.page.waitForTimeout(1000); // it is stored within half a second
  await app.restart();

  await app.open('Receiving');
  await continueReceipt(app, 'PO-SIMPLE');
  await expect(field(app, 'Whole milk, cs')).toHaveValue('2');
  await pressClose(app);
  await enter(field(app, 'Delivery notes'), 'All cold');
  await app.press(intoInventory);
  await app.press('CLOSE RECEIPT');
  await expect(app.text(closed)).toBeVisible();
  await reopenInventory(app);
  await openLevels(app, ...levels);
  await expect(field(app, 'Whole milk, CS')).toHaveValue('7');
});

test('a second tab, which has no inventory, closes a delivery without a wait', async ({ app }) => {
  await app.signIn('manager', 'tablet');
  app.page = await app.network.newPage();
  await app.start('tablet');
  await app.open('Receiving');
  await continueReceipt(app, 'PO-SIMPLE');
  await pressClose(app);
  await enter(field(app, 'Delivery notes'), 'All cold');
  await app.press(intoInventory);
  await app.press('CLOSE RECEIPT');
  await expect(app.text(closed)).toBeVisible();
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
});

test('a line that the search hides keeps the dialog shut; lines and receipts are deleted', async ({
  app,
}) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-TRUCK');
  await search(app, 'butter');
  await expect(field(app, 'Whole milk, cs')).toHaveCount(0);
  await pressClose(app);
  await app.press('Whole milk, more');
  await expect(app.control('Reject Item')).toBeVisible();
  await expect(app.control('Delete Item')).toHaveCount(0);
  await app.press('CANCEL');

  await search(app, 'butter');
  await actOnLine(app, 'phone', 'Butter, unsalted', 'Delete Item');
  await expect(app.text('Are you sure you want to delete "Butter, unsalted"?')).toBeVisible();
  await app.press('YES');
  await expect(app.text('The item has been deleted')).toBeVisible();
  await expect(field(app, 'Butter, unsalted, cs')).toHaveCount(0);

  await app.network.route(receiptCall('receipt-items'), loseAnswer);
  await search(app, 'stock');
  await actOnLine(app, 'phone', 'House chicken stock', 'Delete Item');
  await app.press('YES');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(field(app, 'House chicken stock, cs')).toHaveCount(0);

  await app.press('Delete');
  await app.press('YES');
  await expect(app.text('Receipt has been deleted')).toBeVisible();
  await expect(app.control('CREATE RECEIPT, PO# PO-TRUCK')).toBeVisible();
});

test('weeks that fail to load are not called closed, and a failed close comes back filled', async ({
  app,
}) => {
  await openReceiving(app, 'bookkeeper', 'tablet');
  const weeks = /skipClosedWeeks=true/;
  const notice = app.text(/All Fiscal Weeks are currently closed/);
  await app.network.route(weeks, fail);
  await continueReceipt(app, 'PO-READY');
  await pressClose(app);
  await expect(app.control(intoInventory)).toBeDisabled();
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(notice).toHaveCount(0);
  await app.press('CANCEL');

  await app.network.unroute(weeks);
  await fillCloseDialog(app);
  await expect(notice).toBeVisible();
  await expect(app.control(intoInventory)).toBeDisabled();
  await app.network.route(receiptCall('close'), fail, { times: 1 });
  await app.press('CLOSE RECEIPT');
  // Meanwhile a week has been opened.
  await app.network.route(weeks, (route) => route.fulfill({ json: [{ fiscalInventoryId: 1 }] }));
  await pressClose(app);
  await expect(app.control(intoInventory)).toBeEnabled();
  await expect(field(app, 'Invoice Number')).toHaveValue('INV-1');
  await app.press('CLOSE RECEIPT');
  await expect(app.text(closed)).toBeVisible();
});

test('a close whose answer is lost ends all the same, on the order that led to the receipt', async ({
  app,
}) => {
  await openHistory(app, 'phone');
  await openOrder(app, 'PO-SIMPLE');
  await app.press('Continue Creating Receipt');
  await expect(field(app, 'Whole milk, cs')).toBeVisible();
  await app.network.route(receiptCall('close'), loseAnswer);
  await pressClose(app);
  await enter(field(app, 'Delivery notes'), 'All cold');
  await app.press('CLOSE RECEIPT');
  await expect(app.text(closed)).toBeVisible();
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('Receipt');
  await expect(app.text('Received Qty: 2.00 CS')).toBeVisible();
});

test('a bad reply about the locations closes nothing, and the dialog comes back filled', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-READY');
  const closes = bodiesOf<CloseReceiptBody>(app, receiptCall('close'));
  await fillCloseDialog(app, { intoInventory: true });
  let failuresLeft = 3;
  await expectSurvivesBadReplies(app, {
    address: receiptCall('receipt-products-review'),
    async open() {
      await app.press('CLOSE RECEIPT');
      if (failuresLeft === 0) await app.press('REVIEW ITEMS');
    },
    async leave() {
      if (failuresLeft-- === 0) return expect(app.text('Quantity Review')).toBeVisible();
      await pressClose(app);
      await expect(app.control(intoInventory)).toBeChecked();
    },
  });
  expect(closes).toEqual([]);
});

test('without fiscal periods no week is asked for', async ({ app }) => {
  await openReceiving(app, 'innkeeper', 'phone');
  await continueReceipt(app, 'PO-READY');
  await fillCloseDialog(app, { intoInventory: true });
  await expect(app.control(intoInventory)).toBeChecked();
  await expect(app.text(/Fiscal Week/i)).toHaveCount(0);
  await expect(app.control('CLOSE RECEIPT')).toBeEnabled();
});

test('without its rights the inventory is not offered, and an order keeps its invoice number', async ({
  app,
}) => {
  await openReceiving(app, 'closer', 'phone');
  await continueReceipt(app, 'PO-SIMPLE');
  await pressClose(app);
  await expect(field(app, 'Invoice Number')).toHaveValue('INV-4471');
  await expect(field(app, 'Invoice Number')).not.toBeEditable();
  await expect(app.control(intoInventory)).toHaveCount(0);
});
