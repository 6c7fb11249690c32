import type { Request } from '@playwright/test';

import { App, enter, everyCall, expect, fail, field, holdBack, loader, test } from './app';
import {
  card,
  casesOf,
  chooseWeek,
  downloads,
  openInventory,
  openLevels,
  reopenInventory,
  uploads,
} from './inventory';
import { location } from './tabletInventory';

// The inventory's home on a phone: what its user would lose is a count, or the way on.

const unassigned = (app: App, counted: number) => card(app, 'Unassigned', counted, 70);

/** One more of the 12 that are counted, and back to the home. */
async function countOne(app: App): Promise<void> {
  await unassigned(app, 12).click();
  await app.press('CAFÉ MOULU, CS, plus');
  await app.press('Back');
  await expect(unassigned(app, 13)).toBeVisible();
}

test('what was counted goes up into its own week before another one is shown', async ({ app }) => {
  await openInventory(app);
  await app.network.route(uploads, fail);
  await countOne(app);

  const label = app.text(/\(Per: \d+, Wk: \d+\)$/);
  const present = await label.innerText();
  await chooseWeek(app, 'next');
  await expect(app.text('Data Sync Failed')).toBeVisible();
  await expect(label).toHaveText(present);
  await expect(unassigned(app, 13)).toBeVisible();

  await app.network.unroute(uploads);
  await chooseWeek(app, 'next');
  await expect(unassigned(app, 0)).toBeVisible();
  await expect(label).not.toHaveText(present);
  await chooseWeek(app, 'present');
  await expect(unassigned(app, 13)).toBeVisible();

  await chooseWeek(app, 'closed');
  await expect(app.page.getByRole('dialog', { name: 'Fiscal Week Closed' })).toBeVisible();
  await app.press('OK');
  await expect(label).toHaveText(present);
});

test('opened again without a connection, it shows the same from the device', async ({ app }) => {
  await openInventory(app);
  const shown = [/^Locations \(12\)$/, /\(Per: \d+, Wk: \d+\)$/, /^Last Closed Inventory On /, /^\d+\/2400$/];
  const before = await Promise.all(shown.map((text) => app.text(text).innerText()));
  // A browser needs the connection to load the app itself.
  await app.network.route(everyCall, (route) => route.abort());
  await app.network.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
  await app.restart();
  await expect(unassigned(app, 12)).toBeVisible();
  expect(await Promise.all(shown.map((text) => app.text(text).innerText()))).toEqual(before);
  await expect(app.control('Sync now')).toBeDisabled();
  const cards = app.page.getByRole('button', { name: /Items Counted$/ });
  const order = ['Unassigned', 'Dry storage', 'Walk-in cooler', 'Freezer', 'Bar', 'Line', 'Bakery'];
  order.push('Café corner', 'Cleaning', 'Paper goods', 'Terrace', 'Loading dock');
  await expect(cards).toContainText(order);
  await unassigned(app, 12).click();
  await expect(app.text('CAFÉ MOULU')).toBeVisible();
});

test('a browser that does not isolate the page, such as Safari, counts and keeps the counts as well', async ({
  app,
}) => {
  await app.network.route(`${app.address}/`, async (route) => {
    const response = await route.fetch();
    const headers = { ...response.headers(), 'cross-origin-embedder-policy': 'unsafe-none' };
    await route.fulfill({ response, headers });
  });
  await openInventory(app);
  expect(await app.page.evaluate(() => crossOriginIsolated)).toBe(false);
  await app.network.route(uploads, fail);
  await countOne(app);
  await app.restart();
  await app.open('Manage Inventory');
  await expect(unassigned(app, 13)).toBeVisible();
});

test('a location is completed with its last count, though the summary has never come', async ({ app }) => {
  await app.network.route('**/summaries/*', fail);
  await openInventory(app, 'trainee');
  await app.network.route(uploads, fail);
  await expect(app.text('3/12')).toBeVisible();
  await openLevels(app, 'Bakery');
  const cases = app.page.getByRole('textbox', { name: /, CS$/ });
  for (let row = 0; row < 5; row++) await enter(cases.nth(row), '0');
  await app.press('Back');
  await expect(card(app, 'Bakery', 5, 5)).toContainText('COMPLETED');
  await expect(app.text('4/12')).toBeVisible();
});

