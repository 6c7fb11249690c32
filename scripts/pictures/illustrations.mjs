// The pictures that are shown large: flat shapes in the app's colours.
import { c } from './colors.mjs';
import { box, circle, line, shape } from './svg.mjs';

/**
 * Passed as the last argument of `box` and `shape`, which put it into their tag as it stands. The
 * stroke lies half outside the edge, so an outlined shape grows by 1 on every side.
 */
const outlined = `stroke="${c.line}" stroke-width="2"`;
/**
 * The white disc is 3 wider than the coloured one and leaves a ring that sets the badge off from
 * the drawing beneath. `sign` is path data in the picture's own coordinates and is not moved to
 * `x` and `y`, so the caller has to give it the same centre.
 */
const badge = (x, y, fill, sign) =>
  circle(x, y, 17, c.white) + circle(x, y, 14, fill) + line(sign, c.white, 3.5);
/**
 * For 126, 108 this gives `M120 108h12M126 102v12`: two arms of 12 that cross at the centre. With
 * the round ends of the badge's line they reach 7.75 from it, well inside the disc of 14.
 */
const plus = (x, y) => `M${x - 6} ${y}h12M${x} ${y - 6}v12`;

/** What every empty view has in common: a disc behind, a shadow beneath, and a few sparks. */
const scene = (body) => ({
  width: 180,
  height: 150,
  body:
    circle(90, 70, 62, c.pale) +
    `<ellipse cx="90" cy="134" rx="56" ry="6" fill="${c.line}" fill-opacity=".6"/>` +
    circle(20, 48, 4, c.apricot) +
    circle(163, 88, 3, c.sky) +
    line('M158 30h8M162 26v8', c.apricot, 2.5) +
    line('M14 98h6M17 95v6', c.sky, 2.5) +
    body,
});

/**
 * The paper is 68 wide: 56 and two corners of 6. The torn edge runs back in eight steps of 8.5,
 * which is again 68, so it ends exactly below `x` and `z` closes the left side upright. Another
 * width needs other steps. The edge swings between `y + 89` and `y + 96`.
 */
const receipt = (x, y) =>
  shape(
    `M${x} ${y + 6}a6 6 0 0 1 6 -6h56a6 6 0 0 1 6 6v90l-8.5 -7l-8.5 7l-8.5 -7l-8.5 7l-8.5 -7l-8.5 7l-8.5 -7l-8.5 7z`,
    c.white,
    outlined,
  ) +
  box(x + 12, y + 14, 26, 6, 3, c.blue) +
  [32, 46, 60]
    .map((dy) => box(x + 12, y + dy, 28, 5, 2.5, c.line) + box(x + 46, y + dy, 10, 5, 2.5, c.sky))
    .join('');

/**
 * The tape is 14 wide and centred. In `ConfirmationBox` it covers x from 66 to 80, as 31 + 42 - 7
 * is 66, and the lid there is drawn with fixed numbers that continue it. Moving or resizing that
 * carton means redrawing the lid.
 */
const carton = (x, y, width, height) =>
  box(x, y, width, height, 4, c.apricot) +
  box(x + width / 2 - 7, y, 14, height * 0.36, 0, c.orange) +
  box(x + 8, y + height - 14, 16, 5, 2.5, c.white, 'fill-opacity=".7"');

/**
 * Drawn from back to front: the dark inside, the two flaps, then the front, whose upper edge at y
 * 76 meets the inside. The coordinates are fixed and mirror each other about x 90, the middle of a
 * `scene`.
 */
const openCarton =
  shape('M54 76l14 -16h44l14 16z', '#C9713A') +
  shape('M54 76l14 -16l-24 -10l-16 15z', c.peach) +
  shape('M126 76l-14 -16l24 -10l16 15z', c.peach) +
  box(54, 76, 72, 56, 3, c.apricot) +
  box(64, 116, 20, 6, 3, c.white, 'fill-opacity=".7"');

/**
 * `x` and `y` are the tip, not the middle; the head is centred 31 above and its top is 49 above.
 * So `pin(98, 92)` in `EmptyLocation` stands on the middle shelf, whose board starts at 76 + 16.
 */
const pin = (x, y, fill) =>
  shape(`M${x} ${y}c-13 -15 -18 -22 -18 -31a18 18 0 0 1 36 0c0 9 -5 16 -18 31z`, fill) +
  circle(x, y - 31, 7, c.white);

/**
 * `y` is the top of the long bar, and the puff rises 7 above it. The two overlap, which stays
 * unseen only while the fill is opaque.
 */
const cloud = (x, y, fill) => box(x, y, 40, 11, 5.5, fill) + box(x + 9, y - 7, 19, 14, 7, fill);

/**
 * Even stripes are coloured and odd ones white, so an odd number of stripes, as in both calls,
 * ends with the colour on either side. The lobes hang below `height` by half a stripe.
 */
