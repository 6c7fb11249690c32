import { existsSync, renameSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { findBrowser } from '../scripts/lib/browser.mjs';

// A short film of an EAN-13 barcode, which Chromium can show as its camera.

const patterns = {
  L: '0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011'.split(' '),
  G: '0100111 0110011 0011011 0100001 0011101 0111001 0000101 0010001 0001001 0010111'.split(' '),
  R: '1110010 1100110 1101100 1000010 1011100 1001110 1010000 1000100 1001000 1110100'.split(' '),
};
/** The first digit has no bars of its own: the kinds of the next six tell it. */
const kinds = 'LLLLLL LLGLGG LLGGLG LLGGGL LGLLGG LGGLLG LGGGLL LGLGLG LGLGGL LGGLGL'.split(' ');

function barsOf(code: string): string {
  const [first, ...digits] = [...code].map(Number) as [number, ...number[]];
  const draw = (digit: number, index: number) =>
    patterns[index < 6 ? (kinds[first]![index] as 'L' | 'G') : 'R'][digit];
  const drawn = digits.map(draw);
  return ['101', ...drawn.slice(0, 6), '01010', ...drawn.slice(6), '101'].join('');
}

/** Gives the film's file; several test processes may ask for it at once. */
function filmBarcode(code: string): string {
  const file = path.join(tmpdir(), `barcode-${code}.y4m`);
  if (existsSync(file)) return file;
  const [width, height, bar] = [640, 480, 5];
  const bars = barsOf(code);
  const left = Math.floor((width - bars.length * bar) / 2);
  const light = Buffer.alloc(width * height, 235);
  for (let y = 120; y < 360; y++)
    for (let at = 0; at < bars.length; at++)
      if (bars[at] === '1') light.fill(16, y * width + left + at * bar, y * width + left + (at + 1) * bar);
  const frame = [Buffer.from('FRAME\n'), light, Buffer.alloc((width * height) / 2, 128)];
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420\n`);
  const unfinished = `${file}.${process.pid}`;
  writeFileSync(unfinished, Buffer.concat([head, ...frame, ...frame, ...frame]));
  renameSync(unfinished, file);
  return file;
}

/** For `test.use` at the top of a file: its browser's camera shows this code all the time. */
export const cameraShowing = (code: string) => ({
  launchOptions: {
    executablePath: findBrowser(),
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${filmBarcode(code)}`,
    ],
  },
});
