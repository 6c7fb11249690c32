import {
  App,
  choose,
  enter,
  expect,
  expectFirst,
  fail,
  field,
  holdBack,
  loader,
  loseAnswer,
  test,
  wentWrong,
} from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { drag } from './drag';
import { openGuide, pressEach } from './guides';
import { itemLoads, listCalls, listCard, openList, openLists } from './lists';
import { scan } from './receiving';
import { searchFor } from './search';
import { hears } from './speech';

const see = (app: App, text: string | RegExp) => expect(app.text(text).first()).toBeVisible();
const offline = /^Only Inventory can be taken offline/;
const mayHaveChanged = /^The cart may already have been changed/;
const cart = (app: App, total: string) => app.page.getByRole('button', { name: `Cart, ${total}` });

/** For a moment: the alert covers the list, and a phone loads it again afterwards. */
async function loseConnection(app: App): Promise<void> {
  await app.network.setOffline(true);
  await expect(app.control('Retry')).toBeVisible();
  await app.network.setOffline(false);
  await expect(app.control('Retry')).toHaveCount(0);
  await expect(loader(app)).toHaveCount(0);
}

async function sortBy(app: App, order: string): Promise<void> {
  await app.page.getByRole('button', { name: /^Sort By/ }).click();
  await pressEach(app, order, 'Done');
}

