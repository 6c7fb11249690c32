import type { SavePartiallyBody } from '#/api/receiving';

import {
  App,
  bodiesOf,
  enter,
  expect,
  fail,
  field,
  holdBack,
  loader,
  loseAnswer,
  tabs,
  test,
  wentWrong,
} from './app';
import { continueReceipt, openReceiving, receiptCall, scan } from './receiving';
import { hears } from './speech';
import { expectUsable } from './usable';

test.use({ timezoneId: 'America/Los_Angeles' });

const saving = receiptCall('save-partially');

const charges = (app: App) => app.page.getByRole('tab', { name: /^Additional Charges/ }).click();
const listTabs = (app: App) => tabs(app).filter({ hasText: /\(\d+\)$/ });
const countOf = async (app: App, index: number) =>
  Number(/\d+/.exec(await listTabs(app).nth(index).innerText())?.[0]);

async function pickDay(app: App, label: string, day?: string) {
  await app.page.getByRole('button', { name: new RegExp(`^${label}`) }).click();
  if (day) await app.page.locator('input[type=date]').fill(day);
  await app.press('Done');
}

/** From an unknown barcode, always under the same customer number. */
async function addOffCatalogItem(app: App, code: string) {
  await scan(app, code);
  await app.press('Add Off-Catalog Item and add item to the Receipt');
  await app.press('CONTINUE');
  await expect(field(app, 'Customer Number')).toHaveValue(code);
  await enter(field(app, 'Customer Number'), 'Q-1');
  await enter(field(app, 'Item Description'), 'Quince paste');
  await enter(field(app, 'UOM'), 'CS');
  await enter(field(app, 'Price'), '14');
  await app.press('ADD ITEM');
}

