import type { Request, Route } from '@playwright/test';

import { App, expect, Form, loader } from './app';

// What the journeys through the inventory on a phone have in common.

export const uploads = '**/updateInventory?*';
export const downloads = '**/productsWithAccounts?*';

/** The service takes the counts, and wants the device's copy replaced. */
export const orderReset = (route: Route) => route.fetch().then(() => route.fulfill({ status: 205 }));

/** Signs in, and waits until the device holds the inventory. */
export async function openInventory(app: App, username = 'counter', form: Form = 'phone'): Promise<void> {
  await app.signIn(username, form);
  await app.open('Manage Inventory');
  await expect(card(app, 'Walk-in cooler')).toBeVisible();
  await expect(app.control('Sync now')).toBeEnabled();
}

/**
 * Opens the inventory that the device holds, and waits for the exchange that follows: its loader would take the next
 * press. `start` is the first request to look for.
 */
export async function reopenInventory(app: App, start = downloads): Promise<void> {
  await Promise.all([app.page.waitForRequest(start), app.open('Manage Inventory')]);
  await expect(loader(app)).toHaveCount(0);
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

export async function chooseWeek(app: App, which: 'closed' | 'present' | 'next'): Promise<void> {
  await app.press('Select Fiscal Week');
  const weeks = app.page.getByRole('radiogroup', { name: 'Fiscal Week' }).getByRole('radio');
  await weeks.nth(['closed', 'present', 'next'].indexOf(which)).click();
}

/** The cases that an upload carries, by product. */
export const casesOf = (upload: Request) =>
  (upload.postDataJSON() as { caseInventoryCount: number }[]).map((row) => row.caseInventoryCount);
