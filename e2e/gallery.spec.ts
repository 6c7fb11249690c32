import { pages } from '../gallery/pages';
import { App, expect, test } from './app';
import { expectNothingCut, expectUsable } from './usable';

// The gallery's components, in each of their states, as someone with gloves, a screen reader or large text meets it.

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
      await eachState(app, () => expectUsable(app));
      await app.start(form, `/gallery/${name}?language=fr-CA&text=200`);
      await eachState(app, () => expectNothingCut(app));
    });

/** Looks at the page, and at whatever its states draw above it, one after the other. */
async function eachState(app: App, look: () => Promise<void>): Promise<void> {
  await expect(app.page.getByRole('heading').or(app.page.getByRole('button')).first()).toBeVisible();
  await look();
  const openers = app.page.getByRole('region').getByRole('button', { name: 'Open', exact: true });
  for (let at = 0, all = await openers.count(); at < all; at++) {
    await openers.nth(at).click();
    await app.page.waitForTimeout(400); // some states load their content first
    await look();
    await expect(async () => {
      await app.page.keyboard.press('Escape');
      await expect(openers.nth(at)).toBeFocused({ timeout: 5000 });
    }).toPass();
  }
}
