import { test } from '../app';
import { expectWithin, keyboardOf, slowDown, timesOfDigits } from './timing';

test('for comparison: what the browser alone takes for a digit', async ({ app }) => {
  await app.page.setContent('<p><input></p>'.repeat(40));
  await app.page.getByRole('textbox').first().click();
  const device = await slowDown(app);
  expectWithin(100, 'digit, a page of bare inputs', await timesOfDigits(app, keyboardOf(device)));
});
