import type { ClassificationReply, CountedRow } from '../src/api/inventory';
import {
  App,
  choose,
  enter,
  expect,
  expectFirst,
  fail,
  field,
  loader,
  rewrite,
  test,
  wentWrong,
} from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { dragRow } from './drag';
import { downloads, uploads } from './inventory';
import {
  expectTabs,
  keys,
  location,
  openHome,
  openPath,
  openTabletInventory,
  title,
} from './tabletInventory';

const topShelf = ['Walk-in cooler', 'Dairy', 'Top shelf'];

async function name(app: App, label: string, text: string, button: string) {
  await enter(field(app, label), text);
  await app.press(button);
}

test('levels are created, renamed and deleted; offline and with sync off they are refused', async ({
  app,
}) => {
  await openTabletInventory(app);
  await keys(app, 'ADD NEW', 'Add New Location');
  await name(app, 'Name', 'Garage', 'CREATE');
  await expect(title(app, 'Garage')).toBeVisible();
  await keys(app, 'ADD NEW', 'Add New Area');
  await name(app, 'Area Name', 'Left', 'CREATE');
  await choose(app, 'Left', 'Rename Area');
  await name(app, 'Area Name', 'Right', 'RENAME');
  await app.press('Right');
  await keys(app, 'ADD NEW', 'Add New Place');
  await name(app, 'Place Name', 'Hook', 'CREATE');
  await rewrite<ClassificationReply>(app, /unitlocation\/location/, (level) => ({
    ...level,
    classificationName: level.classificationName?.replace('rack', 'Rack'),
  }));
  await choose(app, 'Hook', 'Rename Place');
  await name(app, 'Place Name', 'rack', 'RENAME');
  await choose(app, 'Rack', 'Delete Place');
  await app.press('YES');
  await expect(app.text('Place has been deleted')).toBeVisible();
  await expectTabs(app, 0, 0);
  await app.press('Back');

  await app.network.setOffline(true);
  await choose(app, 'Right', 'Delete Area');
  await app.press('YES');
  await expect(app.text('No internet connection')).toBeVisible();
  await app.network.setOffline(false);
  await app.press('Automatic sync is on');
  await expect(app.control('ADD NEW')).toBeDisabled();
  await choose(app, 'Right', 'Rename Area');
  await name(app, 'Area Name', 'Back', 'RENAME');
  await expect(app.text(/^Data Sync is turned off/)).toHaveCount(2);
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await app.press('Automatic sync is off');

  await choose(app, 'Freezer', 'Delete Location');
  await app.press('YES');
  await expect(title(app, 'INVENTORY IN PROGRESS')).toBeVisible();
  await expect(location(app, 'ALL LOCATIONS', '360/2013')).toBeVisible();
});

test('chosen rows are moved, deleted and added from Unassigned, and an unsent count survives', async ({
  app,
}) => {
  await openTabletInventory(app, 'counter', ...topShelf);
  await field(app, 'Whole milk, CS').click();
  await keys(app, '4', 'Done', 'Whipping cream 35%', 'Delete', 'YES');
  await expect(app.text('The item has been deleted')).toBeVisible();
  await expectTabs(app, 95, 1);
  await expect(field(app, 'Whole milk, CS')).toHaveValue('4');

  await app.press('Select All');
  await expect(app.text('95 items selected')).toBeVisible(); // 50 of them are on the first page
  await app.press('Clear All');
  await app.press('Whole milk');
  await app.page.getByRole('checkbox').nth(2).click();
  await expect(app.text('2 items selected')).toBeVisible();
  await app.press('Move');
  await keys(app, 'Terrace', 'Whole milk, CS, Select All', 'MOVE', 'YES');
  await expect(location(app, 'Terrace', '\\d/2 ')).toBeVisible();
  await expectTabs(app, 93, 0);

  await openPath(app, 'Terrace');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('4');
  await keys(app, 'ADD NEW', 'Add Unassigned Item', 'Wild rice', 'Green tea', 'SELECTED ( 2 )');
  await app.network.route('**/moveInventoryItem?*', fail, { times: 1 });
  await app.press('ADD ITEMS');
  await expect(app.text('Unable To Add Unassigned Items')).toBeVisible();
  await app.press('ADD ITEMS');
  await expect(app.text('New Items have been added to Terrace')).toBeVisible();
  await expect(location(app, 'Unassigned', '\\d+/68')).toBeVisible();

  await keys(app, 'ADD NEW', 'Add Off-catalog item');
  const entries = { 'Customer Number': 'JAM-7', 'Item Description': 'Quince jam', UOM: 'CS', Price: '0.50' };
  for (const [label, text] of Object.entries(entries)) await enter(field(app, label), text);
  await app.press('ADD ITEM');
  await expect(location(app, 'Terrace', '\\d/5 ')).toBeVisible();
});

