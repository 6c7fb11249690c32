import type { CheckoutValidation } from '#/api/checkout';
import { today } from '#/foundation/day';

import { products } from '../service/model/catalog';
import { bodiesOf, enter, expect, fail, field, holdBack, loader, rewrite, test, wentWrong } from './app';
import {
  act,
  beforeOrder,
  cartButton,
  checkOut,
  drag,
  expectPlaced,
  fillCart,
  openCart,
  openGroups,
  signInBesideColleague,
  submissions,
  swipe,
  swipeBars,
  thanks,
} from './cart';
import { cartWrites } from './guides';

const stockCheck = 'Distributor Stock Check Validation';

for (const [form, timezoneId] of [
  ['phone', 'Pacific/Auckland'],
  ['tablet', 'America/Los_Angeles'],
] as const)
  test.describe(form, () => {
    test.use({ timezoneId });

    test('each card goes with the entries on the screen', async ({ app }) => {
      const orders = bodiesOf(app, /submitOrder/);
      await openCart(app, form, [['lobster', 1]], [['lemons', 1]]);
      await checkOut(app);
      await enter(field(app, 'PO Number'), 'PO-77');
      await enter(field(app, 'Add order notes'), 'Back door');
      await app.press('Separate Invoice');
      await app.page.getByRole('button', { name: /^Delivery Date/ }).first().click(); // prettier-ignore
      const offered = app.page.getByRole('radio').last();
      const [month, day, year] = (await offered.textContent())!.split('/');
      await offered.click();

      await swipe(app);
      await app.press('CANCEL');
      await beforeOrder(app, async () => {
        await swipeBars(app).first().press('Enter');
        await expect(field(app, 'PO Number')).not.toBeEditable();
        await expect(swipeBars(app)).toBeDisabled();
      });
      await app.press('SUBMIT');
      await expectPlaced(app);
      await expect(app.text(new RegExp(` ${Number(day)}, ${year}$`))).toBeVisible();
      await app.press('DONE');

      await swipe(app);
      await expect(app.text('Distributor stock check is not available for this account')).toBeVisible();
      await app.press('OK');
      await app.press(stockCheck);
      await swipe(app);
      await expectPlaced(app);
      await app.press('CONTINUE SHOPPING');
      await expect(app.text(/^No (products|items) available/)).toBeVisible();
      expect(orders).toHaveLength(2);
      expect(orders[0]).toMatchObject({
        deliveryDate: `${year}-${month}-${day}T00:00:00`,
        deliveryMethodName: 'Delivery',
        purchaseOrderNumber: 'PO-77',
        specialInstructions: 'Back door',
        separateInvoices: true,
      });

      await app.press('Back');
      await app.open('Order History');
      await app.press('PO# PO-77');
      await expect(app.text(/^Lobster/)).toBeVisible();
      await expect(app.text(/^QTY Ordered 1 CS/)).toBeVisible();
      const reloaded = app.page.waitForResponse(/order-invoice/); // its loader would take the next press
      await app.press('Back');
      await reloaded;
      await app.open('Receiving');
      await expect(app.control('CREATE RECEIPT, PO# PO-77')).toBeVisible();
    });

    test('findings are put right, and the last correction sends the order', async ({ app }) => {
      const orders = bodiesOf(app, /submitOrder/);
      await openCart(app, form, [['patties', 3], ['vanilla', 1], ['brisket', 1]]); // prettier-ignore
      await checkOut(app);
      await app.press(stockCheck);
      await swipe(app);
      await expect(app.text('Current Dist Inv Qty - 2 CS')).toBeVisible();
      await expect(swipeBars(app)).toBeDisabled();
      await app.press('Beef patties, CS, minus');
      await expect(field(app, 'Beef patties, CS')).toHaveCount(0);
      await act(app, form, 'Vanilla extract', 'Delete');
      await expect(field(app, 'Vanilla extract, CS')).toHaveCount(0);

      await enter(field(app, 'Beef brisket, CS'), '2');
      await app.press('Back');
      await expect(app.text('$663.60')).toBeVisible();
      await swipe(app);
      await expect(swipeBars(app)).toBeDisabled();
      await beforeOrder(app, async () => {
        await app.press('Beef brisket, CS, plus');
        await expect(app.text('$911.40')).toBeVisible(); // nothing has been sent yet
        await swipeBars(app).press('Enter');
      });
      await expect(app.text('ACTION REQUIRED')).toBeVisible();
      await enter(field(app, 'ITEM NOTES'), 'About 40 lb');
      await expect(swipeBars(app)).toBeEnabled(); // a swipe would take the note along
      await field(app, 'ITEM NOTES').press('Enter');
      await expect(app.text(thanks)).toBeVisible();
      await app.press('CONTINUE SHOPPING');
      await expect(app.text(/^No (products|items) available/)).toBeVisible();
      expect(orders).toMatchObject([{ approvalReason: '' }]);
    });

    test('an approval needs a reason, and its order goes although the user goes back', async ({ app }) => {
      const orders = bodiesOf(app, /submitOrder/);
      await fillCart(app, form, [['caviar', 2]]);
      await app.open('Shopping Lists');
      await cartButton(app).click();
      await openGroups(app);
      await checkOut(app);
      await swipe(app);
      await expect(app.control('SWIPE TO REQUEST APPROVAL')).toBeDisabled();
      await app.press('Select Reason');
      await expect(app.page.getByRole('radio')).toHaveText(['Special event', 'Stocking up', 'Other']);
      await app.press('Other');
      await expect(swipeBars(app)).toBeEnabled({ enabled: form === 'phone' });
      await enter(field(app, 'Add Reason'), 'A wedding');
      await beforeOrder(app, async () => {
        await drag(app);
        await app.press('Back');
        await expect(swipeBars(app)).toHaveCount(0);
      });
      await expectPlaced(app);
      expect(orders).toMatchObject([{ approvalReason: 'A wedding' }]);
      await app.press('CONTINUE SHOPPING');
      await app.press('Back');
      if (form === 'phone') await app.press('Menu');
      await expect(app.control('Order Approvals, 13')).toBeVisible(); // one more
    });
  });

