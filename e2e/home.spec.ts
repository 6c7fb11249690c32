import type { Request } from '@playwright/test';

import { App, choose, expect, fail, Form, holdBack, loader, test, wentWrong } from './app';

const forms: readonly Form[] = ['phone', 'tablet'];

const announcements = 'Announcements';
const orders = 'Placed Orders';
const approvals = 'Order Approval';
const inventory = 'Inventory In Progress';
const lists = 'Shopping Lists';

const headings = (app: App) => app.page.getByRole('heading').filter({ visible: true });

/** What stands on the home, from top to bottom. */
const homes: Record<string, Partial<Record<Form, string[]>>> = {
  manager: {
    phone: ['Accounts', 'Hello Mara Lindqvist!', announcements, orders, inventory, lists],
    tablet: ['Home', inventory, announcements, orders, approvals, lists],
  },
  counter: {
    phone: ['Accounts', 'Hello Cal Okafor!', announcements, inventory],
    tablet: ['Home', inventory, announcements],
  },
};
for (const [user, shown] of Object.entries(homes))
  for (const form of forms)
    test(`${user} sees on the home what the rights allow, and nothing else (${form})`, async ({ app }) => {
      await app.signIn(user, form);
      await expect(headings(app)).toHaveText(shown[form]!);
      await expect(app.control('Search')).toHaveCount(user === 'manager' ? 1 : 0);
    });

const faults = [
  { of: ['accounts', 'cartsummaryinfo', 'fiscalWeekDates', 'bulletin'], missing: [announcements] },
  { of: ['orders', 'shoppinglist', 'summaries/1101'], missing: [orders, lists] }, // the last summary stays
];
for (const { of, missing } of faults)
  test(`without an answer about ${of.join(', ')} the rest of the home appears, and no loader stays`, async ({
    app,
  }) => {
    await app.signIn('manager', 'phone');
    await expect(app.text(inventory)).toBeVisible();
    for (const path of of) await app.network.route(`**/api/**/${path}?*`, fail);
    await app.restart();
    const shown = homes.manager!.phone!.filter((title) => !missing.includes(title));
    await expect(headings(app)).toHaveText(shown);
    await expect(loader(app)).toHaveCount(0);
    if (!missing.includes(announcements)) return;
    await app.network.unrouteAll();
    await app.press('Retry');
    await expect(headings(app)).toHaveText(homes.manager!.phone!);
  });

test('an entry asks the service for nothing twice', async ({ app }) => {
  let asked: string[] = [];
  app.network.on('request', (request) => {
    if (request.url().includes('/api/')) asked.push(`${request.method()} ${request.url()}`);
  });
  const isQuiet = async () => {
    const before = asked.length;
    await app.page.waitForTimeout(500);
    return asked.length === before;
  };
  for (const enter of [() => app.signIn('regional', 'phone'), () => app.restart()]) {
    asked = [];
    await enter();
    await expect(headings(app)).toHaveCount(6);
    await expect.poll(isQuiet).toBe(true);
    expect(asked).toEqual([...new Set(asked)]);
  }
});

