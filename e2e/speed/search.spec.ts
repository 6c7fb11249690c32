import { expect, test } from '../app';
import { productPages } from '../guides';
import { launch } from '../search';
import { expectWithin, keyboardOf, slowDown, timesOfDigits } from './timing';

test('above 500 recent searches, a typed letter is painted within 100 ms', async ({ app }) => {
  test.setTimeout(600_000);
  await app.signIn('manager', 'tablet');
  await launch(app, 'Text Search');
  const box = app.page.getByRole('searchbox');

  // A tablet stays on the screen after a search without hits, and remembers it.
  await app.network.route(productPages, (route) =>
    route.fulfill({ json: { content: [], totalElements: 0 } }),
  );
  for (let count = 1; count <= 500; count++) {
    await box.fill(`search ${count}`);
    await box.press('Enter');
    await app.page.waitForSelector('[role=alert]');
  }
  await app.press('Clear');
  const newest = () => app.control('search 500, 0 items');
  await expect(newest()).toBeVisible({ timeout: 240_000 }); // the database catches up

  // A user's searches are those of months. What so many leave in the memory at once is cleared while somebody types.
  await app.restart();
  await launch(app, 'Text Search');
  await expect(newest()).toBeVisible();

  // The timing takes digits only, which the field treats like letters.
  const field = app.page.getByRole('searchbox');
  await field.click();
  const input = (await field.elementHandle())!; // looking for it again would be work for the slowed page
  const press = keyboardOf(await slowDown(app));
  const typeOrClear: typeof press = (key) =>
    key === 'Next' ? input.evaluate((box: HTMLInputElement) => box.select()) : press(key);
  expectWithin(100, 'letter, text search', await timesOfDigits(app, typeOrClear));
});
