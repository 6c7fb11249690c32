import { App, enter, expect, field, goTo, test } from './app';
import { cameraShowing } from './barcodeFilm';
import { searchList } from './guides';
import {
  expectResultsFor,
  launch,
  searchFor,
  startRemovingOffline,
  unknownCode,
  watchSearches,
} from './search';
import { expectUsable } from './usable';

test.use(cameraShowing(unknownCode));

const prompt = (app: App) => app.page.getByRole('dialog', { name: 'No Results Found' });

for (const form of ['phone', 'tablet'] as const)
  test(`an unknown barcode is assigned, and then finds its product (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    const searches = watchSearches(app);
    await launch(app, 'Scan barcode');
    await expect(prompt(app)).toContainText(`"${unknownCode}"`);
    expect(searches).toMatchObject([{ searchText: unknownCode, barCodeSearch: true, findByES: true }]);
    await expectUsable(app);

    await app.press('ASSIGN BARCODE');
    await expect(app.page.getByRole('searchbox')).toBeFocused();
    await expect(app.control('Scan barcode').or(app.page.locator('video'))).toHaveCount(0);
    await searchFor(app, 'milk');
    await app.page.getByRole('radio').first().click();
    await expect(app.control('ASSIGN BARCODE')).toBeVisible();
    await searchList(app, 'hummus'); // which takes the picked product off the list
    await expect(app.control('ASSIGN BARCODE')).toHaveCount(0);
    await app.page.getByRole('radio').first().click();
    await app.press('ASSIGN BARCODE');
    await expect(app.text(/has been assigned/)).toBeVisible();

    // The code is still in front of the camera, and the service's search does not know it yet.
    searches.length = 0;
    await app.press('Back');
    await expect.poll(() => searches.length).toBe(1);
    await expectResultsFor(app, unknownCode);
    await expect(app.text(/^Hummus/).first()).toBeVisible();
    await expect(app.page.locator('video')).toHaveCount(0);
    expect(searches).toHaveLength(1);
    expect(searches[0]?.searchText).not.toBe(unknownCode);

    if (form === 'phone') return;
    await app.open('Home');
    await expect(app.greeting('.+')).toBeVisible();
    await expect(app.page.getByRole('dialog')).toHaveCount(0);
  });

test('without the right the prompt only tells; the text search reads on after an invalid code, but not in the background', async ({
  app,
}) => {
  await app.signIn('apprentice', 'phone');
  await launch(app, 'Scan barcode');
  await expect(prompt(app).getByRole('button')).toHaveCount(1);
  await app.restart();

  await launch(app, 'Text Search');
  const searches = watchSearches(app);
  await app.press('Scan barcode');
  const invalid = app.text('Invalid barcode. Try again.');
  await expect(invalid).toBeVisible();
  await expect.poll(() => searches.length).toBeGreaterThan(1);
  await expectUsable(app);

  await app.press('Turn the light on');
  await goTo(app, 'another app');
  await expect(app.page.locator('video')).toHaveCount(0);
  await goTo(app, 'the app');
  await expect(app.control('Turn the light on')).toBeVisible();
  const before = searches.length;
  await expect.poll(() => searches.length).toBeGreaterThan(before);

  await app.press('Enter the barcode number');
  await enter(field(app, 'Barcode number'), '99404');
  await expect(invalid).toHaveCount(0);
  await app.press('SEARCH');
  await expect(invalid).toBeVisible();
  await expectUsable(app);
  await enter(field(app, 'Barcode number'), '994040');
  await expect(invalid).toHaveCount(0);
});

test('the camera reads without a connection', async ({ app }) => {
  await startRemovingOffline(app);
  await app.press('Scan barcode');
  await expect(prompt(app)).toContainText(`"${unknownCode}"`);
});
