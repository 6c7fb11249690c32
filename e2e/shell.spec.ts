import type { Route } from '@playwright/test';

import { App, enter, expect, fail, field, Form, goTo, holdBack, rewrite, test } from './app';

const forms = ['phone', 'tablet'] as const;

/** A browser loads it a moment after the dashboard. */
const hasInventoryCode = () =>
  performance.getEntriesByType('resource').some(({ name }) => name.includes('/lazyScreens-'));

const everyHome = [
  'Home',
  'Notifications, 3',
  'Order Approvals, 12',
  'Order Guides',
  'Catalog',
  'Order History',
  'Shopping Lists',
  'Receiving',
  'Manage Inventory',
];
const homes: Record<string, readonly string[]> = {
  manager: everyHome,
  counter: ['Home', 'Notifications, 3', 'Manage Inventory'],
  // Its accounts order from order guides only, and no order waits for it.
  buyer: everyHome
    .filter((home) => home !== 'Catalog')
    .map((home) => home.replace(/^(Order Approvals).*/, '$1')),
};

for (const [user, allowed] of Object.entries(homes)) {
  test(`${user} reaches the homes that the rights allow, and no others, on a small phone`, async ({
    app,
  }) => {
    await app.signIn(user, 'small phone');
    await app.press('Menu');
    const shown = [...allowed, 'Logout', 'Close'];
    if (allowed === everyHome) {
      // Half an entry at the list's lower edge shows that there are more.
      await expect(app.control('Receiving')).toBeInViewport({ ratio: 0.4 });
      await expect(app.control('Receiving')).not.toBeInViewport({ ratio: 0.6 });
    }
    for (const name of shown) {
      await app.control(name).scrollIntoViewIfNeeded();
      await expect(app.control(name)).toBeInViewport({ ratio: 1 });
    }
    // Nor anything of the home below.
    await expect(app.page.getByRole('button', { disabled: false })).toHaveCount(shown.length);
    await app.press(allowed[0]!);
    await expect(app.control('Close')).toBeHidden();
    await expect(app.control('Menu')).toBeVisible();
  });

  test(`${user} reaches the homes that the rights allow, and no others, on a tablet`, async ({ app }) => {
    await app.signIn(user, 'tablet');
    const shown = allowed.filter((home) => !home.startsWith('Notifications'));
    for (const name of shown)
      await expect(app.page.getByRole('tab', { name, exact: true })).toBeInViewport({ ratio: 1 });
    await expect(app.page.getByRole('tab')).toHaveCount(shown.length);
  });
}

test('the enterprise lends its colours and its logo, also to a user without a full name', async ({ app }) => {
  const logo = app.network.waitForEvent('response', (answer) =>
    answer.url().endsWith('/harbour/Header_45@3x.png'),
  );
  await rewrite(app, '**/zrLoginInfo?*', ({ fullName: _, ...info }: { fullName: string }) => info);
  await app.start('tablet');
  await app.press('Login With Username');
  await app.logIn('manager');
  expect((await logo).status()).toBe(200);
  await expect(app.page.getByRole('navigation')).toHaveCSS('background-color', 'rgb(0, 86, 91)');
  await expect(app.page.getByRole('heading', { name: 'Home' })).toBeVisible();
});

for (const form of forms) {
  test(`one moves between the homes (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await app.open('Order Guides');
    await expect(app.page.getByRole('heading', { name: 'Order Guides' })).toBeVisible();
    await app.open('Manage Inventory');
    await expect(app.text('Manage Inventory')).toBeVisible();
    await rewrite(app, '**/cartsummaryinfo?*', () => ({ itemCount: 2, totalPrice: 20.5 })); // a colleague orders, too
    await app.open('Home');
    await expect(app.greeting('Mara Lindqvist')).toBeVisible();
    await expect(app.control('Cart, $20.50, 2 items')).toBeVisible();
  });

  test(`a restart leads back to the dashboard, in the user's language (${form})`, async ({ app }) => {
    await app.signIn('french', form);
    await app.restart();
    await expect(app.greeting('Hélène Côté')).toBeVisible();
    await expect(app.page.locator('html')).toHaveAttribute('lang', 'fr-CA'); // a screen reader's voice
  });

  test(`an access token that expires at work goes unnoticed (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    const refused = await expireToken(app, '/company/');
    await app.restart();
    await app.open('Catalog'); // is there once the accounts are
    await expect(app.page.getByRole('heading', { name: 'Catalog' })).toBeVisible();
    expect(refused()).toBeGreaterThan(0);
  });

  test(`a sign-in that can't be renewed ends before the homes show (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await expireToken(app, '/');
    await app.network.route('**/common/api/auth/token', refuse);
    const called: string[] = [];
    const before = app.page;
    app.network.on('request', (request) => {
      if (request.frame().page() !== before) called.push(new URL(request.url()).pathname);
    });
    await app.restart();
    await expect(app.control('Login With Username')).toBeVisible();
    expect(called.filter((path) => path.startsWith('/company/'))).toEqual([]); // the dashboard's first questions
    expect(await storedTokens(app)).toEqual([]);
  });

  test(`without a connection only the inventory goes on (${form})`, async ({ app }) => {
    const alert = app.page.getByRole('dialog', { name: 'No internet connection' });
    await app.signIn('manager', form);
    await app.page.waitForFunction(hasInventoryCode);
    if (form === 'phone') await app.press('Menu');
    await app.network.setOffline(true);
    await expect(alert).toBeVisible();
    await app.press('Retry');
    await expect(alert).toBeVisible();
    await app.press('Go To Inventory');
    await expect(app.text('Manage Inventory')).toBeVisible();
    await expect(app.page.getByRole('dialog')).toHaveCount(0); // nor does the menu lie over it
  });

  test(`the connection's return closes the alert (${form})`, async ({ app }) => {
    const alert = app.page.getByRole('dialog', { name: 'No internet connection' });
    await app.signIn('manager', form);
    await app.network.setOffline(true);
    await expect(alert).toBeVisible();
    await app.network.setOffline(false);
    await expect(alert).toBeHidden();
    await expect(app.greeting('Mara Lindqvist')).toBeVisible();
  });
}

