import type { Request, Route } from '@playwright/test';

import { App, expect, Form } from './app';

// What the journeys through the inventory on a phone have in common.

export const uploads = '**/updateInventory?*';
export const downloads = '**/productsWithAccounts?*';
export const everyCall = /\/api\//;

export const fail = (route: Route) => route.fulfill({ status: 500, json: {} });

/** Keeps the service's answers from the app. `asked` is the first request; `letGo` ends it for all. */
export async function holdBack(app: App, address: string) {
  let letGo = () => {};
  const free = new Promise<void>((resolve) => (letGo = resolve));
  let tell = (_request: Request) => {};
  const asked = new Promise<Request>((resolve) => (tell = resolve));
  await app.network.route(address, async (route) => {
    const response = await route.fetch();
    tell(route.request());
    await free;
    await route.fulfill({ response });
  });
  return { asked, letGo };
}

/** Signs in, and waits until the device holds the inventory. */
export async function openInventory(app: App, username = 'counter', form: Form = 'phone'): Promise<void> {
  await app.signIn(username, form);
  await app.open('Manage Inventory');
  await expect(card(app, 'Walk-in cooler')).toBeVisible();
  await expect(app.control('Sync now')).toBeEnabled();
}

/** A location, area or place, with how many of how many products are counted. */
export const card = (app: App, name: string, counted?: number, all?: number) =>
  app.page.getByRole('button', {
    name: new RegExp(`^${name}, ${counted ?? '\\d+'}/${all ?? '\\d+'} Items Counted$`),
  });

export async function openLevels(app: App, ...names: string[]): Promise<void> {
  for (const name of names) {
    await card(app, name).click();
    await expect(app.page.getByRole('heading', { name, exact: true })).toBeVisible();
  }
}

export const field = (app: App, name: string) => app.page.getByRole('textbox', { name, exact: true });
export const tabs = (app: App) => app.page.getByRole('tab');
export const loader = (app: App) => app.page.getByRole('progressbar', { name: 'Loading' });

export async function chooseWeek(app: App, which: 'closed' | 'present' | 'next'): Promise<void> {
  await app.press('Select Fiscal Week');
  const weeks = app.page.getByRole('radiogroup', { name: 'Fiscal Week' }).getByRole('radio');
  await weeks.nth(['closed', 'present', 'next'].indexOf(which)).click();
}

/** Opens the menu of a card or a product, and takes an entry. */
export async function choose(app: App, name: string, entry: string): Promise<void> {
  await app.press(`${name}, More`);
  await app.press(entry);
}

/** The products at the top of the list. */
export async function expectFirst(app: App, names: string[]): Promise<void> {
  const fields = app.page.getByRole('textbox', { name: /, CS$/ });
  for (const [index, name] of names.entries())
    await expect(fields.nth(index)).toHaveAccessibleName(`${name}, CS`);
}

/** The cases that an upload carries, by product. */
export const casesOf = (upload: Request) =>
  (upload.postDataJSON() as { caseInventoryCount: number }[]).map((row) => row.caseInventoryCount);
