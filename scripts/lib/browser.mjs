import fs from 'node:fs';
import path from 'node:path';

import { run, tool } from './run.mjs';

/** The Chromium that CHROMIUM names, or the first one on the PATH; without either the journeys take Playwright's own. */
export function findBrowser() {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  const files = ['chromium', 'chromium-browser', 'google-chrome'].flatMap((name) =>
    folders.map((folder) => path.join(folder, name)),
  );
  return process.env.CHROMIUM || files.find((file) => fs.existsSync(file));
}

/** Brings a browser for the journeys where there is none. */
export async function installBrowser() {
  if (findBrowser()) return;
  if (process.getuid?.() !== 0 || !isDebian())
    return tool('playwright', ['install', 'chromium'], { collect: true });
  await run('apt-get', ['update'], { collect: true });
  await run('apt-get', ['install', '--yes', '--no-install-recommends', 'chromium'], {
    env: { DEBIAN_FRONTEND: 'noninteractive' },
    collect: true,
  });
}

const isDebian = () =>
  fs.existsSync('/etc/os-release') && /^ID=debian$/m.test(fs.readFileSync('/etc/os-release', 'utf8'));