for (const form of ['phone', 'tablet'] as const) {
  const isTablet = form === 'tablet';
  const addAll = isTablet ? 'Add All Default Quantities to Cart' : 'Add All To Cart';
  const submitTimes = isTablet ? 'ADD TO CART' : 'ADD LIST TO CART';
  const editDefaults = isTablet ? ['More', 'Edit Default Quantities'] : ['Edit Default QTYs'];

  test(`a list is created, renamed, duplicated, made public, private and deleted (${form})`, async ({
    app,
  }) => {
    async function name(text: string, button: string) {
      await enter(app.page.getByRole('textbox', { name: 'Shopping List Name' }), text);
      await app.press(button);
    }
    async function act(list: string, entry: string) {
      await choose(app, list, entry);
      if (isTablet) await app.press('YES');
    }
    await openLists(app, form, 'opener');
    await see(app, isTablet ? 'No shopping list found' : 'No list found');
    await app.press(isTablet ? 'ADD NEW LIST' : 'Plus');
    await app.page.getByRole('switch', { name: 'Private' }).click();
    await name('Café #1', 'CREATE');
    await see(app, 'No items yet!');
    await see(app, 'New list has been created');
    await app.press('Back');
    await expect(app.control('Caf 1, 0 item, Private')).toBeVisible();
    await expect(app.control('ADD LIST TO CART, Caf 1')).toBeDisabled();

    await act('Caf 1', 'Duplicate Shopping List');
    await see(app, 'Shopping list has been duplicated');
    await choose(app, 'Caf 1 copy', 'Rename Shopping List');
    await name('caf 1', 'SAVE');
    await see(app, 'A list of this name exists already.');
    await choose(app, 'Caf 1 copy', 'Rename Shopping List');
    await name('bar', 'SAVE');
    await act('bar', 'Make Shopping List Public');
    await see(app, isTablet ? 'The shopping list has been made public' : 'The list has been made public');
    await expect(app.control('bar, 0 item')).toBeVisible();
    const change = await holdBack(app, listCalls);
    await act('bar', 'Make Shopping List Private');
    await choose(app, 'bar', 'Rename Shopping List');
    change.letGo();
    await see(app, isTablet ? 'The shopping list has been made private' : 'The list has been made private');
    await name('pub', 'SAVE');
    await expect(app.control('pub, 0 item, Private')).toBeVisible();
    await choose(app, 'Caf 1', 'Delete Shopping List');
    await app.press('YES');
    await see(app, 'The list has been deleted');
    await expect(listCard(app, 'Caf 1')).toHaveCount(0);
  });

  test(`a list goes into the cart three times, and out copy by copy (${form})`, async ({ app }) => {
    const remove = 'REMOVE LIST FROM CART, Breakfast basics';
    await openLists(app, form);
    await app.press('ADD LIST TO CART, Breakfast basics');
    await enter(field(app, 'Shopping Lists'), '');
    await expect(app.control(submitTimes)).toBeDisabled();
    await enter(field(app, 'Shopping Lists'), '3');
    await loseConnection(app); // it closes a tablet's dialog, which keeps its number
    if (isTablet) await app.press('ADD LIST TO CART, Breakfast basics');
    await expect(field(app, 'Shopping Lists')).toHaveValue('3');
    const add = await holdBack(app, '**/addShoppingListToCart?*');
    await app.control(submitTimes).dblclick(); // the second press comes before the answer
    await expect(loader(app)).toBeVisible();
    add.letGo();
    await see(app, 'IN THE CART- X3');
    await expect(cart(app, '$405.30')).toBeVisible();

    await app.network.route('**/removeProductQuantity?*', fail, { times: 1 });
    await app.press(remove);
    await see(app, wentWrong);
    await app.doubleTap(app.control(remove), 250); // its second tap comes after the answer
    await see(app, 'IN THE CART- X2');
    await app.press(remove);
    await see(app, 'IN THE CART');
    await expect(cart(app, '$135.10')).toBeVisible();
    await pressEach(app, remove, 'ADD LIST TO CART, Old favourites', submitTimes);
    await expect(app.page.getByRole('dialog')).toContainText('Not available for this account.');
    await app.page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await see(app, /^2 items (weren|from)/);
    await expect(app.text(/^IN THE CART/)).toHaveCount(0);
    await expect(app.control('Cart')).toBeVisible();
  });

  test(`whoever gets no answer to an add is to look into the cart, and the header shows it (${form})`, async ({
    app,
  }) => {
    await app.network.route('**/addShoppingListToCart?*', loseAnswer);
    await app.signIn('manager', form);
    await app.control(/^Add to Cart, Breakfast basics$/i).click();
    await app.press('ADD LIST TO CART');
    await see(app, mayHaveChanged);
    await app.press('OK');
    await expect(cart(app, '$135.10')).toBeVisible();
  });

  test(`a plus and an add leave their sum, also when the add's answer is lost (${form})`, async ({ app }) => {
    const eggs = field(app, 'Free-range eggs, CS');
    await openList(app, form, 'Breakfast basics');
    await app.press('Free-range eggs, CS, plus');
    await app.press(addAll);
    await see(app, 'Shopping list has been added to the cart');
    await expect(eggs).toHaveValue('3');

    await app.network.route('**/addShoppingListToCart?*', loseAnswer);
    await app.press(addAll);
    await see(app, mayHaveChanged);
    await app.press('OK');
    await expect(eggs).toHaveValue('5');

    await eggs.fill('1000');
    await expect(eggs).toHaveValue('5');
    await enter(eggs, '12');
    await app.press('Back');
    await Promise.all([app.page.waitForResponse(itemLoads), listCard(app, 'Breakfast basics').click()]);
    await expect(eggs).toHaveValue('12');
  });

  test(`defaults outlast a deletion and a failed save, and the next add uses them (${form})`, async ({
    app,
  }) => {
    await openList(app, form, 'Wine cellar');
    await pressEach(
      app,
      ...editDefaults,
      'Pinot noir, CS, plus',
      isTablet ? 'Back' : 'Cancel',
      ...editDefaults,
    );
    await expect(app.control('Update')).toBeDisabled();
    await enter(field(app, 'Merlot, CS'), '0');
    await app.press('Pinot noir, CS, plus');
    await loseConnection(app);
    if (isTablet) await app.press('Pinot noir, Delete');
    else await choose(app, 'Pinot noir', 'Delete');
    await app.press('YES');
    await see(app, 'The item has been deleted');

    await app.network.route('**/updateDefaultQuantities?*', fail, { times: 1 });
    await app.press('Update');
    await see(app, wentWrong);
    const saved = app.page.waitForRequest('**/updateDefaultQuantities?*');
    await app.press('Update');
    expect((await saved).postDataJSON()).toMatchObject([{ caseQuantity: 0, eachQuantity: 0 }]);
    await see(app, /^Default Qty ?: 0 ?CS/);
    await app.press(addAll);
    await see(app, 'Shopping list has been added to the cart');
    await expect(app.control('Cart')).toBeVisible();
    await app.press('Back');
    await expect(app.control('Wine cellar, 1 item')).toBeVisible();
  });

  test(`products are dragged into a sequence, found, counted and sorted (${form})`, async ({ app }) => {
    await hears(app, 'lemons');
    await openList(app, form, 'Kitchen staples');
    await sortBy(app, 'Change Sequence');
    await drag(app, 'Whole milk', 'Mayonnaise');
    await loseConnection(app);
    await Promise.all([app.page.waitForResponse(itemLoads), app.press('DONE')]);
    await see(app, 'Items Rearranged');
    await expectFirst(app, ['Mayonnaise', 'Whole milk']);

    await app.press('Voice search');
    await expectFirst(app, ['Lemons', 'Lemons']);
    await app.control('Lemons, CS, plus').first().click();
    await expect(field(app, 'Lemons, CS').first()).toHaveValue('1');
    await expect(field(app, 'Lemons, CS').last()).toHaveValue(/^0?$/); // of another account

    await app.network.setOffline(true);
    await see(app, offline); // the quantity waits for the connection
    await app.network.setOffline(false);
    await expect(cart(app, '$41.40')).toBeVisible();

    await app.press('Clear');
    await sortBy(app, 'Description (A-Z)');
    await expectFirst(app, ['Baby spinach']);
  });

  test(`a product is filed into lists, one of them new, in spite of a failure (${form})`, async ({ app }) => {
    const list = (name: string) => app.page.getByRole('checkbox', { name });
    await openList(app, form, 'Wine cellar');
    await pressEach(app, ...editDefaults, 'Merlot, CS, plus', 'Merlot', 'Add to Shopping List');
    await expect(app.control('SELECT SHOPPING LIST')).toBeDisabled();
    await enter(app.page.getByRole('dialog').getByRole('textbox').first(), '4');
    await pressEach(app, 'SELECT SHOPPING LIST', 'Create New Shopping List');
    await enter(app.page.getByRole('textbox', { name: 'Shopping List Name' }), 'Bar');
    await pressEach(app, 'CREATE', 'BACK', 'SELECT SHOPPING LIST');
    for (const name of ['Bar', 'Wine cellar']) await expect(list(name)).toBeChecked();
    for (const name of ['Summer terrace', 'Wine cellar']) await list(name).click();
    await app.network.route('**/manageProduct', fail, { times: 1 });
    await app.press('DONE');
    await see(app, wentWrong);
    await app.press('DONE');
    await see(app, 'Item has been added to the shopping list');

    // The chosen list takes the place of the open one, without its mode.
    await app.control(/^Shopping Lists, Added to 2/).click();
    await app.press('Bar');
    await see(app, /^Default Qty ?: 4 ?CS/);
    await expect(app.control(addAll)).toBeEnabled();
    await app.press('Back');
    await expect(listCard(app, 'Summer terrace')).toBeVisible();
    if (!isTablet) await expect(app.control('Wine cellar, 1 item')).toBeVisible(); // a tablet asks for nothing anew
  });

  test(`users see only the controls of their rights (${form})`, async ({ app }) => {
    const named = (name: RegExp) => app.page.getByRole('button', { name, disabled: false });
    const managing = /More$|Delete$|Default QTYs|Update Default|^Add Items|^Plus$|NEW LIST/;
    await openLists(app, form, isTablet ? 'viewer' : 'orderer');
    await expect(listCard(app, 'Wine cellar')).toBeVisible();
    await expect(named(managing)).toHaveCount(0);
    await expect(named(/^ADD LIST TO CART, Wine/)).toHaveCount(isTablet ? 0 : 1);
    await listCard(app, 'Wine cellar').click();
    await expect(app.control('Pinot noir')).toBeVisible();
    await expect(named(managing)).toHaveCount(0);
    await expect(named(/^Merlot, CS, plus$|^Add All|^Merlot, Add Default/)).toHaveCount(isTablet ? 0 : 2);
  });
}

