import type { InventoryProductPage } from '#/api/inventory';

import { App, enter, expect, fail, field, holdBack, loader, test } from './app';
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
import { expectResultsFor, launch, searchFor } from './search';

// A service that answers oddly, and a browser that can't fetch what it needs, cost neither a count nor the inventory.

const cases = (app: App) => app.page.getByRole('textbox', { name: /, CS$/ });

test('a count that the reply leaves out is not called synced, and holds back a change of week', async ({
  app,
}) => {
  await openInventory(app);
  await app.network.route(uploads, (route) => route.fulfill({ json: [] }));
  await openLevels(app, 'Unassigned');
  await enter(cases(app).first(), '41');
  await app.press('Back');
  const week = await app.control('Select Fiscal Week').innerText();
  for (const sync of [() => app.press('Sync now'), () => chooseWeek(app, 'next')]) {
    await sync();
    await expect(app.text('Data Sync Failed')).toBeVisible();
    await expect(app.text('Data Sync Failed')).toHaveCount(0);
  }
  await expect(app.control('Select Fiscal Week')).toHaveText(week, { useInnerText: true });

  await app.network.unroute(uploads);
  const upload = app.page.waitForRequest(uploads);
  await app.press('Sync now');
  expect(casesOf(await upload)).toEqual([41]);
  await expect(app.text('Your data has been synced')).toBeVisible();
});

test('the inventory is asked for only once the accounts are known', async ({ app }) => {
  const accounts = /\/api\/accounts\?/;
  await app.network.route(accounts, fail);
  await app.signIn('counter', 'phone');
  await app.open('Manage Inventory');
  await expect(app.text('Data Sync Failed').first()).toBeVisible();
  await expect(card(app, 'Walk-in cooler')).toHaveCount(0);
  await app.network.unroute(accounts);
  await app.press('Sync now');
  await expect(card(app, 'Walk-in cooler')).toHaveAccessibleName(/\/[1-9]/);
});

test('a download that brings a product above the last row leaves its field to whoever types', async ({
  app,
}) => {
  await openInventory(app);
  let tenth = '';
  const { letGo } = await holdBack<InventoryProductPage>(app, downloads, (page) => {
    const row = page.content.find(
      (one) => one.classificationName === 'Walk-in cooler' && one.sequenceNumber === 10,
    );
    if (row) {
      tenth = `${row.productDescription}, ${row.unitOfMeasure}`;
      page.content.push({ ...row, productId: 1, productDescription: 'New', sequenceNumber: 0 });
    }
    return page;
  });
  await app.restart();
  await reopenInventory(app);
  await openLevels(app, 'Walk-in cooler');
  const itemCount = app.text(/^\d+ items$/).last();
  const before = await itemCount.innerText();
  await expect(async () => {
    await app.control('Show More').scrollIntoViewIfNeeded();
    await expect(cases(app).last()).toHaveAccessibleName(tenth, { timeout: 500 });
  }).toPass();
  const last = field(app, tenth);
  await enter(last, '1');
  letGo();
  await expect(itemCount).not.toHaveText(before);
  await app.page.keyboard.type('2');
  await expect(last).toHaveValue('12');
});

for (const [part, address] of [
  ['script', /\/worker-[^/]*\.js$/],
  ['engine', /\.wasm$/],
] as const)
  test(`a database whose ${part} could not be fetched says so, and opens at the next try`, async ({
    app,
  }) => {
    await app.network.route(address, (route) => route.abort());
    await app.signIn('counter', 'phone');
    await app.open('Manage Inventory');
    await expect(app.text('Data Sync Failed')).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await app.network.unroute(address);
    await expect(async () => {
      await app.press('Sync now');
      await expect(card(app, 'Walk-in cooler')).toBeVisible({ timeout: 10_000 }); // the loader hides it for 3 s
    }).toPass();
  });

test('a second tab searches and signs out without a question, and the counts of the first one stay', async ({
  app,
}) => {
  await openInventory(app, 'manager');
  await app.network.route(uploads, fail);
  await openLevels(app, 'Unassigned');
  await enter(cases(app).first(), '41');
  const second = new App(await app.network.newPage(), app.address);
  await second.start('tablet');
  await launch(second, 'Text Search');
  await searchFor(second, 'salmon');
  await expectResultsFor(second, 'salmon');
  await second.page.waitForTimeout(1500); // by then a question would be in the way
  await second.press('Logout');
  await expect(second.control('Login With Username')).toBeVisible();
  await app.press('Login With Username');
  await second.page.close();
  await app.logIn('manager');
  await app.open('Manage Inventory');
  await openLevels(app, 'Unassigned');
  await expect(cases(app).first()).toHaveValue('41');
});

test('an inventory that another tab holds is not shown empty, nor is one that is first opened without a connection', async ({
  app,
}) => {
  await openInventory(app);
  const second = new App(await app.network.newPage(), app.address);
  await second.start('phone');
  await second.open('Manage Inventory');
  await expect(second.text(/^The app is open in another tab/)).toBeVisible();
  await second.press('OK');
  await expect(second.greeting('.+')).toBeVisible();
  await app.network.setOffline(true);
  await second.press('Go To Inventory');
  await second.press('OK'); // the page could not be loaded again
  await app.page.close();
  await expect(card(second, 'Walk-in cooler')).toBeVisible();
  await app.network.setOffline(false);
  app.page = second.page;

  await app.network.route(/\.wasm$/, (route) => route.continue()); // a route turns the browser's cache off
  const fetched = [/sqlite.*\.wasm$/, /lazyScreens.*\.js$/].map((file) =>
    app.network.waitForEvent('requestfinished', (request) => file.test(request.url())),
  );
  await app.restart();
  await Promise.all(fetched);
  await app.network.setOffline(true);
  await app.press('Go To Inventory');
  await expect(card(app, 'Walk-in cooler')).toBeVisible();
});
