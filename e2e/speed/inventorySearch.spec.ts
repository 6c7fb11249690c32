import { enter, expect, test } from '../app';
import { card } from '../inventory';
import { expectWithin, keyboardOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

test('among 20,000 rows and more than 1,000 hits, a plus, a digit and a searched letter are painted within 100 ms', async ({
  app,
}) => {
  test.setTimeout(600_000);
  await app.signIn('depot', 'phone');
  await app.open('Manage Inventory');
  await expect(card(app, 'Dry storage')).toBeVisible({ timeout: 60_000 });
  await app.press('Sync now'); // covers the screen until no download is under way
  await expect(app.text('Your data has been synced')).toBeVisible({ timeout: 60_000 });
  await app.press('Search');
  const box = app.page.getByRole('searchbox');
  const counts = app.page.getByRole('textbox');
  await enter(box, 'ed,');
  await expect(counts.first()).toBeVisible();

  // Whole rows are read as the list scrolls. A card is lower than 300 points.
  await counts.first().evaluate(async (field) => {
    let list = field.parentElement!;
    while (!/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement!;
    while (list.scrollTop < 1000 * 300) {
      list.scrollTop += list.clientHeight;
      await new Promise((resolve) => setTimeout(resolve, 60));
    }
  });
  await app.page.waitForTimeout(2000);
  const device = await slowDown(app);

  const plus = app.page.getByRole('button', { name: /, plus$/ }).nth(8);
  expectWithin(100, 'plus, inventory search', await timesOfPresses(app, plus));
  await counts.nth(8).click();
  expectWithin(100, 'digit, inventory search', await timesOfDigits(app, keyboardOf(device)));

  // The timing takes digits only. They are searched for like letters: from the third on, each finds numbers anew.
  await app.page.mouse.wheel(0, -100); // the search box comes back
  await enter(box, '');
  const press = keyboardOf(device);
  const typeOrClear: typeof press = (key) => (key === 'Next' ? box.selectText() : press(key));
  expectWithin(100, 'letter, inventory search', await timesOfDigits(app, typeOrClear));
});
