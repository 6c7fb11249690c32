import { App, enter, expect } from './app';
import { reopenInventory } from './inventory';

// What the journeys through the inventory on a tablet have in common.

/** A row of the locations pane; `figures` is how its name goes on, such as "12/70". */
export const location = (app: App, name: string, figures = '\\d+/') =>
  app.page.getByRole('button', { name: new RegExp(`^${name}, ${figures}`) });

/** Signs in, waits until the device holds the inventory, and opens a location and what is inside it. */
export async function openTabletInventory(app: App, username = 'counter', ...path: string[]): Promise<void> {
  await app.signIn(username, 'tablet');
  await openHome(app, ...path);
}

export async function openHome(app: App, ...path: string[]): Promise<void> {
  await reopenInventory(app);
  await expect(location(app, 'Walk-in cooler')).toBeVisible({ timeout: 60_000 });
  await expect(app.control('Sync now')).toBeEnabled();
  await openPath(app, ...path);
}

export async function openPath(app: App, ...[first, ...inside]: string[]): Promise<void> {
  if (first) await location(app, first).click();
  for (const name of inside) await app.press(name);
}

export const title = (app: App, name: string) => app.page.getByRole('heading', { name, exact: true });

export const expectTabs = (app: App, all: number, counted: number) =>
  expect(app.page.getByRole('tab', { name: /\( \d+ \)$/ })).toHaveText([
    `ALL ( ${all} )`,
    `UNCOUNTED ( ${all - counted} )`,
    `COUNTED ( ${counted} )`,
  ]);

export async function keys(app: App, ...names: string[]): Promise<void> {
  for (const name of names) await app.press(name);
}

export async function searchItems(app: App, text: string): Promise<void> {
  await app.press('Search');
  await enter(app.page.getByRole('searchbox', { name: 'Search items' }), text);
}
