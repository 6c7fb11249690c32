import type { Locator } from '@playwright/test';

import { openApprovals, record } from './approvals';
import { App, bodiesOf, expect, test } from './app';
import { continueReceipt } from './receiving';

// Some fingers press twice by habit, and the second tap hits whatever the first one has put in its place.

async function centreOf(control: Locator) {
  const { x, y, width, height } = (await control.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Where the question's YES stands under the finger, it still waits for an answer. */
async function expectQuestion(app: App, decision: RegExp) {
  const control = app.control(decision).nth(2);
  await control.click();
  const yes = await centreOf(app.control('YES'));
  await app.press('NO');
  await control.hover();
  await expect(async () => {
    const { x, y } = await centreOf(control);
    await app.page.mouse.wheel(x - yes.x, 0);
    await app.page.mouse.wheel(0, y - yes.y);
    expect(Math.abs(x - yes.x)).toBeLessThan(50); // the button is wide
    expect(Math.abs(y - yes.y)).toBeLessThan(20);
  }).toPass();

  const decided = record(app, /OrderWorkflow$/);
  for (const gap of [60, 150, 250]) {
    await app.doubleTap(control, gap);
    await app.press('NO');
  }
  expect(decided).toEqual([]);
}

test('two taps do what one does (phone)', async ({ app }) => {
  await openApprovals(app, 'phone');
  await expectQuestion(app, /^APPROVE, /);

  await app.open('Shopping Lists');
  await app.doubleTap(app.control('Plus'), 150);
  await app.page.keyboard.type('Brunch');
  const created = bodiesOf(app, /\/shoppinglist\?/);
  await app.doubleTap(app.control('CREATE'), 60);
  await expect(app.text('New list has been created')).toBeVisible();
  expect(created.filter(Boolean)).toHaveLength(1);
  await app.press('Back');

  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await app.press('Plus');
  await app.doubleTap(app.control('Close').first(), 150); // the last toast may still have one, too
  await expect(app.control('Close Receipt')).toBeVisible();
});

test('two taps do what one does (tablet)', async ({ app }) => {
  await app.signIn('manager', 'tablet');
  await expectQuestion(app, /^DENY, /);
});