test('a browser that has lost the connection before it had the inventory says so, and opens it later', async ({
  app,
}) => {
  const code = '**/lazyScreens-*';
  await app.network.route(code, (route) => route.abort());
  await app.signIn('manager', 'phone');
  await app.network.setOffline(true);
  await app.press('Go To Inventory');
  await expect(app.text('No internet connection')).toBeVisible();
  await app.network.unroute(code);
  await app.network.setOffline(false);
  await expect(app.text('Manage Inventory')).toBeVisible();
});

const signOuts: readonly { form: Form; service: string; answer: (route: Route) => Promise<void> }[] = [
  { form: 'phone', service: 'answers', answer: (route) => route.continue() },
  { form: 'tablet', service: 'answers', answer: (route) => route.continue() },
  { form: 'phone', service: 'fails', answer: fail },
  { form: 'tablet', service: "can't be reached", answer: (route) => route.abort() },
];
for (const { form, service, answer } of signOuts)
  test(`one signs out when the service ${service} (${form})`, async ({ app }) => {
    await app.signIn('french', form);
    await app.page.evaluate(() => localStorage.setItem('accessCode', 'NORTH')); // as the access-code screen leaves it
    await app.restart();
    await expect(app.greeting('Hélène Côté')).toBeVisible();
    await app.network.route('**/auth/logout', answer);
    await app.open('Se déconnecter');
    await expect(app.control("Se connecter avec un nom d'utilisateur")).toBeVisible();
    expect(await storedTokens(app)).toEqual([]);
    await app.restart();
    await expect(app.control("Se connecter avec un nom d'utilisateur")).toBeVisible();
    expect(await app.page.evaluate(() => localStorage.getItem('accessCode'))).toBe('NORTH');
  });

test('after a sign-out from another home, the next sign-in finds the dashboard complete', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await app.open('Order History');
  await app.open('Logout');
  await app.press('Login With Username');
  await app.logIn('manager');
  await expect(app.control('Inventory In Progress')).toContainText(/[1-9]\d*Items counted/); // not 0 of 0
});

test('a late answer does not bring a token back after the sign-out', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await expireToken(app, '/order/');
  const renewal = await holdBack(app, '**/common/api/auth/token');
  await app.open('Home'); // asks for the newest orders
  await renewal.asked;
  await app.open('Logout');
  await expect(app.control('Login With Username')).toBeVisible();
  renewal.letGo();
  await app.page.waitForTimeout(500);
  expect(await storedTokens(app)).toEqual([]);
});

test('a required upgrade can not be got round', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await requireVersion(app, '9.0.0|true');
  await app.restart();
  const question = app.page.getByRole('dialog', { name: 'New Version Available' });
  for (let times = 0; times < 2; times++) {
    await expect(question).toContainText('9.0.0');
    const store = app.page.waitForEvent('popup');
    await app.press('Update');
    await (await store).close();
  }
  await goTo(app, 'another app');
  await goTo(app, 'the app');
  await expect(question).toBeVisible();
  await expect(app.greeting('Mara Lindqvist')).toBeHidden();
});

test('an optional upgrade can be put off', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await requireVersion(app, '9.0.0|false');
  await app.restart();
  await app.press('No, Thanks');
  await expect(app.greeting('Mara Lindqvist')).toBeVisible();
});

