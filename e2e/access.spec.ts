import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

import { App, enter, expect, fail, rewrite, test } from './app';
import { card, openInventory, openLevels, uploads } from './inventory';

// Nobody sees, or acts on, what belongs to another sign-in.

async function expectRetryAlone(app: App): Promise<void> {
  await app.network.setOffline(true);
  const alert = app.page.getByRole('dialog', { name: 'No internet connection' });
  await expect(alert.getByRole('button')).toHaveText(['Retry']);
  await app.network.setOffline(false);
  await expect(alert).toBeHidden();
}

test('the offline alert opens the inventory neither after a sign-out nor before the policy is accepted', async ({
  app,
}) => {
  await app.signIn('manager', 'phone');
  await app.open('Logout');
  await app.press('Login With Username');
  await app.press('Privacy Policy');
  await expect(app.control('CLOSE')).toBeVisible();
  await expectRetryAlone(app);
  await app.press('CLOSE');
  await app.logIn('newcomer');
  await expect(app.control('DECLINE')).toBeVisible();
  await expectRetryAlone(app);
});

test('nor does it to a user without the rights', async ({ app }) => {
  const claims = { unitId: '1', unitName: 'Kitchen', credentialId: 1, permissions: [] };
  await rewrite<object>(app, '**/auth/login', (reply) => ({
    ...reply,
    token: `.${btoa(JSON.stringify(claims))}.`,
  }));
  await app.network.route('**/auth/token', fail);
  await app.network.route('**/zrLoginInfo?*', (route) =>
    route.fulfill({ json: { username: 'ann', fullName: 'Ann' } }),
  );
  await app.signIn('manager', 'phone');
  await expectRetryAlone(app);
});

test('a sign-out over unsent counts asks once, however often it is pressed, and can be called off', async ({
  app,
}) => {
  await openInventory(app);
  await app.network.route(uploads, fail);
  await openLevels(app, 'Unassigned');
  await enter(app.page.getByRole('textbox', { name: /, CS$/ }).first(), '41');
  await app.press('Back');
  await expect(card(app, 'Unassigned')).toBeVisible();
  await app.network.route(/\.wasm$/, (route) => setTimeout(() => void route.continue(), 3000)); // the database opens late
  await app.restart();
  await app.press('Menu');
  const question = app.page.getByRole('dialog', { name: 'Alert' });
  for (const answer of ['CANCEL', 'OK']) {
    await app.pressTwice('Logout');
    await expect(question).toContainText('You have unsynced data');
    await app.press(answer);
    await expect(question).toBeHidden();
  }
  await expect(app.control('Login With Username')).toBeVisible();
  await expect(question).toBeHidden();
});

test('a second tab follows a change of unit, and ends with the sign-in', async ({ app }) => {
  await app.signIn('regional', 'phone');
  const second = new App(await app.network.newPage(), app.address);
  await second.start('tablet');
  const unitName = (name: string) => second.page.getByRole('button', { name }).first();
  await unitName('Harbour Grill').click();
  await second.page.getByRole('radio', { name: 'Pier Kiosk' }).click();
  await expect(second.text(/^The app is open in another tab/)).toBeVisible();
  await second.press('OK');
  await expect(unitName('Harbour Grill')).toBeVisible();

  await app.press('Menu');
  await app.page.getByRole('button', { name: 'Harbour Grill' }).click();
  await app.page.getByRole('radio', { name: 'Northfield School Kitchen' }).click();
  await expect(app.page.getByRole('radio', { name: 'Northfield School Kitchen' })).toBeChecked();
  await expect(unitName('Northfield School Kitchen - #')).toBeVisible();

  await app.press('Back');
  await app.open('Logout');
  await expect(second.control('Login With Username')).toBeVisible();
  await app.press('Login With Username');
  await app.logIn('counter');
  await expect(app.greeting('Cal Okafor')).toBeVisible();
  await expect(second.text(/Rhea/)).toHaveCount(0);
});

test('pages on another origin show, can be left, and a policy there can be accepted', async ({ app }) => {
  const foreign = createServer((_, response) =>
    response.writeHead(200, { 'Content-Type': 'text/html' }).end('<h1>Company page</h1>'),
  );
  await new Promise<void>((listening) => foreign.listen(0, '127.0.0.1', listening).unref());
  const address = `http://127.0.0.1:${(foreign.address() as AddressInfo).port}/`;
  await app.network.route('**/cusotmerPortal/*', (route) => route.fulfill({ body: address }));
  const heading = () => app.page.frameLocator('iframe').getByText('Company page');

  await app.start('phone');
  await app.press('Remember this selection');
  await enter(app.page.getByLabel('Company Access Code'), 'harbour');
  await app.press('SUBMIT');
  await expect(heading()).toBeVisible();
  await app.restart();
  await expect(heading()).toBeVisible();
  await app.press('Back');

  // The policy's address is fixed by the build. A redirect leads to another origin, which the embedder policy blocks.
  await app.network.route('**/privacy-policy', (route) =>
    route.fulfill({ status: 302, headers: { location: address } }),
  );
  await app.press('Login With Username');
  await app.logIn('newcomer');
  await app.press('I have read and accept the Privacy Policy');
  await app.press('ACCEPT');
  await expect(app.greeting('Nia Brandt')).toBeVisible();
});
