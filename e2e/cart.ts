import type { Locator } from '@playwright/test';

import { unitIds } from '../service/demo';
import { products } from '../service/model/catalog';
import { App, expect, Form, loader } from './app';

// What the journeys through the cart and the checkout have in common.

export const thanks = 'THANK YOU FOR YOUR ORDER';
export const submissions = '**/submitOrder?*';

type Line = readonly [name: keyof typeof products, cases: number, eaches?: number];

/** Gives a function that sets lines of the same cart behind the app's back, as a colleague would. */
export async function signInBesideColleague(app: App, username: string, form: Form) {
  await app.controlClock();
  const asked = app.page.waitForRequest('**/cartsummaryinfo?*');
  await app.signIn(username, form);
  const headers = { 'X-Authorization': (await (await asked).headerValue('X-Authorization'))! };
  return (unit: keyof typeof unitIds, accountId: number, lines: Line[]) =>
    app.page.request.post(`${app.address}/order/v1/api/cart/addUpdateItems?unitId=${unitIds[unit]}`, {
      headers,
      data: lines.map(([name, caseQuantity, eachQuantity = 0]) => ({
        ...{ accountId, productId: products[name].id },
        ...{ caseQuantity, eachQuantity },
      })),
    });
}

/** Signs the manager in, with these lines in the cart. */
export async function fillCart(app: App, form: Form, coastline: Line[], greenline: Line[] = []) {
  const setLines = await signInBesideColleague(app, 'manager', form);
  await setLines('grill', 7001, coastline);
  await setLines('grill', 7002, greenline);
  return setLines;
}

/** With all groups open. */
export async function openCart(app: App, form: Form, coastline: Line[], greenline: Line[] = []) {
  const setLines = await fillCart(app, form, coastline, greenline);
  await cartButton(app).click();
  await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
  await openGroups(app);
  return setLines;
}

export const cartButton = (app: App) => app.page.getByRole('button', { name: /^Cart(,|$)/ });

export async function openGroups(app: App): Promise<void> {
  await expect(loader(app)).toHaveCount(0);
  const closed = app.page.getByRole('button', { name: / #: /, expanded: false });
  for (let left = await closed.count(); left > 0; left--) await closed.last().click();
}

export const checkOutButton = (app: App) =>
  app.page.getByRole('button', { name: /^(PROCEED TO )?CHECKOUT$/ });
export const swipeBars = (app: App) => app.page.getByRole('button', { name: /^SWIPE TO / });

export async function checkOut(app: App): Promise<void> {
  await checkOutButton(app).click();
  await expect(swipeBars(app).first()).toBeVisible();
}

/** Drags a bar with the mouse, from its handle to its end. */
export async function drag(app: App, bar: Locator = swipeBars(app).first()): Promise<void> {
  // By hand, as it were: a list that scrolls by itself right after a press takes no touch for a moment.
  await app.page.mouse.wheel(0, 0);
  await bar.click({ trial: true });
  const { x, y, width } = (await bar.boundingBox())!;
  await app.page.mouse.move(x + 5, y + 20);
  await app.page.mouse.down();
  await app.page.mouse.move(x + width, y + 20, { steps: 4 });
  await app.page.mouse.up();
}

/** Drags, and skips the wait before the request. */
export async function swipe(app: App, bar?: Locator): Promise<void> {
  await drag(app, bar);
  await app.skip(1500);
}

/** Starts an order and acts within the wait before its request, however slow the machine is. Then the wait is skipped. */
export async function beforeOrder(app: App, act: () => Promise<unknown>): Promise<void> {
  const now = await app.page.evaluate(() => Date.now());
  await app.page.clock.pauseAt(now + 5000); // it can't stop in the past, and a busy page answers late
  await act();
  await app.skip(1500);
  await app.page.clock.resume();
}

export async function expectPlaced(app: App): Promise<void> {
  await expect(app.text('ORDER PLACED').or(app.text(thanks)).first()).toBeVisible();
  await app.skip(2500);
  await expect(app.text(thanks)).toBeVisible();
}

/** A line's action: an entry of its menu on a phone, a link on a tablet. */
export async function act(app: App, form: Form, product: string, action: string): Promise<void> {
  if (form !== 'tablet') await app.press(`${product}, More`);
  await app.press(form === 'tablet' ? `${product}, ${action}` : action);
}
