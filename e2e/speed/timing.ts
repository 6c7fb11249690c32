import type { CDPSession, Locator } from '@playwright/test';

import { App, expect, test } from '../app';

// How long somebody waits on a device with a quarter of this processor's speed. The times mean something only while the
// machine does nothing else.

export async function slowDown(app: App): Promise<CDPSession> {
  const device = await app.network.newCDPSession(app.page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await app.page.waitForTimeout(1000);
  return device;
}

/** Judges the median: whatever else the machine does can hold up single ones. The reporter prints the table. */
export function expectWithin(limit: number, what: string, times: number[]): void {
  const sorted = times.map(Math.round).sort((one, other) => one - other);
  const at = (share: number) => sorted[Math.ceil(sorted.length * share) - 1];
  const row = { what, times: sorted.length, median: at(0.5), '95 %': at(0.95), longest: at(1), limit };
  test.info().annotations.push({ type: 'timing', description: JSON.stringify(row) });
  expect.soft(row.median, what).toBeLessThan(limit);
}

type Key = '1' | '2' | '3' | 'Next';
type Press = (key: Key) => Promise<unknown>;

export const keyboardOf =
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
export async function keypadOf(app: App): Promise<Press> {
  const places = new Map<Key, { x: number; y: number }>();
  for (const key of ['1', '2', '3', 'Next'] as const)
    places.set(key, (await app.control(key).boundingBox())!);
  return (key) => app.page.mouse.click(places.get(key)!.x + 20, places.get(key)!.y + 20);
}

/**
 * Types 123, or other keys, into twelve fields, by the clock as fingers do: a key waits for a busy page, and that counts. Now and then
 * a longer pause lets a digit meet the sums that follow a count.
 */
export async function timesOfDigits(
  app: App,
  press: Press,
  keys: readonly Key[] = ['1', '2', '3', 'Next'],
): Promise<number[]> {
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
    for (const key of keys) {
      void press(key);
      await pause(key !== 'Next' ? 150 : fields % 4 ? 300 : 1400);
    }
  const times = await record.jsonValue();
  expect(times).toHaveLength(12 * keys.filter((key) => /\d/.test(key)).length);
  return times;
}

/** Presses a control twelve times, by the clock: from lifting the finger until the next frame is painted. */
export async function timesOfPresses(app: App, control: Locator): Promise<number[]> {
  await control.click({ trial: true });
  const { x, y, width, height } = (await control.boundingBox())!;
  const record = await app.page.evaluateHandle(() => {
    const times: number[] = [];
    const note = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => setTimeout(() => times.push(performance.now() - timeStamp)));
    addEventListener('click', note, true);
    return times;
  });
  for (let presses = 1; presses <= 12; presses++) {
    void app.page.mouse.click(x + width / 2, y + height / 2);
    await pause(presses % 4 ? 300 : 1400);
  }
  const times = await record.jsonValue();
  expect(times).toHaveLength(12);
  return times;
}

/** To be called before the page loads: notes in it when the transaction of each count has ended. */
export const watchStoring = (app: App): Promise<unknown> =>
  app.page.addInitScript(() => {
    const storedAt: Record<string, number> = {};
    Object.assign(window, { storedAt });
    const counting = new Set<number>();
    let written: unknown[] = [];
    const { postMessage } = Worker.prototype;
    Worker.prototype.postMessage = function (this: Worker, { type, id, data }) {
      const { source, nativeStatementId: statement } = data;
      if (/^UPDATE product_details SET \w+Count = \?/.test(source)) counting.add(statement);
      if (type === 'run' && counting.has(statement)) written.push(Object.values(data.bindParams)[0]);
      if (type === 'exec' && written.length) {
        const stored = written;
        written = [];
        this.addEventListener('message', (event) => {
          if (event.data.id === id) for (const count of stored) storedAt[String(count)] = performance.now();
        });
      }
      postMessage.call(this, { type, id, data, isSync: false });
    };
  });

/** Counts 24 fields without a pause: from the last key of each count until it is stored. */
export async function timesOfStoring(app: App, press: Press): Promise<number[]> {
  const digits = ['1', '2', '3'] as const;
  const counts = digits.flatMap((a) => digits.flatMap((b) => digits.map((c) => [a, b, c] as const)));
  const typed = await app.page.evaluateHandle(() => {
    const times: number[] = [];
    addEventListener('keydown', ({ key, timeStamp }) => /\d/.test(key) && times.push(timeStamp), true);
    return times;
  });
  for (const key of counts.slice(0, 24).flatMap((count) => [...count, 'Next'] as const)) {
    void press(key);
    await pause(150);
  }
  const storedAt = () =>
    app.page.evaluate(() => (window as unknown as { storedAt: Record<string, number> }).storedAt);
  await expect.poll(async () => Object.keys(await storedAt())).toContain('323');
  const [typedAt, stored] = [await typed.jsonValue(), await storedAt()];
  return counts.slice(0, 24).map((count, index) => stored[count.join('')]! - typedAt[3 * index + 2]!);
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** From lifting the finger until something that fits the CSS selector is painted. */
export async function timeOfOpening(app: App, opener: Locator, selector: string): Promise<number> {
  await opener.click({ trial: true });
  const opening = await app.page.evaluateHandle(
    (awaited) => ({
      time: new Promise<number>((resolve) => {
        const watch = ({ timeStamp }: Event) =>
          new MutationObserver((_, observer) => {
            if (!document.querySelector(awaited)) return;
            observer.disconnect();
            requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)));
          }).observe(document.body, { childList: true, subtree: true });
        addEventListener('pointerup', watch, { once: true, capture: true });
      }),
    }),
    selector,
  );
  await opener.click();
  return opening.evaluate(({ time }) => time);
}
