import { App, enter, expect, Form, loader, wentWrong } from './app';

// What the journeys through the order history have in common.

export const pages = '**/order-invoice?*';
export const summaries = '**/detail-summary?*';
export const lines = '**/order-products-details?*';

export const failure = (app: App) => app.text(wentWrong).first();

/** The cards that are rendered. */
export const cards = (app: App) => app.page.getByRole('button', { name: /^PO#(?!.*(reorder|from cart)$)/i });

export async function openHistory(app: App, form: Form, username = 'manager'): Promise<void> {
  await app.signIn(username, form);
  await app.open('Order History');
  await expect(cards(app).first()).toBeVisible();
}

/** Types into the search of the screen in front, and sends the text at once. */
export async function search(app: App, text: string): Promise<void> {
  const box = app.page.getByRole('searchbox');
  await expect(loader(app)).toHaveCount(0);
  if (!(await box.isVisible())) await app.press('Search');
  await enter(box, text);
  await box.press('Enter');
  await expect(loader(app)).toHaveCount(0);
}

export async function openOrder(app: App, poNumber: string): Promise<void> {
  await search(app, poNumber);
  await app.press(`PO# ${poNumber}`);
  await expect(app.control('Back')).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
}

/** The details pane of the stage in view holds these texts. */
export async function expectPane(app: App, form: Form, ...texts: string[]): Promise<void> {
  const opener = app.page.getByRole('button', { name: /^Details/ });
  await opener.click();
  const pane = form === 'tablet' ? app.page.getByRole('dialog', { name: 'Details' }) : opener.locator('..');
  for (const text of texts) await expect(pane).toContainText(text);
  await (form === 'tablet' ? pane.getByRole('button', { name: 'Close' }) : opener).click();
}

export const cart = (app: App) => app.page.getByRole('button', { name: /^Cart/ });
