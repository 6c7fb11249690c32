import type { PendingOrder } from '../src/api/approvals';
import type { LoginInfo } from '../src/api/signIn';
import { App, enter, expect, fail, field, holdBack, loader, loseAnswer, rewrite, test } from './app';
import {
  card,
  decisions,
  notes,
  onLine,
  openApprovals,
  openPending,
  pendingLists,
  record,
} from './approvals';
import { expectSurvivesBadReplies } from './badReplies';
import { cartButton, checkOut, expectPlaced, openCart, swipe } from './cart';
import { cards, failure, openOrder, search } from './orders';
import { scan } from './receiving';
import { hears } from './speech';

const forms = ['phone', 'tablet'] as const;
const exists = (app: App) => app.text('Product already exists in the order.');
/** Besides those that wait for a decision also the shopping lists, which none changes. */
const listsOfOrders = /\/(workflows|pendingOrders|shoppinglist)$/;
const noteBox = (app: App) => field(app, 'NOTES');

async function decide(app: App, button: string, question: string): Promise<void> {
  await app.press(button);
  await app.page.getByRole('dialog', { name: question }).getByRole('button', { name: 'YES' }).click();
}

const change = (description: string, substituteDescription: string, cases: number | string) => ({
  ...{ description, substituteDescription },
  substituteCaseQtyOrdered: cases,
});

for (const form of forms)
  test(`orders are found and decided from their cards, each once (${form})`, async ({ app }) => {
    await openApprovals(app, form);
    await expect(app.control('DEFER, New distributor, Harbour Grill')).toHaveCount(0);
    await search(app, 'harbour grill');
    await expect(card(app, 'Over budget')).toHaveCount(0);
    const sent = record(app, decisions);

    // An open question goes with the connection, and the list loads when that is back.
    await app.press('DENY, New distributor, Harbour Grill');
    await app.network.setOffline(true);
    await expect(app.text('Deny Confirmation')).toHaveCount(0);
    const reloaded = app.page.waitForRequest(pendingLists);
    await app.network.setOffline(false);
    expect((await reloaded).postDataJSON()).toEqual({});
    const pending: PendingOrder[] = await (await (await reloaded).response())!.json();
    const numberOf = (workflow: string) =>
      pending.find(({ workflowName }) => workflowName === workflow)!.poNumber!;

    const asked = record(app, listsOfOrders);
    await app.press('DENY, New distributor, Harbour Grill');
    await app.control('YES').dblclick();
    await expect(app.text('The order has been denied')).toBeVisible();
    await expect(card(app, 'New distributor')).toHaveCount(0);
    await expect(card(app, 'Over budget')).toHaveCount(0);
    await expect(loader(app)).toHaveCount(0);
    expect(asked.map(({ call }) => call).sort()).toEqual(['pendingOrders', 'workflows']);

    await search(app, 'Weekend');
    await app.network.route(pendingLists, fail);
    await decide(app, 'DEFER, Weekend brunch, Harbour Grill', 'Defer Confirmation');
    await expect(app.control('Retry')).toBeVisible();
    await expect(card(app, 'Weekend brunch')).toHaveCount(0);
    await expect(app.text('Pending Orders (0)')).toHaveCount(0);
    await app.network.unroute(pendingLists);
    await app.press('Retry');
    await expect(app.text('No pending orders')).toBeVisible();

    // Its answer is lost, but the order does not wait any more.
    await search(app, 'After cut-off');
    await app.network.route(decisions, loseAnswer);
    await decide(app, 'APPROVE, After cut-off, Harbour Grill', 'Approve Confirmation');
    await expect(failure(app)).toBeVisible();
    await expect(app.text('No pending orders')).toBeVisible();
    expect(sent.map(({ call }) => call)).toEqual([
      'denyOrderWorkflow',
      'deferOrderWorkflow',
      'approveOrderWorkflow',
    ]);
    if (form === 'phone') await app.press('Menu');
    await expect(app.control('Order Approvals, 9')).toBeVisible();

    await app.press('Order History');
    await expect(cards(app).first()).toBeVisible();
    for (const [workflow, status] of [
      ['New distributor', /^denied$/i],
      ['Weekend brunch', /^pending approval$/i],
    ] as const) {
      await search(app, numberOf(workflow));
      await expect(cards(app)).toHaveCount(1);
      await expect(app.text(status)).toBeVisible();
    }
  });

