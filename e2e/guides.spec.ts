import type { ProductFacets } from '../src/api/products';
import { App, enter, expect, fail, field, holdBack, loader, rewrite, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import {
  cartWrites,
  caseFields,
  eastport,
  openGuide,
  pressEach,
  productPages,
  scrollList,
  searchList,
} from './guides';
import { hears } from './speech';
import { expectUsable } from './usable';

const offline = 'Only Inventory can be taken offline. All other functionality is disabled';
const toCheese = ['Main order guide', 'Fresh', 'Dairy and eggs', 'Cheese'];
const heading = (app: App, name: string) => app.page.getByRole('heading', { name, exact: true });
const button = (app: App, name: RegExp) => app.page.getByRole('button', { name });

/** For screens that a failure never opens, or closes at once. */
async function backIfAt(app: App, control: string) {
  if (await app.control(control).isVisible()) await app.press('Back');
}

for (const form of ['phone', 'tablet'] as const) {
  const isPhone = form === 'phone';

  test(`from a guide into the cart, and back up the categories (${form})`, async ({ app }) => {
    await openGuide(app, form, []);
    await expectUsable(app);
    await app.press('Main order guide');
    await app.doubleTap(app.control('Fresh'), 150); // opens nothing of the next level
    await enter(app.page.getByRole('searchbox'), 'DAIRY');
    await expect(app.control('Meat')).toHaveCount(0);
    await app.press('Dairy and eggs');
    await expectUsable(app);
    await app.press('Cheese');

    await pressEach(app, 'Mozzarella, shredded, CS, plus', 'Mozzarella, shredded, CS, plus');
    await expect(app.text(/^IN THE CART$/i)).toHaveCount(1);
    await expect(app.text(/Total: \$124\.00$/)).toBeVisible();
    await expect(app.text('Rebate $2.50/CS')).toBeVisible();
    await field(app, 'Mozzarella, shredded, EA').click();
    await app.page.keyboard.type('1000'); // the last digit is above the cap
    await expect(field(app, 'Mozzarella, shredded, EA')).toHaveValue('100');
    await expect(app.control('Cart, $1,674.00, 1 item')).toBeVisible();
    await expectUsable(app);

    await app.press('Mozzarella, shredded, CS, minus'); // and the list is left at once
    if (isPhone) await app.pressTwice('Back');
    if (isPhone) {
      await app.doubleTap(app.control('Back'), 150); // one level up, not two
      await expect(heading(app, 'Fresh')).toBeVisible();
      await app.press('Back');
    } else await pressEach(app, 'More', 'Main order guide', 'Clear');
    await app.press('Seasonal specials');
    await expect(app.text('No products available')).toBeVisible();
    await expect(app.control('Cart, $1,612.00, 1 item')).toBeVisible();
  });

  test(`a list pages to its end past a failed page, and is sorted and filtered (${form})`, async ({
    app,
  }) => {
    await openGuide(app, form, ['Main order guide']);
    await app.network.route(productPages, fail, { times: 1 });
    await app.press('Other brands');
    await expect(app.control('Retry')).toBeVisible();
    await expect(app.text('No products available')).toHaveCount(0);

    const asked: string[] = [];
    await app.network.route(productPages, (route) => {
      const { searchParams } = new URL(route.request().url());
      asked.push(searchParams.get('page')!);
      return asked.length === 2 ? fail(route) : route.continue();
    });
    await app.press('Retry');
    await expect(app.text(isPhone ? '75 items' : '75')).toBeVisible();
    await expect(async () => {
      await scrollList(app, -200);
      await scrollList(app, 3000);
      expect(asked).toEqual(['0', '1', '1', '2']);
    }).toPass({ intervals: [100] });

    await button(app, /^Sort By/).click();
    await pressEach(app, 'Description (A-Z)', 'Done');
    await expect(caseFields(app).first()).toHaveAccessibleName(/^A/);

    await pressEach(app, 'Filter', 'ATTRIBUTES', 'Organic');
    await expect(app.control('DISTRIBUTOR')).toHaveCount(0);
    await expectUsable(app);
    await app.pressTwice('FILTER');
    await expect(app.text(isPhone ? '4 items' : '4')).toBeVisible();
    await app.press('Filter');
    await expect(app.control('Organic')).toBeChecked();
    await app.press('Close');

    await (isPhone ? app.press('Back') : pressEach(app, 'Eastport', 'Main order guide'));
    await pressEach(app, 'Fresh', 'See All', 'Filter', 'BRAND');
    await expect(app.control('Alder')).toHaveCount(0);
    await expect(app.control('ATTRIBUTES')).toBeVisible();

    // Of these facets the panel of a category shows none that the service names.
    await app.press('Close');
    await rewrite(app, '**/findproductfilters?*', ({ distributors }: ProductFacets) => ({ distributors }));
    await pressEach(app, 'Filter', 'INVENTORY', 'Inventory Items Only', 'FILTER', 'Filter');
    await expect(app.control('Inventory Items Only')).toBeChecked();
  });

  test(`a refused write says so, and an edit outlasts a lost connection (${form})`, async ({ app }) => {
    await openGuide(app, form, toCheese);
    await app.network.route(cartWrites, fail, { times: 1 });
    await app.press('Mozzarella, shredded, CS, plus');
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(app.text(/^IN THE CART$/i)).toHaveCount(0);
    await app.press('Mozzarella, shredded, CS, plus');
    await searchList(app, 'mozz'); // sends it at once
    await expect(app.control('Cart, $62.00, 1 item')).toBeVisible();

    await app.press('Mozzarella, shredded, CS, plus');
    await app.network.setOffline(true);
    await expect(app.text(offline).first()).toBeVisible();
    await app.network.setOffline(false);
    await expect(app.control('Cart, $124.00, 1 item')).toBeVisible();
    await expect(field(app, 'Mozzarella, shredded, CS')).toHaveValue('2');
    await expect(loader(app)).toHaveCount(0);
  });

  test(`the details show a product in full, set its quantity and take it off a list (${form})`, async ({
    app,
  }) => {
    await openGuide(app, form, ['Breakfast guide', 'From the pantry']);
    await pressEach(app, 'Rolled oats, CS, plus', 'Rolled oats');
    await expect(app.text('IN THE CART')).toBeVisible();
    await app.press('Images, 2/3');
    await expect(app.control('Images, 2/3')).toHaveAttribute('aria-selected', 'true');
    await app.press('Nutrition Facts');
    await expect(app.text('Whole grain rolled oats.')).toBeVisible();

    if (isPhone) await app.press('UPDATE QUANTITY');
    await app.press('Rolled oats, CS, plus');
    await expectUsable(app);
    await app.network.route(cartWrites, fail, { times: 1 });
    await app.press('UPDATE CART');
    await expect(app.text(wentWrong)).toBeVisible();
    if (isPhone) await app.press('UPDATE QUANTITY');
    await expect(field(app, 'Rolled oats, CS')).toHaveValue('2');
    const reloaded = app.page.waitForResponse('**/productDetail?*');
    const reload = await holdBack(app, '**/productDetail?*');
    await app.press('UPDATE CART');
    await expect(app.control('Cart, $37.80, 1 item')).toBeVisible();
    if (isPhone) await app.press('UPDATE QUANTITY');
    await app.press('Rolled oats, CS, plus');
    reload.letGo();
    await reloaded;

    await button(app, /^Shopping Lists, Added/).click();
    await expect(field(app, 'Rolled oats, CS')).toHaveValue('3');
    await app.press('Breakfast basics, Remove');
    await expect(
      app.text('Are you sure you want to delete "Rolled oats" from shopping list "Breakfast basics"?'),
    ).toBeVisible();
    await app.press('YES');
    await expect(app.text('The item has been deleted')).toBeVisible();

    await (isPhone ? app.pressTwice('Back') : pressEach(app, 'More', 'From the pantry'));
    await expect(field(app, 'Rolled oats, CS')).toHaveValue('2');
  });

  test(`a substitute and a replacement go into the cart, and a sheet without options says why (${form})`, async ({
    app,
  }) => {
    await openGuide(app, form, ['Main order guide', 'Frozen', 'Meat and fish', 'Fish and seafood']);
    await app.network.route('**/replacementOptions?*', fail, { times: 1 });
    await button(app, /^Cod loins, .*Substitute$/).click();
    await expect(app.control('Retry')).toBeVisible();
    await expect(app.text(/You do not have access/)).toHaveCount(0);
    await app.press('Retry');
    await expect(app.control('Add to Cart')).toBeDisabled();
    await app.press('Haddock fillet, CS, plus');
    await expectUsable(app);
    await app.press('Add to Cart');
    await expect(app.text('The selected item has been substituted successfully.')).toBeVisible();
    await expect(field(app, 'Haddock fillet, CS')).toHaveValue('1');
    await expect(app.control('Cart, $79.00, 1 item')).toBeVisible();
    await button(app, /^Cod loins, .*Substitute$/).click();
    await pressEach(app, 'Haddock fillet, CS, minus', 'Add to Cart');
    await expect(app.control('Cart')).toBeVisible();
    await expect(field(app, 'Haddock fillet, CS')).toHaveValue(isPhone ? '' : '0');

    await (isPhone ? pressEach(app, 'Back', 'Back', 'Back') : pressEach(app, 'More', 'Main order guide'));
    await app.press('See All');
    await searchList(app, 'tomato paste');
    await button(app, /^Tomato paste, .*Replace/).click();
    await expect(app.text(/^You do not have access to the Replacement Item/)).toBeVisible();

    await app.press('Cancel');
    await searchList(app, 'canola oil');
    await button(app, /^Canola oil, (View )?Replace/).click();
    await pressEach(app, 'Sunflower oil, CS, plus', 'Add to Cart');
    await expect(app.text('The selected item has been replaced successfully.')).toBeVisible();
    await expect(button(app, /^Cart, .+, 1 item$/)).toBeVisible();
  });

  test(`an apprentice orders from guides and only looks at the catalog (${form})`, async ({ app }) => {
    await openGuide(app, form, toCheese, 'apprentice');
    await expect(field(app, 'Mozzarella, shredded, CS')).toBeVisible();
    await expect(app.text(/^Rebate/).or(button(app, /Add to Shopping List$/))).toHaveCount(0);

    if (isPhone) await pressEach(app, 'Back', 'Back', 'Back', 'Back');
    await app.open('Catalog');
    await pressEach(app, eastport, 'Coastline Foods catalog', 'See All');
    await searchList(app, 'canola oil');
    await expect(app.control('Canola oil')).toBeVisible();
    await expect(caseFields(app)).toHaveCount(0);
    await button(app, /^Canola oil, .*Replace/).click();
    await expect(app.control('Sunflower oil, CS, plus')).toBeDisabled();
    await pressEach(app, 'Cancel', 'Canola oil');
    await expect(app.text('Does not have permission to View Shopping list')).toBeVisible();
    await expect(app.text('Does not have permission to View Order History')).toBeVisible();
    await expect(app.control(isPhone ? 'SELECT QUANTITY' : 'Canola oil, CS, plus')).toBeDisabled();
  });

  test(`products of which the service tells only nulls are listed and opened (${form})`, async ({ app }) => {
    await openGuide(app, form, ['Breakfast guide']);
    const kept = ['productId', 'accountId', 'productDescription', 'content', 'last'];
    const emptied = (record: object) =>
      Object.fromEntries(
        Object.entries(record).map(([name, value]) => [name, kept.includes(name) ? value : null]),
      );
    await rewrite<{ content?: object[] }>(app, /productList\/paged|productDetail/, (reply) =>
      emptied({ ...reply, content: reply.content?.map(emptied) }),
    );
    await pressEach(app, 'From the pantry', 'Rolled oats');
    await expect(app.text('Has never been ordered')).toBeVisible();
    await expect(app.text(/null|undefined|NaN/)).toHaveCount(0);
  });
}

test('centres, categories, products, substitutes and details survive bad replies', async ({ app }) => {
  test.slow();
  await app.signIn('manager', 'phone');
  await expectSurvivesBadReplies(app, {
    address: '**/getOrderGuides?*',
    open: () => app.open('Order Guides'),
    leave: () => app.open('Home'),
    emptyText: 'Distribution Centers (0)',
  });

  await app.open('Order Guides');
  await app.press(eastport);
  await expectSurvivesBadReplies(app, {
    address: '**/categoryTree?*',
    open: () => app.press('Main order guide'),
    leave: () => backIfAt(app, 'See All'),
  });

  await pressEach(app, 'Main order guide', 'Frozen', 'Meat and fish');
  await expectSurvivesBadReplies(app, {
    address: productPages,
    open: () => app.press('Fish and seafood'),
    leave: () => app.press('Back'),
    emptyText: 'No products available',
  });

  await app.press('Fish and seafood');
  await expectSurvivesBadReplies(app, {
    address: '**/replacementOptions?*',
    open: () => app.press('Cod loins, Substitute'),
    leave: () => app.press('Cancel'),
    emptyText: /^You do not have access/,
  });
  await expectSurvivesBadReplies(app, {
    address: '**/productDetail?*',
    open: () => app.press('Cod loins'),
    leave: () => backIfAt(app, 'SELECT QUANTITY'),
  });
});

test('a line edited on one screen after another ends at the last quantity, however slow the answers', async ({
  app,
}) => {
  await app.network.route(/cart\/add/, (route) => app.page.waitForTimeout(1000).then(() => route.continue()));
  await openGuide(app, 'phone', ['Breakfast guide', 'From the pantry']);
  await app.press('Rolled oats, CS, plus');
  await button(app, /^Cart/).click();
  await expect(button(app, /^ACCOUNT #: CF-2210.*\$18\.90$/)).toBeVisible();

  await app.press('Back');
  await expect(app.control('Filter')).toBeVisible();
  await app.press('Rolled oats');
  await button(app, /^Shopping Lists, Added/).click();
  await app.press('Breakfast basics');
  await expect(heading(app, 'Breakfast basics')).toBeVisible();
  await pressEach(app, 'Rolled oats, CS, plus', 'Rolled oats, CS, plus', 'Back', 'Back');
  await expect(field(app, 'Rolled oats, CS')).toHaveValue('3');
  await app.press('Rolled oats, CS, plus');
  await expect(app.control('Cart, $75.60, 1 item')).toBeVisible();
});

test('a guide opens at its own top level after the connection alert has led away from another', async ({
  app,
}) => {
  await openGuide(app, 'phone', ['Main order guide', 'Fresh', 'Dairy and eggs']);
  await app.network.setOffline(true);
  await button(app, /Inventory/i).click();
  await app.network.setOffline(false);
  await app.open('Order Guides');
  await pressEach(app, eastport, 'Breakfast guide');
  await expect(heading(app, 'Breakfast guide')).toBeVisible();
  await expect(app.control('From the cooler')).toBeVisible();
});

test('voice and a typed barcode find their product, and a quantity entered just before signing out is in the cart', async ({
  app,
}) => {
  await hears(app, 'haddock');
  await openGuide(app, 'tablet', ['Main order guide', 'See All']);
  await app.press('Voice search');
  await expect(caseFields(app).first()).toHaveAccessibleName('Haddock fillet, CS');
  await app.press('Scan barcode');
  await app.control('Enter the barcode number').first().click();
  await enter(field(app, 'Barcode number'), '2000001000205');
  await app.press('SEARCH');
  await expect(caseFields(app)).toHaveCount(1);

  await app.press('Whole milk, CS, plus');
  await app.press('Logout');
  await app.press('Login With Username');
  await app.logIn('manager');
  await expect(button(app, /^Cart, .+, 1 item$/)).toBeVisible();
});

test("the details' breadcrumb leads to a level of the home, and a change of accounts starts it anew", async ({
  app,
}) => {
  await openGuide(app, 'tablet', [...toCheese, 'Feta in brine', 'More', 'Fresh']);
  await expect(heading(app, 'FRESH')).toBeVisible();
  await expect(app.control('Cheese')).toHaveCount(0);

  await app.press('Accounts');
  await app.page.getByRole('checkbox', { name: /Greenline/ }).click();
  await app.press('Close');
  await expect(app.control(eastport)).toBeVisible();
  await expect(button(app, /^Mill Valley/)).toHaveCount(0);
});
