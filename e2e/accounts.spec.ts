import { App, bodiesOf, expect, fail, Form, test, wentWrong } from './app';
import { cartButton } from './cart';
import { listCard } from './lists';

const forms: readonly Form[] = ['phone', 'tablet'];

const account = (app: App, name: RegExp | string) => app.page.getByRole('checkbox', { name });

/** The accounts that each request told the service, the hidden one last. */
const toldChoices = (app: App) => bodiesOf<unknown>(app, /account-selection/);

for (const form of forms) {
  test(`a choice of accounts reaches the service and the home, and lasts (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    const told = toldChoices(app);
    const cart = () =>
      app.page.waitForRequest((request) => request.url().includes('selectedAccountIds=7002&'));

    await app.press('Accounts');
    await expect(account(app, 'All Accounts')).toBeChecked();
    const loadedAnew = cart();
    await account(app, /^Eastport/).click();
    await expect(account(app, 'All Accounts')).toHaveAttribute('aria-checked', 'mixed');
    await account(app, /^Mill Valley/).click(); // the last one stays chosen
    await expect(account(app, /^Mill Valley/)).toBeChecked();
    if (form === 'tablet') {
      expect(told).toEqual([]);
      await app.press('Close');
    }
    await loadedAnew;
    expect(told).toEqual([[7002, 11010]]);

    await app.restart();
    await app.press('Accounts');
    await expect(account(app, /^Eastport/)).not.toBeChecked();
    await expect(account(app, /^Mill Valley/)).toBeChecked();
  });

  test(`the user learns that a choice of accounts was refused (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await app.network.route('**/account-selection*', fail);
    await app.press('Accounts');
    await account(app, 'All Accounts').click();
    if (form === 'tablet') await app.press('Close');
    await expect(app.text(wentWrong)).toBeVisible();
  });
}

test('quick changes on a phone leave the service with the last one', async ({ app }) => {
  await app.signIn('manager', 'phone');
  const told = toldChoices(app);
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await app.network.route('**/account-selection*', async (route) => {
    await answered;
    await route.continue();
  });
  await app.press('Accounts');
  await account(app, /^Eastport/).click();
  await account(app, /^Eastport/).click();
  await account(app, /^Mill Valley/).click();
  answer();
  await expect
    .poll(() => told)
    .toEqual([
      [7002, 11010],
      [7001, 11010],
    ]);
});

test('accounts that the sign-in could not load are asked for by the screens that need them', async ({
  app,
}) => {
  await app.network.route(/\/api\/accounts(\?|$)/, fail);
  await app.signIn('manager', 'phone');
  for (const home of ['Order Guides', 'Order History', 'Shopping Lists']) {
    await app.open(home);
    await expect(app.control('Retry')).toBeVisible();
  }
  await cartButton(app).click();
  await expect(app.control('Retry')).toBeVisible();
  await app.network.unroute(/\/api\/accounts(\?|$)/);
  await app.press('Retry');
  await expect(app.text('No products available')).toBeVisible();
  await app.press('Back');
  await expect(listCard(app, 'Kitchen staples')).toBeVisible();
});
