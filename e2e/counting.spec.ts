import { enter, everyCall, expect, expectFirst, fail, field, holdBack, tabs, test } from './app';
import { drag } from './drag';
import { card, casesOf, downloads, openInventory, openLevels, reopenInventory, uploads } from './inventory';

// Someone counts a store room with a phone: whatever fails or comes late, a count that was on the screen stays.

test('counts of a place climb to its location, and are there after a restart', async ({ app }) => {
  await openInventory(app);
  await expect(card(app, 'Walk-in cooler', 94, 662)).toContainText('$11,859.06');
  await expect(app.text('422/2400')).toBeVisible();
  await app.network.route(uploads, fail); // every figure has to come from the device
  await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  await expect(tabs(app)).toHaveText(['ALL (96)', 'UNCOUNTED (96)', 'COUNTED (0)']);

  await app.press('UNCOUNTED (96)');
  await enter(field(app, 'Whole milk, CS'), '2.5');
  await expect(tabs(app)).toHaveText(['ALL (96)', 'UNCOUNTED (95)', 'COUNTED (1)']);
  await expect(app.text('$52.00')).toBeVisible();
  await app.page.keyboard.press('Enter');
  await expect(field(app, 'Whole milk, EA')).toBeFocused();
  await app.page.keyboard.press('Enter');
  await expect(field(app, 'Whipping cream 35%, CS')).toBeFocused();
  await expect(field(app, 'Whole milk, CS')).toHaveCount(0);

  for (let presses = 0; presses < 3; presses++) await app.press('Whipping cream 35%, CS, plus');
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveValue('3');
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveCount(0); // the user has moved on
  for (const way of ['plus', 'minus', 'minus']) await app.press(`CRÈME FRAÎCHE, CS, ${way}`); // 1, 0, not counted
  await expect(field(app, 'CRÈME FRAÎCHE, CS')).toHaveValue('');
  await expect(tabs(app)).toHaveText(['ALL (96)', 'UNCOUNTED (94)', 'COUNTED (2)']);

  await enter(field(app, 'Greek yogurt, plain, CS'), '1');
  await expect(tabs(app)).toHaveText(['ALL (96)', 'UNCOUNTED (93)', 'COUNTED (3)']);
  await expect(field(app, 'Greek yogurt, plain, CS')).toBeFocused();
  await field(app, 'Greek yogurt, plain, CS').blur();
  await expect(field(app, 'Greek yogurt, plain, CS')).toHaveCount(0);

  await app.press('Back');
  await expect(card(app, 'Top shelf', 3, 96)).toBeVisible();
  await app.press('Back');
  await expect(card(app, 'Dairy', 26, 240)).toBeVisible();
  await app.press('Back');
  const expectHome = async () => {
    // 2.5 at $20.80, 3 at $58 and 1 at $39.50 more
    await expect(card(app, 'Walk-in cooler', 97, 662)).toContainText('$12,124.56');
    await expect(app.text('425/2400')).toBeVisible();
  };
  await expectHome();
  await app.restart();
  await reopenInventory(app, uploads);
  await expectHome();
  await openLevels(app, 'Walk-in cooler');
  await expect(card(app, 'Dairy', 26, 240)).toBeVisible();
  await openLevels(app, 'Dairy');
  await expect(card(app, 'Top shelf', 3, 96)).toBeVisible();
  await openLevels(app, 'Top shelf');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('2.5');
});

test('an upload and a download that end while someone types disturb nothing', async ({ app }) => {
  await openInventory(app);
  const upload = await holdBack(app, uploads);
  const download = await holdBack(app, downloads);
  const input = field(app, 'Penne rigate, CS');
  await openLevels(app, 'Dry storage');
  await enter(input, '4');
  await app.press('Back');
  await app.open('Home');
  await app.open('Manage Inventory'); // sends the counts, then asks for a new copy
  expect(casesOf(await upload.asked)).toEqual([4]);

  await openLevels(app, 'Dry storage');
  await enter(input, '17.');
  const place = await input.boundingBox();
  const expectUndisturbed = async (text: string) => {
    await expect(input).toBeFocused();
    await expect(input).toHaveValue(text);
    expect(await input.boundingBox()).toEqual(place);
  };
  upload.letGo();
  await download.asked;
  await expectUndisturbed('17.');

  await app.page.keyboard.type('50');
  download.letGo();
  await expect(app.text('Your data has been synced')).toBeVisible();
  await expectUndisturbed('17.50');

  const next = app.page.waitForRequest(uploads);
  await app.press('Back');
  expect(casesOf(await next)).toEqual([17.5]);
});

test('what is counted without a connection outlives a restart and goes up by itself', async ({ app }) => {
  await openInventory(app);
  await app.network.setOffline(true);
  await openLevels(app, 'Freezer', 'Bread');
  await enter(app.page.getByRole('searchbox'), 'saffron');
  await expect(app.text('No products available')).toBeVisible();
  await app.press('Clear');
  const first = app.page.getByRole('textbox').first();
  await enter(first, '41');
  const name = (await first.getAttribute('aria-label')) ?? '';
  await app.press('Plus');
  await app.press('Add New Place');
  await enter(app.page.getByLabel('Place Name'), 'Basket');
  await app.press('ADD');
  await expect(app.text('No internet connection')).toBeVisible();
  await expect(app.page.getByLabel('Place Name')).toHaveValue('Basket');

  // A browser needs the connection to load the app itself.
  await app.network.route(everyCall, (route) => route.abort());
  await app.network.setOffline(false);
  await app.restart();
  await reopenInventory(app, uploads);
  await openLevels(app, 'Freezer', 'Bread');
  await expect(field(app, name)).toHaveValue('41');

  await app.network.setOffline(true);
  await app.network.unroute(everyCall);
  const upload = app.page.waitForRequest(uploads);
  await app.network.setOffline(false);
  expect(casesOf(await upload)).toContain(41);
});

