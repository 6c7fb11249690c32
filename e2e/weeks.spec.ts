import type { Route } from '@playwright/test';

import type { FiscalWeek } from '#/api/inventory';

import { App, expect, fail, field, rewrite, test } from './app';
import { card, downloads, openInventory, orderReset, uploads } from './inventory';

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

test('a count that its closed week refuses is told of, and stays out of the next week', async ({ app }) => {
  await countOne(app);
  await app.network.route(uploads, fail);
  await rewrite<FiscalWeek[]>(app, '**/fiscalWeekDates?*', ([last, present, ...coming]) => [
    last,
    { ...present, inventoryStatus: 'CLOSED' },
    ...coming,
  ]);
  await app.press('Back');
  await expect(app.text('Fiscal Week Closed')).toBeVisible();
  await app.page.getByRole('button', { name: /^ok$/i }).click();
  await expect(unassigned(app, 0)).toBeVisible();
  await app.press('Sync now');
  await expect(app.text('Your data has been synced')).toBeVisible();
});