test('a note that is begun while another is saved is ordered as a whole', async ({ app }) => {
  const orders = bodiesOf(app, /submitOrder/);
  const notes = bodiesOf<{ productId: number; itemNotes: string }>(app, /itemNote/);
  const needsNote = {
    orderValidationResultType: 'ITEM_NOTES_VALIDATION_FOR_CATCH_WEIGHT_ITEM',
    problemProductIds: [products.lamb.id],
    resolvable: true,
  };
  await rewrite<CheckoutValidation>(app, '**/validateCheckoutCard?*', (reply) =>
    notes.some(({ productId }) => productId === products.lamb.id)
      ? reply
      : { ...reply, errorCount: 1, orderValidationResults: [...reply.orderValidationResults!, needsNote] },
  );
  await openCart(app, 'phone', [['brisket', 1], ['lamb', 1]]); // prettier-ignore
  await checkOut(app);
  await swipe(app);
  const boxes = field(app, 'ITEM NOTES');
  await expect(boxes.first()).toBeFocused();

  const first = await holdBack(app, /itemNote/);
  await enter(boxes.first(), 'About 40 lb');
  await enter(boxes.last(), 'Two racks');
  first.letGo();
  await app.page.waitForTimeout(500); // for thought; the order would be gone by now
  expect(orders).toEqual([]);
  await app.page.keyboard.type(' a case');
  await app.page.keyboard.press('Enter');
  await expect(app.text(thanks)).toBeVisible();
  expect(notes.map(({ itemNotes }) => itemNotes)).toEqual(['About 40 lb', 'Two racks a case']);
});

for (const way of ['a press', 'the Tab key'])
  test(`what is typed right after a quantity, by way of ${way}, is ordered as a whole`, async ({ app }) => {
    const updates = bodiesOf(app, /updateCheckoutItem/);
    const notes = bodiesOf(app, /itemNote/);
    await openCart(app, 'phone', [['brisket', 3]]);
    await checkOut(app);
    await swipe(app);
    await expect(field(app, 'ITEM NOTES')).toBeFocused();
    const update = await holdBack(app, /updateCheckoutItem/);
    await enter(field(app, 'Beef brisket, CS'), '2');
    if (way === 'a press') await field(app, 'ITEM NOTES').click();
    else await app.page.keyboard.press('Tab');
    await app.page.keyboard.type('About 40 lb', { delay: 50 });
    update.letGo();
    await app.page.keyboard.press('Enter');
    await expect(app.text(thanks)).toBeVisible();
    expect([...updates, ...notes]).toMatchObject([{ caseQuantity: '2' }, { itemNotes: 'About 40 lb' }]);
  });

