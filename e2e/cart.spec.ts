import { products } from '../service/model/catalog';
import { bodiesOf, enter, expect, fail, field, holdBack, loader, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { act, cartButton, checkOut, checkOutButton, openCart, openGroups } from './cart';
import { cartWrites, openGuide, pressEach } from './guides';

for (const form of ['phone', 'tablet'] as const) {
  const isPhone = form === 'phone';

  test(`totals follow each edit, and the checkout has what was entered last (${form})`, async ({ app }) => {
    await openCart(app, form, [['cheddar', 1, 1]], [['lemons', 1]]);
    await app.press('Cheddar, aged, CS, plus');
    const eaches = field(app, 'Cheddar, aged, EA');
    for (const typed of ['3', '1000', '.']) await eaches.fill(typed);
    await act(app, form, 'Cheddar, aged', 'Add Item Notes');
    await expect(eaches).toHaveValue('3');
    await expect(app.text('*Total: $128.00')).toBeVisible(); // 2 cases of 10 lb at 6.40
    await expect(field(app, 'ITEM NOTES')).toBeFocused();
    await app.page.keyboard.type('Well aged');
    const shown = await cartButton(app).getAttribute('aria-label');

    // Without a blur, as on a device.
    await app.network.route('**/itemNote?*', fail);
    await checkOutButton(app).dispatchEvent('click');
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await app.network.unrouteAll();

    const notes = bodiesOf(app, /itemNote/);
    const answer = app.page.waitForResponse('**/checkoutPageInfo?*');
    await checkOut(app);
    const [first, second] = await (await answer).json();
    expect(first.products).toMatchObject([{ cartCaseQuantity: 2, cartEachQuantity: 3 }]);
    expect(shown).toBe(`Cart, $${(first.totalPrice + second.totalPrice).toFixed(2)}, 2 items`);
    expect(notes.at(-1)).toMatchObject({ itemNotes: 'Well aged', [isPhone ? 'sessionID' : 'sessionId']: '' });
  });

  test(`lines are deleted, saved for later and moved back, and the cart is emptied (${form})`, async ({
    app,
  }) => {
    await openCart(app, form, [['milk', 1], ['patties', 2]]); // prettier-ignore
    await app.press('Whole milk, CS, plus');
    await act(app, form, 'Whole milk', 'Delete');
    await expect(app.text(isPhone ? /^The item has been deleted/ : 'Item removed from cart')).toBeVisible();
    await app.skip(1000);
    await openGroups(app);

    await act(app, form, 'Beef patties', 'Save For Later');
    await expect(app.control('ADD ALL TO CART')).toBeVisible();
    await expect(checkOutButton(app)).toHaveCount(0);
    await app.press(isPhone ? 'Beef patties, Move to cart' : 'Beef patties, ADD TO CART');
    await expect(app.text('Item successfully moved to cart')).toBeVisible();
    await expect(app.control('Cart, $168.00, 1 item')).toBeVisible();

    await app.press('DELETE ALL ITEMS');
    await expect(app.text(/^All items have been deleted/)).toBeVisible();
    await expect(
      app.text(isPhone ? 'No products available' : 'No items available in the cart'),
    ).toBeVisible();
  });
}

for (const form of ['phone', 'tablet'] as const)
  test(`a product without an answer keeps no other out, and the checkout gives it up by name (${form})`, async ({
    app,
  }) => {
    await app.network.route(cartWrites, (route) =>
      route.request().postData()!.includes(`"productId":${products.mozzarella.id},`)
        ? route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>Gateway timeout</h1>' })
        : route.continue(),
    );
    await openGuide(app, form, ['Main order guide', 'Fresh', 'Dairy and eggs', 'Cheese']);
    await pressEach(app, 'Mozzarella, shredded, CS, plus', 'Brie, CS, plus');
    await expect(cartButton(app)).toHaveAccessibleName(/, 1 item$/);
    await cartButton(app).click();
    await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
    await openGroups(app);
    await checkOutButton(app).click();
    await expect(app.text('The shopping cart has not been updated: Mozzarella, shredded')).toBeVisible();
    await app.press('OK');
    await expect(field(app, 'Brie, CS')).toHaveValue('1');
    await checkOut(app);
  });

test('Back from the cart waits for a silent service no longer than a load', async ({ app }) => {
  await openCart(app, 'phone', [['milk', 1]]);
  const silent = await holdBack(app, cartWrites);
  await enter(field(app, 'Whole milk, CS'), '5');
  await app.press('Back');
  await silent.asked;
  await expect(loader(app)).toBeVisible();
  await app.skip(10_000);
  await expect(app.greeting('.+')).toBeVisible();
});

test('a saved item is removed, and the others go back together', async ({ app }) => {
  await openCart(app, 'tablet', [['milk', 1], ['patties', 2]]); // prettier-ignore
  const saved = bodiesOf(app, /saveProductForLater/);
  for (const product of ['Whole milk', 'Beef patties']) {
    await app.pressTwice(`${product}, Save For Later`);
    await expect(app.control(`${product}, ADD TO CART`)).toBeVisible();
  }
  expect(saved).toHaveLength(2);
  await app.press('Whole milk, Delete');
  await expect(app.text('Item removed from saved for later list')).toBeVisible();
  await app.press('ADD ALL TO CART');
  await expect(app.text('All item successfully moved to cart')).toBeVisible();
  await expect(app.control('Cart, $168.00, 1 item')).toBeVisible();
});

test('what could not be saved is said, comes back, and bars neither leaving nor loading again', async ({
  app,
}) => {
  await openCart(app, 'phone', [['milk', 1], ['patties', 2]]); // prettier-ignore
  await app.network.route(cartWrites, fail);
  await app.press('Whole milk, CS, minus');
  await expect(field(app, 'Whole milk, CS')).toHaveCount(0);
  await checkOutButton(app).click();
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(field(app, 'Whole milk, CS')).toHaveValue('1');

  // Only the answer is lost: the cart shows what the checkout would.
  await app.network.route(cartWrites, (route) => route.fetch().then(() => fail(route)));
  await enter(field(app, 'Whole milk, CS'), '5');
  await app.pressTwice('Back');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await expect(field(app, 'Whole milk, CS')).toHaveValue('5');
  await expect(app.text('Order Total (2 items):')).toBeVisible();
  await act(app, 'phone', 'Beef patties', 'Delete');
  await expect(field(app, 'Beef patties, CS')).toHaveCount(0);
  await app.press('Back');

  await app.network.route('**/getcartpageinfo?*', fail);
  await cartButton(app).click();
  await expect(app.control('Retry')).toBeVisible();
  await app.network.unrouteAll();
  await app.press('Retry');
  await expect(app.text('1 account | 1 item')).toBeVisible();
});

test('the keypad walks through all open lines; those typed down to 0 and of other accounts leave', async ({
  app,
}) => {
  await openCart(app, 'tablet', [['patties', 1], ['brisket', 1]], [['lemons', 1]]); // prettier-ignore
  await field(app, 'Beef patties, CS').click();
  await app.press('0');
  for (const name of ['Beef brisket, CS', 'Lemons, CS', 'Lemons, EA', 'Beef brisket, CS']) {
    await app.skip(500);
    await app.press('Next');
    await expect(field(app, name)).toBeFocused();
  }
  await expect(field(app, 'Beef patties, CS')).toHaveCount(0);

  await app.press('Done');
  await app.press('Accounts');
  await app.page.getByRole('checkbox', { name: /^Eastport/ }).click();
  await app.press('Close');
  await expect(field(app, 'Beef brisket, CS')).toHaveCount(0);
  await expect(field(app, 'Lemons, CS')).toHaveValue('1');
});

test('a note is cleared, and the cart loads again after the details', async ({ app }) => {
  const notes = bodiesOf(app, /itemNote/);
  await openCart(app, 'tablet', [['milk', 1]]);
  await act(app, 'tablet', 'Whole milk', 'Add Item Notes');
  await enter(field(app, 'ITEM NOTES'), ' Cold ');
  await app.press('Whole milk');
  await expect(app.text('Item notes have been added')).toBeVisible();
  await app.press('Whole milk, CS, plus');
  await app.page.getByRole('button', { name: /^update/i }).click();
  await expect(app.control('Cart, $41.60, 1 item')).toBeVisible();
  await cartButton(app).click();
  await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
  await expect(field(app, 'Whole milk, CS')).toHaveValue('2');
  await expect(loader(app)).toHaveCount(0);

  await expect(field(app, 'ITEM NOTES')).toHaveValue('Cold');
  await enter(field(app, 'ITEM NOTES'), '');
  await field(app, 'ITEM NOTES').blur();
  await expect(app.text('Item notes have been deleted')).toBeVisible();
  await expect(app.control('Whole milk, Add Item Notes')).toBeVisible();
  expect(notes).toMatchObject([{ itemNotes: 'Cold' }, { itemNotes: null }]);
});

test('the cart and the checkout survive bad replies', async ({ app }) => {
  await openCart(app, 'tablet', [['milk', 1]]);
  const screen = { leave: () => app.press('Back'), emptyText: 'No items available in the cart' };
  await expectSurvivesBadReplies(app, {
    ...screen,
    address: '**/checkoutPageInfo?*',
    open: () => app.press('CHECKOUT'),
  });
  await app.press('Back');
  await expectSurvivesBadReplies(app, {
    ...screen,
    address: '**/getcartpageinfo?*',
    open: () => cartButton(app).click(),
  });
});