for (const form of ['phone', 'tablet'] as const) {
  test(`what is entered on a receipt is there when it is opened again (${form})`, async ({ app }) => {
    await openReceiving(app, 'manager', form);
    await expect(app.text('PO# PO-TRUCK')).toBeVisible();
    await expectUsable(app);
    await continueReceipt(app, 'PO-TRUCK');
    await expectUsable(app);

    // A sort within the delay neither brings the old number back nor saves twice.
    const saves = bodiesOf<SavePartiallyBody>(app, saving);
    await app.control('Whole milk, cs, plus').click({ clickCount: 3 });
    await app.page.getByRole('button', { name: /^Sort By/ }).click();
    await app.press('Done');
    await expect(loader(app)).toHaveCount(0);
    await expect(field(app, 'Whole milk, cs')).toHaveValue('3');
    expect(saves.map(({ itemsChanged }) => itemsChanged[0]?.receivedQuantity)).toEqual([3]);

    // What is left of a shown price means what it meant before.
    await enter(field(app, 'Whole milk, cs, price'), '1180');
    await app.page.keyboard.press('Enter');
    await expect(field(app, 'Whole milk, cs, price')).toHaveValue('$1,180.00');
    await field(app, 'Whole milk, cs, price').focus();
    for (const key of ['End', ...Array<string>(3).fill('Shift+ArrowLeft'), 'Delete'])
      await app.page.keyboard.press(key);
    await expect(field(app, 'Whole milk, cs, price')).toHaveValue('1180');

    // The lines that are read after a price leave the next field alone.
    const lines = await holdBack(app, '**/receipt-products?*');
    await enter(field(app, 'Whole milk, cs, price'), '19x.5.');
    await field(app, 'Whole milk, ea, price').click();
    await app.page.keyboard.type('4.');
    await lines.asked;
    lines.letGo();
    await expect(field(app, 'Whole milk, cs, price')).toHaveValue('$19.50');
    await app.page.keyboard.type('75');
    await expect(field(app, 'Whole milk, ea, price')).toHaveValue('4.75');

    await app.press('Whole milk, temperature, Fahrenheit');
    await app.press('Celsius (°C)');
    await expect(field(app, 'Whole milk, ea, price')).toHaveValue('$4.75');
    await expect(loader(app)).toHaveCount(0);
    await enter(field(app, 'Whole milk, temperature'), '-25');
    await expect(app.text('(-20°C - 100°C)').first()).toBeVisible();

    if (form === 'phone') await app.press('Whole milk, more');
    await app.press(`${form === 'phone' ? '' : 'Whole milk, '}Change Delivery Date`);
    await pickDay(app, 'Select Delivery Date', '2026-03-01');
    await expectUsable(app);
    await app.press(form === 'phone' ? 'CHANGE' : 'CHANGE DATE');
    await expect(app.text('Delivery date has been changed')).toBeVisible();

    await charges(app);
    await expect(field(app, 'Miscellaneous Name 3')).toHaveValue('Fuel');
    await expectUsable(app);
    await enter(field(app, 'Miscellaneous Name 2'), 'Dry ice ');
    await enter(field(app, 'Miscellaneous 2, amount'), '2.5.a');
    await app.press('Back');

    await continueReceipt(app, 'PO-TRUCK');
    await expect(field(app, 'Whole milk, cs')).toHaveValue('3');
    await expect(field(app, 'Whole milk, temperature')).toHaveValue('-25°');
    await expect(app.control('Whole milk, temperature, Celsius')).toBeVisible();
    await expect(app.text('Delivery Date 03/01/2026')).toBeVisible();
    await charges(app);
    await expect(field(app, 'Miscellaneous Name 2')).toHaveValue('Dry ice');
    await app.press('Details');
    await expect(app.text('22/22')).toBeVisible();
    await expect(app.text('$34.00').first()).toBeVisible();
    await expectUsable(app);
  });

  test(`each barcode leads to its line (${form})`, async ({ app }) => {
    await openReceiving(app, 'manager', form);
    await continueReceipt(app, 'PO-TRUCK');
    const items = (count: number) => app.page.getByRole('tab', { name: new RegExp(`^Items ?${count}$`) });

    // The scanned line stays through a reload.
    await scan(app, '2000001000205');
    await expect(items(1)).toBeVisible();
    await Promise.all([app.page.waitForRequest(saving), app.press('Whole milk, temperature, plus')]);
    const read = await app.page.waitForRequest(receiptCall('receipt-products'));
    expect(read.postDataJSON()).toMatchObject({ searchText: '', productId: expect.any(Number) });
    await app.press('Clear');
    await expect(items(11)).toBeVisible();

    await scan(app, '0400001234563');
    await expect(app.text('Item not in Receipt')).toBeVisible();
    await expectUsable(app);
    await app.network.route(receiptCall('add-products'), loseAnswer, { times: 1 });
    await app.press('YES');
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(items(12)).toBeVisible();

    const adds = bodiesOf(app, receiptCall('add-products'));
    await scan(app, '2000007777774');
    await app.page.getByRole('radio', { name: /^Merlot.*Not in Receipt/ }).click();
    await expectUsable(app);
    await app.pressTwice('DONE');
    await expect(items(13)).toBeVisible();
    expect(adds).toHaveLength(1);

    await addOffCatalogItem(app, '2000009999990');
    await expect(items(14)).toBeVisible();
    await expect(app.text(/^Off-Catalog Item has been created/)).toBeVisible();

    await addOffCatalogItem(app, '2000009999983');
    await expect(app.text('This off-catalog item already exists in the system.')).toBeVisible();
    await expect(items(14)).toBeVisible();
  });

  test(`a receipt that was begun yesterday can be dated today (${form})`, async ({ app }) => {
    await app.controlClock();
    await openReceiving(app, 'manager', form);
    await app.press('Create Receipt');
    await pickDay(app, 'Delivery Date');
    await app.skip(86_400_000);
    await app.page.getByRole('button', { name: /^Delivery Date/ }).click();
    const today = await app.page.evaluate(() => new Date().toLocaleDateString('sv')); // as "2026-03-05"
    await expect(app.page.locator('input[type=date]')).toHaveAttribute('max', today);
  });

  test(`a receipt without an order is made, filled from several searches and moved (${form})`, async ({
    app,
  }) => {
    await openReceiving(app, 'manager', form);
    await app.press('Create Receipt');
    await pickDay(app, 'Order Date', new Date(Date.now() - 9 * 86_400_000).toISOString().slice(0, 10));
    await pickDay(app, 'Delivery Date', new Date(Date.now() - 86_400_000).toISOString().slice(0, 10));
    await enter(app.page.getByLabel('Delivery Notes'), 'Left at the door');
    await app.page.getByRole('button', { name: /^Select Account/ }).click();
    await app.page.getByRole('radio', { name: /^Greenline/ }).click();
    await app.press('Done');
    await app.press('CREATE');
    await expect(app.text(/^A receipt for this account with the same delivery date/)).toBeVisible();
    await expectUsable(app);
    await pickDay(app, 'Delivery Date', new Date(Date.now() - 2 * 86_400_000).toISOString().slice(0, 10));
    await app.press('CREATE');
    await expect(app.text(/^No items yet/)).toBeVisible();

    await app.press('Plus');
    const search = app.page.getByRole('searchbox', { name: /^Search by Item/ });
    await expect(search).toBeVisible();
    const cross = app.control('Close').first(); // a toast has one too
    await cross.evaluate((button: HTMLElement) => [button.click(), button.click()]);
    await app.press('Plus');
    await enter(search, 'lemons');
    await search.press('Enter');
    await enter(field(app, 'Lemons, ea'), '2.5');
    await enter(search, 'limes');
    await search.press('Enter');
    await app.press('Limes, cs, plus');
    await app.press('Selected (2)');
    await expectUsable(app);
    await app.network.route(receiptCall('add-products'), fail, { times: 1 });
    await app.press('ADD ITEMS');
    await expect(app.text(wentWrong)).toBeVisible();
    await app.press('ADD ITEMS');
    await expect(app.text('2 new items have been added')).toBeVisible();
    await expect(field(app, 'Lemons, ea, price')).toBeVisible();
    await expect(field(app, 'Lemons, ea')).toHaveValue('2.5');

    // The demo's orders give the other account a receipt on many days.
    await app.network.route(receiptCall('check-duplicate'), (route) => route.fulfill({ json: false }));
    await app.press('Edit');
    await app.page.getByRole('button', { name: /^Select Account, Greenline/ }).click();
    await app.page.getByRole('radio', { name: /^Coastline/ }).click();
    await app.press('Done');
    await app.press('SAVE');
    await app.press('YES');
    await expect(app.text('Receipt without order has been updated')).toBeVisible();
    await expect(app.text(/^No items yet/)).toBeVisible();
  });
}

