import { App, enter, expect, Form, loader } from './app';

// What the journeys through order guides and catalogs have in common.

export const productPages = '**/productList/paged?*';
export const cartWrites = /\/cart\/(addupdatecart|addUpdateItems)/;
export const eastport = 'Eastport (CF-2210)';

export async function pressEach(app: App, ...names: string[]): Promise<void> {
  for (const name of names) await app.press(name);
}

/** Signs in and presses the way down from the centre. */
export async function openGuide(app: App, form: Form, way: string[], username = 'manager'): Promise<void> {
  await app.signIn(username, form);
  await app.open('Order Guides');
  await pressEach(app, eastport, ...way);
}

/** Searches the open list without the pause, and waits for the answer. */
export async function searchList(app: App, text: string): Promise<void> {
  await expect(loader(app)).toHaveCount(0);
  const answered = app.page.waitForResponse(productPages);
  await enter(app.page.getByRole('searchbox'), text);
  await app.page.getByRole('searchbox').press('Enter');
  await answered;
}

export const caseFields = (app: App) => app.page.getByRole('textbox', { name: /, CS$/ });

/** Scrolls the list that holds the products by a screen or so. */
export async function scrollList(app: App, distance: number): Promise<void> {
  const { width, height } = app.page.viewportSize()!;
  await app.page.mouse.move(width / 2, height / 2);
  await app.page.mouse.wheel(0, distance);
}