test('all presses of plus are ordered, not only the first', async ({ app }) => {
  const updates = bodiesOf(app, /updateCheckoutItem/);
  await openCart(app, 'phone', [['brisket', 1]]);
  await checkOut(app);
  await swipe(app);
  await enter(field(app, 'ITEM NOTES'), 'About 40 lb');
  for (let presses = 0; presses < 3; presses++) {
    await app.press('Beef brisket, CS, plus');
    await app.page.waitForTimeout(500);
  }
  await expect(app.text(thanks)).toBeVisible();
  expect(updates).toMatchObject([{ caseQuantity: 4 }]);
});

test('a corrected line can still be deleted, also by way of another menu', async ({ app }) => {
  const orders = bodiesOf(app, /submitOrder/);
  const updates = bodiesOf(app, /updateCheckoutItem/);
  await openCart(app, 'phone', [['patties', 3], ['brisket', 2]]); // prettier-ignore
  await checkOut(app);
  await app.press(stockCheck);
  await swipe(app);
  await expect(field(app, 'ITEM NOTES')).toBeFocused();
  await enter(field(app, 'Beef patties, CS'), '2');
  await enter(field(app, 'ITEM NOTES'), 'About 40 lb');
  await app.press('Beef brisket, More');
  await app.press('CANCEL');
  await app.page.waitForTimeout(500); // for the way to the next one; the order would be gone by now
  expect(orders).toEqual([]);
  await app.press('Beef patties, More');
  await app.press('Delete');
  await expect(app.text(thanks)).toBeVisible();
  expect(updates.at(-1)).toMatchObject({ caseQuantity: 0 });
});

test('a note that is wanted does not take the focus from whoever already types', async ({ app }) => {
  await openCart(app, 'phone', [['brisket', 3]]);
  await checkOut(app);
  const answer = await holdBack(app, /validateCheckoutCard/);
  await swipe(app);
  await answer.asked;
  const quantity = field(app, 'Beef brisket, CS');
  // Within the wait before the note's box takes the focus.
  await beforeOrder(app, async () => {
    answer.letGo();
    await quantity.click();
    await app.page.keyboard.type('1');
  });
  await app.page.keyboard.type('2');
  await expect(quantity).toHaveValue('12');
});

test('a note that is wanted far below does not take the focus when the list is scrolled to it', async ({
  app,
}) => {
  const others = ['cream', 'cremeFraiche', 'yogurt', 'buttermilk', 'skimMilk', 'mozzarella', 'feta', 'brie', 'eggs', 'milk'] as const; // prettier-ignore
  await openCart(app, 'phone', [['cups', 1], ...others.map((name) => [name, 1] as const), ['brisket', 1]]);
  await checkOut(app);
  await swipe(app);
  await expect(app.text('The budget "Disposables" is overspent.')).toBeVisible();
  await expect(field(app, 'ITEM NOTES')).toHaveCount(0);
  await app.page.mouse.move(195, 400);
  await app.page.mouse.wheel(0, 1000);
  await expect(field(app, 'ITEM NOTES')).toHaveCount(1);
  await app.page.waitForTimeout(300);
  await expect(field(app, 'ITEM NOTES')).not.toBeFocused();
});

test('a refused order can be sent again, and one whose answer was lost is not', async ({ app }) => {
  const orders = bodiesOf(app, /submitOrder/);
  await openCart(app, 'phone', [['milk', 1]], [['lemons', 1]]);
  await checkOut(app);
  await beforeOrder(app, async () => {
    await drag(app);
    await app.press('Back');
  });
  await checkOut(app);

  async function swipeInVain({ arrives }: { arrives: boolean }) {
    await app.network.route(submissions, async (route) => {
      if (arrives) await route.fetch();
      await fail(route);
    });
    await swipe(app);
    await expect(app.text('ACTION REQUIRED')).toBeVisible();
  }
  async function expectWarning() {
    await expect(app.text(/^This order may have been placed/)).toBeVisible();
    await app.press('OK');
  }
  await swipeInVain({ arrives: false });
  await app.skip(2500);
  await swipeInVain({ arrives: true });
  await app.skip(2500);
  await swipe(app);
  await expectWarning();

  await checkOut(app);
  await app.press(stockCheck);
  await swipeInVain({ arrives: true });
  await app.press('Back');
  await expectWarning();
  await expect(app.text('No products available')).toBeVisible();
  expect(orders).toHaveLength(3);
});

