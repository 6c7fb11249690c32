import type { Route } from '@playwright/test';

import { App, enter, expect, field, Form, loader, test } from './app';
import { openGuide, productPages, scrollList } from './guides';

// A bad network: answers come after the user or the unit has changed, never, or from a guest network's sign-in page.

const stored = (app: App) => app.page.evaluate(() => JSON.stringify({ ...localStorage }));

async function switchToSchool(app: App, form: Form = 'phone'): Promise<void> {
  if (form !== 'tablet') await app.press('Menu');
  await app.page.getByRole('button', { name: 'Harbour Grill' }).first().click(); // orders below may name it, too
  await app.page.getByRole('radio', { name: 'Northfield School Kitchen' }).click();
}

/** Keeps the next request to this address waiting; the promise gives it. Later ones pass. */
async function holdNext(app: App, address: string): Promise<{ held: Promise<Route> }> {
  let hold: ((route: Route) => void) | null = null;
  const held = new Promise<Route>((resolve) => (hold = resolve));
  // Not `times: 1`: the browser lets a waiting request go once its handler has been removed.
  await app.network.route(address, (route) => {
    if (hold) hold(route);
    else void route.fallback();
    hold = null;
  });
  return { held };
}

/** Answers it, and waits until the app has had its turn. */
async function answer(app: App, route: Route, status: number, json: object): Promise<void> {
  await route.fulfill({ status, json });
  await (await route.request().response())?.finished();
  await app.page.evaluate(() => fetch('/').then(() => new Promise(requestAnimationFrame)));
}

test('the cart of the unit just left does not reach the next one', async ({ app }) => {
  const { held } = await holdNext(app, '**/cartsummaryinfo?*');
  await app.signIn('regional', 'phone');
  const newCart = app.network.waitForEvent('response', (one) => one.url().includes('storeBudgetWorkflow'));
  await switchToSchool(app);
  await newCart;
  await app.press('Back');
  await answer(app, await held, 200, { itemCount: 77, totalPrice: 7777 });
  await expect(app.greeting('Rhea Patel')).toBeVisible();
  await expect(app.text(/77/)).toHaveCount(0);
});

test('the next user gets neither the login info nor the repeated requests of the first', async ({ app }) => {
  await app.controlClock();
  await app.signIn('manager', 'phone');
  const info = await holdNext(app, '**/zrLoginInfo?*');
  const lists = await holdNext(app, '**/api/shoppinglist?*');
  const signOut = await holdNext(app, '**/auth/logout');
  await app.restart();
  await info.held;
  await app.skip(10_000);
  await app.open('Logout');
  await signOut.held;
  await app.skip(10_000);
  await app.press('Login With Username');
  await app.logIn('counter');
  await expect(app.text('Inventory In Progress')).toBeVisible();

  const sent: string[] = [];
  app.network.on('request', (request) => {
    if (/auth\/(token|logout)|shoppinglist/.test(request.url())) sent.push(request.url());
  });
  await answer(app, await lists.held, 401, {});
  await answer(app, await signOut.held, 401, {});
  await answer(app, await info.held, 200, { username: 'manager', fullName: 'Mara Lindqvist' });
  await expect(app.greeting('Cal Okafor')).toBeVisible();
  expect(await stored(app)).not.toContain('Mara');
  expect(sent).toEqual([]);
});

test('Next after the last product waits for the page that is loading, and so do the digits', async ({
  app,
}) => {
  const { held } = await holdNext(app, `${productPages}page=1&*`); // a list may ask for it as soon as it opens
  await openGuide(app, 'tablet', ['Main order guide', 'Other brands']);
  await expect(field(app, 'Whole milk, Alder, CS')).toBeVisible();
  const last = field(app, 'Guacamole, Alder, CS');
  await expect(async () => {
    await scrollList(app, 3000);
    await expect(last).toBeInViewport({ timeout: 200 });
  }).toPass();
  const page = await held;
  await last.click();
  await app.press('Next');
  await app.press('7');
  await app.page.keyboard.type('5\n6');
  await page.continue();
  await expect(field(app, 'Sturgeon caviar, Alder, CS')).toHaveValue('75');
  await expect(field(app, 'Sturgeon caviar, Alder, EA')).toHaveValue('6');
  await expect(last).toHaveValue('0');
});

const faults = {
  'is never answered': () => undefined,
  'is answered with a web page': (route: Route) =>
    route.fulfill({ contentType: 'text/html', body: '<h1>Welcome to our guest network</h1>' }),
};

// One for each way in which the app gets past a request.
const cases = [
  { form: 'tablet', occasion: 'start', path: 'zrLoginInfo', how: 'is answered with a web page' },
  { form: 'phone', occasion: 'start', path: 'api/bulletin', how: 'is never answered' },
  { form: 'tablet', occasion: 'unit switch', path: 'api/accounts', how: 'is never answered' },
  { form: 'phone', occasion: 'unit switch', path: 'impersonateUnit', how: 'is never answered' },
  { form: 'phone', occasion: 'unit switch', path: 'impersonateUnit', how: 'is answered with a web page' },
] as const;

for (const { form, occasion, path, how } of cases)
  test(`a count goes up with its week when ${path} at a ${occasion} ${how} (${form})`, async ({ app }) => {
    await app.controlClock();
    await app.signIn('regional', form);
    await expect(app.text('Inventory In Progress')).toBeVisible();
    await expect(app.text('Announcements')).toBeVisible();
    const { held } = await holdNext(app, `**/*${path}**`);
    if (occasion === 'start') await app.restart();
    else await switchToSchool(app, form);
    await faults[how](await held);
    if (how === 'is never answered') await app.skip(path === 'impersonateUnit' ? 60_000 : 10_000);
    if (occasion !== 'start') await app.press('Back');
    await expect(loader(app)).toHaveCount(0);

    await app.open('Manage Inventory');
    await app.page.getByRole('button', { name: /^Unassigned, / }).click();
    const upload = app.network.waitForEvent('request', (one) => one.url().includes('updateInventory'));
    await enter(app.page.getByRole('textbox', { name: /, CS$/ }).first(), '7');
    if (form === 'phone')
      await app.press('Back'); // sends at once
    else await app.skip(6000);
    expect((await upload).url()).toMatch(/fiscalInventoryId=\d+/);
  });