test('a receipt is started once; a save that fails says so, stays, and arrives later', async ({ app }) => {
  await hears(app, 'PO-7002');
  await openReceiving(app, 'manager', 'phone');
  await expect(app.text('PO# PO-TRUCK')).toBeVisible();
  await app.press('Voice search');
  await expect(listTabs(app)).toHaveText(['ALL (1)', 'IN PROGRESS (0)', 'NOT STARTED (1)']);
  const starts = bodiesOf(app, receiptCall('create'));
  await app.network.route(receiptCall('receipt-products'), fail, { times: 1 });
  await app.control('CREATE RECEIPT, PO# PO-7002').dblclick();
  await expect(app.control('Retry')).toBeVisible();
  await expect(app.text('No items yet!')).toHaveCount(0);
  await app.press('Retry');
  expect(starts).toHaveLength(1);

  const cases = app.page.getByRole('textbox', { name: /, cs$/ }).first();
  await app.network.route(saving, (route) => route.abort());
  const lost = app.page.waitForEvent('requestfailed', (request) => saving.test(request.url()));
  await enter(cases, '1234');
  await lost;
  await expect(app.text(wentWrong)).toBeVisible();
  await app.press('Back');
  await expect(listTabs(app)).toHaveText(['ALL (1)', 'IN PROGRESS (1)', 'NOT STARTED (0)']);
  await continueReceipt(app, 'PO-7002');
  await expect(cases).toHaveValue('123');

  await app.network.setOffline(true);
  await expect(app.text(/^Only Inventory can be taken offline/).first()).toBeVisible();
  await app.network.unroute(saving);
  await app.network.setOffline(false);
  await app.press('Details');
  await expect(app.text('5/123')).toBeVisible();
});

test('the list loads again after a receipt, and not after a look at the budget', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await expect(app.text('PO# PO-TRUCK')).toBeVisible();
  const loads = bodiesOf(app, receiptCall('orders'));
  await app.press('Budget');
  await app.press('Back');
  await continueReceipt(app, 'PO-TRUCK');
  await app.press('Back');
  await expect(app.text('PO# PO-TRUCK')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  expect(loads).toHaveLength(1);
});

