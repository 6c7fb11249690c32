import type { InventoryProductPage } from '#/api/inventory';

import { App, enter, everyCall, expect, expectFirst, fail, field, holdBack, loader, test } from './app';
import { casesOf, downloads, orderReset, uploads } from './inventory';
import { hears } from './speech';
import {
  expectTabs,
  keys,
  location,
  openPath,
  openTabletInventory,
  searchItems,
  title,
} from './tabletInventory';

const focused = (app: App) => app.page.locator('input:focus');

test('counts reach level, pane and rings at once, go up together, and outlast a restart without a connection', async ({
  app,
}) => {
  await app.controlClock();
  await openTabletInventory(app);
  await expect(app.text(/^Last closed inventory on /)).toBeVisible();
  await openPath(app, 'Walk-in cooler', 'Dairy');
  await app.press('Top shelf');

  const upload = await holdBack(app, uploads);
  await field(app, 'Whipping cream 35%, CS').click();
  await keys(app, '2', 'Prev');
  await expect(field(app, 'Whole milk, EA')).toBeFocused();
  for (const text of ['1.2', '1.2.3', '1000000']) await focused(app).fill(text);
  await enter(field(app, 'Whole milk, CS'), '5');
  await keys(app, '6', 'Delete');
  await expectTabs(app, 96, 2);
  await expect(location(app, 'Walk-in cooler', '96/662')).toBeVisible();
  await expect(location(app, 'ALL LOCATIONS', '424/2400')).toBeVisible();

  // While the keypad is open neither a tab nor an answer takes the field away.
  await app.press('COUNTED ( 2 )');
  await app.skip(6000);
  expect(casesOf(await upload.asked).sort()).toEqual([2, 5]);
  await keys(app, '.');
  upload.letGo();
  await expect(field(app, 'Whipping cream 35%, EA')).toHaveValue('0');
  await expect(field(app, 'Whole milk, EA')).toHaveValue('1.2');
  await expect(focused(app)).toHaveValue('5.');
  await expect(app.control('ALL ( 96 )')).toHaveAttribute('aria-selected', 'true');

  await app.network.setOffline(true);
  await keys(app, '5', 'Done', 'Back', 'Back');
  await expect(title(app, 'Walk-in cooler')).toBeVisible();
  await expect(app.control('Back')).toHaveCount(0);

  // A browser needs the connection to load the app itself.
  await app.network.setOffline(false);
  await app.network.route(everyCall, (route) => route.abort());
  await app.network.addInitScript(() =>
    Object.defineProperty(navigator, 'onLine', { get: () => false, configurable: true }),
  );
  await app.restart();
  await expect(location(app, 'Walk-in cooler', '96/662')).toBeVisible();
  await expect(app.text('424/2400').last()).toBeVisible();
  await expect(app.text(/^Last closed inventory on /)).toBeVisible();
  await expect(app.control('Sync now')).toBeDisabled();
  await app.press('Home');
  await expect(app.text(/^Only Inventory can be taken offline/)).toBeVisible();
  await app.press('OK');
  await openPath(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('5.5');

  const sent = app.page.waitForRequest(uploads);
  await app.network.unroute(everyCall);
  await app.page.evaluate(() => Reflect.deleteProperty(navigator, 'onLine'));
  await app.network.setOffline(true);
  await app.network.setOffline(false);
  expect(casesOf(await sent)).toContain(5.5);
});

test('the keypad leads past the end of a page and round to the first field, always in sight', async ({
  app,
}) => {
  test.slow();
  await openTabletInventory(app, 'counter', 'Cleaning');
  const first = app.page.getByRole('textbox').first();
  const start = await first.getAttribute('aria-label');
  await first.click();

  let fields = 0;
  let name = start;
  do {
    await app.page.keyboard.press('1');
    await app.page.keyboard.press('Enter'); // does what Next does, and takes a journey less time
    await expect(focused(app)).not.toHaveAttribute('aria-label', name!);
    if (fields++ % 20 === 0) await expect(focused(app)).toBeInViewport({ ratio: 1 });
    name = await focused(app).getAttribute('aria-label');
  } while (name !== start);
  await expect(location(app, 'Cleaning', '75/75')).toBeVisible();
});

test('on UNCOUNTED rows leave when the keypad closes, and a card three seconds after its last press', async ({
  app,
}) => {
  await app.controlClock();
  await openTabletInventory(app, 'counter', 'Paper goods');
  await expectTabs(app, 90, 50);
  await openPath(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  await app.press('UNCOUNTED ( 96 )');
  await field(app, 'Whole milk, EA').click();
  await keys(app, '3', 'Next');
  await expect(field(app, 'Whipping cream 35%, CS')).toBeFocused();
  await expectTabs(app, 96, 1);
  await expect(field(app, 'Whole milk, EA')).toHaveValue('3');
  const sent = app.page.waitForRequest(uploads, { timeout: 3000 });
  await app.press('Done');
  await sent;
  await expectFirst(app, ['Whipping cream 35%']);

  await app.press('Cards');
  await app.press('Whipping cream 35%, CS, plus');
  await expectTabs(app, 96, 2);
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveValue('1');
  await app.skip(3000);
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveCount(0);
});

test('a digit typed after an upload has turned the empty field into 0 is the count', async ({ app }) => {
  await app.controlClock();
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy', 'Top shelf');
  await app.press('Cards');
  await field(app, 'Whole milk, CS').click();
  await keys(app, '2', 'Next');
  await expectTabs(app, 96, 1);
  await app.skip(6000);
  await expect(app.control('Whole milk, EA, plus')).toBeVisible();
  await expect(field(app, 'Whole milk, EA')).toHaveValue('0');
  await keys(app, '5');
  await expect(field(app, 'Whole milk, EA')).toHaveValue('5');
});

/** Somebody has put the fifth product first. */
function withFifthFirst(page: InventoryProductPage) {
  for (const row of page.content)
    if (row.productDescription === 'Buttermilk' && row.classificationName === 'Top shelf')
      row.sequenceNumber = 0;
  return page;
}

test('a reset by the service brings a download that disturbs nobody who types', async ({ app }) => {
  await app.controlClock();
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy', 'Top shelf');
  await app.network.route(uploads, orderReset, { times: 1 });
  const download = await holdBack(app, downloads, withFifthFirst);
  await app.press('Whipping cream 35%');
  await field(app, 'Whole milk, CS').click();
  await keys(app, '2');
  await expectTabs(app, 96, 1);
  await app.skip(6000);
  await download.asked;
  await field(app, 'Whipping cream 35%, CS').click();
  await keys(app, '7', '.');
  download.letGo();

  await expect(field(app, 'Whole milk, EA')).toHaveValue('0');
  await expect(app.control('Sync now')).toBeEnabled();
  await keys(app, '5');
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveValue('7.5');
  await expectFirst(app, ['Whole milk', 'Whipping cream 35%']);
  await app.press('Done');
  await expectFirst(app, ['Buttermilk', 'Whole milk']);
  await expect(app.text('1 item selected')).toBeVisible();
  await expect(location(app, 'Walk-in cooler', '96/662')).toBeVisible();
});

test('a connection that returns in mid-number brings a download, and leaves the number whole', async ({
  app,
}) => {
  await app.controlClock();
  await openTabletInventory(app);
  await app.network.setOffline(true);
  await expect(app.control('Sync now')).toBeDisabled();
  await app.open('Manage Inventory');
  await openPath(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  await field(app, 'Whole milk, CS').click();
  await keys(app, '2', '0');
  const download = await holdBack(app, downloads, withFifthFirst);
  await app.network.setOffline(false);
  await expect(app.control('Sync now')).toBeEnabled();
  await app.skip(4000);
  await download.asked;
  await app.page.keyboard.type('5');
  download.letGo();
  await expect(app.text('Your data has been synced')).toBeVisible();
  await app.page.keyboard.type('.5');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('205.5');
  await expectFirst(app, ['Whole milk', 'Whipping cream 35%']);
  await app.press('Done');
  await expectFirst(app, ['Buttermilk', 'Whole milk']);
});

test('a search over several levels makes groups, counts in one of them, and leads there', async ({ app }) => {
  await hears(app, 'freezer', 'sea salt, fine');
  await openTabletInventory(app, 'counter', 'ALL LOCATIONS');
  await app.press('Voice search');
  await expect(location(app, 'Bar')).toHaveCount(0);
  await expect(location(app, 'Freezer')).toBeVisible();
  await app.press('Locations, Collapse');

  await searchItems(app, 'nothing like it');
  await expect(app.text('No Product To Display')).toBeVisible();
  await keys(app, 'Voice search', 'Locations, Expand');
  await expect(app.control('Unassigned, More')).toHaveCount(0);
  const salts = field(app, 'Sea salt, fine, CS');
  await field(app, 'Sea salt, fine, EA').first().click();
  await app.press('Next');
  await expect(salts.nth(1)).toBeFocused(); // in the next group
  await app.press('Done');
  await app.press('Scan barcode');
  await app.control('Enter the barcode number').first().click();
  await enter(field(app, 'Barcode number'), '2000001000205');
  await app.press('SEARCH');
  await app.press('Whole milk, CS, plus');
  await expect(location(app, 'Walk-in cooler', '95/662')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);

  await app.page.getByRole('button', { name: /Top shelf$/ }).click();
  await expect(title(app, 'Top shelf')).toBeVisible();
  await expect(field(app, 'Whole milk, CS')).toHaveValue('1');
  await searchItems(app, 'whipping cream 35');
  await expectFirst(app, ['Whipping cream 35%']);
  await app.press('Back');
  await expect(title(app, 'Dairy')).toBeVisible();
  await expect(app.control('Lower shelf')).toBeVisible();
});

test('counts go into the week that they were made for, a failed sync leaves no loader, and other accounts have their own products', async ({
  app,
}) => {
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy', 'Top shelf');
  await app.network.route(uploads, fail);
  await field(app, 'Whole milk, CS').click();
  await keys(app, '4', 'Done', 'Sync now');
  await expect(app.text('Data Sync Failed')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await app.open('Manage Inventory');
  await expect(title(app, 'INVENTORY IN PROGRESS')).toBeVisible();
  await app.network.unroute(uploads);

  async function chooseWeek(index: number) {
    await app.page.getByRole('button', { name: /^Select Fiscal Week/ }).click();
    await app.page.getByRole('radio').nth(index).click();
  }
  await chooseWeek(0);
  await app.press('OK');
  await chooseWeek(2);
  await expect(location(app, 'ALL LOCATIONS', '0/2400')).toBeVisible();
  await chooseWeek(1);
  await expect(location(app, 'ALL LOCATIONS', '423/2400')).toBeVisible();

  await openPath(app, 'Bar');
  await app.press('Accounts');
  await app.press(/^Mill Valley/);
  await app.press('Close');
  await expect(title(app, 'INVENTORY IN PROGRESS')).toBeVisible();
  await expect(location(app, 'ALL LOCATIONS', '365/2049')).toBeVisible();
});

test('whoever may only look gets no fields, boxes or menus, in the grouped search either', async ({
  app,
}) => {
  await openTabletInventory(app, 'auditor', 'Unassigned');
  await expect(app.text('ITEM DESCRIPTION')).toBeVisible();
  const controls = app.page
    .getByRole('textbox')
    .or(app.page.getByRole('checkbox'))
    .or(app.page.getByRole('button', { name: /, More$|^ADD NEW$/, disabled: false }));
  await expect(controls).toHaveCount(0);
  await openPath(app, 'ALL LOCATIONS');
  await searchItems(app, 'milk');
  await expect(app.text('Whole milk').first()).toBeVisible();
  await expect(controls).toHaveCount(0);
  await openPath(app, 'Bar', 'Items');
  await expect(app.text('ITEM DESCRIPTION')).toBeVisible();
  await expect(app.page.getByRole('button', { name: /, Hold and drag$/ })).toHaveCount(0);
  await app.page.getByRole('switch', { name: 'Remove Inventory' }).click();
  await keys(app, 'Search', 'Text Search');
  await enter(app.page.getByRole('searchbox'), '2000001000205');
  await app.page.keyboard.press('Enter');
  await expect(app.text('Whole milk').first()).toBeVisible();
  await expect(controls.or(app.control('REMOVE & FINISH'))).toHaveCount(0);
});
