import { AxeBuilder } from '@axe-core/playwright';
import type { Locator } from '@playwright/test';

import { pages } from '../gallery/pages';
import { App, expect, test } from './app';

// Every shared component, in each of its states, as someone with gloves, a screen reader or large text meets it.

const controls = ['button', 'link', 'checkbox', 'radio', 'switch', 'slider', 'tab', 'textbox', 'menuitem'];
const everyControl = controls.map((role) => `[role=${role}]`).join() + ',button,input,textarea';

test('without signing in, one finds each component by its name', async ({ app }) => {
  await app.start('phone', '/gallery');
  await expect(app.page.getByRole('link')).toHaveText(Object.keys(pages));
  await app.press('Counter');
  await expect(app.page.getByRole('heading', { name: 'Counter' })).toBeVisible();
});

for (const name of Object.keys(pages))
  for (const form of ['phone', 'tablet'] as const)
    test(`${name} has names, room for a finger, and whole texts (${form})`, async ({ app }) => {
      test.slow(); // some have ten dialogs to open
      await app.start(form, `/gallery/${name}`);
      await eachState(app, async () => {
        expect.soft(await tooSmall(app)).toEqual([]);
        const { violations } = await new AxeBuilder({ page: app.page }).analyze();
        const serious = violations
          .filter(({ impact }) => impact === 'serious' || impact === 'critical')
          .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
        expect.soft(serious).toEqual([]);
      });
      await app.start(form, `/gallery/${name}?language=fr-CA&text=200`);
      await eachState(app, async () => expect.soft(await cutOff(app)).toEqual([]));
    });

/** Looks at the page, and at whatever its states draw above it, one after the other. */
async function eachState(app: App, look: () => Promise<void>): Promise<void> {
  await expect(app.page.getByRole('heading').or(app.page.getByRole('button')).first()).toBeVisible();
  await look();
  const openers = app.page.getByRole('region').getByRole('button', { name: 'Open', exact: true });
  for (let at = 0, all = await openers.count(); at < all; at++) {
    await openers.nth(at).click();
    await app.page.waitForTimeout(600); // sheets slide in, banners fade in
    await look();
    await app.page.keyboard.press('Escape');
    await expect(openers.nth(at)).toBeFocused();
  }
}

const visible = (app: App): Locator => app.page.locator(everyControl).filter({ visible: true });

/** The controls less than 44 points high or wide. A link within a sentence is as high as its line. */
const tooSmall = (app: App): Promise<string[]> =>
  visible(app).evaluateAll((all) =>
    all
      .filter((one) => !one.closest('[inert], [aria-hidden=true]'))
      .filter((one) => one.role !== 'link' || getComputedStyle(one).display !== 'inline')
      .map((one) => ({ one, box: one.getBoundingClientRect() }))
      .filter(({ box }) => box.width < 43.9 || box.height < 43.9)
      .map(
        ({ one, box }) =>
          `${one.getAttribute('aria-label') ?? one.textContent}: ${box.width} x ${box.height}`,
      ),
  );

/** Texts that end without an ellipsis, and what can't be scrolled into the window. */
const cutOff = (app: App): Promise<string[]> =>
  app.page.locator('#root *').evaluateAll((all) => {
    const endsWell = (one: Element | null): boolean =>
      one !== null && (getComputedStyle(one).textOverflow === 'ellipsis' || endsWell(one.parentElement));
    return all
      .filter(
        (one) =>
          !one.closest('[inert], [aria-hidden=true]') && one.childElementCount === 0 && one.textContent,
      )
      .filter((one) => {
        const { left, right, width } = one.getBoundingClientRect();
        const isCut = getComputedStyle(one).overflowX !== 'visible' && one.scrollWidth > one.clientWidth + 1;
        return width > 0 && !endsWell(one) && (isCut || left < -1 || right > innerWidth + 1);
      })
      .map((one) => one.textContent);
  });