test('a late page never joins another tab', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await app.text('PO# PO-TRUCK').hover();
  const secondPage = await holdBack(app, '**/receipts/orders?*page=1&*');
  let isAsked = false;
  void secondPage.asked.then(() => (isAsked = true));
  await expect.poll(() => app.page.mouse.wheel(0, 3000).then(() => isAsked)).toBe(true);

  await listTabs(app).nth(1).click();
  await expect(app.text('PO# MARKET')).toBeVisible();
  const late = app.page.waitForResponse(receiptCall('orders'));
  secondPage.letGo();
  await (await late).finished();
  await app.text('PO# MARKET').hover();
  await expect(app.text(/^PO# /)).toHaveCount(await countOf(app, 1));
  await expect(app.text('NOT STARTED')).toHaveCount(0);
});

test("the tablet's list pages and filters, and an invoice becomes a receipt", async ({ app }) => {
  const queries = bodiesOf<object>(app, receiptCall('orders'));
  await openReceiving(app, 'manager', 'tablet');
  await app.network.route(receiptCall('create'), loseAnswer, { times: 1 });
  await app.press('CREATE RECEIPT, PO# PO-7001');
  await expect(app.control('CONTINUE CREATING RECEIPT, PO# PO-7001')).toBeVisible();
  await app.press('CREATE RECEIPT, PO# INV-DOCK');
  await expect(app.text(/^Invoiced Qty: /).first()).toBeVisible();
  await app.press('Back');

  await expect(app.control('CONTINUE CREATING RECEIPT, PO# INV-DOCK')).toBeVisible();
  await app.text('PO# PO-TRUCK').hover();
  await expect(async () => {
    await app.page.mouse.wheel(0, 3000);
    await expect(app.text('PO# PO-7020')).toBeVisible({ timeout: 300 });
  }).toPass();
  expect(queries[0]).not.toHaveProperty('filters');

  await app.press('Filter');
  await app.page.getByRole('button', { name: /^ORDERED BY/ }).click();
  await app.press('Anton Weber');
  await expectUsable(app);
  await app.press('FILTER');
  await expect(app.text('PO# PO-TRUCK')).toHaveCount(0);
  await app.press('Search');
  await enter(app.page.getByRole('searchbox'), 'PO-700');
  await expect(app.text(/^PO# /)).toHaveText(['PO# PO-7003', 'PO# PO-7008']);
  await expect(listTabs(app)).toHaveText(['ALL (2)', 'IN PROGRESS (1)', 'NOT STARTED (1)']);

  await app.press('Accounts');
  await app.page.getByRole('checkbox', { name: /^Mill Valley/ }).click();
  await app.press('Close');
  await expect.poll(() => queries.at(-1)).toMatchObject({ selectedAccountIds: [7001], searchText: 'PO-700' });
  expect(queries.at(-1)).not.toHaveProperty('filters');
});

test('in French a comma is the point on every device, and the other price stays', async ({ app }) => {
  await app.signIn('french', 'small phone');
  await app.open('Réception');
  await app.page.getByRole('button', { name: /BC-QUAI$/ }).click();
  const prices = app.page.getByRole('textbox', { name: /^Whole milk.*, prix$/ });
  await expect(prices.first()).toHaveValue(/^12,50\s\$$/);
  await expectUsable(app);
  await prices.last().click();
  await app.page.keyboard.type('3,25\n');
  await expect(prices.last()).toHaveValue(/^3,25\s\$$/);
  await expect(prices.first()).toHaveValue(/^12,50\s\$$/);

  const saved = app.page.waitForRequest(saving);
  await enter(app.page.getByRole('textbox', { name: /^Whole milk, [^,]+$/ }).first(), '1,5');
  await expect(app.text(/: 18,75\s\$$/)).toBeVisible();
  expect((await saved).postDataJSON()).toMatchObject({ itemsChanged: [{ receivedQuantity: '1.5' }, {}] });
});

test('who may only close changes nothing but temperatures', async ({ app }) => {
  await openReceiving(app, 'closer', 'phone');
  await expect(app.page.getByRole('button', { name: /^CREATE RECEIPT/ }).first()).toBeDisabled();
  await continueReceipt(app, 'PO-TRUCK');
  for (const name of ['Delete', 'Plus', 'Whole milk, more']) await expect(app.control(name)).toHaveCount(0);
  for (const name of ['Reject All', 'Whole milk, cs, plus']) await expect(app.control(name)).toBeDisabled();
  await expect(field(app, 'Whole milk, cs, price')).not.toBeEditable();
  await expect(field(app, 'Whole milk, temperature')).toBeEditable();

  // Only the line that is found is judged, and it has been received.
  await expect(app.control('Close Receipt')).toBeDisabled();
  await app.press('Search');
  await app.page.keyboard.type('caviar\n');
  await expect(app.control('Close Receipt')).toBeEnabled();

  // After a failed reload it stands there alone, without its search.
  await app.network.route(receiptCall('receipt-products'), fail, { times: 1 });
  await app.press('Clear');
  await app.press('Retry');
  await expect(app.control('Close Receipt')).toBeDisabled();
  await charges(app);
  await expect(field(app, 'Shipping, amount')).not.toBeEditable();
});

test('who may neither close nor assign is only told that a barcode is unknown', async ({ app }) => {
  await openReceiving(app, 'receiver', 'tablet');
  await continueReceipt(app, 'MARKET');
  await app.press('Strawberries, cs, plus');
  await expect(app.control('REJECT ALL')).toBeEnabled();
  await expect(app.control('MARK AS RECEIVED')).toBeDisabled();
  await scan(app, '2000009999990');
  await expect(app.text('Item not found')).toBeVisible();
  await expect(app.page.getByRole('radio')).toHaveCount(0);
});
