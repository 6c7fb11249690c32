import fs from 'node:fs';
import path from 'node:path';

// Playwright reads this file with its settings, and can't take `import.meta` there: import nothing that uses it.

/** The Chromium that CHROMIUM names, or the first one on the PATH; without either the journeys take Playwright's own. */
export function findBrowser() {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  // The shell comes first: a full browser also loads pages of its own for each journey.
  const files = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'].flatMap((name) =>
    folders.map((folder) => path.join(folder, name)),
  );
  return process.env.CHROMIUM || files.find((file) => fs.existsSync(file));
}