test("a colleague's quantities are seen before they are ordered", async ({ app }) => {
  const setLines = await signInBesideColleague(app, 'innkeeper', 'tablet');
  const orders = bodiesOf(app, /submitOrder/);
  await setLines('inn', 7010, [['milk', 1]]);
  await cartButton(app).click();
  await checkOut(app);
  await expect(app.text('$240.40')).toBeVisible();
  await setLines('inn', 7010, [['turkey', 3], ['milk', 0]]); // prettier-ignore
  await swipe(app);
  await expect(app.text('ACTION REQUIRED')).toBeVisible();
  await expect(app.text('$329.40')).toBeVisible();
  expect(orders).toEqual([]);
  await app.skip(2500);
  await swipe(app);
  await expectPlaced(app);
});

test("a press beside a typed quantity does not order a colleague's, which have stopped a swipe", async ({
  app,
}) => {
  const setLines = await signInBesideColleague(app, 'innkeeper', 'phone');
  const orders = bodiesOf(app, /submitOrder/);
  await setLines('inn', 7010, [['turkey', 0], ['brisket', 1], ['milk', 1]]); // prettier-ignore
  await cartButton(app).click();
  await checkOut(app);
  await swipe(app);
  await enter(field(app, 'ITEM NOTES'), 'About 40 lb');
  await enter(field(app, 'Beef brisket, CS'), '2');
  await setLines('inn', 7010, [['milk', 3]]);
  await drag(app);
  await expect(app.text(/^The quantities of this order have changed/)).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await app.text('$558.00').click();
  await app.page.waitForTimeout(500); // the order would be gone by now
  expect(orders).toEqual([]);
});

test('a special order is confirmed again after its question, and then holds nobody up', async ({ app }) => {
  const setLines = await signInBesideColleague(app, 'innkeeper', 'phone');
  const orders = bodiesOf(app, /submitOrder/);
  await setLines('inn', 7010, [['turkey', 0], ['lobster', 1]]); // prettier-ignore
  await cartButton(app).click();
  await checkOut(app);
  await swipe(app);
  await expect(app.control('SUBMIT')).toBeVisible();
  await setLines('inn', 7010, [['lobster', 3]]);
  await app.press('SUBMIT');
  await expect(app.text(/^The quantities of this order have changed/)).toBeVisible();
  await expect(app.text('$1,020.00').first()).toBeVisible();
  await app.skip(2500);

  await swipe(app);
  await expect(app.control('SUBMIT')).toBeVisible();
  await app.network.route('**/validateCheckoutCard?*', fail);
  await app.press('SUBMIT');
  await expect(app.text(wentWrong)).toBeVisible();
  await app.skip(2500);
  await app.network.unrouteAll();
  expect(orders).toEqual([]);

  await swipe(app);
  const order = await holdBack(app, submissions);
  await app.press('SUBMIT');
  await order.asked;
  await app.press('Back');
  order.letGo();
  await expect(app.text('No products available')).toBeVisible();
  expect(orders).toHaveLength(1);
});

test('a slow press on Back orders neither what was typed nor what was swiped', async ({ app }) => {
  const orders = bodiesOf(app, /submitOrder/);
  await openCart(app, 'phone', [['patties', 3]]);
  await checkOut(app);
  await app.press(stockCheck);
  await swipe(app);
  await enter(field(app, 'Beef patties, CS'), '2');
  await app.control('Back').click({ delay: 150 });
  await expect(app.control(stockCheck)).toBeVisible();
  await expect(app.text('$168.00')).toBeVisible();

  await beforeOrder(app, async () => {
    await drag(app);
    await app.control('Back').hover();
    await app.page.mouse.down();
  });
  await app.page.waitForTimeout(200); // a loader would cover the button by now
  await app.page.mouse.up();
  await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
  expect(orders).toEqual([]);
});

