import type { ProductListRequest } from '../src/api/products';
import { App, bodiesOf, enter, expect, loader } from './app';
import { openInventory } from './inventory';

// What the journeys through the product search share.

export const milkCode = '2000001000205';
export const unknownCode = '2000009999990';

/** Opens a search by the dashboard's floating button. */
export async function launch(app: App, way: 'Text Search' | 'Voice search' | 'Scan barcode'): Promise<void> {
  await app.press('Search');
  await app.press(way);
}

export async function searchFor(app: App, text: string): Promise<void> {
  await enter(app.page.getByRole('searchbox'), text);
  await app.page.getByRole('searchbox').press('Enter');
}

/** Collects the bodies that ask for a first page of products, from now on. */
export const watchSearches = (app: App) => bodiesOf<ProductListRequest>(app, /productList\/paged.*page=0/);

/** Only the phone names the text above its list. */
export async function expectResultsFor(app: App, text: string): Promise<void> {
  await expect(
    app.page.getByRole('heading', { name: new RegExp(`^search results( for "${text}")?$`, 'i') }),
  ).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
}

/** The connection goes once the browser has what scanning and listening need. */
export async function startRemovingOffline(app: App): Promise<void> {
  const decoder = app.page.waitForResponse(/zxing_reader/, { timeout: 60_000 });
  await openInventory(app);
  await (await decoder).finished();
  await app.press('Remove Inventory');
  await app.network.setOffline(true);
}

/** Gives the code to the first product of the list that a text finds. */
export async function assignTo(app: App, text: string): Promise<void> {
  await searchFor(app, text);
  await app.page.getByRole('radio').first().click();
  await app.pressTwice('ASSIGN BARCODE');
}
