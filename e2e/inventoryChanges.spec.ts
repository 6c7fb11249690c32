import type { Route } from '@playwright/test';

import {
  App,
  bodiesOf,
  choose,
  enter,
  expect,
  expectFirst,
  fail,
  field,
  holdBack,
  loader,
  tabs,
  test,
} from './app';
import { card, casesOf, downloads, openInventory, openLevels, uploads } from './inventory';

// What needs the service: levels made, renamed and deleted, products deleted and assigned. However it ends, the user
// reads what happened and can go on.

const levels = '**/unitlocation/location?*';
const deletions = '**/deleteInventoryItem?*';
const moves = '**/moveInventoryItem?*';

const nameField = (app: App) => app.page.getByLabel(/^(Area |Place )?Name$/);

async function add(app: App, kind: string, name: string): Promise<void> {
  await app.press('Plus');
  await app.press(`Add New ${kind}`);
  await enter(nameField(app), name);
  await app.press('ADD');
}

async function rename(app: App, name: string, to: string): Promise<void> {
  await choose(app, name, 'Rename');
  await enter(nameField(app), to);
  await app.press('RENAME');
}

async function remove(app: App, name: string, entry = 'Delete'): Promise<void> {
  await choose(app, name, entry);
  await app.press('YES');
}

async function assign(app: App, product: string): Promise<void> {
  await app.press('Plus');
  await app.press('Add Unassigned Item');
  await app.press(product);
  await app.press('ADD ITEMS');
}

const told = (app: App, text: string) => expect(app.text(text)).toBeVisible();

/** Leaves a count in Walk-in cooler that the service does not take, and stays there. */
async function countUnsent(app: App): Promise<void> {
  await openInventory(app);
  await app.network.route(uploads, fail);
  await openLevels(app, 'Walk-in cooler');
  await enter(field(app, 'Chicken breast, CS'), '33');
}

/** The count is still there, and goes up on the way home. */
async function expectCountSent(app: App): Promise<void> {
  await expect(field(app, 'Chicken breast, CS')).toHaveValue('33');
  await app.network.unroute(uploads);
  const upload = app.page.waitForRequest(uploads);
  await app.press('Back');
  expect(casesOf(await upload)).toEqual([33]);
}

test('areas and places are made, renamed and deleted, and the cards above agree', async ({ app }) => {
  await countUnsent(app);
  await add(app, 'Area', 'Eggs');
  await told(app, 'Area has been created');
  await told(app, 'Areas (4)');
  await rename(app, 'Dairy', 'Milk');
  await told(app, 'Area has been renamed');
  await app.doubleTap(card(app, 'Milk'), 150); // the second tap opens none of its places
  await add(app, 'Place', 'Door');
  await add(app, 'Place', 'Floor');
  await told(app, 'Place has been created');
  await rename(app, 'Door', 'Door rack');
  await told(app, 'Place has been renamed');
  await remove(app, 'Top shelf');
  await told(app, 'Place has been deleted');
  await expect(app.page.getByRole('button', { name: /Items Counted$/ })).toContainText([
    'Lower shelf',
    'Door rack',
    'Floor',
  ]);
  await told(app, 'Places (3)');
  await app.press('Back');
  await expect(card(app, 'Milk', 23, 144)).toContainText('3 places');
  await expectCountSent(app);
  await expect(card(app, 'Walk-in cooler', 95, 566)).toContainText('4 areas');
});

test('locations are made, renamed and deleted, and the home agrees', async ({ app }) => {
  await countUnsent(app);
  await app.press('Back');
  const sent = bodiesOf(app, /unitlocation\/location/);
  await rename(app, 'Walk-in cooler', 'Cooler');
  await told(app, 'Location has been renamed');
  expect(sent).toMatchObject([{ classificationSequence: expect.any(Number) }]);
  await remove(app, 'Dry storage');
  await told(app, 'Location has been deleted');
  await told(app, 'Locations (11)');
  await told(app, '382/2160');
  await add(app, 'Location', 'Attic');
  await told(app, 'Location has been created');
  await told(app, 'Locations (12)');

  await openLevels(app, 'Cooler');
  await expectCountSent(app);
});

