import { deflateSync, gzipSync } from 'node:zlib';

import { nextId, Photo, Site } from '../model/site';

// Stand-ins for photographs of a rejection: the first shows one bruised fruit in a crate, the second two, and so on.

export const demoPhotos = (site: Site, count: number): Photo[] =>
  Array.from({ length: count }, (_, index) => {
    const id = nextId(site, 'photo');
    return {
      id,
      fileName: `photo-${id}.png`,
      // Drawn only when it is asked for.
      get bytes() {
        return pngOf((x, y) => crateAt(x, y, index + 1));
      },
    };
  });

type Color = readonly [number, number, number];

const [width, height] = [480, 360];
const fruits: readonly Color[] = [
  [206, 58, 44],
  [236, 148, 40],
  [124, 168, 62],
];

function crateAt(x: number, y: number, count: number): Color {
  const [column, row] = [Math.floor((x - 20) / 110), Math.floor((y - 15) / 110)];
  const [across, down] = [x - 75 - column * 110, y - 70 - row * 110];
  const distance = Math.hypot(across, down);
  if (column < 0 || column > 3 || row < 0 || row * 4 + column >= count || distance > 48)
    return y % 72 < 6 ? [112, 82, 52] : [201, 164, 116];
  if (Math.hypot(across - 14, down - 12) < 15) return [92, 58, 40];
  const [red, green, blue] = fruits[(count - 1) % fruits.length]!;
  const light = 1.08 - Math.hypot(across + 16, down + 16) / 220;
  return [red * light, green * light, blue * light];
}

function pngOf(colorAt: (x: number, y: number) => Color): Uint8Array {
  const rowLength = 1 + 3 * width; // each row begins with its filter, 0
  const pixels = new Uint8ClampedArray(rowLength * height);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) pixels.set(colorAt(x, y), y * rowLength + 1 + 3 * x);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', Buffer.concat([word(width), word(height), Buffer.from([8, 2, 0, 0, 0])])),
    chunk('IDAT', deflateSync(Buffer.from(pixels.buffer))),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

const word = (value: number) => Buffer.from(value.toString(16).padStart(8, '0'), 'hex');

function chunk(name: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name), data]);
  // The early releases of Node 20 have no `crc32`, but a gzip stream ends with the same checksum.
  const zipped = gzipSync(body);
  return Buffer.concat([word(data.length), body, word(zipped.readUInt32LE(zipped.length - 8))]);
}
