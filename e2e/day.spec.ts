import { App, enter, expect, field, loader, test } from './app';
import { card as pendingCard, openPending } from './approvals';
import { cartButton, checkOut, expectPlaced, openGroups, swipe } from './cart';
import { eastport, pressEach, searchList } from './guides';
import { card, openLevels, reopenInventory, uploads } from './inventory';
import { listCard } from './lists';
import { cards, expectPane, openOrder } from './orders';
import { choose, files } from './photographs';
import { actOnLine, fillCloseDialog, scan } from './receiving';
import { expectResultsFor } from './search';
import { location, openPath } from './tabletInventory';

// One day at Harbour Grill, through every feature. The figures are worked out by hand from service/model/goods.ts.

const carrotsCode = '2000001000809';
const cream = 'Whipping cream 35%';
const topShelf = ['Walk-in cooler', 'Dairy', 'Top shelf'];

const see = (app: App, text: string | RegExp) => expect(app.text(text).first()).toBeVisible();

async function enterAll(app: App, values: Record<string, string>): Promise<void> {
  for (const [name, value] of Object.entries(values)) {
    await enter(field(app, name), value);
    await field(app, name).blur();
  }
}

async function expectFields(app: App, values: Record<string, string>): Promise<void> {
  for (const [name, value] of Object.entries(values)) await expect(field(app, name)).toHaveValue(value);
}

