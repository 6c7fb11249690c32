import { App, enter, expect, fail, field, holdBack, loader, loseAnswer, test } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { cards, cart, expectPane, failure, lines, openHistory, openOrder, search, summaries } from './orders';
import { expectUsable } from './usable';

const selectedTab = (app: App) => app.page.getByRole('tab', { selected: true }).last(); // the rail has one too
const tab = (app: App, name: RegExp) => app.page.getByRole('tab', { name });
const counters = (app: App) => app.page.getByRole('textbox', { name: /, CS$/ });

for (const form of ['phone', 'tablet'] as const) {
  test(`every tab shows its own lines and figures (${form})`, async ({ app }) => {
    await openHistory(app, form);
    await openOrder(app, 'PO-SPLIT');
    await expect(selectedTab(app)).toHaveText('Invoice # INV-SPLIT-3');
    await expect(counters(app)).toHaveAccessibleName('Rolled oats, CS');
    await expect(counters(app)).not.toBeEditable();
    await expectPane(app, form, 'Total Cost Invoiced:$22.15');

    await app.press('Invoice # INV-SPLIT-1');
    await expect(app.text('Invoiced Qty: 6 CS and 0 EA')).toBeVisible();
    await expectPane(app, form, 'Invoice #:INV-SPLIT-1', 'Cases Ordered/Invoiced:9/6');
    await app.press('Confirmation');
    await expect(app.text('Qty Confirmed: 6 CS and 0 EA')).toBeVisible();
    await app.press('Order');
    await expect(app.text(/^QTY Ordered 6 CS and 0 EA on \d\d\/\d\d\/\d{4}$/)).toBeVisible();
    await expectPane(app, form, 'Total Order Cost:$291.70');
    await expectUsable(app);
    await app.press('Back');

    await openOrder(app, 'PO-MARKET');
    await expect(app.control('Order')).toBeDisabled();
    await expect(app.text('Baguettes, par-baked')).toBeVisible();
    await expectPane(app, form, 'Distributor:Coastline Foods', 'Total Cost Received:$78.00');
  });

  test(`a receipt shows what was rejected, with its photographs (${form})`, async ({ app }) => {
    await openHistory(app, form);
    await openOrder(app, 'PO-BRUISED');
    await expect(app.text(form === 'phone' ? 'Rejected Qty: 2.00 CS' : 'Rejected Qty: 2CS')).toBeVisible();
    await expectPane(app, form, 'Rejected Cost:$44.00', 'Total Cost Received:$250.70', 'The driver agreed');
    if (form === 'tablet') await expect(field(app, 'Tomatoes, vine, CS')).toHaveValue('5');
    else {
      await expect(app.text('0° Celsius')).toBeVisible();
      await app.press('Tomatoes, vine, CS, Rejected Notes');
      await expect(app.text('Two cases were crushed under the pallet.')).toBeVisible();
      await app.press('OK');
      await expectUsable(app);
    }

    await app.network.route('**/receiptItemRejectionImage?*', fail, { times: 1 });
    await app.press('Tomatoes, vine, 3 Images');
    await expect(failure(app)).toBeVisible();
    const photograph = app.page.getByRole('img', { name: 'Rejection Images, 1' });
    await expect(photograph).toHaveJSProperty('naturalWidth', 320);
    await expectUsable(app);
  });

  test(`an edit reaches the cart before a reorder adds to it, and after the user has left (${form})`, async ({
    app,
  }) => {
    await app.signIn('manager', form);
    await app.press('PO# PO-SHORT'); // on the dashboard
    await expect(selectedTab(app)).toHaveText('Confirmation');
    const eggs = field(app, 'Free-range eggs, CS');
    await app.press('Free-range eggs, CS, plus');
    await expect(app.text('Total: $42.50')).toBeVisible();
    await expect(app.text('In The Cart')).toBeVisible();
    await eggs.fill('1000');
    await expect(eggs).toHaveValue('1');

    // Without a reload, too, the counter must know the sum: the next plus sends a total.
    await app.network.route(summaries, fail, { times: 1 });
    await enter(eggs, '2');
    await app.press('Free-range eggs, Reorder');
    await expect(eggs).toHaveValue(form === 'phone' ? '7' : '5');
    await app.press('Free-range eggs, CS, plus');
    await app.press('Back');
    await expect(cart(app)).toHaveAccessibleName(`Cart, $${form === 'phone' ? '340' : '255'}.00, 1 item`);
  });

  test(`no failure locks the user in (${form})`, async ({ app }) => {
    await openHistory(app, form);
    await app.network.route(summaries, fail, { times: 1 });
    await cards(app).first().click();
    await expect(app.control('Retry')).toBeVisible();
    await app.network.route(lines, fail, { times: 1 });
    await app.press('Order');
    await app.press('Retry');
    await expect(field(app, 'Whole milk, CS')).toBeVisible();

    await app.network.route('**/addordertocart?*', fail, { times: 1 });
    await app.press('Reorder All');
    await app.press('Reorder All');
    await expect(app.text('This item is in no catalog.')).toBeVisible();
    await app.page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await expect(field(app, 'Whole milk, CS')).toHaveValue('4');

    await app.network.route('**/addordertocart?*', loseAnswer);
    await app.press('Reorder All');
    await expect(app.text(/^The cart may already have been changed/)).toBeVisible();
    await app.press('OK');
    await expect(field(app, 'Whole milk, CS')).toHaveValue('8');
  });

  test(`a receipt in progress leads into the editor, and the details follow it (${form})`, async ({
    app,
  }) => {
    await openHistory(app, form);
    await openOrder(app, 'PO-BEGUN');
    await expect(app.text('Receipt is currently in progress')).toBeVisible();
    await app.press('Continue Creating Receipt');
    await expect(app.text('Penne rigate')).toBeVisible();

    await app.press('Delete');
    await app.press('YES');
    await expect(selectedTab(app)).toHaveText('Confirmation');
    await expect(field(app, 'Penne rigate, CS')).toBeVisible();
  });

  test(`lines are searched and filtered, and a change of stage drops the filter (${form})`, async ({
    app,
  }) => {
    await openHistory(app, form);
    await openOrder(app, 'PO-SHORT');
    await app.press('Scan barcode');
    await app.page.getByRole('button', { name: 'Enter the barcode number' }).first().click();
    await enter(app.page.getByRole('textbox', { name: /^Barcode/ }), '400061');
    await app.press('SEARCH');
    await expect(counters(app)).toHaveAccessibleName('Butter, unsalted, CS');
    await app.press('Clear');

    await app.press('Filter');
    await app.page.getByRole('button', { name: /^BRAND/i }).click();
    await app.press('Maison Dufresne');
    await app.press('FILTER');
    await expect(counters(app)).toHaveAccessibleName('Cheddar, aged, CS');

    if (form === 'tablet') {
      await app.press('Cheddar, aged');
      await app.control(/^Shopping Lists, Added to/).click();
      for (const name of ['Kitchen staples', 'Filter', 'Close', 'Back', 'Order Details'])
        await app.press(name);
    }
    await app.press('Filter');
    await expect(app.control('BRAND, 1')).toBeVisible();
    await app.page.getByRole('button', { name: /^ATTRIBUTES/i }).click();
    await app.press('Organic');
    await app.press('FILTER');
    await expect(app.text('No products available')).toBeVisible();
    await expect(app.control('Filter')).toBeVisible();

    await app.press('Order');
    await expect(counters(app)).toHaveCount(3);
  });
}

