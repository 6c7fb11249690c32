import { App, enter, expect, field, Form, loader } from './app';

// What the journeys through receiving share.

export const receiptCall = (name: string) => new RegExp(`/receipts/${name}(\\?|$)`);

export async function openReceiving(app: App, username: string, form: Form): Promise<void> {
  await app.signIn(username, form);
  await app.open('Receiving');
}

/** From the receiving home to the lines of a receipt in progress. */
export async function continueReceipt(app: App, poNumber: string): Promise<void> {
  await app.press(`CONTINUE CREATING RECEIPT, PO# ${poNumber}`);
  await expect(app.page.getByRole('textbox', { name: /, price$/ }).first()).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
}

/** The browser has no camera here: the code is typed. */
export async function scan(app: App, code: string): Promise<void> {
  await app.press('Scan barcode');
  await app.control('Enter the barcode number').first().click();
  await enter(field(app, 'Barcode number'), code);
  await app.press('SEARCH');
}

/** One of a line's actions: in its menu on phones, a link on tablets. */
export async function actOnLine(app: App, form: Form, name: string, action: string): Promise<void> {
  if (form !== 'tablet') await app.press(`${name}, more`);
  await app.press(form === 'tablet' ? `${name}, ${action}` : action);
}

/** The editor's button, in either form. */
export const pressClose = (app: App) =>
  app.page.getByRole('button', { name: /^(Close Receipt|MARK AS RECEIVED)$/ }).click();

/** Opens the close dialog, and fills in what it needs. */
export async function fillCloseDialog(app: App, { intoInventory = false } = {}): Promise<void> {
  await pressClose(app);
  await enter(field(app, 'Delivery notes'), ' All cold ');
  await enter(field(app, 'Invoice Number'), 'INV-1');
  if (intoInventory) await app.press('Add Item(s) to inventory');
}
