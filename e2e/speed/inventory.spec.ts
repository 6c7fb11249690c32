import { expect, field, test } from '../app';
import { expectWithin, keyboardOf, keypadOf, slowDown, timeOfOpening, timesOfDigits } from './timing';

const caseField = 'input[aria-label$=", CS"]';

for (const [form, keys] of [
  ['phone', 'keyboard'],
  ['tablet', 'keyboard'],
  ['tablet', 'keypad'],
] as const)
  test(`a digit is painted within 100 ms in 5,000 rows (${form}, ${keys})`, async ({ app }) => {
    await app.start(form, '/gallery/rows');
    await field(app, 'Product 1, case').click();
    const device = await slowDown(app);
    const press = keys === 'keypad' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, ${form}, ${keys}`, await timesOfDigits(app, press));
    await expect(field(app, 'Product 6, each')).toHaveValue('123');
  });

test('among 20,000 rows a location of 2,000 opens within 1 s, and a digit is painted within 100 ms', async ({
  app,
}) => {
  await app.signIn('depot', 'phone');
  await app.open('Manage Inventory');
  const location = app.page.getByRole('button', { name: /^Dry storage, \d+\/2000 / });
  await expect(location).toBeVisible({ timeout: 60_000 });
  await app.press('Sync now'); // covers the screen until no download is under way
  await expect(app.text('Your data has been synced')).toBeVisible({ timeout: 60_000 });
  const device = await slowDown(app);

  const openings = [await timeOfOpening(app, location, caseField)];
  while (openings.length < 3) {
    await app.press('Back');
    openings.push(await timeOfOpening(app, location, caseField));
  }
  expectWithin(1000, 'location', openings);

  await app.page.getByRole('textbox').first().click();
  expectWithin(100, 'digit, inventory', await timesOfDigits(app, keyboardOf(device)));
  await expect(app.page.getByRole('textbox').first()).toHaveValue('123');
});