test("a card's menu opens offline, where its move and deletion are refused, as with sync off", async ({
  app,
}) => {
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy');
  await app.press('Cards');
  await app.press('Top shelf');
  await expectTabs(app, 96, 0);

  await app.press('Automatic sync is on');
  await choose(app, 'Whole milk', 'Move');
  await expect(app.text(/^Data Sync is turned off/)).toHaveCount(2);
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await app.press('CLOSE');
  await choose(app, 'Whole milk', 'Delete');
  await app.press('YES');
  await expect(app.text(/^Data Sync is turned off/)).toHaveCount(2);
  await app.press('Automatic sync is off');
  await expect(app.control('Automatic sync is on')).toBeVisible();

  await app.network.setOffline(true);
  await choose(app, 'Whole milk', 'Delete');
  await app.press('YES');
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await choose(app, 'Whole milk', 'Move');
  await keys(app, 'Terrace', 'MOVE', 'YES');
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await keys(app, 'ADD NEW', 'Add Unassigned Item', 'Wild rice', 'ADD ITEMS');
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await expect(app.text('No internet connection').first()).toBeVisible();
  await expectTabs(app, 96, 0);
});

test('bad replies to a download leave the open level and its columns', async ({ app }) => {
  await app.network.route(/zrUserPreferences\/all/, (route) => route.fulfill({ json: {} }));
  await openTabletInventory(app, 'counter', ...topShelf);
  await expectSurvivesBadReplies(app, {
    address: downloads,
    open: () => app.press('Sync now'),
    async leave() {
      await expectTabs(app, 96, 0);
      await expect(app.text('UOM')).toBeVisible();
    },
    emptyText: 'No Product To Display',
    failureText: 'Data Sync Failed',
    required: ['last', 'number', 'totalElements', 'totalPages', 'size'],
  });
  await app.press('Cards');
  await expect(app.page.getByRole('textbox').first()).toBeVisible();
  await expect(app.text(/\b(null|undefined|NaN)\b/)).toHaveCount(0);
});

test('a dragged order and the chosen columns outlast a download and a restart', async ({ app }) => {
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Items');
  await expectFirst(app, ['Chicken breast']);
  await dragRow(app, 0, 2);
  const order = ['Chicken thighs, boneless', 'Chicken, whole', 'Chicken breast', 'Duck legs'];
  const expectOrder = async () => {
    for (const [index, product] of order.entries())
      await expect(app.page.getByRole('checkbox').nth(index + 1)).toHaveAccessibleName(product);
  };
  await expectOrder();

  const saved = app.page.waitForResponse((answer) => /zrUserPreferences$/.test(answer.url()));
  await keys(app, 'More', 'SHOW AND HIDE COLUMNS', 'Price', 'CLOSE');
  await expect(app.text('PRICE')).toHaveCount(0);
  await saved;
  await app.press('Sync now');
  await expect(app.text('Your data has been synced')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);

  await app.restart();
  await openHome(app, 'Walk-in cooler', 'Items');
  await expectOrder();
  await expect(app.text('UOM')).toBeVisible();
  await expect(app.text('PRICE')).toHaveCount(0);
});

test('Remove mode lowers count and value once, also after a failed upload, and the overview leads on', async ({
  app,
}) => {
  // Somebody else has deleted the cream: the service's replies leave its count out.
  await rewrite<CountedRow[]>(app, uploads, (rows) => rows.filter((row) => row.caseInventoryCount !== 9));
  await openTabletInventory(app, 'counter', ...topShelf);
  await enter(field(app, 'Whipping cream 35%, CS'), '9');
  await field(app, 'Whole milk, CS').click();
  await keys(app, '4', 'Done');
  await expect(location(app, 'Walk-in cooler', '96/662 Items counted, \\$12,464.26')).toBeVisible();
  const mode = app.page.getByRole('switch', { name: 'Remove Inventory' });
  await app.doubleTap(mode, 150);
  await expect(app.control('ADD NEW')).toBeDisabled();
  await keys(app, 'Search', 'Text Search');
  await enter(app.page.getByRole('searchbox'), '2000001000205');
  await app.page.keyboard.press('Enter');
  await app.press('Whole milk, CS, plus');

  await app.network.route(uploads, fail);
  await app.press('REMOVE & FINISH');
  await expect(app.text(wentWrong)).toBeVisible();
  await app.network.unroute(uploads, fail);
  await app.press('REMOVE & FINISH');
  await expect(app.text('The inventory has been updated.')).toBeVisible();
  await expect(mode).not.toBeChecked();
  await expect(location(app, 'Walk-in cooler', '96/662 Items counted, \\$12,443.46')).toBeVisible();

  await app.press('CLOSE INVENTORY');
  await app.page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click();
  await app.press('Set Up Reminder');
  const frequency = app.page.getByRole('button', { name: /^Reminder Frequency/ });
  await frequency.press('Enter');
  await expect(app.page.getByRole('dialog', { name: 'Reminder Frequency' })).toBeVisible();
  await app.page.keyboard.press('Escape');
  await expect(frequency).toBeFocused(); // the Tab key goes on from there
  await app.network.setOffline(true);
  await app.press('SAVE');
  await expect(app.text('No internet connection')).toHaveCount(2); // of the connection, and of the reminder
  await openPath(app, ...topShelf);
  await expect(field(app, 'Whole milk, CS')).toHaveValue('3');
});
