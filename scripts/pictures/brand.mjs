// The mark of Plenvia: a road that turns into a P and leads to its stop. Also the name beside it, and the launcher icons.
import { c } from './colors.mjs';

/** Drawn on a plane of 100 by 100, a little right of its middle. */
const mark = (road, stop) =>
  `<path d="M31 86V41a23 23 0 1 1 23 23h-4" fill="none" stroke="${road}" stroke-width="15" stroke-linecap="round"/><circle cx="54" cy="41" r="8" fill="${stop}"/>`;

export const logo = { width: 64, height: 64, view: '0 2 100 100', body: mark(c.orange, c.ink) };

const letters = [
  'M103 20V87', // l
  'M123 69H159A18 18 0 1 0 153.7 81.7', // e
  'M180 87V51M180 69a18 18 0 0 1 36 0V87', // n
  'M234 51l16 36l16 -36', // v
  'M285 51V87', // i
  'M342 51V87M342 69a18 18 0 1 0 -36 0a18 18 0 1 0 36 0', // a
].join('');

export const banner = {
  width: 200,
  height: 60,
  view: '14 2 340 102',
  body: `${mark(c.orange, c.ink)}<path d="${letters}" fill="none" stroke="${c.ink}" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"/><circle cx="285" cy="31" r="7" fill="${c.orange}"/>`,
};

const centred = (scale, drawing) =>
  `<g transform="translate(${50 - 54 * scale} ${50 - 52 * scale}) scale(${scale})">${drawing}</g>`;

const launcher = ({ ground, hill, road = c.white, stop = c.white, sky = '' }) =>
  `<path d="M0 0h100v100H0z" fill="${ground}"/>${sky}<path d="M0 74Q46 46 100 66V100H0z" fill="${hill}"/>${centred(0.72, mark(road, stop))}`;

const stars = [
  [14, 18, 1.2],
  [84, 14, 1.5],
  [90, 40, 1],
  [10, 46, 1],
  [70, 8, 0.9],
  [30, 8, 0.9],
]
  .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff"/>`)
  .join('');

/** The launcher icons that an enterprise can have; TAVOR is everybody else's. */
const colourways = {
  TAVOR: { ground: c.orange, hill: '#E06A1B', stop: c.straw },
  TULMEN: { ground: '#009688', hill: '#007F73', stop: c.straw },
  VANTOR: { ground: '#1F3A93', hill: '#172C73', stop: c.orange },
  ZPL: { ground: '#B5304A', hill: '#98233B', stop: c.peach },
  ZRGreenleaf: { ground: '#67AC5C', hill: '#4E9143', stop: '#E4F58A' },
  ZRHaystack: { ground: '#FBE08F', hill: '#F2CB5C', road: '#7A4E12', stop: '#D9731A' },
  ZRSilver: { ground: '#E3E7EC', hill: '#C7CED7', road: '#4A5563', stop: '#8794A5' },
  ZRSkyblue: { ground: '#62B5F2', hill: '#3C97DF', stop: '#FFF3B0' },
  ZRSkynight: { ground: '#141B3C', hill: '#232E63', stop: c.straw, sky: stars },
  ZRSunset: {
    ground: '#F9A05A',
    hill: '#B23A6B',
    stop: '#FFE27A',
    sky: '<path d="M0 34h100v66H0z" fill="#F0705F"/>',
  },
};

const square = { width: 1024, height: 1024, view: '0 0 100 100' };

export const launcherIcons = [
  ...Object.entries(colourways).map(([name, colours]) => ({
    ...square,
    name,
    opaque: true,
    body: launcher(colours),
  })),
  { ...square, name: 'icon', opaque: true, body: launcher(colourways.TAVOR) },
  // Android cuts its own shape out of this one and shows no more than the middle two thirds.
  { ...square, name: 'adaptive', body: centred(0.54, mark(c.white, c.straw)) },
  { ...square, name: 'splash', width: 600, height: 600, body: centred(1, mark(c.orange, c.ink)) },
  {
    ...square,
    name: 'favicon',
    width: 96,
    height: 96,
    body: `<rect width="100" height="100" rx="22" fill="${c.orange}"/>${centred(0.88, mark(c.white, c.straw))}`,
  },
];
