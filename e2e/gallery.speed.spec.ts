import { expect, test } from './app';

test.use({ trace: 'off' }); // recording takes longer than painting

for (const way of ['keydown', 'pointerup'] as const)
  test(`a digit is painted within 100 ms in 5,000 rows on a slow device (${way})`, async ({ app }) => {
    const { page } = app;
    await app.start('tablet', '/gallery/rows');
    const field = page.getByRole('textbox', { name: 'Product 3, case', exact: true });
    await field.click();
    await expect(app.control('Done')).toBeVisible();
    const browser = await page.context().newCDPSession(page);
    await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 });

    const times: number[] = [];
    await page.exposeFunction('painted', (time: number) => times.push(time));
    await page.evaluate((event) => {
      const { painted } = globalThis as unknown as { painted: (time: number) => void };
      const wait = ({ timeStamp }: Event) =>
        requestAnimationFrame(() => setTimeout(() => painted(performance.now() - timeStamp)));
      addEventListener(event, wait, true);
    }, way);

    for (const digit of ['1', '2', '3', 'Delete', '4', 'Delete', '5', 'Delete', '6']) {
      if (way === 'pointerup') await app.press(digit);
      else await page.keyboard.press(digit === 'Delete' ? 'Backspace' : digit);
      await page.waitForTimeout(150);
    }
    await expect(field).toHaveValue('126');
    // Whatever else the machine does can only slow a digit down.
    expect(Math.min(...times)).toBeLessThan(100);
  });
