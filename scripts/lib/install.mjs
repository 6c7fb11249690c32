import fs from 'node:fs';

import { findBrowser } from './browser.mjs';
import { inRoot, run, tool } from './run.mjs';

/** Installs the packages when what lies in node_modules is not what the lock file names. */
export async function install() {
  if (isInstalled()) return;
  console.log('Installing packages ...');
  await run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
}

function isInstalled() {
  const packagesOf = (file) => JSON.parse(fs.readFileSync(inRoot(file), 'utf8')).packages;
  if (!fs.existsSync(inRoot('node_modules/.package-lock.json'))) return false; // npm writes it when it has finished
  const present = packagesOf('node_modules/.package-lock.json');
  return Object.entries(packagesOf('package-lock.json')).every(
    ([place, { version, optional }]) =>
      place === '' || present[place]?.version === version || (optional && !present[place]), // of another platform
  );
}

/** Brings a browser for the journeys where there is none. */
export async function installBrowser() {
  if (findBrowser()) return;
  if (process.getuid?.() !== 0 || !isDebian())
    return tool('playwright', ['install', 'chromium'], { collect: true });
  const apt = (...args) =>
    run('apt-get', args, { env: { DEBIAN_FRONTEND: 'noninteractive' }, collect: true });
  await apt('update');
  await apt('install', '--yes', '--no-install-recommends', 'chromium-headless-shell');
}

function isDebian() {
  const file = '/etc/os-release';
  return fs.existsSync(file) && /^ID=debian$/m.test(fs.readFileSync(file, 'utf8'));
}