/** Returns whether the home has called its locations missing since, even for a moment. */
async function watchForMissing(app: App): Promise<() => Promise<boolean>> {
  const seen = await app.page.evaluateHandle(() => {
    const found = { isMissing: false };
    const look = () => (found.isMissing ||= /Data Sync Failed/.test(document.body.textContent));
    new MutationObserver(look).observe(document.body, { childList: true, subtree: true });
    return found;
  });
  return () => seen.evaluate(({ isMissing }) => isMissing);
}

for (const [form, place] of [
  ['phone', card],
  ['tablet', location],
] as const)
  test(`locations are called missing after a failed download, and at no other moment (${form})`, async ({
    app,
  }) => {
    await app.controlClock();
    await app.network.route(downloads, fail);
    await app.signIn('counter', form);
    await app.open('Manage Inventory');
    await expect(app.text('Data Sync Failed').first()).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await app.skip(10_000);
    await expect(app.text('Data Sync Failed')).toHaveCount(1); // the toast has gone

    await app.network.unroute(downloads);
    const download = await holdBack(app, downloads);
    await app.press('Sync now');
    await download.asked;
    await app.skip(10_000);
    await expect(loader(app)).toBeVisible();
    await expect(app.text('Data Sync Failed')).toHaveCount(0);
    const wasMissing = await watchForMissing(app);
    download.letGo();
    await expect(place(app, 'Walk-in cooler')).toBeVisible();

    await app.press('CLOSE INVENTORY');
    await expect(field(app, 'Inventory Closure By')).not.toHaveValue('');
    await app.control('CLOSE INVENTORY').last().click();
    await expect(field(app, 'Inventory Closure By')).toHaveCount(0);
    await expect(place(app, 'Walk-in cooler')).toBeVisible();
    expect(await wasMissing()).toBe(false);
  });

test('back at a unit whose rows have made room for those of another one, it waits for the download', async ({
  app,
}) => {
  await app.controlClock();
  await openInventory(app, 'regional');
  await app.open('Home');
  const download = await holdBack(app, downloads);
  for (const [former, next] of [
    ['Harbour Grill', 'Pier Kiosk'],
    ['Pier Kiosk', 'Harbour Grill'],
  ] as const) {
    await app.press('Menu');
    await app.page.getByRole('button', { name: former }).first().click();
    const unit = app.page.getByRole('radio', { name: next });
    await unit.click();
    await expect(unit).toBeChecked();
    await app.press('Back');
  }

  const wasMissing = await watchForMissing(app);
  await app.open('Manage Inventory');
  await expect(loader(app)).toBeVisible();
  await app.skip(10_000);
  download.letGo();
  await expect(card(app, 'Walk-in cooler')).toBeVisible();
  expect(await wasMissing()).toBe(false);
});

const steps = {
  summary: '**/summaries/*',
  locations: '**/unitLocationSummary*',
  products: downloads,
};
for (const [step, address] of Object.entries(steps))
  test(`a manual sync that fails at the ${step} ends, and the next one succeeds`, async ({ app }) => {
    await openInventory(app);
    await app.network.route(address, fail);
    await app.press('Sync now');
    await expect(app.text('Data Sync Failed')).toBeVisible();
    await expect(unassigned(app, 12)).toBeVisible();
    await app.network.unroute(address);
    await app.press('Sync now');
    await expect(app.text('Your data has been synced')).toBeVisible();
  });

test('on a connection that never answers, the count goes on', async ({ app }) => {
  await openInventory(app);
  await app.network.route(everyCall, () => {});
  await app.open('Home');
  await reopenInventory(app, '**/fiscalWeekDates?*');
  await unassigned(app, 12).click();
  await expect(app.text('CAFÉ MOULU')).toBeVisible();
  await app.press('Back');
  await app.press('Search');
  await enter(app.page.getByRole('searchbox'), '2000001000205');
  await app.press('Whole milk, CS, plus');
  await app.press('Back'); // asks for a sync
  await expect(app.text('Your data is being synced')).toBeVisible();
  await app.press('Search'); // not covered by that banner
  await app.press('Back');
  await openLevels(app, 'Walk-in cooler');
  await expect(card(app, 'Dairy', 24)).toBeVisible();
});

