import { App, expect, Form } from './app';
import { field, loader } from './inventory';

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
  await field(app, 'Barcode number').fill(code);
  await app.press('SEARCH');
}
