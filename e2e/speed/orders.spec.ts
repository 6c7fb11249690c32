import { expect, test } from '../app';
import { openHistory } from '../orders';
import { expectWithin, keyboardOf, keypadOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a plus and a digit are painted within 100 ms in an order of 500 lines (${form})`, async ({ app }) => {
    await openHistory(app, form, 'depot');
    await app.press('PO# PO-LONG');
    const first = app.page.getByRole('textbox', { name: /, CS$/ }).first();
    const plus = app.page.getByRole('button', { name: /, CS, plus$/ }).first();
    await expect(first).toBeEditable();
    const inCart = Number(await first.inputValue());
    const device = await slowDown(app);

    expectWithin(100, `plus, order, ${form}`, await timesOfPresses(app, plus));
    await expect(first).toHaveValue(String(inCart + 12));
    await first.click();
    const press = form === 'tablet' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, order, ${form}`, await timesOfDigits(app, press));
  });
