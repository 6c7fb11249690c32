import { App, expect, Form, loader } from './app';

// What the journeys through shopping lists have in common.

export const listCalls = '**/api/shoppinglist?*';
export const itemLoads = '**/api/productList?*';

export const listCard = (app: App, name: string) =>
  app.page.getByRole('button', { name: new RegExp(`^${name},( IN THE CART.*,)? \\d+ `) });

export async function openLists(app: App, form: Form, username = 'manager'): Promise<void> {
  await app.signIn(username, form);
  await app.open('Shopping Lists');
}

export async function openList(app: App, form: Form, name: string, username = 'manager'): Promise<void> {
  await openLists(app, form, username);
  await Promise.all([app.page.waitForResponse(itemLoads), listCard(app, name).click()]);
  await expect(loader(app)).toHaveCount(0);
}