test('a deleted area and a deleted product leave the unsent counts of all others', async ({ app }) => {
  await openInventory(app);
  await app.network.route(uploads, fail);
  await openLevels(app, 'Bar', 'Cellar', 'Beer');
  await expect(app.page.getByRole('textbox').first()).toBeVisible();
  const [deleted, kept] = await app.page
    .getByRole('textbox', { name: /, CS$/ })
    .evaluateAll((all) => all.map((input) => input.getAttribute('aria-label') ?? ''));
  await enter(field(app, deleted!), '7');
  await enter(field(app, kept!), '8');
  await app.press(deleted!.replace(/CS$/, 'More'));
  await app.press('Delete Item');
  await app.press('YES');
  await expect(app.text('Item has been removed')).toBeVisible();
  await expect(app.text('Data Sync Failed')).toBeVisible(); // the counts have not gone up
  await expect(field(app, deleted!)).toHaveCount(0);
  await expect(field(app, kept!)).toHaveValue('8');

  await app.press('Back');
  await app.press('Back');
  await app.press('Back bar, More');
  await app.press('Delete');
  await app.press('YES');
  await expect(app.text('Area has been deleted')).toBeVisible();
  await expect(card(app, 'Back bar')).toHaveCount(0);
  await openLevels(app, 'Cellar', 'Beer');
  await expect(field(app, kept!)).toHaveValue('8');

  await app.network.unroute(uploads);
  const upload = app.page.waitForRequest(uploads);
  for (let levels = 0; levels < 3; levels++) await app.press('Back');
  const sent = casesOf(await upload);
  expect(sent).toContain(8);
  expect(sent).not.toContain(7);
});

test('assigned products take their unsent counts to the new level', async ({ app }) => {
  await openInventory(app);
  await openLevels(app, 'Terrace');
  await app.press('Plus');
  await app.press('Add Unassigned Item');
  await enter(field(app, 'CAFÉ MOULU, CS'), '6');
  const product = app.page.getByRole('checkbox', { name: 'CAFÉ MOULU' });
  await product.click();
  await app.press('Selected (1)');
  await product.click(); // nothing is chosen: all products show again, and stay
  await product.click();
  await expect(app.control('Selected (1)')).toBeVisible();
  await app.press('ADD ITEMS');
  await expect(app.text('Your data has been synced')).toBeVisible();
  await expect(tabs(app)).toHaveText(['ALL (1)', 'UNCOUNTED (0)', 'COUNTED (1)']);
  await expect(field(app, 'CAFÉ MOULU, CS')).toHaveValue('6');
  await app.press('Back');
  await expect(card(app, 'Unassigned', 12)).toBeVisible();
  await expect(card(app, 'Terrace', 1)).toBeVisible();
});

test('a sequence arranged without a connection is there after the next exchange', async ({ app }) => {
  await openInventory(app);
  await openLevels(app, 'Walk-in cooler', 'Dairy', 'Lower shelf');
  await app.network.setOffline(true);
  await enter(field(app, 'Cheddar, aged, CS'), '2'); // a new place goes up once its product is counted
  await app.press('Sort By Sequence');
  await app.press('Change Sequence');
  await app.press('Done');
  await expect(app.control('Show More')).toBeVisible();
  await drag(app, 'Cheddar, aged', 'Parmesan, quarter wheel');
  await app.press('Done');
  const arranged = ['Mozzarella, shredded', 'Parmesan, quarter wheel', 'Cheddar, aged'];
  await expectFirst(app, arranged);

  const upload = app.page.waitForResponse(uploads);
  await app.network.setOffline(false);
  await upload;
  await expect(app.text('Your data has been synced')).toBeVisible();
  for (let levels = 0; levels < 3; levels++) await app.press('Back');
  const copy = app.page.waitForResponse(downloads);
  await app.press('Sync now');
  await copy;
  await openLevels(app, 'Walk-in cooler', 'Dairy', 'Lower shelf');
  await expectFirst(app, arranged);
});

test('products are found and sorted without a connection, and a search outlasts arranging its matches', async ({
  app,
}) => {
  await openInventory(app);
  await app.network.setOffline(true);
  await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  const sortBy = async (order: string) => {
    await app.page.getByRole('button', { name: /^Sort By / }).click();
    await app.press(order);
    await app.press('Done');
  };
  await sortBy('Description (A-Z)');
  await expectFirst(app, ['Buttermilk', 'CRÈME FRAÎCHE', 'CRÈME FRAÎCHE, Alder']);
  await sortBy('Brand (A-Z)');
  await expectFirst(app, ['Whole milk, Alder', 'Whipping cream 35%, Alder', 'CRÈME FRAÎCHE, Alder']);

  const box = app.page.getByRole('searchbox');
  await enter(box, 'SKIM');
  const matches = ['Skim milk', 'Skim milk, Alder'];
  await expectFirst(app, matches);
  await sortBy('Change Sequence');
  await expect(box).toHaveCount(0);
  await expect(app.text('16 items')).toBeVisible();
  await app.press('Done');
  await expectFirst(app, matches);
  await expect(box).toHaveValue('SKIM');
  await app.press('Clear');
  await expect(app.text('96 items')).toBeVisible();

  await app.press('Scan barcode');
  await app.control('Enter the barcode number').first().click();
  await enter(app.page.getByRole('textbox', { name: 'Barcode Number' }), '2000001000212');
  await app.press('SEARCH');
  await expect(app.text('1 item')).toBeVisible();
  await expectFirst(app, ['Whipping cream 35%']);
});