test('a sign-in on a page from before a new version leads into that one', async ({ app }) => {
  await app.start('phone');
  await app.press('Login With Username');
  await replaceVersion(app);
  const newPage = app.page.waitForRequest('**/_expo/new/**');
  await app.logIn('manager');
  await newPage;
  await expect(app.greeting('Mara Lindqvist')).toBeVisible();
  await app.open('Catalog');
  await expect(app.page.getByRole('heading', { name: 'Catalog' })).toBeVisible();
});

test("the browser's Back leaves neither the app nor a screen", async ({ app }) => {
  await app.start('phone');
  await app.press('Login With Username');
  const username = field(app, 'Username');
  await enter(username, 'manager');
  for (let times = 0; times < 2; times++) {
    await app.page.goBack();
    await expect.poll(() => app.page.evaluate('history.state')).toBe('app'); // a page can't undo two at once
  }
  await expect(username).toHaveValue('manager');
  await app.page.reload();
  await app.press('Login With Username');
  await app.page.goBack();
  await expect(username).toBeVisible();
});

test('an address that browsers hold for unsafe is refused in words', async ({ app }) => {
  const address = 'http://brevana.test';
  await app.network.route(`${address}/**`, async (route) =>
    route.fulfill({
      response: await route.fetch({ url: route.request().url().replace(address, app.address) }),
    }),
  );
  await app.page.goto(address);
  await expect(app.text(/begins with https/)).toBeVisible();
});

test('no token can be read in the browser or in a log', async ({ app }) => {
  const seen: string[] = [];
  app.page.on('console', (message) => seen.push(message.text()));
  const reply = app.page.waitForResponse('**/common/api/auth/login');
  await app.signIn('manager', 'phone');
  const { token, refreshToken } = (await (await reply).json()) as { token: string; refreshToken: string };
  seen.push(await everythingStored(app));
  expect(seen.join()).toContain('unitData'); // the look into the storage works
  for (const secret of [token, refreshToken]) expect(seen.join()).not.toContain(secret.split('.')[1]);
  expect(await storedTokens(app)).toEqual(['accessToken', 'refreshToken']);
});

const refuse = (route: Route) => route.fulfill({ status: 401, json: { message: 'Expired' } });

/** From now on the service refuses the present access token below a path. Gives a count of the refusals. */
async function expireToken(app: App, path: string): Promise<() => number> {
  let expired: string | undefined;
  let refusals = 0;
  await app.network.route(
    (address) => address.pathname.startsWith(path),
    (route) => {
      const token = route.request().headers()['x-authorization'];
      const isRenewal = route.request().url().endsWith('/auth/token');
      if (!token || isRenewal || token !== (expired ??= token)) return route.fallback();
      refusals++;
      return refuse(route);
    },
  );
  return () => refusals;
}

const requireVersion = (app: App, value: string) =>
  app.network.route('**/getByName?*zr.app.version*', (route) => route.fulfill({ json: { value } }));

/**
 * The server gives out a new version: the same one, its first scripts under other names. Until that is opened, the page
 * comes in place of all other code, as from most servers.
 */
async function replaceVersion(app: App): Promise<void> {
  const page = await (await app.page.request.get(app.address)).text();
  const answer = { contentType: 'text/html', body: page.replaceAll('/_expo/', '/_expo/new/') };
  let isOpen = false;
  await app.network.route(`${app.address}/`, (route) => route.fulfill(answer));
  await app.network.route('**/_expo/**', (route) => {
    const address = route.request().url();
    isOpen ||= address.includes('/new/');
    return isOpen ? route.continue({ url: address.replace('/new/', '/') }) : route.fulfill(answer);
  });
}

/** The names of the secrets that the browser keeps. */
const storedTokens = (app: App) =>
  app.page.evaluate(async () => {
    const result = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await result(indexedDB.open('credentials'));
    const names = await result(database.transaction('secrets').objectStore('secrets').getAllKeys());
    database.close();
    return names.filter((name) => name !== ':key');
  });

/** Every text and every byte that a script of the page could read. */
const everythingStored = (app: App) =>
  app.page.evaluate(async () => {
    const result = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const text = (value: unknown): string => {
      if (value instanceof ArrayBuffer) return new TextDecoder('latin1').decode(value);
      if (ArrayBuffer.isView(value)) return new TextDecoder('latin1').decode(value);
      if (value instanceof CryptoKey) return `key that can ${value.extractable ? '' : 'not '}be read`;
      return typeof value === 'object' && value
        ? Object.entries(value)
            .map(([k, v]) => k + text(v))
            .join()
        : String(value);
    };
    const found = [JSON.stringify(localStorage), JSON.stringify(sessionStorage), document.cookie];
    for (const { name } of await indexedDB.databases()) {
      const database = await result(indexedDB.open(name!));
      for (const store of database.objectStoreNames)
        found.push(...(await result(database.transaction(store).objectStore(store).getAll())).map(text));
      database.close();
    }
    return found.join('\n');
  });
