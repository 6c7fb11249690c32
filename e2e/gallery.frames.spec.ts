import type { Locator } from '@playwright/test';

import { App, expect, goTo, test } from './app';

/** One of the component's states, with the line that tells what its host heard. */
const state = (app: App, words: string): Locator =>
  app.page.getByRole('region', { name: words, exact: true });

const forms = ['phone', 'tablet'] as const;

for (const form of forms) {
  test(`the topmost layer alone has the keys, and gives the focus back (${form})`, async ({ app }) => {
    await app.start(form, '/gallery/Overlay');
    const { keyboard } = app.page;
    const dialog = app.page.getByRole('dialog', { name: 'Dairy' });
    const menu = app.page.getByRole('dialog', { name: 'Menu' });

    await app.control('Open a dialog').press('Enter');
    await expect(dialog).toBeVisible();
    await expect(app.control('Open a dialog')).toHaveCount(0); // out of a screen reader's reach
    for (let presses = 0; presses < 6; presses++) {
      await keyboard.press('Tab');
      const outside = app.page.locator(':focus').and(app.page.getByRole('region').locator('*'));
      await expect(outside).toHaveCount(0);
    }

    await app.control('Open a menu over it').press('Enter');
    await expect(menu).toBeVisible();
    await keyboard.press('Escape');
    await expect(menu).toHaveCount(0);
    await expect(app.control('Open a menu over it')).toBeFocused();
    await keyboard.press('Escape');
    await expect(dialog).toHaveCount(0);
    await expect(app.control('Open a dialog')).toBeFocused();
  });

  test(`a toast can be read and closed above a dialog (${form})`, async ({ app }) => {
    await app.start(form, '/gallery/Overlay');
    await app.press('Open a dialog');
    await app.press('Show a toast');
    const toast = app.page.getByRole('alert');
    await expect(toast).toContainText('The list has been saved');
    await toast.getByRole('button').click();
    await expect(toast).toHaveCount(0);
    await expect(app.page.getByRole('dialog', { name: 'Dairy' })).toBeVisible();
  });
}

test('a toast waits for a user who is in another app', async ({ app }) => {
  await app.controlClock();
  await app.start('phone', '/gallery/Overlay');
  const toast = app.page.getByRole('alert');
  await app.press('Open a dialog');
  await app.press('Show a toast');
  await goTo(app, 'another app');
  await app.skip(9000);
  await goTo(app, 'the app');
  await expect(toast).toBeVisible();
  await app.skip(3000);
  await expect(toast).toHaveCount(0);
});

test('a loader stays with the screen that it belongs to', async ({ app }) => {
  await app.start('phone', '/gallery/Overlay');
  await app.press('Load, and go elsewhere');
  await expect(app.page.getByRole('heading', { name: 'BudgetHeader' })).toBeVisible();
  await expect(app.page.getByRole('progressbar')).toBeHidden();
  await app.press('Go back');
  await expect(app.page.getByRole('progressbar')).toBeVisible();
  await expect(app.page.getByRole('progressbar')).toBeHidden();
});

test('an awaited question answers yes, no, and no when the asking screen goes', async ({ app }) => {
  await app.start('tablet', '/gallery/useConfirm');
  const asking = state(app, 'an awaited answer');
  const answers = { YES: 'true', NO: 'false', Close: 'false' };
  for (const [button, answer] of Object.entries(answers)) {
    await asking.getByRole('button', { name: 'Delete' }).click();
    await expect(app.text('Are you sure "Dairy"?')).toBeVisible();
    await app.press(button);
    await expect(asking).toContainText(`answer ${answer}`);
  }

  const leaving = state(app, 'who asks goes');
  await leaving.getByRole('button', { name: 'Go in a second' }).click();
  await leaving.getByRole('button', { name: 'Delete' }).click();
  await expect(app.page.getByRole('dialog')).toBeVisible();
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
  await expect(leaving).toContainText('answer false');
});

test('a name is typed into the middle of another, and handed over as it stands', async ({ app }) => {
  await app.start('phone', '/gallery/NameForm');
  const renaming = state(app, 'another name');
  await renaming.getByRole('button').click();
  await expect(app.page.getByRole('textbox', { name: 'Name' })).toBeFocused();
  await app.page.keyboard.press('Home');
  await app.page.keyboard.type('Big ');
  await app.press('RENAME');
  await expect(renaming).toContainText('onSubmit "Big Walk-in cooler"');
});

for (const { page, shown, entry, close, heard } of [
  {
    page: 'PopUpMenu',
    shown: 'four actions',
    entry: 'Rename',
    close: 'CANCEL',
    heard: 'onPressAction "Rename"',
  },
  {
    page: 'BottomFloatingButton',
    shown: 'over a screen',
    entry: 'Text Search',
    close: 'Close',
    heard: 'onPressText',
  },
])
  test(`a press on an entry counts as soon as its menu takes presses (${page})`, async ({ app }) => {
    await app.controlClock();
    await app.start('phone', `/gallery/${page}`);
    const menu = state(app, shown);
    await menu.getByRole('button').click();
    await app.control(entry).hover(); // waits until it stands still
    const { x, y, width, height } = (await app.control(entry).boundingBox())!;
    await app.press(close);
    await app.page.clock.pauseAt(Date.now() + 60_000);
    await menu.getByRole('button').press('Enter');
    await app.skip(1); // it opens
    await app.skip(400);
    await app.page.mouse.click(x + width / 2, y + height / 2);
    await expect(menu).toContainText(heard);
  });

test('a sheet goes with a swipe down on its head, not with a short one', async ({ app }) => {
  await app.start('phone', '/gallery/BottomSheet');
  const sheet = state(app, 'most of the screen, closed by a swipe too');
  await sheet.getByRole('button').click();
  const head = app.page.getByRole('heading', { name: 'Products not added to cart' });
  const swipe = async (distance: number) => {
    await head.hover();
    await app.page.mouse.down();
    for (let moved = 0; moved <= distance; moved += 5) await app.page.mouse.move(150, 200 + moved);
    await app.page.waitForTimeout(200); // held still: a flick closes at any distance
    await app.page.mouse.up();
  };
  await swipe(40);
  await expect(head).toBeVisible();
  await swipe(250);
  await expect(sheet).toContainText('onClose');
});

test('a check box answers to the space bar and to the return key', async ({ app }) => {
  await app.start('tablet', '/gallery/CheckBox');
  const box = state(app, 'partly chosen, a group').getByRole('checkbox');
  await expect(box).toBeChecked({ indeterminate: true });
  await box.press('Space');
  await expect(box).toBeChecked();
  await box.press('Enter');
  await expect(box).not.toBeChecked();
});

test('the banner changes from lost to back where it stands', async ({ app }) => {
  await app.start('phone', '/gallery/ToastMessage');
  await app.press('Lose the connection');
  const banner = app.page.getByRole('alert');
  await expect(banner).toHaveText('No internet connection');
  await expect(banner).toHaveCSS('opacity', '1');
  const atTheChange = await banner.evaluate(
    (card) =>
      new Promise((resolve) =>
        new MutationObserver(() =>
          requestAnimationFrame(() => resolve(getComputedStyle(card).opacity)),
        ).observe(card, { subtree: true, childList: true, characterData: true }),
      ),
  );
  expect(atTheChange).toBe('1');
  await expect(banner).toHaveText('Internet connection is back');
});