test('the next cart tells of an order that went with the connection', async ({ app }) => {
  const setLines = await openCart(app, 'phone', [['milk', 1]]);
  await checkOut(app);
  await app.network.route(submissions, async (route) => {
    await route.fetch();
    await app.network.setOffline(true);
    await route.abort();
  });
  await swipe(app);
  await app.press(/^go to inventory$/i);
  await app.network.setOffline(false);
  await setLines('grill', 7001, [['eggs', 1]]);
  await app.open('Home');
  await cartButton(app).click();
  await expect(app.text(/^This order may have been placed/)).toBeVisible();
});

test('a quantity that reaches the service after the order does not stay in the next cart', async ({
  app,
}) => {
  await openCart(app, 'phone', [['milk', 1]]);
  let letGo = () => {};
  const free = new Promise<void>((resolve) => (letGo = resolve));
  await app.network.route(cartWrites, (route) => free.then(() => route.continue()), { times: 1 });
  const writes = bodiesOf(app, cartWrites);
  await app.press('Whole milk, CS, plus');
  await app.skip(1000);
  await expect.poll(() => writes).toHaveLength(1);
  await app.skip(10_000);
  await checkOut(app);
  await swipe(app);
  await expectPlaced(app);
  await app.press('CONTINUE SHOPPING');
  await expect(app.text('No products available')).toBeVisible();
  letGo();
  await expect.poll(() => writes.map(({ cartCaseQuantity }) => cartCaseQuantity)).toEqual([2, 2, 0]);
  await expect(cartButton(app)).toHaveAccessibleName('Cart');
});

test('a finding on the whole order lists every line; failures undo an edit, and an emptied card closes', async ({
  app,
}) => {
  await openCart(app, 'phone', [['cups', 1], ['milk', 1]]); // prettier-ignore
  await checkOut(app);
  await swipe(app);
  await expect(app.text('The budget "Disposables" is overspent.')).toBeVisible();
  const milk = field(app, 'Whole milk, CS');
  await enter(milk, '4');
  const checked = app.page.waitForResponse('**/validateCheckoutCard?*');
  await milk.press('Enter');
  await checked;
  await expect(app.text('$165.20')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);

  await app.network.route('**/updateCheckoutItem?*', fail);
  await app.press('Whole milk, CS, plus');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(milk).toHaveValue('4');
  await app.network.unrouteAll();

  await act(app, 'phone', 'Whole milk', 'Delete');
  await expect(app.control('Paper cups 12 oz, More')).toHaveCount(0);
  await app.press('Paper cups 12 oz, CS, minus');
  await expect(app.text('No products available')).toBeVisible();
});

test('an error found during a swipe stops it, and an unknown card leads back to the cart', async ({
  app,
}) => {
  const orders = bodiesOf(app, /submitOrder/);
  await openCart(app, 'tablet', [['cups', 1], ['patties', 1]]); // prettier-ignore
  const loaded = app.page.waitForRequest('**/checkoutPageInfo?*');
  await checkOut(app);
  await app.press(stockCheck);
  await swipe(app);

  await enter(field(app, 'Beef patties, CS'), '3');
  await drag(app);
  await expect(app.text('Current Dist Inv Qty - 2 CS')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);

  // As a second browser would.
  await app.page.request.fetch(await loaded);
  await app.press('Beef patties, CS, minus');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
  await expect(field(app, 'Beef patties, CS')).toHaveValue('3');
  expect(orders).toEqual([]);
});

test('offline the entries stay; then the order goes past the budget, for pickup on any day', async ({
  app,
}) => {
  const orders = bodiesOf(app, /submitOrder/);
  await openCart(app, 'tablet', [['cups', 1]]);
  await checkOut(app);
  await app.press('Bypass Budget Workflow');
  await app.press('Delivery Type, Delivery');
  await app.press('Pickup');
  await app.press(`Delivery Date, ${today().format('MM/DD/YY')}`);
  const day = today().add(40, 'day').format('YYYY-MM-DD');
  await app.page.locator('input[type=date]').fill(day);
  await app.press('Done');
  await app.network.setOffline(true);
  await expect(app.page.getByRole('dialog', { name: 'No internet connection' })).toBeVisible();
  await app.network.setOffline(false);
  await swipe(app);
  await expectPlaced(app);
  expect(orders).toMatchObject([{ deliveryDate: `${day}T00:00:00`, deliveryMethodName: 'Pickup' }]);
});
