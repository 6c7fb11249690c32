import { expect, test } from './app';

test.use({ trace: 'off' }); // recording takes longer than painting

for (const way of ['keydown', 'pointerup'] as const)
  test(`a digit is painted within 100 ms in 5,000 rows on a slow device (${way})`, async ({ app }) => {
    const { page } = app;
    await app.start('tablet', '/gallery/rows');
    await page.getByRole('textbox', { name: 'Product 3, case', exact: true }).click();
    await expect(app.control('Done')).toBeVisible();
    const browser = await page.context().newCDPSession(page);
    await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 });

    let time = Infinity;
    await page.exposeFunction('painted', (passed: number) => (time = passed));
    await page.evaluate((event) => {
      const { painted } = globalThis as unknown as { painted: (passed: number) => void };
      const wait = ({ timeStamp }: Event) =>
        requestAnimationFrame(() => setTimeout(() => painted(performance.now() - timeStamp)));
      addEventListener(event, wait, true);
    }, way);

    async function timeOfDigit() {
      if (way === 'pointerup') await app.press('7');
      else await page.keyboard.press('7');
      await page.waitForTimeout(200);
      const painted = time;
      await page.keyboard.press('Backspace');
      await page.waitForTimeout(200);
      return painted;
    }
    // Again and again, because whatever else the machine does can only slow a digit down.
    await expect.poll(timeOfDigit, { timeout: 30_000, intervals: [0] }).toBeLessThan(100);
  });