test("the tablet's filter narrows the list until its rail item is tapped", async ({ app }) => {
  await openApprovals(app, 'tablet');
  await app.press('Filter');
  await app.press(/^DISTRIBUTION CENTER/);
  await app.press('Mill Valley');
  await app.press('FILTER');
  await expect(card(app, 'APPROVE')).toHaveCount(1);
  await expect(card(app, 'Produce above par')).toBeVisible();
  await app.open('Order Approvals, 12');
  await expect(card(app, 'Over budget')).toBeVisible();
});

test('on a phone an order is approved with exactly its changes, and the history shows them', async ({
  app,
}) => {
  await hears(app, 'ketchup');
  await openApprovals(app, 'phone');
  await openPending(app, 'Weekend brunch');
  await enter(field(app, 'Whole milk, CS'), '12');
  await field(app, 'Whole milk, CS').fill('1200');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('12');
  await onLine(app, 'phone', 'Free-range eggs', 'remove');
  await onLine(app, 'phone', 'Butter, unsalted', 'note');
  await expect(noteBox(app)).toBeFocused();
  await enter(noteBox(app), 'In the small cooler');

  await onLine(app, 'phone', 'Butter, unsalted', 'replace');
  await scan(app, '2000001000205');
  await app.press('Whole milk, CS, plus');
  await app.press('Whole milk, REPLACE');
  await expect(exists(app)).toBeVisible();
  await app.control('Close').first().click();
  await enter(field(app, 'REASON FOR REPLACEMENT (OPTIONAL)'), 'Out of season');
  await app.press('Voice search');
  await expect(app.control('Ketchup, REPLACE')).toBeDisabled();
  await app.press('Ketchup, CS, plus');
  await app.press('Ketchup, REPLACE');
  await expect(app.text('Previous Item')).toBeVisible();
  await app.press('SAVE REPLACEMENT');
  await app.press('Ketchup, CS, plus');
  await expect(noteBox(app)).toHaveValue('In the small cooler');

  const sent = record(app, decisions);
  const [pending] = await Promise.all([
    app.page.waitForResponse('**/approveOrderWorkflowSubstitution'),
    decide(app, 'APPROVE', 'Approve with changes'),
  ]);
  await expect(app.text('No pending orders')).toBeVisible();
  const substituteProducts = [
    change('Whole milk', 'Whole milk', '12'),
    change('Free-range eggs', 'Free-range eggs', 0),
    { ...change('Butter, unsalted', 'Ketchup', 2), substitionReason: 'Out of season' },
  ];
  expect(sent).toMatchObject([{ body: { substituteProducts } }]);

  await app.open('Order History');
  await expect(cards(app).first()).toBeVisible();
  await openOrder(app, `PO-HG-01-${100 + (pending.request().postDataJSON().orderId % 10_000)}`);
  await expect(app.text(/12 CS and 3 EA/)).toBeVisible();
  await expect(app.control('Ketchup')).toBeVisible();
  await expect(noteBox(app)).toHaveValue('In the small cooler');
  await expect(app.text('Free-range eggs')).toHaveCount(0);
});

