import type { Locator } from '@playwright/test';

import { App, expect, test } from './app';

const field = (app: App, name: string): Locator => app.page.getByRole('textbox', { name, exact: true });
const focusedName = (app: App) => app.page.locator(':focus').getAttribute('aria-label');

async function pressNext(app: App, from: string): Promise<void> {
  await app.press('Next');
  await expect.poll(() => focusedName(app)).not.toBe(from);
}

test('digits typed quickly all arrive, in order, though the host saves slowly', async ({ app }) => {
  await app.start('phone', '/gallery/Counter');
  const state = app.page.getByRole('region', { name: 'slow host' });
  await state.getByRole('textbox').click();
  await app.page.keyboard.type('2345');
  await expect(state.getByText('onChangeText "2345"')).toBeVisible();
  const plus = state.getByRole('button', { name: 'Milk, case, plus' });
  for (let press = 0; press < 3; press++) await plus.click();
  await app.page.waitForTimeout(1000); // all answers are there
  await expect(state.getByRole('textbox')).toHaveValue('2348');
});

test('a refused quantity gives way to the old one', async ({ app }) => {
  await app.start('phone', '/gallery/Counter');
  for (const [name, typed, kept] of [
    ['refusing host', '8', '5'],
    ['at most 999', '1000', '100'],
  ] as const) {
    const state = app.page.getByRole('region', { name });
    await state.getByRole('textbox').click();
    await app.page.keyboard.type(typed);
    await expect(state.getByRole('textbox')).toHaveValue(kept);
  }
});

test('the return key goes on to the next field, and the keyboard stays', async ({ app }) => {
  await app.start('phone', '/gallery/rows');
  await field(app, 'Product 1, case').click();
  await app.page.keyboard.type('12\n3\n4');
  await expect(field(app, 'Product 1, case')).toHaveValue('12');
  await expect(field(app, 'Product 1, each')).toHaveValue('3');
  await expect(field(app, 'Product 2, case')).toHaveValue('4');
});

test('a click at another number selects it, also where one before has placed the caret', async ({ app }) => {
  await app.start('phone', '/gallery/rows');
  const number = field(app, 'Product 1, case');
  await number.click();
  await app.page.keyboard.type('12\n');
  for (let click = 0; click < 2; click++) await number.click();
  await app.page.keyboard.press('Enter');
  await number.click(); // the mouse has not moved
  await app.page.keyboard.type('3');
  await expect(number).toHaveValue('3');
});

test('a long list is filled with the keypad alone, also after sorting and paging', async ({ app }) => {
  test.setTimeout(120_000);
  await app.start('tablet', '/gallery/KeyboardBottomView'); // 60 products in pages of 20
  await field(app, 'Product 18, case').scrollIntoViewIfNeeded();
  await field(app, 'Product 18, case').click();
  const filled: string[] = [];
  for (let quantity = 10; quantity < 20; quantity++) {
    const name = (await focusedName(app))!;
    filled.push(name);
    await expect(app.page.locator(':focus')).toHaveAttribute('inputmode', 'none');
    await expect(app.page.locator(':focus')).toBeInViewport({ ratio: 1 });
    for (const digit of String(quantity)) await app.press(digit);
    await expect(field(app, name)).toHaveValue(String(quantity));
    await pressNext(app, name);
  }
  const rows = [18, 19, 20, 21, 22].map((product) => `Product ${product}`);
  expect(filled).toEqual(rows.flatMap((product) => [`${product}, case`, `${product}, each`]));

  await app.press('Done');
  await app.press('Turn the order round');
  await field(app, 'Product 40, each').click(); // in the place of Product 21
  for (const name of ['Product 39, case', 'Product 39, each']) {
    await pressNext(app, (await focusedName(app))!);
    expect(await focusedName(app)).toBe(name);
  }
});

test('after the last field the keypad goes on with the first', async ({ app }) => {
  await app.start('tablet', '/gallery/KeyboardBottomView');
  await field(app, 'Product 1, case').click();
  await expect(app.control('Prev')).toBeDisabled();
  const last = field(app, 'Product 60, each');
  await expect(async () => {
    await app.page.mouse.wheel(0, 1000);
    await expect(last).toBeInViewport({ timeout: 500 });
  }).toPass();
  await last.click();
  await pressNext(app, 'Product 60, each');
  await expect(field(app, 'Product 1, case')).toBeFocused();
  await expect(field(app, 'Product 1, case')).toBeInViewport({ ratio: 1 });
});

test('the tablet frame brings the keypad to the fields of its screen', async ({ app }) => {
  await app.start('tablet', '/gallery/TabletFrame');
  await field(app, 'Milk, case').click();
  await expect(field(app, 'Milk, case')).toHaveAttribute('inputmode', 'none');
  for (const key of ['1', '.', '5', 'Next', '7', 'Done']) await app.press(key);
  await expect(field(app, 'Milk, case')).toHaveValue('1.5');
  await expect(field(app, 'Oats, case')).toHaveValue('7');
  await expect(app.control('Done')).toHaveCount(0);
  await expect(app.text('onDonePress')).toBeVisible();
});

test('a list is ordered as many times as its field shows', async ({ app }) => {
  await app.start('phone', '/gallery/ListTimes');
  const state = app.page.getByRole('region', { name: 'not in the cart' });
  await state.getByRole('button').click();
  await field(app, 'Shopping Lists').click();
  await app.page.keyboard.type('2.5');
  await expect(field(app, 'Shopping Lists')).toHaveValue('25');
  await app.press('ADD LIST TO CART');
  await expect(state).toContainText('onSubmit 25');
});