for (const form of forms) {
  test(`a whole list goes into the cart, more of it later, and less (${form})`, async ({ app }) => {
    const cart = (total: string) => app.control(`Cart, ${total}, 3 items`);
    async function choose(action: string, step: 'plus' | 'minus', times: number) {
      await app.press(`${action}, Breakfast basics`);
      const submit = app.control(action === 'Add to Cart' ? 'ADD LIST TO CART' : 'UPDATE CART');
      if (action === 'Update Cart') await expect(submit).toBeDisabled(); // as often as before
      for (let press = 0; press < times; press++) await app.press(`Shopping Lists, ${step}`);
      await submit.dblclick(); // the second press comes before the answer
    }
    await app.signIn('manager', form);
    const add = await holdBack(app, '**/addShoppingListToCart?*');
    await choose('Add to Cart', 'plus', 2);
    await expect(loader(app)).toBeVisible();
    add.letGo();
    await expect(app.text('Shopping list has been added to the cart')).toBeVisible();
    await expect(cart('$405.30')).toBeVisible();
    if (form === 'phone') {
      await app.press('Accounts');
      await expect(app.control('All Accounts')).toBeVisible();
      await app.press('Accounts');
    }
    await choose('Update Cart', 'minus', 2);
    await expect(app.text('Cart updated successfully')).toBeVisible();
    await expect(cart('$135.10')).toBeVisible();
    await choose('Update Cart', 'plus', 1);
    await expect(cart('$270.20')).toBeVisible();
  });

  test(`the user learns which products of a list the cart refused, and why (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await app.press('Add to Cart, cold store');
    await app.press('ADD LIST TO CART');
    const refused = app.page.getByRole('dialog', { name: 'Products Not Added to Cart' });
    await expect(refused).toContainText('Raspberries, frozen');
    await expect(refused).toContainText('The distributor has discontinued this item.');
    await refused.getByRole('button', { name: 'Close' }).click();
    await expect(app.text(/^2 items /)).toBeVisible();
    await expect(app.control('Update Cart, cold store')).toBeVisible(); // the others are in it
  });
}

test('an order is decided from the home; one whose decision fails stays', async ({ app }) => {
  const order = app.control('Over budget, Pier Kiosk');
  const approve = 'APPROVE, Over budget, Pier Kiosk';
  await app.signIn('manager', 'tablet');
  await app.press(approve);
  await app.press('NO');

  const decisions = '**/approveOrderWorkflow?*';
  await app.network.route(decisions, fail);
  await app.press(approve);
  await app.press('YES');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(order).toBeVisible();
  await expect(loader(app)).toHaveCount(0);

  await app.network.unroute(decisions);
  await app.press(approve);
  await app.press('YES');
  await expect(app.text('The order has been approved')).toBeVisible();
  await expect(order).toHaveCount(0);
  await expect(app.control('Order Approvals, 11')).toBeVisible();

  await app.press('DENY, New distributor, Harbour Grill');
  await app.press('YES');
  await expect(app.text('The order has been denied')).toBeVisible();
  await expect(app.text('You have 10 orders to review')).toBeVisible();
});

for (const form of forms)
  test(`a start without a connection leads to the inventory, and the home comes with the connection (${form})`, async ({
    app,
  }) => {
    // A browser needs the connection to load the app itself.
    const looksForService = (request: Request) => request.method() === 'HEAD';
    const needsService = (request: Request) => looksForService(request) || request.url().includes('/api/');
    await app.signIn('manager', form);
    await app.network.route('**', (route) =>
      needsService(route.request()) ? route.abort() : route.continue(),
    );
    await app.restart();
    await expect(app.text('No internet connection')).toBeVisible();
    await expect(app.text('Manage Inventory')).toBeVisible();

    await app.network.unroute('**');
    await app.page.waitForResponse((answer) => looksForService(answer.request()));
    await app.open('Home');
    await expect(headings(app)).toHaveText(homes.manager![form]!);
  });

test('the rail follows a link to another home, and on phones the way back leads to an up-to-date dashboard', async ({
  app,
}) => {
  const marked = app.page.getByRole('tab', { selected: true });
  await app.signIn('manager', 'tablet');
  await app.press('Placed Orders, View All');
  await expect(marked).toHaveAccessibleName('Order History');
  await app.network.route('**/orderWorkflow/workflows', (route) => route.fulfill({ json: [] })); // others have decided
  await app.open('Home');
  await expect(app.greeting('Mara Lindqvist')).toBeVisible();
  await expect(app.text(approvals)).toHaveCount(0);

  await app.start('phone');
  await app.press('Placed Orders, View All');
  await app.press('Back');
  await expect(app.greeting('Mara Lindqvist')).toBeVisible();

  await app.press('Shopping Lists, View All');
  await choose(app, 'Breakfast basics', 'Delete Shopping List');
  await app.press('YES');
  await expect(app.text('The list has been deleted')).toBeVisible();
  await app.press('Back');
  await expect(app.control('Wine cellar')).toBeVisible();
  await expect(app.control('Breakfast basics')).toHaveCount(0);

  await app.open('Shopping Lists');
  await app.open('Notifications, 3');
  await app.press('Back'); // to where the menu was opened
  await expect(app.text('Kitchen staples')).toBeVisible();
});