test('a product is added from the search, found by its code, and substituted', async ({ app }) => {
  await openList(app, 'phone', 'Summer terrace');
  await app.press('Add Items');
  await searchFor(app, 'cod loins');
  await app.control('Cod loins, Add to Shopping List').first().click();
  await enter(app.page.getByRole('dialog').getByRole('textbox').first(), '1');
  await pressEach(app, 'SELECT SHOPPING LIST', 'Summer terrace, 0 item', 'DONE');
  await see(app, 'Item has been added to the shopping list');
  await pressEach(app, 'Back', 'Back');
  const sku = await app.text(/^400\d{3}$/).innerText();
  await scan(app, '400999');
  await see(app, 'No products available');
  await app.press('Clear');
  await scan(app, sku);
  await pressEach(app, 'Cod loins, Substitute', 'Haddock fillet, CS, plus', 'Add to Cart');
  await expect(app.control(/^Cart, .+, 1 item$/)).toBeVisible();
});

test('one row is added twice; another choice of accounts leads back to the lists', async ({ app }) => {
  await openList(app, 'tablet', 'Wine cellar');
  await pressEach(
    app,
    'Merlot, CS, plus',
    'Merlot, Add Default Qty to Cart',
    'Merlot, Add Default Qty to Cart',
  );
  await expect(field(app, 'Merlot, CS')).toHaveValue('5');
  await app.press('Accounts');
  await app.control(/^Eastport/).click();
  const loaded = app.page.waitForRequest(listCalls);
  await app.page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await loaded;
  await expect(listCard(app, 'Wine cellar')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
});

test('an add that was cut off with the connection shows once it is back', async ({ app }) => {
  await openList(app, 'tablet', 'Wine cellar');
  await app.network.route('**/addShoppingListToCart?*', async (route) => {
    await route.fetch();
    await app.network.setOffline(true);
    await expect(app.control('Retry')).toBeVisible();
    await route.abort();
  });
  await app.press('Add All Default Quantities to Cart');
  await see(app, mayHaveChanged);
  await app.press('OK');
  await app.network.setOffline(false);
  await expect(field(app, 'Merlot, CS')).toHaveValue('2');
});

test("a product is found by typing, replaced, and its row's defaults are edited alone", async ({ app }) => {
  await openList(app, 'tablet', 'Kitchen staples');
  await enter(app.page.getByRole('searchbox'), 'canola');
  await pressEach(app, 'Canola oil, View Replacement', 'Sunflower oil, CS, plus');
  await Promise.all([app.page.waitForResponse(itemLoads), app.press('Add to Cart')]);
  await expect(app.control(/^Cart, .+, 1 item$/)).toBeVisible();

  await pressEach(app, 'Canola oil, Update Default Quantity', 'Canola oil, CS, plus');
  const saved = app.page.waitForRequest('**/updateDefaultQuantities?*');
  await app.press('Update');
  expect((await saved).postDataJSON()).toMatchObject([{ caseQuantity: 2 }]);
  await see(app, /^Default Qty: 2CS/);
  await expect(app.page.getByRole('searchbox')).toHaveValue('canola');
});

test('a failed sequence is undone, and a saved one holds without the reload', async ({ app }) => {
  async function swap() {
    await sortBy(app, 'Change Sequence');
    await drag(app, 'Merlot', 'Pinot noir');
    await app.press('DONE');
  }
  await openList(app, 'phone', 'Wine cellar');
  await app.network.route('**/updateSequence?*', fail, { times: 1 });
  await swap();
  await see(app, wentWrong);
  await expectFirst(app, ['Merlot']);

  await app.network.route(itemLoads, fail);
  await Promise.all([app.page.waitForResponse(itemLoads), swap()]);
  await sortBy(app, 'Sequence');
  await expectFirst(app, ['Pinot noir']);

  // That reload can be so late that it still holds what has been deleted since.
  await app.network.unroute(itemLoads);
  const reload = await holdBack(app, itemLoads);
  await swap();
  await reload.asked;
  await choose(app, 'Merlot', 'Delete');
  await app.press('YES');
  await see(app, 'The item has been deleted');
  await Promise.all([app.page.waitForResponse(itemLoads), reload.letGo()]);
  await pressEach(app, 'Edit Default QTYs', 'Cancel');
  await expect(app.control('Pinot noir')).toBeVisible();
  await expect(app.control('Merlot')).toHaveCount(0);
});

test('of a part of a list, dragged rows share the numbers that they hold', async ({ app }) => {
  const places = () => app.page.waitForRequest('**/updateSequence?*');
  const numbersIn = async (saved: ReturnType<typeof places>) =>
    ((await saved).postDataJSON() as { sequence: number }[]).map(({ sequence }) => sequence);
  await openList(app, 'tablet', 'Kitchen staples');
  await pressEach(app, 'Filter', 'ATTRIBUTES', 'Organic');
  await app.press('FILTER');
  await expectFirst(app, ['Baby spinach']);
  await sortBy(app, 'Change Sequence');
  await drag(app, 'Baby spinach', 'Carrots, jumbo');
  const ofFilter = places();
  await app.press('DONE');
  expect(await numbersIn(ofFilter)).toEqual([16, 17, 18, 20, 21, 22]);
  await expectFirst(app, ['Carrots, jumbo', 'Baby spinach']);
  await app.press('Back');
  await expect(app.control('Kitchen staples, 25 items')).toBeVisible();

  await app.press('Accounts');
  await app.control(/^Eastport/).click();
  await app.page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await listCard(app, 'Kitchen staples').click();
  await sortBy(app, 'Description (A-Z)');
  await sortBy(app, 'Change Sequence');
  const ofAccount = places();
  await app.press('DONE');
  expect(await numbersIn(ofAccount)).toEqual([3, 16, 17]);
});

test("the first list is made on the way from a product's star", async ({ app }) => {
  await openGuide(app, 'phone', ['Main order guide', 'Frozen', 'See All']);
  // The lists before the first is created, and an answer after it that still lacks it.
  await app.network.route(
    listCalls,
    (route) => (route.request().method() === 'GET' ? route.fulfill({ json: [] }) : route.fallback()),
    { times: 3 },
  );
  await app.press('Haddock fillet, Add to Shopping List');
  await app.page.getByRole('dialog').getByRole('button', { name: /plus$/ }).first().click();
  await app.press('SELECT SHOPPING LIST');
  const name = app.page.getByRole('textbox', { name: 'Shopping List Name' });
  await enter(name, 'First');
  await app.press('CREATE');
  await expect(name).toHaveValue('');
  await enter(name, 'Second');
  await app.press('CREATE');
  for (const list of ['First, 0 item', 'Second, 0 item']) {
    await expect(app.control(list)).toBeChecked();
    await app.press(list);
  }
  await expect(app.control('DONE')).toBeDisabled();
  await app.network.setOffline(true);
  await expect(app.text('Step 2: Select Shopping List')).toHaveCount(0);
});

test('the home and a list survive bad replies', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await expectSurvivesBadReplies(app, {
    address: listCalls,
    open: () => app.open('Shopping Lists'),
    leave: () => app.open('Home'),
    emptyText: 'No list found',
  });
  await app.open('Shopping Lists');
  await expectSurvivesBadReplies(app, {
    address: itemLoads,
    open: () => listCard(app, 'Kitchen staples').click(),
    leave: () => app.press('Back'),
    emptyText: 'No items yet!',
  });
});
