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

/** Holds a row of the tablet's table by its handle, and lets it go so many rows further down. */
export async function dragRow(app: App, row: number, by: number) {
  const handle = app.page.getByRole('button', { name: /, Hold and drag$/ }).nth(row);
  const { x, y, height } = (await handle.boundingBox())!;
  await app.page.mouse.move(x + 20, y + 20);
  await app.page.mouse.down();
  await expect(handle.locator('..')).not.toHaveCSS('box-shadow', 'none');
  await app.page.mouse.move(x + 20, y + 20 + by * height, { steps: 4 });
  await app.page.mouse.up();
}