test("on a tablet the changes to another unit's order outlast filter, cart and connection", async ({
  app,
}) => {
  await hears(app, 'mozzarella');
  await openApprovals(app, 'tablet');
  await openPending(app, 'Catering event');
  await field(app, 'Cheddar, aged, CS').click();
  await app.press('7');
  await app.press('Done');
  await app.doubleTap(app.control('Saffron threads, Remove'), 150); // the next line moves up

  await onLine(app, 'tablet', 'Whole milk', 'replace');
  await app.press('Ways to search');
  await app.press('VOICE SEARCH');
  await app.press('Mozzarella, shredded, CS, plus');
  await app.press('REPLACE');
  await expect(exists(app)).toBeVisible();
  await app.press('Back');
  await app.press('SAVE REPLACEMENT');
  await expect(app.text('Previous Item')).toBeVisible();
  await scan(app, '0400001234563');
  await app.press('Ketchup, CS, plus');
  await app.doubleTap(app.control('REPLACE'), 150); // SAVE REPLACEMENT takes its place
  await enter(field(app, 'Ketchup, CS'), '');
  await enter(field(app, 'Ketchup, CS'), '5');
  await app.press('SAVE REPLACEMENT');
  await expect(noteBox(app)).toHaveValue('For the coffee bar');

  await search(app, 'Cheddar');
  await expect(field(app, 'Ketchup, CS')).toHaveCount(0);
  await search(app, '');
  await app.press(/^Sort By/);
  await app.press('Description (A-Z)');
  await app.press('Done');
  await expect(app.page.getByRole('textbox', { name: /, CS$/ }).first()).toHaveValue('7');

  await app.press('Filter');
  await app.press(/^BRAND/);
  await app.press('Hollow Creek');
  await app.press('FILTER');
  await expect(app.text('Cheddar, aged')).toHaveCount(0);
  await cartButton(app).click();
  await expect(app.control('APPROVE')).toHaveCount(0);
  await app.press('Back');
  await app.network.setOffline(true);
  await expect(app.text('No internet connection')).toBeVisible();
  await app.network.setOffline(false);
  await expect(field(app, 'Ketchup, CS')).toHaveValue('5');

  const answer = await holdBack(app, '**/approveOrderWorkflowSubstitution');
  await decide(app, 'APPROVE', 'Approve with changes');
  expect((await answer.asked).postDataJSON().substituteProducts).toMatchObject([
    change('Whole milk', 'Ketchup', '5'),
    change('Cheddar, aged', 'Cheddar, aged', '7'),
    change('Saffron threads', 'Saffron threads', 0),
  ]);
  await expect(app.text('Catering event')).toBeVisible();
  await expect(loader(app)).toBeVisible();
  answer.letGo();
  await expect(app.text('The order has been approved with changes')).toBeVisible();
  await expect(app.text('No pending orders')).toBeVisible();
});

test('APPROVE, pressed from a field, sends the typed quantity and no other change', async ({ app }) => {
  await openApprovals(app, 'tablet');
  await openPending(app, 'Catering event');
  await field(app, 'Whole milk, CS').click();
  await app.page.keyboard.type('7');
  await expect(app.control('Done')).toBeVisible();
  await app.control('APPROVE').click({ delay: 150 }); // the keypad has 100 ms to close
  const approved = app.page.waitForRequest('**/approveOrderWorkflowSubstitution');
  await app.press('YES');
  expect((await approved).postDataJSON().substituteProducts).toMatchObject([
    change('Whole milk', 'Whole milk', '7'),
  ]);
});

test('on a phone a replacement is found by filter, and taking it back leaves a plain approval', async ({
  app,
}) => {
  await hears(app, 'butter');
  await rewrite<LoginInfo>(app, '**/zrLoginInfo?*', (info) => ({ ...info, hideEachOnMasterInventory: true }));
  await openApprovals(app, 'phone');
  await openPending(app, 'Catering event');
  // Hidden or not, what is ordered can be seen.
  await expect(field(app, 'Whole milk, EA')).toHaveValue('3');
  await expect(field(app, 'Saffron threads, CS')).toHaveValue('1');
  await expect(field(app, 'Saffron threads, EA')).toHaveCount(0);
  await onLine(app, 'phone', 'Whole milk', 'replace');
  await expect(app.text('Current Item')).toBeVisible();
  await app.press('Voice search');
  await app.press('Filter');
  await app.press(/^BRAND/);
  await app.press('Hollow Creek');
  const filtered = app.page.waitForResponse('**/productList/paged?*');
  await app.press('FILTER');
  expect((await filtered).request().postDataJSON()).toMatchObject({
    searchText: 'butter',
    brands: ['Hollow Creek'],
  });
  await app.press('Butter, unsalted, CS, plus');
  await app.press('Butter, unsalted, REPLACE');
  await app.press('SAVE REPLACEMENT');

  await onLine(app, 'phone', 'Butter, unsalted', 'switchBack');
  await expect(field(app, 'Whole milk, CS')).toHaveValue('2');
  await expect(noteBox(app)).toHaveValue('For the coffee bar');
  await decide(app, 'APPROVE', 'Approve Confirmation');
  await expect(app.text('The order has been approved')).toBeVisible();
});

