import { App, enter, expect, fail, field, loader, test, wentWrong } from './app';
import { continueReceipt, fillCloseDialog, openReceiving, pressClose, receiptCall } from './receiving';

// Two people with one receipt open, each on a device of their own.

const saving = receiptCall('save-partially');
const changed = 'Somebody else has changed this receipt:';

/** Does something that the app saves, and waits until it has arrived. */
const saved = (app: App, act: () => Promise<unknown>) =>
  Promise.all([app.page.waitForResponse((answer) => saving.test(answer.url()) && answer.ok()), act()]);

for (const form of ['phone', 'tablet'] as const)
  test(`each keeps what the other has entered, and sees it before the close (${form})`, async ({
    app,
    browser,
  }) => {
    test.slow();
    const context = await browser.newContext();
    const other = new App(await context.newPage(), app.address);
    for (const device of [app, other]) {
      await openReceiving(device, 'manager', form);
      await continueReceipt(device, 'PO-READY');
    }

    await saved(app, () => enter(field(app, 'Whole milk, cs'), '9'));
    await saved(other, () => other.press('Whole milk, temperature, plus'));
    await expect(field(other, 'Whole milk, cs')).toHaveValue('9');
    await enter(field(other, 'Whole milk, ea, price'), '4.5');
    await saved(other, () => other.page.keyboard.press('Tab'));
    await app.page.getByRole('button', { name: /^Sort By/ }).click();
    await app.press('Done');
    await expect(field(app, 'Whole milk, ea, price')).toHaveValue('$4.50');
    await expect(field(app, 'Whole milk, cs')).toHaveValue('9');

    // What has changed before the press on the button has not been seen either.
    await saved(app, () => enter(field(app, 'Whole milk, cs'), '7'));
    await app.page.getByRole('tab', { name: /^Additional Charges/ }).click();
    await enter(field(app, 'Tax, amount'), '12.5');
    await app.page.waitForResponse(receiptCall('createUpdateAdditionalCharges'));
    await fillCloseDialog(other);
    await other.press('CLOSE RECEIPT');
    const question = other.text(
      new RegExp(`^${changed}\nWhole milk: 7 CS .*\nAdditional Charges: \\$12.50\n`),
    );
    await expect(question).toBeVisible();
    await other.press('NO');
    await expect(field(other, 'Whole milk, cs')).toHaveValue('7');

    // A line that is not received holds the close back.
    await pressClose(other);
    await app.page.getByRole('tab', { name: /^Items/ }).click();
    await saved(app, () => enter(field(app, 'Butter, unsalted, cs'), '0'));
    await other.press('CLOSE RECEIPT');
    await expect(other.text(new RegExp(`^${changed}\n.*Butter, unsalted: 0 CS`, 's'))).toBeVisible();
    await saved(other, () => other.press('Butter, unsalted, cs, plus'));
    await expect(loader(other)).toHaveCount(0);

    await pressClose(other);
    await expect(field(other, 'Delivery notes')).toHaveValue('All cold');
    await other.press('CLOSE RECEIPT');
    await expect(other.text(/^The order receipt has been closed/)).toBeVisible();
    await enter(field(app, 'Whole milk, cs'), '8');
    await expect(app.text(/^The receipt had already been closed/)).toBeVisible();
    await context.close();
  });

test('what is typed right before the page loads again or closes arrives', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-TRUCK');
  await app.press(/^Additional Charges/);
  await enter(field(app, 'Tax, amount'), '12.5');
  await app.start('phone');
  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await enter(field(app, 'Whole milk, cs'), '7');
  await app.restart();
  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await expect(field(app, 'Whole milk, cs')).toHaveValue('7');
  await app.press(/^Additional Charges/);
  await expect(field(app, 'Tax, amount')).toHaveValue('12.5');
});

test('a count that was refused is sent once more when a tablet leaves by its rail', async ({ app }) => {
  await openReceiving(app, 'manager', 'tablet');
  await continueReceipt(app, 'PO-TRUCK');
  await app.network.route(saving, fail);
  await enter(field(app, 'Whole milk, cs'), '7');
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await app.network.unroute(saving);
  await saved(app, () => app.open('Home'));
  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await expect(field(app, 'Whole milk, cs')).toHaveValue('7');
});
