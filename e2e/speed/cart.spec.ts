import { expect, test } from '../app';
import { cartButton, openGroups } from '../cart';
import { caseFields } from '../guides';
import { expectWithin, keyboardOf, keypadOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a plus and a digit are painted within 100 ms in a cart of 300 lines (${form})`, async ({ app }) => {
    await app.signIn('depot', form);
    await cartButton(app).click();
    await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
    await openGroups(app);
    const plus = app.page.getByRole('button', { name: /, CS, plus$/ }).first();
    await expect(plus).toBeVisible();
    const device = await slowDown(app);

    expectWithin(100, `plus, cart, ${form}`, await timesOfPresses(app, plus));
    await expect(caseFields(app).first()).toHaveValue('13');

    await caseFields(app).first().click();
    const press = form === 'tablet' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, cart, ${form}`, await timesOfDigits(app, press));
  });