test('orders are decided from the dashboard, which tells the outcome', async ({ app }) => {
  await app.signIn('manager', 'tablet');
  await card(app, 'Weekend brunch').click();
  await app.press('Whole milk, CS, plus');
  await app.press('Whole milk, CS, minus');
  const asked = record(app, listsOfOrders);
  await decide(app, 'APPROVE', 'Approve Confirmation');
  await expect(app.text('The order has been approved')).toBeVisible();
  await expect(card(app, 'New distributor')).toBeVisible();
  await expect(card(app, 'Weekend brunch')).toHaveCount(0);
  await expect(loader(app)).toHaveCount(0);
  await expect.poll(() => asked.map(({ call }) => call).sort()).toEqual(['pendingOrders', 'workflows']);

  // The connection goes down with the answer.
  await app.network.route(decisions, async (route) => {
    await route.fetch();
    await app.network.setOffline(true);
    await route.abort();
  });
  await decide(app, 'DENY, New distributor, Harbour Grill', 'Deny Confirmation');
  await expect(failure(app)).toBeVisible();
  await app.network.setOffline(false);
  await expect(card(app, 'New distributor')).toHaveCount(0);
  await expect(app.control('Order Approvals, 10')).toBeVisible();
});

test('an order that is sent for approval at the checkout waits in the list', async ({ app }) => {
  await openCart(app, 'tablet', [['caviar', 2]]);
  await checkOut(app);
  await swipe(app);
  await app.press('Select Reason');
  await app.press('Special event');
  await swipe(app);
  await expectPlaced(app);
  await app.restart();
  await app.open('Order Approvals, 13');
  await expect(app.text('Order Approvals')).toBeVisible();
  await expect(card(app, 'Large order')).toBeVisible();
});

test('an order with only zeros or above its limit is refused, and keeps its changes', async ({ app }) => {
  await openApprovals(app, 'phone');
  await openPending(app, 'Spending limit');
  const sent = record(app, decisions);
  await onLine(app, 'phone', 'Whole milk', 'remove');
  await app.press('Free-range eggs, More');
  await expect(app.control('Replace Item')).toBeVisible();
  await expect(app.control('Remove Item')).toHaveCount(0);
  await app.press('CANCEL');

  await enter(field(app, 'Free-range eggs, CS'), '');
  await decide(app, 'APPROVE', 'Approve with changes');
  await expect(app.text('You cannot approve an Order that has zero item quantities')).toBeVisible();
  expect(sent).toEqual([]);

  await enter(field(app, 'Free-range eggs, CS'), '9');
  await decide(app, 'APPROVE', 'Approve with changes');
  await expect(app.text(/^These changes lift the order above its limit/)).toBeVisible();
  await app.network.route(decisions, (route) => route.fulfill({ body: '' }));
  await decide(app, 'DENY', 'Deny Confirmation');
  await expect(failure(app)).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await expect(field(app, 'Free-range eggs, CS')).toHaveValue('9');
});

