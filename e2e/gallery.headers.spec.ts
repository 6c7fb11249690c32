import { expect, test } from './app';

test('failed requests leave the headers standing, with the last known accounts and cart', async ({ app }) => {
  await app.start('tablet', '/gallery/TabletFrame');
  const frame = app.page.getByRole('region', { name: 'of a home' });
  const cart = frame.getByRole('button', { name: 'Cart, $1,284.25, 12 items' });
  await expect(cart).toBeVisible();
  await frame.getByRole('button', { name: 'Every request fails' }).click();
  await expect(frame.getByRole('button', { name: /^Budget/ })).toHaveCount(0);
  await expect(frame.getByRole('button', { name: 'Harbour Kitchen - #0042' })).toContainText('2  accounts');
  await expect(cart).toBeVisible();
});

test('without a connection the panels close, and the header only says why', async ({ app }) => {
  await app.start('tablet', '/gallery/TabletFrame');
  const frame = app.page.getByRole('region', { name: 'of a home' });
  const panel = app.page.getByRole('dialog');
  for (const [control, name] of [
    [/^Budget/, 'Budget Status'],
    ['Notifications', 'Notifications'],
    [/^Accounts/, 'Accounts'],
  ] as const) {
    await frame.getByRole('button', { name: 'Lose the connection in two seconds' }).click();
    await frame.getByRole('button', { name: control }).click();
    await expect(panel).toHaveAccessibleName(name);
    await expect(panel).toHaveCount(0);
    await frame.getByRole('button', { name: 'Harbour Kitchen' }).click();
    await expect(app.page.getByRole('alert')).toContainText('Only Inventory can be taken offline');
    await frame.getByRole('button', { name: 'Connect', exact: true }).click();
  }
  await frame.getByRole('button', { name: 'Harbour Kitchen' }).click();
  await expect(app.page.getByRole('heading', { name: 'SwitchUnit' })).toBeVisible();
});

test('the budget icon beside the cart opens the budgets, not the cart', async ({ app }) => {
  await app.start('small phone', '/gallery/Header');
  const header = app.page.getByRole('region', { name: 'with the cart' });
  await header.getByRole('button', { name: /^Cart/ }).click();
  await expect(header).toContainText('onCartPress');
  await header.getByRole('button', { name: 'Budget' }).click();
  await expect(app.page.getByRole('heading', { name: 'BudgetHeader' })).toBeVisible();
});

test('a long way down folds into dots that list the levels above', async ({ app }) => {
  await app.start('tablet', '/gallery/Breadcrumb');
  const way = app.page.getByRole('region', { name: 'more levels' });
  await way.getByRole('button', { name: 'More' }).click();
  await expect(app.page.getByRole('dialog').getByRole('button')).toHaveCount(4);
  await app.control('Cold').press('Enter');
  await expect(way).toContainText('onPress 2');
});
