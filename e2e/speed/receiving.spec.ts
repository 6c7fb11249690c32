import { enter, test } from '../app';
import { continueReceipt, openReceiving } from '../receiving';
import { expectWithin, keyboardOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a receipt of 300 lines (${form})`, async ({ app }) => {
    await openReceiving(app, 'depot', form);
    if (form === 'tablet') await app.press('Search');
    await enter(app.page.getByRole('searchbox'), 'PO-BULK');
    await continueReceipt(app, 'PO-BULK');
    const device = await slowDown(app);

    const plus = app.page.getByRole('button', { name: /, cs, plus$/ }).first();
    expectWithin(100, `plus, receipt of 300 lines (${form})`, await timesOfPresses(app, plus));

    // The return key leaves the field here: in its place the text is selected, for the next digits to replace.
    const cases = app.page.getByRole('textbox', { name: /, cs$/ }).first();
    await cases.click();
    const type = keyboardOf(device);
    const times = await timesOfDigits(app, (key) =>
      key === 'Next' ? app.page.keyboard.press('Control+a') : type(key),
    );
    expectWithin(100, `digit, receipt of 300 lines (${form})`, times);
  });