const awning = (x, y, width, height, stripes, colour) =>
  Array.from({ length: stripes }, (_, i) => {
    // The arc goes back by one stripe with half of that as its radius, which makes an exact half
    // circle, and its sweep flag of 1 turns it downwards. For the store, 145 / 9 is about 16.1, so
    // each lobe hangs about 8 deep.
    const w = width / stripes;
    return shape(
      `M${x + i * w} ${y}h${w}v${height}a${w / 2} ${w / 2} 0 0 1 ${-w} 0z`,
      i % 2 ? c.white : colour,
    );
  }).join('');

/**
 * `y` is the top of the awning; the wall starts 10 lower and ends at `y + 72`, as does the door.
 * The awning comes after the wall to cover its upper edge, and juts out by 4 on both sides, hence
 * 76 against 68.
 */
const shop = (x, y, colour) =>
  box(x, y + 10, 68, 62, 2, c.white, outlined) +
  box(x + 8, y + 38, 28, 20, 2, c.pale) +
  box(x + 44, y + 38, 16, 34, 2, colour) +
  awning(x - 4, y, 76, 20, 7, colour) +
  line(`M${x - 4} ${y}h76`, c.ink, 3);

/**
 * Serves `StoreBg` twice, as the visible ground and as the clip for the peach band. Sharing one
 * path keeps the band from spilling over the hill's edge.
 */
const hill =
  'M30 150C-8 118 6 66 52 56C70 14 128 -4 168 20c40 -8 84 22 82 66c6 44 -26 84 -74 82c-36 18 -110 20 -146 -18z';

/**
 * An entry made by `scene` measures 180 by 150 and is drawn over the common backdrop; the others
 * state their own size and bring their own ground. Within a body the later element covers the
 * earlier one, so moving a term of a sum can hide it.
 */
