import type { Site } from '../service/model/site';
import { demoPhotos } from '../service/seeds/photos';
import type { App } from './app';

/** Different pictures, all of the same name. */
export const files = demoPhotos({ unit: { id: 1 }, lastIds: new Map() } as Site, 3).map((photo) => ({
  name: 'crate.png',
  mimeType: 'image/png',
  buffer: Buffer.from(photo.bytes),
}));

/** In a browser both the camera and the library are a file chooser. */
export async function choose(app: App, button: string | RegExp, chosen: typeof files | string[]) {
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), app.press(button)]);
  await chooser.setFiles(chosen);
}