test('with automatic sync off, changes are refused and only a manual sync sends the counts', async ({
  app,
}) => {
  await openInventory(app);
  await app.network.setOffline(true);
  await countOne(app);
  await expect(app.text('Your data is not being synced')).toBeVisible();
  await app.press('Automatic sync is on');
  const calls: Request[] = [];
  app.page.on('request', (request) => everyCall.test(request.url()) && calls.push(request));
  await app.network.setOffline(false);
  const banner = app.page.getByRole('alert').filter({ hasText: 'Internet connection is back' });
  const plus = (await app.control('Plus').boundingBox())!; // the notice has moved the header down
  await expect.poll(async () => (await banner.boundingBox())?.y).toBeGreaterThanOrEqual(plus.y + plus.height);
  await expect(banner).toBeHidden();

  await app.press('Plus');
  await app.press('Add New Location');
  const name = app.page.getByRole('textbox', { name: 'Name' });
  await enter(name, 'Cellar');
  await app.press('ADD');
  await expect(app.page.getByRole('alert').getByText(/^Data Sync is turned off/)).toBeVisible();
  await expect(name).toHaveValue('Cellar');
  await app.page.keyboard.press('Escape');

  await unassigned(app, 13).click();
  await enter(field(app, 'Green tea, CS'), '9');
  await app.press('Back');
  await expect(unassigned(app, 14)).toBeVisible();
  const exchanged = () =>
    calls.flatMap(
      (call) => /updateInventory|summaries|unitLocationSummary|productsWith/.exec(call.url()) ?? [],
    );
  expect(exchanged()).toEqual([]);

  const upload = app.page.waitForRequest(uploads);
  await app.press('Sync now');
  expect(casesOf(await upload).sort()).toEqual([1, 9]);
  await expect(app.text('Your data has been synced')).toBeVisible();
  expect(new Set(exchanged()).size).toBe(4);
  await expect(unassigned(app, 14)).toBeVisible();
});

test('a change that is never answered lets go of the screen, and shows once the home is reached again', async ({
  app,
}) => {
  await app.page.clock.install();
  await openInventory(app);
  const levels = '**/unitlocation/location?*';
  await app.network.route(levels, async (route) => void (await route.fetch()));
  await app.press('Plus');
  await app.press('Add New Location');
  await enter(app.page.getByRole('textbox', { name: 'Name' }), 'Cellar');
  const sent = app.page.waitForRequest(levels);
  await app.press('ADD');
  await sent;
  await app.page.clock.fastForward(60_000);
  await expect(app.text('Unable To Create Classification')).toBeVisible();
  await openLevels(app, 'Terrace');
  await app.press('Back');
  await expect(app.text('Locations (13)')).toBeVisible();
});

test('first opened without a connection, it has its pictures, and its locations with the connection', async ({
  app,
}) => {
  const loading = new Set<string>();
  const missing: string[] = [];
  const isPicture = (request: Request) => request.resourceType() === 'image';
  app.page.on('request', (request) => isPicture(request) && loading.add(request.url()));
  app.page.on('requestfinished', (request) => loading.delete(request.url()));
  app.page.on('requestfailed', (request) => isPicture(request) && missing.push(request.url()));
  const warning = app.page.waitForRequest(/ErrorIcon/);
  await app.signIn('counter', 'phone');
  await warning;
  await expect.poll(() => loading.size).toBe(0);

  await app.network.setOffline(true);
  await app.press('Go To Inventory');
  await expect(app.control('Sync now')).toBeDisabled();
  expect(missing).toEqual([]);

  const wasMissing = await watchForMissing(app);
  await app.network.setOffline(false);
  await expect(card(app, 'Walk-in cooler')).toBeVisible();
  expect(await wasMissing()).toBe(false);
});
