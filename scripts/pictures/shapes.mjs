// Grounds, lines, dots and marks. Those without a colour of their own are black and get their colour on the screen.
import { c } from './colors.mjs';

const dot = (size, fill = '#000') => ({
  width: size,
  height: size,
  body: `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}" fill="${fill}"/>`,
});

/** The round ground on which a product's picture lies. */
const plate = (size) => ({
  width: size,
  height: size,
  body: `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2 - 0.75}" fill="${c.white}" stroke="#E0E0E0" stroke-width="1.5"/>`,
});

const card = (size, fill) => ({
  width: size,
  height: size,
  body: `<rect width="${size}" height="${size}" rx="8" fill="${fill}"/>`,
});

const ringed = (symbol) => ({
  width: 64,
  height: 64,
  body: `<circle cx="32" cy="32" r="30.5" fill="none" stroke="#000" stroke-width="3"/><use symbol="${symbol}" x="11" y="11" size="42"/>`,
});

/** One voice as a row of lobes that fade towards both ends; the screen stretches its height with the sound. */
function wave(lobes, shift, fill) {
  const edge = (side) =>
    Array.from({ length: 121 }, (_, i) => {
      const x = i / 120;
      const height =
        74 * (1 - (2 * x - 1) ** 2) ** 2 * Math.abs(Math.sin(Math.PI * (lobes * x + shift))) + 0.8;
      return `${(320 * x).toFixed(1)} ${(75 + side * height).toFixed(1)}`;
    });
  return {
    width: 320,
    height: 150,
    body: `<path d="M${[...edge(-1), ...edge(1).reverse()].join('L')}z" fill="${fill}" fill-opacity=".45"/>`,
  };
}

export const shapes = {
  // Stretched over a whole row: a wash with a bar at its left edge.
  Active: {
    width: 240,
    height: 24,
    body: `<path d="M0 0h240v24H0z" fill="${c.sky}" fill-opacity=".16"/><path d="M0 0h1v24H0z" fill="${c.blue}"/>`,
  },
  ActiveLine: {
    width: 4,
    height: 40,
    body: `<path d="M0 0a4 4 0 0 1 4 4v32a4 4 0 0 1-4 4z" fill="${c.white}"/>`,
  },
  AnimationInamgeOne: wave(3, 0, c.blue),
  AnimationInamgeTwo: wave(4, 0.35, c.sky),
  AnimationInamgeThree: wave(5, 0.7, c.orange),
  AreaDot: {
    width: 16,
    height: 16,
    body: '<circle cx="8" cy="8" r="6" fill="none" stroke="#000" stroke-width="3"/>',
  },
  CurveImage: { width: 320, height: 60, body: '<path d="M0 0h320v20Q160 100 0 20z"/>' },
  DetailItemBg: plate(240),
  Dot: dot(8),
  DottedLine: {
    width: 120,
    height: 2,
    body: `<path d="M1 1h120" stroke="${c.grey}" stroke-width="2" stroke-dasharray="4 4"/>`,
  },
  DrawerBackGround: { width: 320, height: 568, body: '<path d="M0 0h320v568H0z"/>' },
  DrawerBottom: { width: 320, height: 568, body: '<path d="M0 0h320v568H0z"/>' },
  // The menu's entries stand on this one: it leaves free only the right edge and the corner of the closing button.
  DrawerTop: {
    width: 320,
    height: 568,
    body: '<path d="M0 0h320v130C320 230 290 260 290 360C290 480 190 490 190 568H0z"/>',
  },
  ImageBg: plate(80),
  ItemImageBg: plate(70),
  LocationDot: {
    width: 16,
    height: 16,
    body: '<circle cx="8" cy="8" r="6.75" fill="none" stroke="#000" stroke-width="1.5"/><circle cx="8" cy="8" r="3.75"/>',
  },
  NoImage: {
    width: 96,
    height: 96,
    body: `<path d="M0 0h96v96H0z" fill="#EEF1F6"/><use symbol="image" x="26" y="26" size="44" fill="#AAB6C5"/>`,
  },
  OgItemBg: card(96, c.mist),
  OrangeBig: dot(120, c.orange),
  Oval: { width: 48, height: 28, body: '<ellipse cx="24" cy="14" rx="24" ry="14"/>' },
  SearchWithBorder: ringed('search'),
  SideRectangleDark: { width: 8, height: 64, body: '<path d="M0 0h4a4 4 0 0 1 4 4v56a4 4 0 0 1-4 4H0z"/>' },
  SideRectangleLight: {
    width: 8,
    height: 64,
    body: '<path d="M0 0h4a4 4 0 0 1 4 4v56a4 4 0 0 1-4 4H0z" fill-opacity=".35"/>',
  },
  // The two ends of a ribbon: its notched tail, and the fold behind the edge that it wraps.
  SquareCut: { width: 24, height: 24, body: '<path d="M0 0h24l-8 12l8 12H0z"/>' },
  TriangleCut: { width: 12, height: 12, body: '<path d="M0 0h12v12z"/>' },
  VoiceWithBorder: ringed('mic'),
  WhiteBackWithShadow: {
    width: 96,
    height: 96,
    body: [1, 2, 3, 4, 5]
      .map(
        (i) =>
          `<rect x="${i}" y="${i + 1}" width="${96 - 2 * i}" height="${95 - 2 * i}" rx="${13 - i}" fill="#00186A" fill-opacity=".03"/>`,
      )
      .concat(`<rect x="6" y="5" width="84" height="84" rx="8" fill="${c.white}"/>`)
      .join(''),
  },
  WhiteBackground: card(64, c.white),
  greenDot: dot(8, c.green),
};
