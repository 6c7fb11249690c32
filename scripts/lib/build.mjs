import { createHash } from 'node:crypto';
import fs from 'node:fs';
import path from 'node:path';
import { promisify } from 'node:util';
import zlib from 'node:zlib';

import { inRoot, tool } from './run.mjs';

/** What the browser may load before the first screen stands, in kB of compressed script. */
const firstLoadLimit = 600;

const builds = inRoot('node_modules/.cache/brevana/builds');
const keptBuilds = 6;
const hour = 3_600_000;

/**
 * Builds the browser version and gives its folder, which is named after all that the build was made from: an old build
 * can't pass for a new one. It has no other settings than the given ones.
 */
export async function build(settings = {}) {
  const folder = path.join(builds, fingerprint(settings));
  if (fs.existsSync(folder)) return folder;
  console.log('Building the browser version ...');
  const unfinished = `${folder}.${process.pid}`;
  await exportApp('web', unfinished, settings);
  await compress(unfinished);
  if (!fs.existsSync(folder)) fs.renameSync(unfinished, folder);
  removeOldBuilds();
  console.log(`  first load ${firstLoad(folder)} kB of compressed script, of ${firstLoadLimit} kB`);
  return folder;
}

export const exportApp = (platform, folder, settings) =>
  tool('expo', ['export', '--platform', platform, '--output-dir', folder], {
    env: { CI: '1', ...settings },
    collect: true,
  });

/** Changes with every source, text, picture and setting. */
function fingerprint(settings) {
  const hash = createHash('sha256');
  hash.update(JSON.stringify(Object.entries(settings).sort()));
  const parts = /^(src|gallery|public|index\.ts|.*\.json|.*\.config\.js)$/;
  const places = fs.readdirSync(inRoot()).filter((name) => parts.test(name));
  for (const file of places.sort().flatMap((name) => filesIn(inRoot(name))))
    if (!file.includes('.test.')) hash.update(`\n${file}\n`).update(fs.readFileSync(file));
  return hash.digest('hex').slice(0, 16);
}

function filesIn(place) {
  if (!fs.statSync(place).isDirectory()) return [place];
  const names = fs.readdirSync(place, { recursive: true }).sort();
  return names.map((name) => path.join(place, name)).filter((file) => fs.statSync(file).isFile());
}

// Browsers take brotli over https and from this machine, elsewhere gzip.
const brotli = { params: { [zlib.constants.BROTLI_PARAM_QUALITY]: 9 } };
const forms = { br: (file) => promisify(zlib.brotliCompress)(file, brotli), gz: promisify(zlib.gzip) };

/** Leaves compressed copies beside the files, for the service to send. */
async function compress(folder) {
  const files = filesIn(folder).filter((file) => /\.(js|css|html|json|wasm|ttf)$/.test(file));
  const copies = files.flatMap((file) =>
    Object.entries(forms).map(async ([ending, squeeze]) =>
      fs.writeFileSync(`${file}.${ending}`, await squeeze(fs.readFileSync(file))),
    ),
  );
  await Promise.all(copies);
}

/** The compressed scripts that the page names, in kB. */
function firstLoad(folder) {
  const page = fs.readFileSync(path.join(folder, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script[^>]+src="([^"]+)"/g)].map(([, address]) =>
    path.join(folder, address),
  );
  return Math.round(scripts.reduce((sum, script) => sum + fs.statSync(`${script}.br`).size, 0) / 1000);
}

/** Fails when the browser would have to load too much before the first screen stands. */
export function checkFirstLoad(folder) {
  const size = firstLoad(folder);
  if (size > firstLoadLimit)
    throw new Error(`The first load is ${size} kB of script; ${firstLoadLimit} kB are allowed.`);
}

/** Fails when a build for users holds the gallery, which is known by its address. */
export function checkNoGallery(folder) {
  const scripts = filesIn(folder).filter((file) => /\.(js|hbc)$/.test(file));
  const found = scripts.find((script) => fs.readFileSync(script).includes('/gallery'));
  if (found) throw new Error(`The gallery is in ${path.relative(folder, found)}; users must not get it.`);
}

/** Spares the newest ones, and all that a running test may still use. */
function removeOldBuilds() {
  const age = (folder) => Date.now() - fs.statSync(folder).mtimeMs;
  const folders = fs.readdirSync(builds).map((name) => path.join(builds, name));
  for (const folder of folders.sort((a, b) => age(a) - age(b)).slice(keptBuilds))
    if (age(folder) > hour) fs.rmSync(folder, { recursive: true, force: true });
}
