import { App, bodiesOf, enter, expect, fail, Form, test, wentWrong } from './app';

const forms: readonly Form[] = ['phone', 'tablet'];

const unit = (app: App, name: string) =>
  app.page.getByRole('button', { name }).or(app.page.getByRole('radio', { name })).filter({ visible: true });

test.beforeEach(({ app }) => app.network.route('**/api/bulletin?*', (route) => route.fulfill({ json: [] })));

async function logIn(app: App, form: Form, username: string): Promise<void> {
  await app.start(form);
  await app.press('Login With Username');
  await app.logIn(username);
}

/** Opens the list of units from the unit's name in the menu, or in the tablet's header. */
async function openSwitcher(app: App, form: Form, current: string): Promise<void> {
  if (form !== 'tablet') await app.press('Menu');
  await unit(app, current).first().click(); // orders below may name it, too
  await expect(app.text('PRIMARY UNIT')).toBeVisible();
}

for (const form of forms) {
  test(`a primary unit is named once, changed later and taken away again (${form})`, async ({ app }) => {
    await logIn(app, form, 'relief');
    await app.press('SELECT PRIMARY UNIT');
    await app.doubleTap(unit(app, 'Pier Kiosk'), 150); // leaves it ticked
    await app.network.route('**/zrUserPreferences', fail, { times: 1 });
    await app.press('SET AS PRIMARY UNIT');
    await expect(app.text(wentWrong)).toBeVisible();
    await app.press('SET AS PRIMARY UNIT');
    await expect(app.greeting('Ron Visser')).toBeVisible();

    await app.open('Shopping Lists');
    await openSwitcher(app, form, 'Pier Kiosk');
    await app.press('Change');
    await unit(app, 'Harbour Grill').click();
    await app.press('SET AS PRIMARY UNIT');
    await expect(app.text('Select Your Primary Unit')).toBeHidden();
    await expect(unit(app, 'Pier Kiosk')).toBeChecked(); // still the current one
    await app.press('Change');
    await unit(app, 'Harbour Grill').click(); // takes the tick away
    await app.press('DONE');
    await expect(app.text('No Unit Selected')).toBeVisible();
    await app.press('Back');
    await expect(app.text('Shopping Lists')).toBeVisible(); // where the unit's name was pressed
  });

  test(`who skips the choice picks a unit, and changes to another (${form})`, async ({ app }) => {
    await logIn(app, form, 'relief');
    await app.press('Skip this step');
    await expect(unit(app, 'Harbour Grill')).toBeVisible();
    await app.pressTwice('Back');
    await app.press('Skip this step');
    const changes = bodiesOf(app, /impersonateUnit/);
    await unit(app, 'Harbour Grill').evaluate((row: HTMLElement) => [row.click(), row.click()]);
    await expect(app.greeting('Ron Visser')).toBeVisible();
    expect(changes).toHaveLength(1);

    await app.open('Catalog');
    await openSwitcher(app, form, 'Harbour Grill');
    await unit(app, 'Pier Kiosk').click();
    await expect(unit(app, 'Pier Kiosk')).toBeChecked();
    await app.press('Back');
    await expect(app.greeting('Ron Visser')).toBeVisible(); // this unit has no catalog
    await app.restart();
    if (form !== 'tablet') await app.press('Menu');
    await expect(unit(app, 'Pier Kiosk').first()).toBeVisible();
  });
}

test('a long list comes after a failure, page by page, and a search finds what no page has shown yet', async ({
  app,
}) => {
  await logIn(app, 'phone', 'district');
  const skip = app.control('Skip this step');
  await skip.click({ trial: true });
  await app.doubleTap(skip, 250);
  await expect(unit(app, 'Ashgrove Dining Hall 1')).toBeVisible();
  await app.press('Back'); // the second tap has chosen no unit
  await app.network.route('**/unitList?*', fail, { times: 1 });
  await skip.click();
  await app.press('Retry');
  await expect(unit(app, 'Ashgrove Dining Hall 1')).toBeVisible();
  await expect(unit(app, 'Lakeside Dining Hall 6')).toHaveCount(0);

  let asked = 0;
  const secondPage = '**/unitList?page=1&*';
  await app.network.route(secondPage, async (route) => {
    asked += 1;
    await app.page.waitForTimeout(100); // the spinner shows meanwhile
    await fail(route);
  });
  await expect(async () => {
    await app.page.mouse.move(200, 500);
    await app.page.mouse.wheel(0, 2000);
    await expect.poll(() => asked, { timeout: 500 }).toBeGreaterThan(0);
  }).toPass();
  await app.page.waitForTimeout(500); // the list has come to rest
  const before = asked;
  await app.page.waitForTimeout(700);
  expect(asked).toBe(before); // it doesn't ask again by itself
  await app.network.unroute(secondPage);

  await app.page.mouse.wheel(0, -600);
  await expect(async () => {
    await app.page.mouse.move(200, 500);
    await app.page.mouse.wheel(0, 2000);
    await expect(unit(app, 'Northfield School Kitchen')).toBeInViewport({ timeout: 300 });
  }).toPass();
  await app.page.mouse.wheel(0, -200);
  await enter(app.page.getByRole('searchbox'), 'DH-130');
  await expect(unit(app, 'Lakeside Dining Hall 6')).toBeVisible();
  await expect(unit(app, 'Dining Hall')).toHaveCount(1);
  await enter(app.page.getByRole('searchbox'), 'nowhere');
  await expect(app.text('No units found')).toBeVisible();
});

const steps = [
  { step: 'change to the unit', address: '**/impersonateUnit/*', current: 'Harbour Grill' },
  { step: 'accounts', address: '**/company/v1/api/accounts?*', current: 'Pier Kiosk' },
];
for (const { step, address, current } of steps)
  test(`a switch that fails at the ${step} says so and leaves no loader`, async ({ app }) => {
    await app.signIn('regional', 'phone');
    await openSwitcher(app, 'phone', 'Harbour Grill');
    await app.network.route(address, fail);
    await unit(app, 'Pier Kiosk').click();
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(unit(app, current)).toBeChecked();
    await app.network.unroute(address);
    await unit(app, 'Northfield School Kitchen').click();
    await expect(unit(app, 'Northfield School Kitchen')).toBeChecked();
  });
