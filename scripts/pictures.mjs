// Draws the pictures of the app: every name in src/foundation/images.ts in three densities, and the launcher icons.
// The PNGs are kept in the repository, so this runs only when a picture changes:
//   npm install --no-save sharp @material-symbols/svg-400 && node scripts/pictures.mjs [NAME ...]
// The name "goods" stands for the stand-in service's pictures of products.
// The two packages may also lie in the folder where it is started.
import { Buffer } from 'node:buffer';
import fs from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

import { banner, launcherIcons, logo } from './pictures/brand.mjs';
import { goods } from './pictures/goods.mjs';
import { icons } from './pictures/icons.mjs';
import { illustrations } from './pictures/illustrations.mjs';
import { shapes } from './pictures/shapes.mjs';

const here = createRequire(path.join(process.cwd(), 'x.js'));
const sharp = here('sharp');
const symbols = path.join(path.dirname(here.resolve('@material-symbols/svg-400/package.json')), 'rounded');
const src = fileURLToPath(new URL('../src/', import.meta.url));

/** A drawing is `{ width, height, body }`, with an optional `view` (the part of the plane that the body is drawn on). */
const svg = ({ width, height, body, view = `0 0 ${width} ${height}` }, scale) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width * scale}" height="${height * scale}" viewBox="${view}" preserveAspectRatio="none">${body}</svg>`,
  );

async function write(file, drawing, { scale = 1, opaque = false } = {}) {
  const picture = sharp(svg(drawing, scale));
  if (opaque) picture.flatten({ background: '#fff' });
  await picture
    .png({ compressionLevel: 9, palette: true, effort: 10 })
    .toFile(path.resolve(src, 'assets', file));
}

const glyph = (symbol) =>
  /<path d="[^"]+"/.exec(fs.readFileSync(path.join(symbols, `${symbol}.svg`), 'utf8'))[0];

/** Cuts off most of the symbol's margin, evenly on all sides: an arrow of 12 points should look like 12 points. */
async function icon({ symbol, color = '#000', size = 32 }) {
  const body = `${glyph(symbol)} fill="${color}"/>`;
  const whole = { width: 960, height: 960, view: '0 -960 960 960', body };
  const { info } = await sharp(svg(whole, 1)).trim().toBuffer({ resolveWithObject: true });
  const [left, top] = [-info.trimOffsetLeft, -info.trimOffsetTop];
  const reach = Math.max(480 - left, 480 - top, left + info.width - 480, top + info.height - 480);
  const half = Math.max(reach + 10, 360);
  return { width: size, height: size, view: `${480 - half} ${-480 - half} ${2 * half} ${2 * half}`, body };
}

/** Drawings place a Material symbol with `<use symbol="star" x="10" y="10" size="24" fill="#fff"/>`. */
const withSymbols = (drawing) => ({
  ...drawing,
  body: drawing.body.replace(
    /<use symbol="([\w-]+)" x="([\d.]+)" y="([\d.]+)" size="([\d.]+)"/g,
    (_, symbol, x, y, size) =>
      `${glyph(symbol)} transform="translate(${x} ${y}) scale(${size / 960}) translate(0 960)"`,
  ),
});

const drawings = { ...shapes, ...illustrations, Banner: banner, Logo: logo };
const registry = fs.readFileSync(path.join(src, 'foundation/images.ts'), 'utf8');
const names = [...registry.matchAll(/images\/(\w+)\.png/g)].map((match) => match[1]);
const wanted = process.argv.slice(2);

for (const name of wanted.length ? wanted.filter((one) => one !== 'goods') : names) {
  if (!icons[name] && !drawings[name]) throw new Error(`Nothing draws the picture ${name}.`);
  const drawing = icons[name] ? await icon(icons[name]) : withSymbols(drawings[name]);
  for (const scale of [1, 2, 3])
    await write(`images/${name}${scale > 1 ? `@${scale}x` : ''}.png`, drawing, { scale });
}
if (!wanted.length)
  for (const { name, opaque, ...drawing } of launcherIcons)
    await write(`icons/${name}.png`, drawing, { opaque });
if (!wanted.length || wanted.includes('goods'))
  for (const [name, drawing] of Object.entries(goods))
    await write(path.join(src, `../service/pictures/${name}.png`), withSymbols(drawing), { scale: 5 });