export const illustrations = {
  ConfirmationBox: {
    width: 147,
    height: 147,
    body:
      circle(73, 70, 62, '#E6F3E3') +
      `<ellipse cx="73" cy="132" rx="52" ry="6" fill="${c.line}" fill-opacity=".6"/>` +
      carton(31, 62, 84, 68) +
      shape('M31 66l8 -20h68l8 20z', c.peach) +
      shape('M66 46h14l2 20h-18z', c.orange) +
      circle(73, 84, 27, c.white) +
      circle(73, 84, 23, c.green) +
      line('M62 85l8 8l15 -17', c.white, 6) +
      line('M73 14v12M38 22l6 10M108 22l-6 10', c.yellow, 4) +
      circle(16, 52, 4, c.sky) +
      circle(132, 48, 4, c.apricot),
  },

  Duck: scene(
    shape('M46 92c-12 -4 -16 -14 -14 -24c8 10 22 12 36 10z', c.yellow) +
      shape(
        'M40 84c0 -8 30 -10 46 -12c4 0 8 -4 8 -8h42c0 10 2 14 2 24c0 22 -20 36 -48 36s-50 -16 -50 -40z',
        c.yellow,
      ) +
      circle(114, 52, 25, c.yellow) +
      shape('M134 46c12 -2 18 2 20 6c-2 7 -12 11 -22 8z', c.orange) +
      circle(121, 45, 4.5, c.ink) +
      circle(122.5, 43.5, 1.5, c.white) +
      shape('M62 88c16 -6 34 -4 44 2c-4 14 -14 20 -26 20c-10 0 -18 -8 -18 -22z', '#E09A25') +
      shape('M18 112q12 -9 24 0t24 0t24 0t24 0t24 0t24 0v12q0 12 -14 12H32q-14 0 -14 -12z', c.sky) +
      line('M44 124h18M92 126h26', c.white, 3),
  ),

  EmptyBox: scene(openCarton + line('M90 48V24M78 38l12 12l12 -12', c.blue, 5)),

  EmptyCalendar: scene(
    box(46, 32, 88, 92, 8, c.white, outlined) +
      shape('M46 54V40a8 8 0 0 1 8 -8h72a8 8 0 0 1 8 8v14z', c.orange) +
      line('M66 26v12M114 26v12', c.ink, 5) +
      [64, 82, 100]
        .flatMap((y, row) =>
          [56, 74, 92, 110].map((x, column) =>
            box(x, y, 13, 12, 3, row === 1 && column === 2 ? c.blue : c.pale),
          ),
        )
        .join(''),
  ),

  EmptyList: scene(
    box(50, 28, 80, 100, 8, c.apricot) +
      box(57, 38, 66, 83, 4, c.white) +
      box(74, 20, 32, 16, 6, c.ink) +
      [54, 74, 94]
        .map((y, i) => circle(70, y + 2, 6, i ? c.pale : c.green) + box(83, y, 30 - 6 * i, 5, 2.5, c.line))
        .join('') +
      line('M67 56l2 3l4 -5', c.white, 2),
  ),

  EmptyLocation: scene(
    [44, 76, 108].map((y) => box(36, y + 16, 108, 6, 2, c.ink)).join('') +
      box(36, 38, 6, 94, 2, c.ink) +
      box(138, 38, 6, 94, 2, c.ink) +
      box(50, 42, 24, 18, 2, c.apricot) +
      box(108, 74, 22, 18, 2, c.sky) +
      box(50, 104, 30, 20, 2, c.sky) +
      box(84, 110, 18, 14, 2, c.apricot) +
      pin(98, 92, c.orange),
  ),

  EmptyReceipt: scene(receipt(56, 26) + badge(126, 108, c.orange, plus(126, 108))),

  EmptyReceiving: scene(
    box(26, 50, 78, 64, 5, c.white, outlined) +
      box(26, 92, 78, 8, 0, c.orange) +
      shape('M104 66h24a8 8 0 0 1 7 4l15 24v20h-46z', c.blue) +
      shape('M112 74h14l11 18h-25z', c.pale) +
      box(22, 112, 132, 6, 3, c.ink) +
      [50, 128].map((x) => circle(x, 120, 13, c.ink) + circle(x, 120, 5, c.line)).join('') +
      line('M44 70h26M44 80h16', c.line, 4) +
      line('M6 66h12M10 78h8', c.sky, 3),
  ),

  // The choice of a unit: one of three sites is picked.
  ItemSelectImage: {
    width: 300,
    height: 184,
    body:
      box(0, 0, 300, 184, 12, c.pale) +
      shape('M0 130q70 -34 150 -14t150 -10v66a12 12 0 0 1 -12 12H12a12 12 0 0 1 -12 -12z', '#CDE6FA') +
      cloud(44, 34, c.white) +
      cloud(228, 26, c.white) +
      `<g opacity=".75">${shop(22, 84, c.sky)}${shop(210, 84, c.sky)}</g>` +
      `<g transform="translate(104 70) scale(1.35)">${shop(0, 0, c.orange)}</g>` +
      line('M12 168h276', c.ink, 3) +
      pin(150, 62, c.blue),
  },

  NoItemYet: scene(
    shape('M40 76h100l-11 50a8 8 0 0 1 -8 6H59a8 8 0 0 1 -8 -6z', c.blue) +
      [66, 82, 98, 114].map((x) => line(`M${x} 90v28`, c.sky, 5)).join('') +
      box(33, 68, 114, 13, 6, c.ink) +
      line('M54 68c0 -52 72 -52 72 0', c.orange, 6),
  ),

  ReceiptInProgress: scene(
    receipt(56, 26) +
      circle(126, 104, 21, c.white) +
      circle(126, 104, 18, c.yellow) +
      line('M126 93v11l8 5', c.white, 4),
  ),

  Reminder: {
    width: 120,
    height: 120,
    body:
      circle(60, 58, 52, c.pale) +
      line('M60 20v-4', c.orange, 8) +
      shape(
        'M60 18c-18 0 -29 13 -29 31v20l-9 13a4 4 0 0 0 3 6h70a4 4 0 0 0 3 -6l-9 -13V49c0 -18 -11 -31 -29 -31z',
        c.orange,
      ) +
      shape('M48 92h24a12 12 0 0 1 -24 0z', c.ink) +
      line('M42 50c0 -10 5 -17 13 -19', c.peach, 4) +
      circle(90, 82, 21, c.white) +
      circle(90, 82, 18, c.blue) +
      line('M90 72v10l7 5', c.white, 4),
  },

  Store: {
    width: 165,
    height: 165,
    body:
      `<ellipse cx="82" cy="152" rx="76" ry="7" fill="${c.line}" fill-opacity=".7"/>` +
      box(18, 60, 129, 92, 3, c.white, outlined) +
      box(28, 94, 58, 38, 3, c.pale) +
      line('M34 108l10 -9M36 118l20 -18', c.white, 3) +
      circle(42, 126, 7, c.red) +
      circle(55, 126, 7, c.yellow) +
      circle(68, 126, 7, c.green) +
      box(24, 131, 66, 10, 2, c.apricot) +
      box(100, 94, 36, 58, 3, c.ink) +
      box(106, 100, 24, 30, 2, c.sky) +
      circle(129, 138, 2.5, c.yellow) +
      awning(10, 48, 145, 24, 9, c.orange) +
      box(8, 40, 149, 10, 3, c.ink) +
      box(46, 12, 73, 28, 5, c.blue) +
      box(58, 22, 49, 8, 4, c.white),
  },

  // Lies behind the store at the corner of the welcome card.
  StoreBg: {
    width: 256,
    height: 185,
    body:
      `<clipPath id="hill"><path d="${hill}"/></clipPath>` +
      shape(hill, c.cream) +
      shape('M0 146q70 -34 126 -18t130 -18v75H0z', c.peach, 'fill-opacity=".55" clip-path="url(#hill)"') +
      [
        [16, 84],
        [204, 66],
      ]
        .map(([x, y]) => cloud(x, y, c.peach))
        .join('') +
      circle(226, 104, 4, c.sky) +
      circle(34, 60, 4, c.apricot),
  },
};
