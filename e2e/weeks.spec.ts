import type { Route } from '@playwright/test';

import type { FiscalWeek } from '#/api/inventory';

import { fiscalWeeks } from '../service/model/fiscalWeeks';
import { App, enter, everyCall, expect, fail, field, holdBack, loader, rewrite, test } from './app';
import { card, casesOf, downloads, openInventory, orderReset, uploads } from './inventory';
import { location, openTabletInventory } from './tabletInventory';

// The service has moved on while someone counted: it has discarded their copy, or closed their week.

const unassigned = (app: App, counted: number) => card(app, 'Unassigned', counted, 70);

/** One more than the 12 that are counted; it goes up on the way back. */
async function countOne(app: App): Promise<void> {
  await openInventory(app);
  await unassigned(app, 12).click();
  await app.press('CAFÉ MOULU, CS, plus');
}

for (const [end, notice] of [
  ['comes', 'Your data has been synced'],
  ['fails', 'Data Sync Failed'],
] as const)
  test(`after a reset the user reads that the new copy ${end}, and can go on`, async ({ app }) => {
    await countOne(app);
    await app.network.route(uploads, orderReset);
    const asked = new Promise<Route>((resolve) => {
      void app.network.route(downloads, resolve, { times: 1 });
    });
    await app.press('Back');
    const page = await asked;
    await expect(unassigned(app, 13)).toBeVisible();
    await expect(app.control('Sync now')).toBeDisabled();

    await (end === 'comes' ? page.continue() : fail(page));
    await expect(app.text(notice)).toBeVisible();
    await expect(app.control('Sync now')).toBeEnabled();
    await unassigned(app, 13).click();
    await expect(field(app, 'CAFÉ MOULU, CS')).toHaveValue('1');
  });

const weeks = '**/fiscalWeekDates?*';
const withPresentClosed = ([last, present, ...coming]: FiscalWeek[]) => [
  last,
  { ...present, inventoryStatus: 'CLOSED' },
  ...coming,
];

test('a count that its closed week refuses is told of, and stays out of the next week', async ({ app }) => {
  await countOne(app);
  await app.network.route(uploads, fail);
  await rewrite(app, weeks, withPresentClosed);
  await app.press('Back');
  await expect(app.text('Fiscal Week Closed')).toBeVisible();
  await app.page.getByRole('button', { name: /^ok$/i }).click();
  await expect(unassigned(app, 0)).toBeVisible();
  await app.press('Sync now');
  await expect(app.text('Your data has been synced')).toBeVisible();
});

/** Opens the app without a connection; `return` brings it back. */
async function restartOffline(app: App): Promise<() => Promise<void>> {
  // A browser needs the connection to load the app itself.
  await app.network.route(everyCall, (route) => route.abort());
  await app.network.addInitScript(() =>
    Object.defineProperty(navigator, 'onLine', { get: () => false, configurable: true }),
  );
  await app.restart();
  return async () => {
    await app.network.unroute(everyCall);
    await app.page.evaluate(() => Reflect.deleteProperty(navigator, 'onLine'));
    await app.network.setOffline(true);
    await app.network.setOffline(false);
  };
}

for (const { form, open, shelf } of [
  { form: 'phone', open: openInventory, shelf: unassigned },
  { form: 'tablet', open: openTabletInventory, shelf: (app: App) => location(app, 'Unassigned') },
])
  test(`on a ${form} a shelf is counted for the open week, though its own was closed before the connection came`, async ({
    app,
  }) => {
    await open(app);
    const connect = await restartOffline(app);
    await shelf(app, 12).click();
    await enter(field(app, 'CAFÉ MOULU, CS'), '20');

    await rewrite(app, weeks, withPresentClosed);
    const download = await holdBack(app, downloads);
    await connect();
    await expect(loader(app)).toBeVisible();
    await app.page.keyboard.type('5');
    download.letGo();
    await expect(loader(app)).toHaveCount(0);
    await expect(field(app, 'CAFÉ MOULU, CS')).toHaveValue('');

    const [, , next] = fiscalWeeks();
    const upload = app.page.waitForRequest(`${uploads}fiscalInventoryId=${next?.fiscalInventoryId}*`);
    await enter(field(app, 'CAFÉ MOULU, CS'), '3');
    if (form === 'phone') await app.press('Back');
    expect(casesOf(await upload)).toEqual([3]);
  });
