import { App, bodiesOf, enter, expect, fail, Form, test, wentWrong } from './app';

const forms: readonly Form[] = ['phone', 'tablet'];

const codeField = (app: App) => app.page.getByLabel('Company Access Code');
const signOnPage = (app: App) => app.page.frameLocator('iframe');

async function enterCode(app: App, code: string): Promise<void> {
  await enter(codeField(app), code);
  await app.press('SUBMIT');
}

for (const form of forms) {
  test(`an access code leads over the sign-on page to the dashboard, and stays signed in (${form})`, async ({
    app,
  }) => {
    await app.start(form);
    await enterCode(app, 'harbor');
    await expect(app.text('The access code is invalid')).toBeVisible();
    await enterCode(app, ' harbour ');
    await signOnPage(app).getByRole('link', { name: 'Mara Lindqvist' }).click();
    await expect(app.greeting('Mara Lindqvist')).toBeVisible();
    await app.restart();
    await expect(app.greeting('Mara Lindqvist')).toBeVisible();
  });

  test(`a new user reads and accepts the privacy policy, once (${form})`, async ({ app }) => {
    await app.start(form);
    await app.press('Login With Username');
    await app.logIn('newcomer');
    const accept = app.control('ACCEPT');
    await app.press('I have read and accept the Privacy Policy');
    await expect(accept).toBeDisabled();
    await app.page.frameLocator('iframe').getByText('Your rights').scrollIntoViewIfNeeded();
    await expect(accept).toBeEnabled();
    const sent = bodiesOf(app, /privacy-policy\?/);
    await app.pressTwice('ACCEPT');
    await expect(app.greeting('Nia Brandt')).toBeVisible();
    expect(sent).toHaveLength(1);
    await app.restart();
    await expect(app.greeting('Nia Brandt')).toBeVisible();
  });
}

test('a remembered code leads straight on, but a page whose sign-on is refused does not go round for ever', async ({
  app,
}) => {
  await app.start('phone');
  await app.press('Remember this selection');
  await enterCode(app, 'harbour');
  await app.network.route('**/ssoLogin', fail);
  for (let times = 0; times < 2; times++) {
    await signOnPage(app).getByRole('link', { name: 'Cal Okafor' }).click();
    await expect(app.text('Login Failed. Please try again')).toBeVisible();
  }
  await expect(codeField(app)).toHaveValue('harbour');
  await expect(app.page.locator('iframe')).toHaveCount(0);

  await app.network.unroute('**/ssoLogin');
  await app.restart();
  await app.network.route('**/ssoLogin', fail, { times: 1 });
  await signOnPage(app).getByRole('link', { name: 'Ron Visser' }).click();
  await expect(app.text('Login Failed. Please try again')).toBeVisible();
  await signOnPage(app).getByRole('link', { name: 'Ron Visser' }).click();
  await expect(app.text('Skip this step')).toBeVisible();
  await app.press('Back');
  await app.page.waitForTimeout(500); // who goes back is not led on again
  await app.press('SUBMIT');
  await signOnPage(app).getByRole('link', { name: 'Cal Okafor' }).click();
  await expect(app.greeting('Cal Okafor')).toBeVisible();
});

test('a wrong password shows at both fields until something is typed, a lost connection at neither', async ({
  app,
}) => {
  await app.start('small phone');
  await app.press('Login With Username');
  const errors = app.text(/^The (username|password) is invalid$/);
  await app.network.route('**/auth/login', (route) => route.abort(), { times: 1 });
  await app.logIn('manager', 'guess');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(errors).toHaveCount(0);
  await app.press('LOGIN');
  await expect(errors).toHaveCount(2);
  await app.page.getByLabel('Password', { exact: true }).press('End');
  await app.page.keyboard.type('!');
  await expect(errors).toHaveCount(0);
});

test('who declines the policy leaves nothing on the device, and finds the form as it was', async ({
  app,
}) => {
  await app.start('phone');
  await app.press('Login With Username');
  // A policy that fits the screen has no end to scroll to, and counts as read. An error that the service sends is none.
  for (const status of [500, 200]) {
    const headers = { 'Cross-Origin-Embedder-Policy': 'credentialless' };
    await app.network.route('**/privacy-policy', (route) =>
      route.fulfill({ status, headers, contentType: 'text/html', body: '<!doctype html><p>Be fair.</p>' }),
    );
    await app.logIn('newcomer');
    await expect(app.page.frameLocator('iframe').getByText('Be fair.')).toBeVisible();
    await app.press('I have read and accept the Privacy Policy');
    await expect(app.control('ACCEPT')).toBeEnabled({ enabled: status === 200 });
    await app.press('DECLINE');
  }
  await expect(app.page.getByLabel('Username', { exact: true })).toHaveValue('newcomer');
  const kept = await app.page.evaluate(() => Object.keys(localStorage));
  expect(kept.filter((key) => key !== 'dataBaseVersion')).toEqual([]); // stored whenever the database has opened
  await app.restart();
  await expect(codeField(app)).toHaveValue('');
});

const faults = [
  {
    step: 'login info',
    address: '**/zrLoginInfo*',
    says: wentWrong,
    close: 'OK',
  },
  { step: 'preferences', address: '**/zrUserPreferences/all', says: null },
  {
    step: 'change to the unit',
    address: '**/impersonateUnit/*',
    says: wentWrong,
    close: 'OK',
  },
];
for (const { step, address, says, close } of faults)
  test(`a sign-in that stops at the ${step} leaves no loader, and a new press starts over`, async ({
    app,
  }) => {
    await app.start('phone');
    await app.press('Login With Username');
    await app.network.route(address, fail, { times: 1 });
    await app.logIn('regional');
    if (says) await expect(app.text(says)).toBeVisible();
    if (close) await app.press(close);
    await app.press('LOGIN');
    await expect(app.greeting('Rhea Patel')).toBeVisible();
  });

test('without a connection every way in says so', async ({ app }) => {
  await app.start('phone');
  await enter(codeField(app), 'harbour');
  await app.network.setOffline(true);
  const refusal = app.text('No internet connection');
  await expect(async () => {
    await app.press('SUBMIT');
    await expect(refusal).toBeVisible({ timeout: 500 });
  }).toPass();
  await app.press('Login With Username');
  await expect(refusal).toBeHidden();
  await app.logIn('manager');
  await expect(refusal).toBeVisible();
  await app.network.setOffline(false);
  await expect(async () => {
    await app.press('LOGIN');
    await expect(app.greeting('Mara Lindqvist')).toBeVisible({ timeout: 3000 });
  }).toPass();
});
