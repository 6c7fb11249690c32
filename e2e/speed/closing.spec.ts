import { enter, test } from '../app';
import { continueReceipt, fillCloseDialog, openReceiving } from '../receiving';
import { expectWithin, keyboardOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a review of 60 products in three levels (${form})`, async ({ app }) => {
    await openReceiving(app, 'depot', form);
    if (form === 'tablet') await app.press('Search');
    await enter(app.page.getByRole('searchbox'), 'PO-BULK');
    await continueReceipt(app, 'PO-BULK');
    await fillCloseDialog(app, { intoInventory: true });
    await app.press('CLOSE RECEIPT');
    await app.press('REVIEW ITEMS');
    const device = await slowDown(app);

    const plus = app.page.getByRole('button', { name: /Bakery, cs, plus$/ }).first();
    expectWithin(100, `plus, review of 60 products (${form})`, await timesOfPresses(app, plus));

    await app.page
      .getByRole('textbox', { name: /Bakery, cs$/ })
      .first()
      .click();
    expectWithin(100, `digit, review of 60 products (${form})`, await timesOfDigits(app, keyboardOf(device)));
  });
