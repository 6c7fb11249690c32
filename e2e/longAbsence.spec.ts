import type { Account } from '#/api/accounts';

import {
  App,
  expect,
  everyCall,
  fail,
  field,
  Form,
  goTo,
  holdBack,
  loader,
  rewrite,
  test,
  wentWrong,
} from './app';
import { cartButton, openGroups, signInBesideColleague } from './cart';
import { caseFields, eastport, pressEach, productPages } from './guides';
import { itemLoads, listCard, openList } from './lists';

// An app that is never closed: a tablet on the wall, a phone that is only put aside.

const forms: readonly Form[] = ['phone', 'tablet'];

async function leaveFor(app: App, seconds: number): Promise<void> {
  await goTo(app, 'another app');
  await app.skip(seconds * 1000);
  await goTo(app, 'the app');
  // The app asks each minute whether the service is there. A leap in time before the answer would take it offline.
  await app.page.evaluate(() => fetch('/', { method: 'HEAD' }).then(() => {}));
}

/** What the service is asked for from now on, once it has answered what is under way. */
async function callsFromNowOn(app: App): Promise<string[]> {
  const asked: string[] = [];
  app.network.on('request', (request) => {
    if (everyCall.test(request.url())) asked.push(`${request.method()} ${new URL(request.url()).pathname}`);
  });
  for (let before = -1; before < asked.length;) {
    before = asked.length;
    await app.page.waitForTimeout(700);
  }
  asked.length = 0;
  return asked;
}

const eggs = 'Free-range eggs';
/** Screens with a counter for the eggs. */
const screens: Record<string, (app: App, form?: Form) => Promise<void>> = {
  async 'a product list'(app) {
    await app.open('Order Guides');
    await pressEach(app, eastport, 'Main order guide', 'Fresh', 'Dairy and eggs', 'Butter and eggs');
  },
  async 'a product'(app, form) {
    await screens['a product list']!(app);
    await app.press(eggs);
    if (form === 'phone') await app.press('UPDATE QUANTITY');
  },
  async 'a shopping list'(app) {
    await app.open('Shopping Lists');
    await listCard(app, 'Breakfast basics').click();
  },
  'an order': (app) => app.press('PO# PO-SHORT'),
  async 'the cart'(app) {
    await cartButton(app).click();
    await openGroups(app);
  },
};

for (const form of forms) {
  for (const [name, open] of Object.entries(screens))
    test(`${name} that stayed open follows what a colleague has ordered (${form})`, async ({ app }) => {
      const setLines = await signInBesideColleague(app, 'manager', form);
      await setLines('grill', 7001, [['eggs', 3], ['milk', 1]]); // prettier-ignore
      await open(app, form);
      const counter = field(app, `${eggs}, CS`);
      await expect(counter).toHaveValue('3');
      const asked = await callsFromNowOn(app);
      await leaveFor(app, 50);
      await leaveFor(app, 50);
      await app.page.waitForTimeout(500);
      expect(asked).toEqual([]);

      await setLines('grill', 7001, [['eggs', 1]]);
      await counter.evaluate((box) => box.scrollIntoView({ block: 'start' }));
      const { y } = (await counter.boundingBox())!;
      await leaveFor(app, 70);
      await expect(counter).toHaveValue('1');
      expect((await counter.boundingBox())!.y).toBeCloseTo(y, 0);
      await expect(loader(app)).toHaveCount(0);
    });
}

const news = '**/api/bulletin?*';
const recall = {
  ...{
    id: 900,
    senderName: 'Food safety',
    subject: 'Recall: brie, lot 12',
    body: '<p>Take it off the shelves.</p>',
  },
  ...{ dateTimeCreated: '2026-03-05T08:00:00', unRead: true, priority: 4 },
};
const urgent = (app: App) => app.page.getByRole('dialog', { name: /^Announcements?$/ });

for (const form of forms) {
  test(`the next morning the home shows new cut-offs and a recall, which interrupts nobody (${form})`, async ({
    app,
  }) => {
    await app.controlClock();
    await app.signIn('manager', form);
    await expect(app.text('New autumn catalog')).toBeVisible();
    await app.network.route(news, (route) => route.fulfill({ json: [recall] }));
    await rewrite<Account[]>(app, '**/api/accounts?*', (accounts) =>
      accounts.map((account) => ({
        ...account,
        accountCutOffTimes: account.accountCutOffTimes?.map((time) => ({
          ...time,
          nextAvailableOrderDate: '2031-01-07T00:00:00',
        })),
      })),
    );
    if (form === 'phone') await app.press('Accounts'); // they are left open
    let letSearchEnd = () => {};
    if (form === 'tablet') {
      await app.open('Order Guides');
      await pressEach(app, eastport, 'Main order guide', 'Fresh', 'See All');
      await expect(caseFields(app)).not.toHaveCount(0);
      ({ letGo: letSearchEnd } = await holdBack(app, productPages));
      await app.page.getByRole('searchbox').fill('br');
    }
    const arrived = app.page.waitForResponse(news);
    await leaveFor(app, 12 * 3600);
    await arrived;
    if (form === 'tablet') {
      await expect(loader(app)).toBeVisible(); // it takes the focus from the field, and gives it back
      await app.skip(3000);
      await expect(urgent(app)).toBeHidden();
      letSearchEnd();
      await expect(loader(app)).toHaveCount(0);
      await app.skip(3000);
      await expect(urgent(app)).toBeHidden();
      await expect(app.page.getByRole('searchbox')).toHaveValue('br');
      await app.page.getByRole('searchbox').blur();
      await app.skip(1000);
    }
    await expect(urgent(app)).toContainText(recall.subject);
    await app.network.unroute(news);
    await app.press('ACKNOWLEDGE');
    if (form === 'tablet') await app.press('Accounts');
    await expect(app.page.getByRole('checkbox', { name: /Tue, Jan 07/ }).first()).toBeVisible();
  });
}