test('phones show each of two receipts under its own tab, also when the header of the second fails', async ({
  app,
}) => {
  await openHistory(app, 'phone');
  await openOrder(app, 'PO-TWICE');
  await expect(app.text('Whole milk')).toBeVisible();
  await expectPane(app, 'phone', 'Closed By:Mara Lindqvist', 'Received Items:2 items');

  await app.network.route('**/receipt-header?*', fail);
  const held = await holdBack(app, lines);
  await tab(app, /^Receipt #/)
    .last()
    .click();
  await held.asked;
  await expect(app.text('Whole milk')).toHaveCount(0);
  held.letGo();
  await expect(loader(app)).toHaveCount(0);
  await app.page.getByRole('button', { name: /^Details/ }).click();
  await expect(app.text('1 item')).toBeVisible();
  await expect(app.text('Mara Lindqvist')).toHaveCount(0);
});

test('on tablets the keypad follows the sorted and searched lines, and a delivery shows its photographs', async ({
  app,
}) => {
  await openHistory(app, 'tablet');
  await openOrder(app, 'PO-SHORT');
  await app.press('Sort By: Default');
  await app.press('Description (A-Z)');
  await app.press('Done');
  await field(app, 'Butter, unsalted, EA').click();
  await app.press('Next');
  await app.press('3');
  await expect(field(app, 'Cheddar, aged, CS')).toHaveValue('3');
  await search(app, 'ched');
  await expect(counters(app)).toHaveValue('3');
  await app.press('Back');

  await openOrder(app, 'PO-THAWED');
  await app.page.getByRole('button', { name: /^Details/ }).click();
  await expectUsable(app);
  await app.press('Receipt Images, 2 Images');
  await expect(app.page.getByRole('img', { name: /^Rejection Images/ })).toHaveCount(2);
});

test('an invoice without an order opens with the order tab greyed', async ({ app }) => {
  await openHistory(app, 'phone');
  await app.press('INVOICED');
  await app
    .control(/^PO#, INVOICE ONLY/)
    .first()
    .click();
  await expect(selectedTab(app)).toHaveText('Invoice');
  await expect(app.control('Order')).toBeDisabled();
  await expect(app.text(/^Invoiced Qty: /).first()).toBeVisible();
  await expectPane(app, 'phone', 'Items Invoiced:');
});

test('a change of accounts in the details leads back to a history without the search', async ({ app }) => {
  await openHistory(app, 'tablet');
  await openOrder(app, 'PO-SHORT');
  await app.press('Accounts');
  await app.page.getByRole('checkbox', { name: /^Eastport/ }).click();
  await app.press('Close');
  await expect(app.control('PO# PO-BRUISED')).toBeVisible();
  await expect(app.control('PO# PO-SHORT')).toHaveCount(0);
});

test('the details survive bad replies', async ({ app }) => {
  await openHistory(app, 'tablet');
  await search(app, 'PO-BRUISED');
  for (const address of [summaries, lines])
    await expectSurvivesBadReplies(app, {
      address,
      open: () => app.press('PO# PO-BRUISED'),
      leave: () => app.press('Back'),
      emptyText: 'No products available',
      required: ['receipt'],
    });
});
