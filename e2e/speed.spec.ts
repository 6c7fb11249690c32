import type { CDPSession, Locator } from '@playwright/test';

import { App, expect, test } from './app';
import { field } from './inventory';

// How long somebody waits on a device with a quarter of this processor's speed. The times are printed; they mean
// something only while the machine does nothing else.

test.use({ trace: 'off' }); // recording takes longer than painting
test.describe.configure({ timeout: 120_000 });

for (const [form, keys] of [
  ['phone', 'keyboard'],
  ['tablet', 'keyboard'],
  ['tablet', 'keypad'],
] as const)
  test(`a digit is painted within 100 ms in 5,000 rows (${form}, ${keys})`, async ({ app }) => {
    await app.start(form, '/gallery/rows');
    await field(app, 'Product 1, case').click();
    const device = await slowDown(app);
    const press = keys === 'keypad' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, ${form}, ${keys}`, await timesOfDigits(app, press));
    await expect(field(app, 'Product 6, each')).toHaveValue('123');
  });

test('among 20,000 rows a location of 2,000 opens within 1 s, and a digit is painted within 100 ms', async ({
  app,
}) => {
  await app.signIn('depot', 'phone');
  await app.open('Manage Inventory');
  const location = app.page.getByRole('button', { name: /^Dry storage, \d+\/2000 / });
  await expect(location).toBeVisible({ timeout: 60_000 });
  await app.press('Sync now'); // covers the screen until no download is under way
  await expect(app.text('Your data has been synced')).toBeVisible({ timeout: 60_000 });
  const device = await slowDown(app);

  const openings = [await timeOfOpening(app, location)];
  while (openings.length < 3) {
    await app.press('Back');
    openings.push(await timeOfOpening(app, location));
  }
  expectWithin(1000, 'location', openings);

  await app.page.getByRole('textbox').first().click();
  expectWithin(100, 'digit, inventory', await timesOfDigits(app, keyboardOf(device)));
  await expect(app.page.getByRole('textbox').first()).toHaveValue('123');
});

async function slowDown(app: App): Promise<CDPSession> {
  const device = await app.network.newCDPSession(app.page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await app.page.waitForTimeout(1000);
  return device;
}

/** Judges the middle one: whatever else the machine does can hold up single ones. */
function expectWithin(limit: number, what: string, times: number[]) {
  const sorted = times.map(Math.round).sort((one, other) => one - other);
  const median = sorted[Math.floor(sorted.length / 2)];
  console.log(`  ${what}: median ${median} ms, slowest of ${sorted.length} ${sorted.at(-1)} ms`);
  expect(median).toBeLessThan(limit);
}

type Key = '1' | '2' | '3' | 'Next';
type Press = (key: Key) => Promise<unknown>;

const keyboardOf =
  (device: CDPSession): Press =>
  (name) => {
    const [key, text] = name === 'Next' ? ['Enter', '\r'] : [name, name];
    const event = { key, windowsVirtualKeyCode: text.charCodeAt(0) };
    return Promise.all([
      device.send('Input.dispatchKeyEvent', { ...event, type: 'keyDown', text }),
      device.send('Input.dispatchKeyEvent', { ...event, type: 'keyUp' }),
    ]);
  };

/** The keys are looked for once: that is work for the page, too. */
async function keypadOf(app: App): Promise<Press> {
  const places = new Map<Key, { x: number; y: number }>();
  for (const key of ['1', '2', '3', 'Next'] as const)
    places.set(key, (await app.control(key).boundingBox())!);
  return (key) => app.page.mouse.click(places.get(key)!.x + 20, places.get(key)!.y + 20);
}

/**
 * Types 123 into twelve fields, by the clock as fingers do: a key waits for a busy page, and that counts. Now and then
 * a longer pause lets a digit meet the sums that follow a count.
 */
async function timesOfDigits(app: App, press: Press): Promise<number[]> {
  const record = await app.page.evaluateHandle(() => {
    const times: number[] = [];
    const note = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => setTimeout(() => times.push(performance.now() - timeStamp)));
    addEventListener('keydown', (event) => /\d/.test(event.key) && note(event), true);
    addEventListener(
      'pointerup',
      (event) => /^\d$/.test((event.target as Element).textContent) && note(event),
      true,
    );
    return times;
  });
  for (let fields = 1; fields <= 12; fields++)
    for (const key of ['1', '2', '3', 'Next'] as const) {
      const pause = key !== 'Next' ? 150 : fields % 4 ? 300 : 1400;
      void press(key);
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  const times = await record.jsonValue();
  expect(times).toHaveLength(36);
  return times;
}

/** From lifting the finger until products are painted. */
async function timeOfOpening(app: App, location: Locator): Promise<number> {
  await location.click({ trial: true });
  const opening = await app.page.evaluateHandle(() => ({
    time: new Promise<number>((resolve) => {
      const watch = ({ timeStamp }: Event) =>
        new MutationObserver((_, observer) => {
          if (!document.querySelector('input[aria-label$=", CS"]')) return;
          observer.disconnect();
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
        }).observe(document.body, { childList: true, subtree: true });
      addEventListener('pointerup', watch, { once: true, capture: true });
    }),
  }));
  await location.click();
  return opening.evaluate(({ time }) => time);
}