test('an announcement grows older while the service is silent', async ({ app }) => {
  await app.controlClock();
  await app.signIn('manager', 'phone');
  await expect(app.text('2 hours ago')).toBeVisible();
  await app.network.route(news, fail);
  await leaveFor(app, 10 * 3600);
  await expect(app.text('12 hours ago')).toBeVisible();
});

test('a home that is opened asks for the announcements again', async ({ app }) => {
  await app.signIn('manager', 'tablet');
  await app.open('Order History');
  await app.network.route(news, (route) => route.fulfill({ json: [recall] }));
  await app.open('Home');
  await expect(urgent(app)).toContainText(recall.subject);
});

test('a silent service takes nothing from the screen, and the next return is not held up by it', async ({
  app,
}) => {
  const setLines = await signInBesideColleague(app, 'manager', 'phone');
  await setLines('grill', 7001, [['eggs', 3]]);
  await screens['a product list']!(app);
  const counter = field(app, `${eggs}, CS`);
  await expect(counter).toHaveValue('3');
  await setLines('grill', 7001, [['eggs', 1]]);

  await app.network.route(everyCall, fail);
  const asked = await callsFromNowOn(app);
  await leaveFor(app, 70);
  await expect.poll(() => asked.length).toBeGreaterThan(3);
  await app.page.waitForTimeout(500);
  await app.network.route(everyCall, () => {}); // no answer at all
  await leaveFor(app, 70);
  await app.page.waitForTimeout(500);
  await expect(app.text(wentWrong)).toHaveCount(0);
  await expect(loader(app)).toHaveCount(0);
  await expect(counter).toHaveValue('3');

  await app.network.unrouteAll();
  await leaveFor(app, 70);
  await expect(counter).toHaveValue('1');
});

test('a product list that has failed to load is tried again without a word', async ({ app }) => {
  await app.controlClock();
  await app.signIn('manager', 'phone');
  await app.network.route(productPages, fail);
  await screens['a product list']!(app);
  const toast = app.page.getByRole('alert');
  await expect(toast).toBeVisible();
  await expect(toast).toHaveCount(0);
  const asked = app.page.waitForResponse(productPages);
  await leaveFor(app, 70);
  await asked;
  await app.page.waitForTimeout(500);
  await expect(app.control('Retry')).toBeVisible();
  expect(await toast.count()).toBe(0);
  await app.network.unroute(productPages);
  await leaveFor(app, 70);
  await expect(field(app, `${eggs}, CS`)).toBeVisible();
});

test('a connection that comes back with the app has nothing asked for twice', async ({ app }) => {
  await signInBesideColleague(app, 'manager', 'tablet');
  await screens['a product list']!(app);
  await expect(field(app, `${eggs}, CS`)).toBeVisible();
  const asked = await callsFromNowOn(app);
  await goTo(app, 'another app');
  await app.network.setOffline(true);
  await app.skip(70_000);
  await goTo(app, 'the app');
  await app.network.setOffline(false);
  await app.skip(5000);
  await expect.poll(() => asked).toContain('POST /catalog/v1/api/productList/paged');
  await app.page.waitForTimeout(500);
  expect(asked).toEqual([...new Set(asked)]);
});

test("a quantity that was set in a product's details stays", async ({ app }) => {
  const setLines = await signInBesideColleague(app, 'manager', 'tablet');
  await screens['a product']!(app);
  await pressEach(app, `${eggs}, CS, plus`, `${eggs}, CS, plus`);
  await setLines('grill', 7001, [['eggs', 5]]);
  await leaveFor(app, 70);
  await expect(app.text('IN THE CART')).toBeVisible();
  await expect(field(app, `${eggs}, CS`)).toHaveValue('2');
});

for (const form of forms)
  test(`what was typed stays, and so does the place in a long list (${form})`, async ({ app }) => {
    await app.controlClock();
    await openList(app, form, 'Kitchen staples');
    await pressEach(
      app,
      ...(form === 'tablet' ? ['More', 'Edit Default Quantities'] : ['Edit Default QTYs']),
    );
    const typed = field(app, 'Mozzarella, shredded, CS');
    await typed.fill('7');
    const { y } = (await typed.boundingBox())!;
    const loaded = app.page.waitForResponse(itemLoads);
    await leaveFor(app, 70);
    await loaded;
    await app.page.waitForTimeout(300);
    await expect(typed).toBeFocused();
    await expect(typed).toHaveValue('7');
    expect((await typed.boundingBox())!.y).toBe(y);
  });
