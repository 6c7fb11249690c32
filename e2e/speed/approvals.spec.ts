import { expect, test } from '../app';
import { openApprovals, openPending } from '../approvals';
import { expectWithin, keyboardOf, keypadOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a plus and a digit are painted within 100 ms in a pending order of 500 lines (${form})`, async ({
    app,
  }) => {
    await openApprovals(app, form, 'depot');
    await openPending(app, 'Quarterly stock-up');
    const first = app.page.getByRole('textbox', { name: /, CS$/ }).first();
    const plus = app.page.getByRole('button', { name: /, CS, plus$/ }).first();
    const device = await slowDown(app);

    expectWithin(100, `plus, approval, ${form}`, await timesOfPresses(app, plus));
    await expect(first).toHaveValue('14');
    await first.click();
    const press = form === 'tablet' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, approval, ${form}`, await timesOfDigits(app, press));
  });
