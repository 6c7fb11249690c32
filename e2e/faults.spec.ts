import { App, expect, rewrite, test, wentWrong } from './app';
import { expectUsable } from './usable';

// The service may leave anything out, or send what nobody can draw: the rest of the app goes on.

const bulletins = '**/api/bulletin?*';
const message = (app: App) => app.text(wentWrong);

type Row = Record<string, unknown>;

/** Every field but the ids is null: in the first row also the records inside it, in the others their fields. */
const nulled = (row: Row, index: number): Row =>
  Object.fromEntries(
    Object.entries(row).map(([name, value]) => {
      if (/^id$|Id$|^trackingNumber$/.test(name)) return [name, value];
      const isRecord = typeof value === 'object' && value !== null && !Array.isArray(value);
      return [name, isRecord && index > 0 ? nulled(value as Row, 0) : null];
    }),
  );

for (const form of ['phone', 'tablet'] as const) {
  test(`fields that are null are drawn empty (${form})`, async ({ app }) => {
    for (const address of [bulletins, '**/workflows', '**/api/shoppinglist?*', '**/storeBudgetWorkflow?*'])
      await rewrite<Row[]>(app, address, (rows) => rows.map(nulled));
    await rewrite<{ content: Row[] }>(app, '**/previousOrder/orders?*', (page) => ({
      content: page.content.map(nulled),
    }));
    await app.signIn('manager', form);
    await rewrite<Row>(app, '**/zrLoginInfo*', (info) => ({ ...info, fullName: null }));
    await app.restart();
    const sections = [
      'Announcements',
      'Placed Orders',
      'Shopping Lists',
      ...(form === 'tablet' ? ['Order Approval'] : []),
    ];
    for (const name of sections)
      await expect(app.page.getByRole('heading', { name, exact: true })).toBeVisible();
    const wrong = /null|undefined|NaN|Invalid Date|went wrong/;
    expect(await app.page.locator('body').ariaSnapshot()).not.toMatch(wrong);
    await app.press('Announcements, View All');
    await expect(app.text(/^announcements \(\d+\)$/i)).toBeVisible();
    expect(await app.page.locator('body').ariaSnapshot()).not.toMatch(wrong);
  });

  test(`a section, and a home, that throw take only their own place (${form})`, async ({ app }) => {
    await rewrite<Row[]>(app, bulletins, (rows) =>
      rows.map((row) => ({ ...row, senderName: { no: 'text' } })),
    );
    await app.signIn('manager', form);
    await expect(message(app)).toBeVisible();
    await expect(app.text('Placed Orders')).toBeVisible();

    // The tablet's list under the bell is an overlay, which the root draws.
    if (form === 'tablet') await app.press('Notifications');
    else await app.open('Notifications, 3');
    await expect(app.greeting('Mara Lindqvist')).toBeHidden();
    await expect(message(app)).toBeVisible();
    await expectUsable(app);
    await app.open('Manage Inventory');
    await expect(message(app)).toBeHidden();

    // The phone's home asks for them again by itself, and must not have healed before Retry.
    const answered = form === 'phone' && app.page.waitForResponse(bulletins);
    await app.open('Home');
    await answered;
    await app.network.unroute(bulletins);
    await app.press('Retry');
    await expect(app.control('Announcements, View All')).toBeVisible();
    await expect(message(app)).toBeHidden();
  });
}

test('a screen that throws has a way back', async ({ app }) => {
  await rewrite<Row[]>(app, '**/storeBudgetWorkflow?*', (rows) =>
    rows.map((row) => ({ ...row, workflowName: {} })),
  );
  await app.signIn('manager', 'phone');
  await app.page.getByRole('button', { name: /^Budget/ }).click();
  await expect(message(app)).toBeVisible();
  await app.press('Back');
  await expect(app.greeting('Mara Lindqvist')).toBeVisible();
});
