import type { Locator } from '@playwright/test';

import { App, enter, expect, test } from './app';
import { cameraShowing } from './barcodeFilm';
import { hears } from './speech';

test.use(cameraShowing('4006381333931'));

const state = (app: App, words: string): Locator =>
  app.page.getByRole('region', { name: words, exact: true });

test('what is said or held before the camera is searched like typed text', async ({ app }) => {
  await hears(app, '4 0 1 2');
  const isForeign = (url: URL) => url.origin !== app.address;
  await app.network.route(isForeign, (request) => request.abort()); // the decoder comes with the app
  await app.start('phone', '/gallery/SearchBarNew');
  const bar = state(app, 'searching by itself');
  await bar.getByRole('button', { name: 'Voice search' }).click();
  await expect(bar.getByRole('searchbox')).toHaveValue('4012');
  await expect(bar).toContainText('search "4012"');

  await bar.getByRole('button', { name: 'Clear' }).click();
  await expect(bar).toContainText('search ""');
  await bar.getByRole('button', { name: 'Scan barcode' }).click();
  await expect(bar.getByRole('searchbox')).toHaveValue('4006381333931');
  await expect(app.page.getByRole('dialog')).toHaveCount(0);
});

test('without camera and microphone one can still type', async ({ app }) => {
  await hears(app, null);
  await app.page.addInitScript(() =>
    Object.assign(navigator.mediaDevices, { getUserMedia: () => Promise.reject(new Error('no camera')) }),
  );
  await app.start('tablet', '/gallery/SearchBar');
  const bar = state(app, 'searching by itself');
  await bar.getByRole('button', { name: 'Voice search' }).click();
  await expect(app.page.getByRole('status')).toContainText('type instead');
  await app.press('Close');

  await bar.getByRole('button', { name: 'Scan barcode' }).click();
  await expect(app.page.getByRole('alert')).toHaveText('Access to the camera is needed');
  await app.page.getByRole('button', { name: 'Enter the barcode number' }).last().click();
  await app.page.keyboard.type('0123');
  await app.press('SEARCH');
  await expect(bar.getByRole('searchbox')).toHaveValue('0123');
});

test('the floating menu and the price range can be used with keys alone', async ({ app }) => {
  const { keyboard } = app.page;
  const tabTo = async (target: Locator) => {
    for (let presses = 0; presses < 30; presses++) {
      await keyboard.press('Tab');
      if (await target.evaluate((one) => one === document.activeElement)) return;
    }
    throw new Error('The Tab key does not reach it');
  };
  await app.start('phone', '/gallery/BottomFloatingButton');
  const button = app.control('Search');
  await tabTo(button);
  await keyboard.press('Enter');
  await expect(app.control('Close')).toBeVisible();
  await tabTo(app.control('Scan barcode'));
  await keyboard.press('Enter');
  await expect(state(app, 'over a screen')).toContainText('onPressScan');
  await expect(button).toBeFocused();
  await keyboard.press('Enter');
  await expect(app.control('Close')).toBeVisible();
  await keyboard.press('Escape');
  await expect(button).toBeFocused();

  await app.start('tablet', '/gallery/FilterPanel');
  await state(app, 'of a product list').getByRole('button').press('Enter');
  await expect(app.control('FILTER')).toBeVisible();
  await tabTo(app.control('PRICE RANGE'));
  await keyboard.press('Enter');
  await tabTo(app.page.getByRole('slider', { name: 'Lowest price' }));
  await keyboard.press('PageUp');
  await keyboard.press('ArrowRight');
  await tabTo(app.page.getByRole('slider', { name: 'Highest price' }));
  await keyboard.press('Home'); // can't pass the lower one
  await keyboard.press('PageUp');
  await tabTo(app.control('FILTER'));
  await keyboard.press('Enter');
  await expect(state(app, 'of a product list')).toContainText('"prices":[51,101]},"isFilter":true');
});

test('ticks stay when the filter is closed, and only FILTER hands them over', async ({ app }) => {
  await app.start('tablet', '/gallery/FilterPanel');
  const list = state(app, 'of a product list');
  await list.getByRole('button').click();
  await app.press('STATUS');
  await expect(app.page.getByText(/^View All/)).toHaveCount(0); // ten options
  await app.press('BRAND');
  await app.press('View All (11)');
  const search = app.page.getByRole('dialog').getByRole('searchbox');
  await enter(search, 'd 1');
  await expect(app.page.getByRole('checkbox')).toHaveCount(11);
  await enter(search, 'ND 1');
  await expect(app.page.getByRole('checkbox')).toHaveCount(3);
  await app.press('Brand 11');
  await app.press('Close');
  await expect(list).not.toContainText('appyFilter');

  await list.getByRole('button').click();
  await app.press('ATTRIBUTES');
  await app.press('Vegan'); // two of that name show as one
  await expect(app.control('BRAND, 1')).toBeVisible();
  await app.press('FILTER');
  await expect(list).toContainText('{"attributeIds":[1,3],"brands":["Brand 11"]');
});

test('the toolbar searches by voice, and keeps one column of the table', async ({ app }) => {
  await app.start('tablet', '/gallery/TabToolBar');
  const bar = state(app, 'closed');
  await bar.getByRole('button', { name: 'More' }).click();
  await app.press('SHOW AND HIDE COLUMNS');
  const columns = app.page.getByRole('checkbox');
  for (const column of await columns.all()) await column.click();
  await expect(app.page.getByRole('alert')).toHaveText('At least one column must be selected');
  await expect(app.page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  await app.press('RESET');
  await expect(app.page.getByRole('checkbox', { checked: true })).toHaveCount(6);
  await app.press('CLOSE');

  await bar.getByRole('button', { name: 'Ways to search' }).click();
  await app.press('VOICE SEARCH');
  await expect(bar.getByRole('searchbox')).toBeFocused();
  await enter(bar.getByRole('searchbox'), 'milk');
  await bar.getByRole('button', { name: 'Clear' }).click();
  await expect(bar.getByRole('searchbox')).toHaveCount(0);
});

for (const form of ['phone', 'tablet'] as const)
  test(`refused products are listed, then summed up for a moment (${form})`, async ({ app }) => {
    await app.start(form, '/gallery/useRefusedProducts');
    await app.press('Open');
    await expect(app.page.getByRole('dialog', { name: 'Products Not Added to Cart' })).toBeVisible();
    await app.press(form === 'phone' ? 'Close' : 'OK');
    await expect(app.page.getByRole('alert')).toContainText('2 items');
    await expect(app.page.getByRole('alert')).toHaveCount(0);
  });
