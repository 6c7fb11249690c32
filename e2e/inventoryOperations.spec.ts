import { App, choose, enter, expect, fail, field, loader, loseAnswer, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { card, casesOf, downloads, openInventory, openLevels, reopenInventory, uploads } from './inventory';
import { hears } from './speech';
import { expectUsable } from './usable';

// Finding, moving, adding and closing: no count that the user has seen is lost, and nothing happens twice.

const moves = '**/moveInventoryItem?*';
const closings = '**/closeInventory';
const summaries = '**/summaries/*';
const schedules = '**/inventorySchedule/*';

const milk = 'Whole milk, CS';
const milkBarcode = '2000001000205';
const topShelf = 'Walk-in cooler>Dairy>Top shelf';

const told = (app: App, text: string) => expect(app.text(text).first()).toBeVisible();
const searchBox = (app: App) => app.page.getByRole('searchbox');
const groups = (app: App) => app.page.getByRole('button', { name: /^[^,]*>[^,]*$/ });

/** The service does its work and never answers, until the app gives up. Needs `controlClock`. */
async function waitInVain(app: App, address: string, press: () => Promise<void>) {
  await app.network.route(address, async (route) => void (await route.fetch()));
  const sent = app.page.waitForRequest(address);
  await press();
  await sent;
  await expect(loader(app)).toBeVisible();
  await app.skip(60_000);
  await expect(loader(app)).toHaveCount(0);
}

function watch(app: App, address: RegExp): string[] {
  const names: string[] = [];
  app.network.on('request', (request) => names.push(...(address.exec(request.url()) ?? [])));
  return names;
}

/** Counts three cases of milk in the search of the whole unit, and stays there. */
async function countMilk(app: App, open: (app: App) => Promise<void> = openInventory): Promise<void> {
  await open(app);
  await app.press('Search');
  await enter(searchBox(app), milkBarcode);
  await enter(field(app, milk), '3');
}

async function expectMilk(app: App, counts: readonly string[]): Promise<void> {
  await expect(field(app, milk)).toHaveCount(counts.length);
  for (const [index, count] of counts.entries()) await expect(field(app, milk).nth(index)).toHaveValue(count);
}

/**
 * Moves some of three cases of milk to the terrace. The service does it, but neither the answer nor a download tells the
 * app. Gives the moves that are sent.
 */
async function moveInDoubt(app: App, cases = '1', press = () => app.press('MOVE ITEM')): Promise<string[]> {
  await app.controlClock();
  await countMilk(app);
  const requests = watch(app, /moveInventoryItem/);
  await choose(app, 'Whole milk', 'Move Item');
  await app.press('Terrace');
  await enter(field(app, milk), cases);
  await app.network.route(downloads, fail);
  await waitInVain(app, moves, press);
  return requests;
}

test('products are found by voice, text and barcode, also offline, and a count in the results reaches all', async ({
  app,
}) => {
  await hears(app, 'butter, unsalted');
  await openInventory(app);
  await app.press('Voice search');
  await expect(app.control('Bakery')).toBeVisible();
  await app.network.setOffline(true);
  await enter(searchBox(app), 'bu');
  await expect(app.control('Bakery')).toHaveCount(0);
  await enter(searchBox(app), 'no such thing');
  await told(app, 'No products available');
  await app.press('Back');

  await openLevels(app, 'Walk-in cooler');
  const dairy = await card(app, 'Dairy').getAttribute('aria-label');
  await app.press('Scan barcode');
  await app.page.getByRole('button', { name: /enter/i }).first().click();
  await enter(app.page.getByRole('dialog').getByRole('textbox'), milkBarcode);
  await app.press('SEARCH');
  await app.press(`${milk}, plus`);
  await choose(app, 'Whole milk', 'Delete Item');
  await told(app, 'No internet connection');
  await expect(app.control('YES')).toHaveCount(0);
  await app.press('Dairy>Top shelf');
  await expect(app.page.getByRole('heading', { name: 'Top shelf' })).toBeVisible();
  await expect(field(app, milk)).toHaveValue('1');
  await app.press(`${milk}, plus`);
  await app.press('Back');
  await expect(searchBox(app)).toHaveValue(milkBarcode);
  await expect(field(app, milk)).toHaveValue('2');
  await expectUsable(app);
  await app.press('Back');
  await expect(card(app, 'Dairy', Number(/(\d+)\//.exec(dairy ?? '')?.[1]) + 1)).toBeVisible();

  const upload = app.page.waitForRequest(uploads);
  await app.network.setOffline(false);
  expect(casesOf(await upload)).toEqual([2]);
});

test('a move waits for the count, keeps its quantities when it fails, and leaves the rest behind', async ({
  app,
}) => {
  await countMilk(app);
  const requests = watch(app, /moveInventoryItem/);
  await app.network.route(uploads, (route) => route.fulfill({ json: [] })); // answered, but not confirmed
  await choose(app, 'Whole milk', 'Move Item');
  await app.press('Walk-in cooler, Expand');
  await app.press('Dairy, Expand');
  await expectUsable(app);
  await app.press('Top shelf');
  await app.press('MOVE ITEM');
  await told(app, 'Cannot move to same classification');
  await app.press('Back');
  await expect(app.control('Top shelf')).toBeVisible(); // the tree is as it was left

  await app.press('Terrace');
  await app.press(`${milk}, plus`);
  await expectUsable(app);
  await app.press('MOVE ITEM');
  await told(app, 'Data Sync Failed');
  expect(requests).toEqual([]);

  await app.network.unroute(uploads);
  await app.network.route(moves, (route) => route.fulfill({ status: 400, json: { message: 'Locked' } }), {
    times: 1,
  });
  await app.press('MOVE ITEM');
  await told(app, 'Locked');
  await app.control('MOVE ITEM').dblclick();
  await told(app, 'Item has been moved');
  expect(requests).toHaveLength(2);
  await expectMilk(app, ['1', '2']); // Terrace comes first

  await app.control('Whole milk, More').first().click();
  await app.press('Move Item');
  await app.press('Bakery');
  await app.press(`${milk}, Select All`);
  await app.press('MOVE ITEM');
  await app.press('YES');
  await expect(app.control('Bakery')).toBeVisible();
  await expect(app.control('Terrace')).toHaveCount(0);

  await app.control('Whole milk, More').first().click();
  await app.press('Delete Item');
  await app.press('YES');
  await expectMilk(app, ['2']);
  await expect(groups(app)).toHaveText([topShelf]);
});

test('a move that is never answered is not made again', async ({ app }) => {
  const requests = await moveInDoubt(app);
  await told(app, 'Unable To Move Item');
  await app.network.unroute(downloads);
  await app.press('MOVE ITEM');
  await told(app, 'Item has been moved');
  await expectMilk(app, ['1', '2']);
  expect(requests).toHaveLength(1);

  await app.control('Whole milk, More').last().click();
  await app.press('Move Item');
  await app.press('Bakery');
  await enter(field(app, milk), '1');
  await app.network.route(downloads, fail);
  await waitInVain(app, moves, () => app.press('MOVE ITEM'));
  await app.network.unroute(downloads);
  await enter(field(app, milk), '0.5');
  await app.press('MOVE ITEM');
  await told(app, 'Unable To Move Item'); // what was asked for before has been moved
  await expect(loader(app)).toHaveCount(0);
  await expect(field(app, milk)).toHaveValue('0.5');
  expect(requests).toHaveLength(2);
});

test('a move whose outcome nobody could tell is not made again after a sync', async ({ app }) => {
  const requests = await moveInDoubt(app);
  await told(app, 'Unable To Move Item');
  await app.network.unroute(downloads);
  await app.control('Close').first().click();
  await app.press('Back');
  await app.press('Sync now');
  await told(app, 'Your data has been synced');

  await app.press('Search');
  await enter(searchBox(app), milkBarcode);
  await expectMilk(app, ['1', '2']);
  await app.control('Whole milk, More').last().click();
  await app.press('Move Item');
  await app.press('Terrace');
  await enter(field(app, milk), '1');
  await app.press('MOVE ITEM');
  await told(app, 'Item has been moved');
  await expectMilk(app, ['1', '2']);
  expect(requests).toHaveLength(1);
});

test('a product that was moved whole without an answer is not moved again, though its row is gone', async ({
  app,
}) => {
  const move = async () => {
    await app.press('MOVE ITEM');
    await app.press('YES');
  };
  const requests = await moveInDoubt(app, '3', move);
  await app.network.unroute(downloads);
  await app.network.setOffline(true);
  await expect(app.text('No internet connection')).toBeVisible();
  const download = app.page.waitForResponse(downloads);
  await app.network.setOffline(false);
  await app.skip(3000);
  await download;
  await move();
  await told(app, 'Item has been moved');
  await expectMilk(app, ['3']);
  expect(requests).toHaveLength(1);
});

for (const [target, button, counts] of [
  ['Bakery', 'MOVE ITEM', ['1', '1', '1']],
  ['Unassigned', 'Unassigned', ['1', '2']],
] as const)
  test(`a move to ${target} that waited in vain for the outcome of an earlier one is not called made`, async ({
    app,
  }) => {
    const requests = await moveInDoubt(app);
    await app.press('Back');
    if (target === 'Bakery') {
      await app.press(target);
      await enter(field(app, milk), '1');
    }

    async function moveInVain() {
      const download = app.page.waitForResponse(downloads);
      await app.press(button);
      await download;
      await expect(loader(app)).toHaveCount(0);
      await told(app, 'Unable To Move Item');
      expect(requests).toHaveLength(1);
    }
    await moveInVain();
    await app.network.unroute(downloads);
    await app.network.unroute(moves);
    await moveInVain();
    await app.press(button);
    await told(app, 'Item has been moved');
    await expectMilk(app, counts);
    expect(requests).toHaveLength(2);
  });

test('a move without a connection keeps its quantities, and Unassigned takes a product whole', async ({
  app,
}) => {
  await countMilk(app);
  await choose(app, 'Whole milk', 'Move Item');
  await app.press('Terrace');
  await enter(field(app, milk), '1');
  await app.network.setOffline(true);
  await app.press('MOVE ITEM');
  await told(app, 'No internet connection');
  await expect(field(app, milk)).toHaveValue('1');

  await app.network.setOffline(false);
  await app.press('Back');
  await app.press('Unassigned');
  await told(app, 'Item has been moved');
  await expect(app.control('Unassigned')).toBeVisible();
  await expectMilk(app, ['3']);
});

test('an off-catalog item keeps its entries when it is refused, and is found by its number', async ({
  app,
}) => {
  await openInventory(app);
  await openLevels(app, 'Terrace');
  await app.press('Plus');
  await app.press('Add Off-catalog item');
  await expect(field(app, 'Customer Number')).toBeFocused();
  await app.page.keyboard.type('OWN-1\nQuince jam\nCS\n0.');
  await expect(app.control('ADD ITEM')).toBeDisabled();
  await app.page.keyboard.type('50\n');
  await expect(field(app, 'Units per Case')).toBeFocused();
  await expectUsable(app);
  await app.press('ADD ITEM');
  await told(app, 'Unable To Add Item'); // the number is taken

  await enter(field(app, 'Customer Number'), 'JAM-7');
  await app.network.setOffline(true);
  await app.press('ADD ITEM');
  await told(app, 'No internet connection');
  await app.network.setOffline(false);
  await app.press('ADD ITEM');
  await told(app, 'Off-catalog item has been added');
  await expect(app.text('Cust #: JAM-7')).toBeVisible();
  await expect(app.text('$0.50/CS')).toBeVisible();
  await app.press('Back');
  await app.press('Search');
  await enter(searchBox(app), 'jam-7');
  await expect(field(app, 'Quince jam, CS')).toBeVisible();
});

test('a closing sends the last counts first, and is made once though its answer is lost', async ({ app }) => {
  await countMilk(app);
  await app.network.route(uploads, fail);
  await app.press('Back');
  await told(app, 'Data Sync Failed');
  const closedBefore = await app.text(/^Last closed/i).textContent();
  const requests = watch(app, /updateInventory|closeInventory$/);
  await app.press('CLOSE INVENTORY');
  await expect(field(app, 'Inventory Closure By')).not.toHaveValue('');
  await expect(field(app, 'Certified By')).toHaveCount(0);
  await app.press('CLOSE INVENTORY');
  await expect.poll(() => requests).toEqual(['updateInventory']);
  await expect(loader(app)).toHaveCount(0);

  await app.network.unroute(uploads);
  await app.network.route(closings, loseAnswer);
  await app.press('CLOSE INVENTORY');
  await expect(card(app, 'Walk-in cooler', 0)).toBeVisible();
  expect(requests).toEqual(['updateInventory', 'updateInventory', 'closeInventory']);
  await expect(app.text(/^Last closed/i)).not.toHaveText(closedBefore ?? '');
  await app.press('Search');
  await enter(searchBox(app), milkBarcode);
  await expect(app.text(/^Previous Qty: 3 CS/)).toBeVisible();
  await expect(field(app, milk)).toHaveValue('');
});

/** Neither the closing nor the check after it gets an answer. Returns the closings that are sent. */
async function closeInVain(app: App): Promise<string[]> {
  await app.controlClock();
  await openInventory(app);
  const requests = watch(app, /closeInventory$/);
  await app.network.route(summaries, fail);
  await app.press('CLOSE INVENTORY');
  await expect(field(app, 'Inventory Closure By')).toBeVisible();
  await waitInVain(app, closings, () => app.press('CLOSE INVENTORY'));
  return requests;
}

for (const later of ['', ', nor once the home has shown it after a long outage'])
  test(`a closing that is never answered is not offered again by the next form${later}`, async ({ app }) => {
    const requests = await closeInVain(app);
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(field(app, 'Inventory Closure By')).not.toBeEditable();
    await expect(app.control('Catalog')).toBeDisabled();
    await app.control('Close').first().click(); // the toast has one, too

    if (later) await app.skip(20 * 60_000);
    await app.network.unroute(summaries);
    if (later) {
      await reopenInventory(app);
      await expect(card(app, 'Walk-in cooler', 0)).toBeVisible();
    }
    await app.press('CLOSE INVENTORY');
    await told(app, 'Inventory has been closed');
    await expect(card(app, 'Walk-in cooler', 0)).toBeVisible();
    expect(requests).toHaveLength(1);
  });

test('a closing without an answer is not taken for that of the next inventory, on a device that is seldom used', async ({
  app,
}) => {
  const requests = await closeInVain(app);
  await app.restart();
  await app.network.unroute(summaries);
  await app.network.unroute(closings);

  await app.skip(20 * 3600_000);
  await countMilk(app, reopenInventory);
  await app.press('Back');
  await expect(card(app, 'Walk-in cooler', 1)).toBeVisible();
  await app.press('CLOSE INVENTORY');
  await expect(field(app, 'Inventory Closure By')).toBeEditable();
  await app.press('CLOSE INVENTORY');
  await told(app, 'Inventory has been closed');
  await expect(card(app, 'Walk-in cooler', 0)).toBeVisible();
  expect(requests).toHaveLength(2);
});

test('the closing form survives bad replies, and a closing that never arrived is not called made', async ({
  app,
}) => {
  await openInventory(app);
  await expectSurvivesBadReplies(app, {
    address: '**/closeInventoryInfo?*',
    open: () => app.press('CLOSE INVENTORY'),
    leave: async () => {
      const form = field(app, 'Inventory Closure By'); // a failure closes it
      await expect(app.control('Sync now').or(form)).toBeVisible();
      if (await form.isVisible()) await app.control('Close').first().click();
    },
  });

  await app.network.route(summaries, fail, { times: 1 });
  await app.network.route(closings, (route) => route.abort());
  await app.press('CLOSE INVENTORY');
  await expect(field(app, 'Inventory Closure By')).toBeVisible();
  const asked = app.page.waitForResponse(summaries);
  await app.press('CLOSE INVENTORY');
  await asked;
  await expect(loader(app)).toHaveCount(0);
  await expect(field(app, 'Inventory Closure By')).toBeVisible();
});

test.describe('five hours behind UTC', () => {
  test.use({ timezoneId: 'America/Bogota' });

  test('with a warning, the closing is certified and dated', async ({ app }) => {
    const json = { showCloseInventoryWarning: true, closeInventoryCinfirmationMessage: 'Weeks are open' };
    await openInventory(app, 'innkeeper');
    await app.network.route('**/closeInventoryInfo?*', (route) => route.fulfill({ json }));
    await app.network.route('**/closeInventoryInfo?*', fail, { times: 1 });
    await app.press('CLOSE INVENTORY');
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(card(app, 'Walk-in cooler')).toBeVisible();

    await app.press('CLOSE INVENTORY');
    await told(app, 'Weeks are open');
    await enter(field(app, 'Certified By'), '');
    await expect(app.control('CLOSE INVENTORY')).toBeDisabled();
    await enter(field(app, 'Certified By'), 'Ana');
    for (const [name, value] of [
      ['Time', '23:30'],
      ['Date', '2024-03-05'],
    ] as const) {
      await app.page.getByRole('button', { name: new RegExp(`^${name}, `) }).click();
      await app.page.getByRole('dialog').locator('input').fill(value);
      await app.press('Done');
    }
    await app.press('Catalog');
    await expectUsable(app);
    const closing = app.page.waitForRequest(closings);
    await app.press('CLOSE INVENTORY');
    expect((await closing).postDataJSON()).toMatchObject({
      certifiedBy: 'Ana',
      selectedPricingOption: 2,
      timeZone: 'America/Bogota',
      inventoryTakenOn: expect.stringMatching(/^2024-03-06T04:30:\d\dZ$/),
    });
    await expect(app.text(/ Mar 5, 2024 at 11:30 PM$/)).toBeVisible();
  });
});

test('each kind of reminder is saved and opens again; one that is refused says so', async ({ app }) => {
  const row = (title: string) => app.page.getByRole('button', { name: new RegExp(`^${title}, `) });
  async function pick(title: string, option?: string) {
    await row(title).click();
    if (option) await app.press(option);
    if (option !== 'SUN') await app.press('Done');
  }
  await openInventory(app, 'innkeeper');
  await app.press('Set Up Reminder');
  await expect(row('Reminder Frequency')).toBeDisabled();
  await pick('Next Scheduled Inventory Date');

  for (const [kind, repeat] of [
    ['Daily', 'Every 3 Days'],
    ['Weekly', 'Every 2 Weeks'],
    ['Specific Day of the Week', 'SUN'],
  ] as const) {
    await pick('Reminder Frequency', kind);
    await expect(app.control('SAVE')).toBeDisabled();
    await pick('Repeat Every', repeat);
    const summary = app.page.waitForResponse(summaries);
    await app.press('SAVE');
    await summary;
    await app.press('Set Up Reminder');
    await expect(app.control(`Repeat Every, ${repeat}`)).toBeVisible();
  }
  await expectUsable(app);
  await app.network.route(schedules, fail);
  await app.press('SAVE');
  await expect(app.text(wentWrong)).toBeVisible();
});
