import type { Route } from '@playwright/test';

import { App, expect, test } from './app';

// The inventory's home on a phone: what its user would lose is a count, or the way on.

const unassigned = (app: App, counted: number) =>
  app.page.getByRole('button', { name: `Unassigned, ${counted}/70 Items Counted`, exact: true });

async function openInventory(app: App): Promise<void> {
  await app.signIn('counter', 'phone');
  await app.open('Manage Inventory');
  await expect(unassigned(app, 12)).toBeVisible();
  await expect(app.control('Sync now')).toBeEnabled();
}

async function chooseWeek(app: App, which: 'closed' | 'present' | 'next'): Promise<void> {
  await app.press('Select Fiscal Week');
  const weeks = app.page.getByRole('radiogroup', { name: 'Fiscal Week' }).getByRole('radio');
  await weeks.nth(['closed', 'present', 'next'].indexOf(which)).click();
}

const fail = (route: Route) => route.fulfill({ status: 500, json: {} });

test('what was counted goes up into its own week before another one is shown', async ({ app }) => {
  await openInventory(app);
  const upload = '**/updateInventory?*';
  await app.network.route(upload, fail);
  await unassigned(app, 12).click();
  await app.page
    .getByRole('button', { name: /^CAFÉ MOULU 1,.* plus$/ })
    .first()
    .click();
  await app.press('Back');
  await expect(unassigned(app, 13)).toBeVisible();

  const label = app.text(/\(Per: \d+, Wk: \d+\)$/);
  const present = await label.innerText();
  await chooseWeek(app, 'next');
  await expect(app.text('Data Sync Failed')).toBeVisible();
  await expect(label).toHaveText(present);
  await expect(unassigned(app, 13)).toBeVisible();

  await app.network.unroute(upload);
  await app.network.route(upload, async (route) => {
    await route.fetch();
    await route.fulfill({ json: [] }); // taken, though the answer names no row
  });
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
  await app.network.route(/\/api\//, (route) => route.abort());
  await app.network.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
  await app.restart();
  await expect(unassigned(app, 12)).toBeVisible();
  expect(await Promise.all(shown.map((text) => app.text(text).innerText()))).toEqual(before);
  await expect(app.control('Sync now')).toBeDisabled();
  await unassigned(app, 12).click();
  await expect(app.text('CAFÉ MOULU 1')).toBeVisible();
});

const steps = {
  summary: '**/summaries/*',
  locations: '**/unitLocationSummary*',
  products: '**/productsWith*',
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
  await app.network.route(/\/api\//, () => {});
  await app.open('Home');
  await app.open('Manage Inventory');
  await unassigned(app, 12).click();
  await expect(app.text('CAFÉ MOULU 1')).toBeVisible();
});