test("a name that is on its way can't be sent again", async ({ app }) => {
  await openInventory(app);
  const creation = await holdBack(app, levels);
  await add(app, 'Location', 'Attic');
  await creation.asked;
  await expect(nameField(app)).toHaveCount(0); // a phone's keyboard would reach it under the loader
  creation.letGo();
  await told(app, 'Locations (13)');
});

test('without a connection each change says so, and what was typed or chosen stays', async ({ app }) => {
  await openInventory(app);
  await openLevels(app, 'Walk-in cooler');
  await app.network.setOffline(true);
  const refusal = app.text('No internet connection');
  const closeBanner = async () => {
    await app.page.getByRole('alert').filter({ has: refusal }).getByRole('button', { name: 'Close' }).click();
    await expect(refusal).toHaveCount(0);
  };
  await closeBanner();

  await rename(app, 'Dairy', 'Milk');
  await closeBanner();
  await expect(nameField(app)).toHaveValue('Milk');
  await app.page.keyboard.press('Escape');
  await choose(app, 'Chicken breast', 'Delete Item');
  await closeBanner();
  await assign(app, 'CAFÉ MOULU');
  await closeBanner();
  await expect(app.control('CAFÉ MOULU')).toBeChecked();
  await app.press('Back');
  await remove(app, 'Dairy');
  await expect(refusal).toBeVisible();
  await expect(card(app, 'Dairy')).toBeVisible();
});

const failures = { refused: fail, 'cut off': (route: Route) => route.abort() };
for (const [how, failure] of Object.entries(failures))
  test(`a change that is ${how} says so and changes nothing`, async ({ app }) => {
    await openInventory(app);
    for (const address of [levels, deletions, moves]) await app.network.route(address, failure);
    await openLevels(app, 'Walk-in cooler');
    await rename(app, 'Dairy', 'Milk');
    await told(app, 'Unable To Rename Classification');
    await remove(app, 'Dairy');
    await told(app, 'Unable To Delete Classification');
    await remove(app, 'Chicken breast', 'Delete Item');
    await told(app, 'Unable To Delete Item');
    await assign(app, 'CAFÉ MOULU');
    await told(app, 'Unable To Add Unassigned Items');
    await expect(card(app, 'Dairy', 23, 240)).toBeVisible();
    await expectFirst(app, ['Chicken breast']);
    await expect(loader(app)).toHaveCount(0);
  });

test('the first Back after a refused deletion sends the counts and stays', async ({ app }) => {
  await openInventory(app);
  await openLevels(app, 'Unassigned');
  await app.network.route(deletions, fail);
  await remove(app, 'CAFÉ MOULU', 'Delete Item');
  await told(app, 'Unable To Delete Item');
  await enter(field(app, 'CAFÉ MOULU, CS'), '5');
  const upload = app.page.waitForRequest(uploads);
  await app.press('Back');
  expect(casesOf(await upload)).toEqual([5]);
  await expect(tabs(app).first()).toHaveText('ALL (70)');
  await app.press('Back');
  await expect(card(app, 'Unassigned', 13, 70)).toBeVisible();
});

test('an accepted deletion holds when the download after it fails', async ({ app }) => {
  await openInventory(app);
  await app.network.route(downloads, fail);
  await remove(app, 'Dry storage');
  await told(app, 'Location has been deleted');
  await told(app, 'Data Sync Failed');
  await told(app, '381/2160');
  await openLevels(app, 'Unassigned');
  await remove(app, 'CAFÉ MOULU', 'Delete Item');
  await told(app, 'Item has been removed');
  await told(app, 'Data Sync Failed');
  await expect(tabs(app)).toHaveText(['ALL (69)', 'UNCOUNTED (57)', 'COUNTED (12)']);
  await expect(loader(app)).toHaveCount(0);
});
