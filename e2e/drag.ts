import { App, expect } from './app';

/** Moves a row of a drag list down, behind another one. */
export async function drag(app: App, name: string, to: string): Promise<void> {
  const width = async () => (await app.text(name).boundingBox())!.width;
  const atRest = await width();
  // A long press picks the row up and enlarges it, but not before the list has measured its rows.
  await expect(async () => {
    await app.page.mouse.up();
    await app.text(name).hover();
    await app.page.mouse.down();
    await expect.poll(width, { timeout: 1500 }).toBeGreaterThan(atRest + 10);
  }).toPass();
  const { x, y, height } = (await app.text(to).boundingBox())!;
  await app.page.mouse.move(x, y + height, { steps: 12 });
  await app.page.mouse.up();
}
