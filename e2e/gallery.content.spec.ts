import type { Locator, Page } from '@playwright/test';

import { App, enter, expect, test } from './app';

/** One of the component's states, with the line that tells what its host heard. */
const state = (app: App, words: string): Locator =>
  app.page.getByRole('region', { name: words, exact: true });

type Point = { x: number; y: number };
type Swipe = (page: Page, from: Point, distance: number, thumbs: Point[]) => Promise<void>;

/** From where it holds the page, so far to the right. Thumbs hold a phone meanwhile, and tremble. */
const hands: Record<'phone' | 'tablet', Swipe> = {
  async phone(page, { x, y }, distance, thumbs) {
    const fingers = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
      fingers.send('Input.dispatchTouchEvent', { type, touchPoints });
    for (const thumb of thumbs) await touch('touchStart', thumb);
    await touch('touchStart', ...thumbs, { x, y });
    await touch('touchMove', ...thumbs, { x: x + 4, y: y + 16 }); // a finger moves in an arc
    for (let moved = 5; moved <= distance; moved += 5) {
      const trembling = thumbs.map((thumb) => ({ ...thumb, x: thumb.x + (moved % 2) }));
      await touch('touchMove', ...trembling, { x: x + moved, y });
    }
    await touch('touchEnd');
  },
  async tablet({ mouse }, { x, y }, distance) {
    await mouse.move(x, y);
    await mouse.down();
    await mouse.move(x + distance, y, { steps: 10 });
    await mouse.up();
  },
};

for (const form of ['phone', 'tablet'] as const)
  test(`a swipe confirms, and a touch in passing does not (${form})`, async ({ app }) => {
    await app.start(form, '/gallery/SwipeBar');
    const drag = async (words: string, distance: number, from = 20, thumbs: Point[] = []) => {
      const { x, y } = (await state(app, words).getByRole('button').boundingBox())!;
      await hands[form](app.page, { x: x + from, y: y + 20 }, distance, thumbs);
      await app.page.waitForTimeout(600); // it springs back
    };
    const heard = state(app, 'ready').getByText('onRelease');

    await drag('ready', 0);
    await drag('ready', 210);
    await drag('disabled', 240);
    await expect(app.text('onRelease')).toHaveCount(0);

    await drag('ready', 225);
    await expect(heard).toBeVisible();

    await app.page.reload();
    await drag('ready', 300, -10); // from beside the bar
    await expect(heard).toHaveCount(0);
    await drag('ready', 225, 20, [{ x: 380, y: 800 }]); // over what that has selected
    await expect(heard).toBeVisible();

    await app.page.reload();
    await state(app, 'ready').getByRole('button').focus();
    await app.page.keyboard.press('Enter');
    await expect(heard).toBeVisible();
  });

test('Done takes the date that is shown, and a dismissal changes nothing', async ({ app }) => {
  await app.start('phone', '/gallery/DatePicker');
  const limited = state(app, 'a date within limits');
  const open = () => limited.getByRole('button', { name: 'Open' }).click();
  const field = app.page.getByLabel('Delivery Date').and(app.page.locator('input'));

  await open();
  await expect(field).toHaveValue('2026-03-10'); // the nearest day allowed
  await field.fill('2026-03-12');
  await app.page.keyboard.press('Escape');
  await expect(limited).toContainText('onClose');

  await open();
  await field.fill('2026-03-21');
  await expect(app.control('Done')).toBeDisabled();
  await field.fill('2026-03-20');
  await app.press('Done');
  await expect(limited).toContainText(`onDone "${new Date(2026, 2, 20).toISOString()}"`);
});

test('an option is taken at Done, or at once', async ({ app }) => {
  await app.start('tablet', '/gallery/OptionPicker');
  for (const [words, chosen, heard] of [
    ['taken at Done', 'Courier', 'onDone 2'],
    ['taken at once', 'Delivery', 'onDone 0'],
    ['a long list', 'Country 42', 'onDone 41'],
  ] as const) {
    await state(app, words).getByRole('button').click();
    const option = app.page.getByRole('radio', { name: chosen, exact: true });
    await expect(option).toBeInViewport(); // a long list opens at the choice of before
    await option.click();
    if (words !== 'taken at once') await app.press('Done');
    await expect(state(app, words)).toContainText(heard);
  }

  // With keys alone: Done, then the option of before, and on from there.
  await state(app, 'a long list').getByRole('button').press('Enter');
  for (const key of ['Tab', 'Tab', 'ArrowDown', 'ArrowDown', 'Shift+Tab', 'Enter'])
    await app.page.keyboard.press(key);
  await expect(state(app, 'a long list')).toContainText('onDone 42');

  await state(app, 'taken at Done').getByRole('button').click();
  await app.page.getByRole('radio', { name: 'Delivery' }).click();
  await app.page.keyboard.press('Escape');
  await expect(state(app, 'taken at Done')).toContainText('onClose');
});

test('a note takes 56 characters, ends with the return key and is handed over without blanks', async ({
  app,
}) => {
  await app.start('phone', '/gallery/AddItemNote');
  const note = state(app, 'a new note');
  const field = note.getByRole('textbox');
  await expect(field).toBeFocused();
  await app.page.keyboard.type(`  ${'1234567890'.repeat(6)}`);
  await expect(note).toContainText('56/56');
  await app.page.keyboard.press('Enter');
  await expect(field).toHaveValue('1234567890'.repeat(6).slice(0, 54));
  await expect(note).toContainText(`"data":"${'1234567890'.repeat(5)}1234","sessionId":"42"`);
});

test('a product stays readable without its picture, and locked quantities stay as they are', async ({
  app,
}) => {
  await app.start('phone', '/gallery/ProductRow');
  const counted = state(app, 'in the inventory, by weight, its picture gone');
  await expect(counted.locator('img[src*="NoImage"]').first()).toBeVisible();
  await enter(counted.getByRole('textbox'), '2.5');
  await expect(counted).toContainText('Total: $20.50');

  const locked = state(app, 'in an order, locked');
  await expect(locked.getByRole('button', { name: 'Milk, case, plus' })).toBeDisabled();
  await expect(locked.getByRole('textbox', { name: 'Milk, case' })).not.toBeEditable();
});
