import { expect, test } from '../app';
import { caseFields } from '../guides';
import { openList } from '../lists';
import { expectWithin, keyboardOf, keypadOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a plus and a digit are painted within 100 ms in a list of 300 products (${form})`, async ({
    app,
  }) => {
    await openList(app, form, 'Full stock', 'depot');
    const device = await slowDown(app);

    const before = Number(await caseFields(app).first().inputValue());
    const plus = app.page.getByRole('button', { name: /, CS, plus$/ }).first();
    expectWithin(100, `plus, shopping list, ${form}`, await timesOfPresses(app, plus));
    await expect(caseFields(app).first()).toHaveValue(String(before + 12));

    await caseFields(app).first().click();
    const press = form === 'tablet' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, shopping list, ${form}`, await timesOfDigits(app, press));
  });
