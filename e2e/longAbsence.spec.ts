import type { Account } from '#/api/accounts';

import { App, enter, everyCall, expect, fail, goTo, holdBack, loader, rewrite, test } from './app';
import { caseFields, eastport, pressEach, productPages } from './guides';

// An app that is never closed: a tablet on the wall, a phone that is only put aside.

async function leaveFor(app: App, seconds: number): Promise<void> {
  await goTo(app, 'another app');
  await app.skip(seconds * 1000);
  await goTo(app, 'the app');
  // The app asks each minute whether the service is there. A leap in time before the answer would take it offline.
  await app.page.evaluate(() => fetch('/', { method: 'HEAD' }).then(() => {}));
}

async function openRows(app: App): Promise<void> {
  await app.open('Order Guides');
  await pressEach(app, eastport, 'Main order guide', 'Fresh', 'See All');
  await expect(caseFields(app)).not.toHaveCount(0);
}

const news = '**/api/bulletin?*';
const whatIsNew = ['accounts', 'bulletin'];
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

for (const form of ['phone', 'tablet'] as const) {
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
      await openRows(app);
      ({ letGo: letSearchEnd } = await holdBack(app, productPages));
      await enter(app.page.getByRole('searchbox'), 'br');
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

test('an app that comes back asks for cut-offs and announcements, and for nothing else', async ({ app }) => {
  await app.controlClock();
  await app.signIn('manager', 'tablet');
  await openRows(app);
  const asked: string[] = [];
  const take = () => asked.splice(0).sort();
  app.network.on('request', (request) => {
    if (everyCall.test(request.url())) asked.push(new URL(request.url()).pathname.split('/').at(-1)!);
  });
  do await app.page.waitForTimeout(1000);
  while (take().length > 0);

  for (const seconds of [50, 50, 70]) {
    await leaveFor(app, seconds);
    await app.page.waitForTimeout(500);
    expect(take()).toEqual(seconds > 60 ? whatIsNew : []);
  }

  // A device that wakes up has no network for a moment, and nothing reports that.
  await goTo(app, 'another app');
  await app.skip(70_000);
  await app.network.route('**/*', (route) => route.abort());
  await goTo(app, 'the app');
  await app.skip(60_000);
  await expect(app.text('No internet connection')).toBeVisible();
  take();
  await app.network.unrouteAll();
  await app.skip(5000);
  await expect.poll(() => asked).toEqual(expect.arrayContaining(whatIsNew));
  await app.page.waitForTimeout(500);
  expect(asked).toEqual([...new Set(asked)]);
});