for (const form of ['phone', 'tablet'] as const)
  test(`a day at the site (${form})`, async ({ app }) => {
    test.slow();
    const isPhone = form === 'phone';

    const expectCart = (total: string, items: string) =>
      expect(cartButton(app)).toHaveAccessibleName(`Cart, ${total}, ${items}`);
    const openTopShelf = () => (isPhone ? openLevels : openPath)(app, ...topShelf);
    async function expectCooler(counted: number, value: string) {
      const cooler = isPhone
        ? card(app, 'Walk-in cooler', counted, 662)
        : location(app, 'Walk-in cooler', `${counted}/662`);
      await expect(cooler).toContainText(value);
    }

    await app.controlClock();
    await app.network.grantPermissions(['camera']);
    await app.signIn('manager', form);

    await test.step('carrots are found by their barcode', async () => {
      await app.press('Search');
      await scan(app, carrotsCode);
      await expectResultsFor(app, carrotsCode);
      await enterAll(app, { 'Carrots, jumbo, CS': '3' });
      await expectCart('$84.00', '1 item'); // 3 × 28.00
      await pressEach(app, 'Back', 'Close', 'Close'); // the results, the number's form, the scanner
    });

    await test.step('milk, cream and cheese are found in a guide', async () => {
      await app.open('Order Guides');
      await pressEach(app, eastport, 'Main order guide', 'Fresh', 'See All');
      await searchList(app, 'hollow creek');
      await enterAll(app, { 'Whole milk, CS': '4', [`${cream}, CS`]: '24' });
      await searchList(app, 'cheddar');
      await enterAll(app, { 'Cheddar, aged, CS': '2' });
      // 84.00 + 4 × 20.80 + 24 × 58.00 + 2 × 10 lb × 6.40 = 84.00 + 83.20 + 1,392.00 + 128.00
      await expectCart('$1,687.20', '4 items');
      if (isPhone) await pressEach(app, 'Back', 'Back', 'Back');
    });

    await test.step('a shopping list adds eggs, oats and single bottles of milk', async () => {
      await app.open('Shopping Lists');
      await listCard(app, 'Breakfast basics').click();
      await expectFields(app, { 'Whole milk, CS': '4' });
      await app.press(isPhone ? 'Add All To Cart' : 'Add All Default Quantities to Cart');
      await expectFields(app, { 'Free-range eggs, CS': '2', 'Whole milk, CS': '4', 'Whole milk, EA': '6' });
      // 1,687.20 + 2 × 42.50 + 6 × 20.80 / 4 + 18.90 = 1,687.20 + 85.00 + 31.20 + 18.90
      await expectCart('$1,822.30', '6 items');
      await app.press('Back');
    });

    await test.step('two accounts are checked out, and the larger order asks for approval', async () => {
      await cartButton(app).click();
      await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
      await openGroups(app);
      await expectFields(app, { [`${cream}, CS`]: '24', 'Whole milk, CS': '4', 'Whole milk, EA': '6' });
      await checkOut(app);
      await see(app, '$1,738.30'); // Coastline: 1,822.30 - 84.00, above the limit of 1,500
      await enter(field(app, 'PO Number'), 'PO-DAY');
      await swipe(app);
      await pressEach(app, 'Select Reason', 'Special event');
      await swipe(app);
      await expectPlaced(app);
      await app.press('DONE');

      await see(app, '$84.00'); // Greenline: the carrots
      await app.press('Distributor Stock Check Validation'); // which this account does not have
      await swipe(app);
      await expectPlaced(app);
      await app.press('CONTINUE SHOPPING');
      await see(app, /^No (products|items) available/);
      await app.press('Back');
      // The month's 12,000.00 - 7,480.00 spent before - 1,822.30
      if (!isPhone) await expect(app.control('Budget, $2,697.70, Food')).toBeVisible();
    });

    await test.step('the order is approved with 20 cases of cream in place of 24', async () => {
      await app.open(/^Order Approvals/);
      await expect(pendingCard(app, 'Large order')).toContainText('$1,738.30');
      await openPending(app, 'Large order');
      await expectFields(app, { [`${cream}, CS`]: '24', 'Whole milk, CS': '4', 'Whole milk, EA': '6' });
      await enterAll(app, { [`${cream}, CS`]: '20' });
      await pressEach(app, 'APPROVE', 'YES');
      await see(app, 'No pending orders');
    });

    await test.step('both orders stand in the history', async () => {
      await app.open('Order History');
      await expect(cards(app).first()).toContainText('$84.00');
      await openOrder(app, 'PO-DAY');
      await see(app, /^QTY Ordered 20 CS on /);
      await see(app, /^QTY Ordered 4 CS and 6 EA/);
      await expectPane(app, form, 'Total Order Cost:$1,506.30'); // 1,738.30 - 4 × 58.00
      await app.press('Back');
    });

    await test.step('all of it arrives, and three cases of cream are rejected with a photograph', async () => {
      await app.open('Receiving');
      await app.press('CREATE RECEIPT, PO# PO-DAY');
      await expect(app.page.getByRole('textbox', { name: /, price$/ }).first()).toBeVisible();
      await expect(loader(app)).toHaveCount(0);
      await enterAll(app, {
        'Cheddar, aged, cs': '2',
        'Free-range eggs, cs': '2',
        'Rolled oats, cs': '1',
        'Whole milk, cs': '4',
        'Whole milk, ea': '6',
        [`${cream}, cs`]: '20',
      });
      await actOnLine(app, form, cream, 'Partially Reject Item');
      await expectFields(app, { 'Received CS': '20' });
      await enter(field(app, 'Rejected CS'), '3');
      await app.page.getByRole('button', { name: 'Select Reason (CS)' }).click();
      await pressEach(app, 'Damaged', 'Done');
      await choose(app, 'Take Picture(s)', [files[0]!]);
      if (isPhone) await app.press('Rejection Images, 1'); // a phone keeps the ticked ones
      await pressEach(app, 'Done', 'Reject');
      await see(app, '*3 CS - Damaged');
    });

    await test.step('the receipt is closed into the inventory', async () => {
      await fillCloseDialog(app, { intoInventory: true });
      await pressEach(app, 'CLOSE RECEIPT', 'REVIEW ITEMS'); // the cheddar has two places
      await enter(app.page.getByRole('textbox', { name: /^Cheddar.*Lower shelf, cs$/ }), '2');
      await app.press('UPDATE');
      await see(app, isPhone ? /^The order receipt has been closed/ : /^Items were added to inventory/);

      await app.open('Order History');
      await expect(cards(app).first()).toBeVisible();
      await openOrder(app, 'PO-DAY');
      await see(app, isPhone ? 'Rejected Qty: 3.00 CS' : 'Rejected Qty: 3CS');
      await expect(app.control(`${cream}, 1 Images`)).toBeVisible();
      // 3 × 58.00, and 1,506.30 - 174.00
      await expectPane(app, form, 'Rejected Cost:$174.00', 'Total Cost Received:$1,332.30');
      await app.press('Back');

      await app.open('Manage Inventory');
      // The morning's 94 products for 11,859.06, and all that was accepted but the oats: + 1,332.30 - 18.90.
      // The cheddar is counted by weight here, so its 2 cases have to arrive as 20 lb.
      await expectCooler(98, '$13,172.46');
      await expect(app.control('Sync now')).toBeEnabled();
      await openTopShelf();
      await expectFields(app, { 'Whole milk, CS': '4', 'Whole milk, EA': '6', [`${cream}, CS`]: '17' });
    });

    await test.step('a shelf is counted without a connection, and goes up when that returns', async () => {
      await app.network.setOffline(true);
      await enterAll(app, { [`${cream}, CS`]: '16', 'CRÈME FRAÎCHE, CS': '2.5' });
      if (isPhone) await pressEach(app, 'Back', 'Back', 'Back');
      await expectCooler(99, '$13,181.96'); // 13,172.46 - 58.00 + 2.5 × 27.00
      await expect(app.control('Sync now')).toBeDisabled();
      await Promise.all([app.page.waitForResponse(uploads), app.network.setOffline(false)]);
      await expect(app.control('Sync now')).toBeEnabled();
      await expectCooler(99, '$13,181.96');
    });

    await test.step('the inventory is closed, and its counts become the previous ones', async () => {
      if (!isPhone) await reopenInventory(app); // back to the overview
      await expect(app.control('Sync now')).toBeEnabled();
      await app.press('CLOSE INVENTORY');
      await expect(field(app, 'Inventory Closure By')).not.toHaveValue('');
      await app.control('CLOSE INVENTORY').last().click();
      await expectCooler(0, '$0.00');
      await expect(app.control('Sync now')).toBeEnabled();
      await openTopShelf();
      if (!isPhone) await app.press('Cards');
      for (const counted of ['4 CS 6 EA', '16 CS 0 EA', '2.5 CS 0 EA'])
        await see(app, `Previous Qty: ${counted}`);
      await expectFields(app, { [`${cream}, CS`]: '' });
    });
  });