for (const form of forms)
  test(`notes are kept, and a decision waits for them (${form})`, async ({ app }) => {
    await openApprovals(app, form);
    await openPending(app, 'Catering event');
    await app.network.route(notes, fail, { times: 1 });
    await enter(noteBox(app), '');
    await noteBox(app).blur();
    await expect(failure(app)).toBeVisible();
    await expect(noteBox(app)).toHaveValue('For the coffee bar');
    await enter(noteBox(app), '');
    await noteBox(app).blur();
    await expect(app.text('Item notes have been deleted')).toBeVisible();

    await onLine(app, form, 'Cheddar, aged', 'note');
    await enter(noteBox(app), 'Two years old ');
    await app.press('Back');
    await expect(app.text('Item notes have been added')).toBeVisible();
    await card(app, 'Catering event').click();
    await expect(noteBox(app)).toHaveValue('Two years old');

    const sent = record(app, decisions);
    let failNote = () => {};
    const mayFail = new Promise<void>((resolve) => (failNote = resolve));
    await app.network.route(notes, (route) => mayFail.then(() => fail(route)), { times: 1 });
    await enter(noteBox(app), 'Three years old');
    await decide(app, 'APPROVE', 'Approve Confirmation');
    await expect(loader(app)).toBeVisible();
    failNote();
    await expect(failure(app)).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await expect(noteBox(app)).toHaveValue('Three years old');
    expect(sent).toEqual([]);

    await app.network.route(decisions, (route) => route.abort());
    const again = app.page.waitForRequest(notes);
    await decide(app, 'APPROVE', 'Approve Confirmation');
    await expect.poll(() => sent.length).toBe(1);
    expect((await again).postDataJSON()).toMatchObject({ itemNotes: 'Three years old' });
    await expect(loader(app)).toHaveCount(0);
    await expect(form === 'phone' ? noteBox(app) : card(app, 'Catering event')).toBeVisible();
  });

for (const form of forms)
  test(`an order and the search for a replacement survive bad replies (${form})`, async ({ app }) => {
    await openApprovals(app, form);
    await expectSurvivesBadReplies(app, {
      address: '**/workflowOrderDetails?*',
      open: () => card(app, 'New distributor').click(),
      leave: () => app.press('Back'),
      emptyText: /^(No products available|0 item)$/,
    });

    await card(app, 'New distributor').click();
    await onLine(app, form, 'Whole milk', 'replace');
    await expect(app.text('Current Item')).toBeVisible();
    await search(app, 'chicken');
    await expect(app.text(/^\d\d+ items$/)).toBeVisible();
    await app.network.route('**/productList/paged?*', fail, { times: 1 });
    const pages = record(app, /productList.paged/);
    await app.text('Chicken breast').hover();
    await expect(async () => {
      await app.page.mouse.wheel(0, -400);
      await app.page.mouse.wheel(0, 4000);
      expect(pages.length).toBeGreaterThan(1); // the page that failed is asked for again
    }).toPass({ intervals: [200] });
  });

for (const form of forms)
  test(`the list survives bad replies (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await expectSurvivesBadReplies(app, {
      address: pendingLists,
      open: () => app.open('Order Approvals, 12'),
      async leave() {
        await app.open('Order History');
        await expect(cards(app).first()).toBeVisible();
      },
      emptyText: /^(No pending orders|Pending Orders \(0\))$/,
    });
  });

test.describe('west of Greenwich', () => {
  test.use({ timezoneId: 'America/New_York' });
  for (const form of forms)
    test(`an order that waits stands under the day and the time of the device (${form})`, async ({ app }) => {
      await rewrite(app, pendingLists, ([order]: PendingOrder[]) => [
        { ...order, orderDetails: { ...order!.orderDetails, createdDatetimeUTC: '2026-03-05T02:30:00' } },
      ]);
      await app.signIn('manager', form);
      await app.open('Order Approvals, 12');
      const shown = form === 'tablet' ? ['04 Mar', '09:30 PM'] : [/Mar 4, 2026 at 9:30 PM$/];
      for (const text of shown) await expect(app.text(text)).toBeVisible();
    });
});
