// The pictures of the stand-in service: one for each kind of goods, and the marks of attributes and statuses.
import { box, circle, line, shape } from './svg.mjs';

/**
 * Names and values pair up by position, so a colour put into the middle of one list needs its
 * partner at the same place in the other, or those after it shift.
 */
const [white, cream, straw, amber, orange, red, wine] = ['#FFFFFF', '#F6E7C8', '#F4CE4A', '#D9962B', '#F08A2C', '#D9483B', '#7B2440']; // prettier-ignore
const [pink, brown, tan, green, lime, blue, steel] = ['#F2A08C', '#6B4226', '#C99A62', '#3E8E4B', '#8DC04B', '#3F86C9', '#AEB9C2']; // prettier-ignore
const edge = `stroke="${steel}" stroke-width="1.5"`;

/**
 * The turn is in degrees about the oval's own centre, so `x` and `y` stay its middle at any angle.
 * Since y grows downwards, a negative turn lifts the right end.
 */
const oval = (x, y, rx, ry, fill, turn = 0) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" transform="rotate(${turn} ${x} ${y})"/>`;
/**
 * The centre lies 5 to the right so that the leaf's lower left tip comes close to `x`. In `fruit`,
 * `sprout(31, 16)` puts that tip at about 30.6, 18.5, where the fruit's top edge is at 18.
 */
const sprout = (x, y) => oval(x + 5, y, 6, 3, green, -25);
/**
 * The last two digits of `#FFFFFF66` are the opacity, 102 of 255 or 40 %, so the gleam takes a
 * tint of whichever fill lies beneath it.
 */
const fruit = (fill) => circle(32, 35, 17, fill) + oval(25, 28, 4, 2.5, '#FFFFFF66', -40) + sprout(31, 16);
/**
 * The band is as wide as the body, x from 20 to 44. It runs from y 32 to 47, which puts its middle
 * at 39.5, where the white disc is centred.
 */
const carton = (fill, band) =>
  shape('M20 24l5 -9h14l5 9v30h-24z', fill, edge) +
  box(25, 10, 14, 5, 1, band) +
  box(20, 32, 24, 15, 0, band) +
  circle(32, 39.5, 4.5, white);
/**
 * The cap ends at y 14 and the neck starts at 12, so they overlap and no gap shows. The label is
 * exactly as wide as the belly, 22 to 42; whoever changes the outline has to move both.
 */
const bottle = (fill, cap, label = cream) =>
  shape('M29 12h6v10q7 4 7 11v20q0 3 -3 3h-14q-3 0 -3 -3v-20q0 -7 7 -11z', fill) +
  box(28, 8, 8, 6, 1.5, cap) +
  box(22, 36, 20, 12, 0, label);

/**
 * Bodies for a square of 64 by 64, still without ground or size. Later elements cover earlier
 * ones, so the order in a sum matters: the eggs reach down to y 41, but the tray drawn after them
 * hides what lies below 35.
 */
const things = {
  milk: carton(white, blue),
  juice: carton(cream, orange),
  tub: shape('M15 26h34l-4 25h-26z', white, edge) + box(12, 19, 40, 8, 3, blue) + oval(32, 38, 9, 5, straw),
  cheese:
    shape('M10 31l30 -15q12 4 14 15z', '#F9E08A') +
    box(10, 31, 44, 18, 2, straw) +
    circle(21, 40, 3.5, amber) +
    circle(34, 43, 2.5, amber) +
    circle(45, 38, 3, amber),
  butter:
    box(9, 42, 46, 5, 2.5, steel) +
    shape('M14 28l7 -7h29l-6 7z', '#FBEBAA') +
    shape('M44 28l6 -7v15l-6 6z', amber) +
    box(14, 28, 30, 14, 0, straw),
  eggs:
    [18, 32, 46].map((x, index) => oval(x, 31, 7, 10, index === 1 ? tan : cream)).join('') +
    shape('M8 35h48l-4 13h-40z', steel),
  carrot:
    line('M42 21l3 -11M43 22l10 -9M44 24l11 -2', green, 4) +
    shape('M12 53q8 -24 22 -32q14 -1 10 12q-12 12 -32 20z', orange) +
    line('M27 33l4 4M21 42l3 3', brown, 1.5),
  onion:
    shape('M32 10q3 10 11 15q16 24 -11 29q-27 -5 -11 -29q8 -5 11 -15z', amber) +
    line('M30 22q-10 16 -2 29M34 22q10 16 2 29', cream, 1.5),
  potato:
    oval(32, 33, 22, 15, tan, -20) +
    circle(23, 35, 1.5, brown) +
    circle(36, 27, 1.5, brown) +
    circle(40, 36, 1.5, brown),
  tomato: oval(32, 36, 20, 17, red) + line('M32 21v-8M32 21l-9 1M32 21l9 1M32 21l-4 6M32 21l5 6', green, 3),
  pepper: line('M43 19q0 -7 7 -8', brown, 3) + shape('M36 20q10 -6 14 4q-4 28 -38 28q20 -10 24 -32z', green),
  lemon: oval(32, 34, 20, 15, straw, -20) + oval(32, 34, 24, 5, straw, -20) + sprout(34, 17),
  lime: fruit(lime),
  apple: fruit(red),
  orange: fruit(orange),
  avocado:
    shape(
      'M32 9q8 0 11 15q16 29 -11 31q-27 -2 -11 -31q3 -15 11 -15z',
      '#D5E58C',
      `stroke="${green}" stroke-width="3"`,
    ) + circle(32, 39, 8, brown),
  berries:
    circle(23, 40, 10, red) + circle(41, 40, 10, wine) + circle(32, 26, 10, '#C23560') + sprout(30, 14),
  leaf: shape('M14 48q-4 -36 38 -35q2 40 -38 35z', lime) + line('M11 53l31 -31M24 40v-11M31 33h11', green, 2),
  steak:
    shape(
      'M11 32q2 -17 24 -16q20 2 18 18q-2 18 -18 14q-8 -6 -16 -5q-9 -1 -8 -11z',
      '#C4473F',
      `stroke="${cream}" stroke-width="3"`,
    ) + circle(39, 31, 4.5, cream),
  sausage: line('M14 22q10 14 36 6M14 37q10 14 36 6', '#B5583C', 10),
  poultry:
    line('M30 35l-13 13', cream, 6) +
    circle(13, 47, 4, cream) +
    circle(18, 52, 4, cream) +
    oval(38, 26, 18, 13, amber, -45),
  fish:
    shape('M42 32l14 -11v22z', blue) +
    oval(27, 32, 20, 12, '#6FA9DC') +
    circle(16, 29, 2, brown) +
    line('M23 24q5 8 0 16', blue, 1.5),
  prawn:
    line('M22 21h13a12 12 0 0 1 0 24h-6', pink, 12) +
    shape('M27 45l-12 -7v14z', red) +
    circle(23, 19, 1.5, brown) +
    line('M36 16v10M42 33h10M36 40v10', white, 1.5),
  frozen: box(15, 12, 34, 41, 4, blue) + line('M32 21v23M22 27l20 11M42 27l-20 11', white, 2.5),
  bread:
    shape('M9 41q1 -22 23 -22t23 22q0 6 -6 6h-34q-6 0 -6 -6z', amber) +
    line('M20 34l4 -7M30 34l4 -8M40 34l3 -7', cream, 3),
  sack:
    shape('M22 20l-4 -9h28l-4 9q10 14 7 30q0 4 -5 4h-24q-5 0 -5 -4q-3 -16 7 -30z', tan) +
    line('M22 20h20', brown, 2.5) +
    circle(32, 38, 8, cream),
  pasta: line('M22 11l18 42M28 10l7 44M35 10l-6 44M42 11l-18 42', straw, 4) + box(25, 29, 14, 8, 2, red),
  can: box(18, 13, 28, 39, 4, steel) + box(18, 20, 28, 25, 0, red) + circle(32, 32.5, 7, cream),
  jar: box(17, 19, 30, 34, 7, amber) + box(19, 11, 26, 9, 2, brown) + box(17, 30, 30, 14, 0, cream),
  chocolate:
    box(18, 10, 28, 42, 2, brown) + line('M32 11v20M19 20h26', tan, 1.5) + box(16, 30, 32, 24, 2, red),
  coffee:
    line('M44 30q11 0 9 8q-2 5 -10 5', brown, 3.5) +
    shape('M14 26h31v13q0 13 -15.5 13t-15.5 -13z', brown) +
    line('M24 20q-3 -4 1 -9M34 20q-3 -4 1 -9', steel, 2.5),
  oil: bottle('#B7B43C', green),
  sauce: bottle(red, white),
  water: bottle('#9CCBEA', blue, white),
  wine: bottle(wine, amber),
  beer: bottle(brown, straw, straw),
  spray:
    shape('M27 22h8q10 12 8 32h-22q-2 -18 6 -32z', '#3FB5A8') +
    shape('M18 10h20v12h-12v-6h-8z', blue) +
    box(25, 36, 14, 11, 2, white),
  box: box(12, 23, 40, 29, 2, tan) + box(10, 15, 44, 10, 2, amber) + box(28, 15, 8, 20, 0, cream),
  roll:
    box(19, 14, 26, 39, 6, white, edge) +
    oval(32, 16, 13, 5, steel) +
    oval(32, 16, 4, 2, brown) +
    line('M23 32h18M23 41h18', blue, 1.5),
};

/** Products are shown in circles too, so each thing keeps clear of the corners. */
const onGround = (body) =>
  box(0, 0, 64, 64, 0, '#EEF2F4') + `<g transform="translate(5 5) scale(.84)">${body}</g>`;
/**
 * The symbol keeps 10 free on both sides, as 10 + 44 + 10 is 64. `symbol` and `size` are no
 * attributes of SVG's own `use`, so the body must be expanded before it can be drawn as plain SVG.
 */
const mark = (fill, symbol) =>
  circle(32, 32, 32, fill) + `<use symbol="${symbol}" x="10" y="10" size="44" fill="${white}"/>`;

/**
 * These bring their own round ground and so bypass `onGround`. The stroke of `glutenFree` comes
 * after its mark, because drawn first it would vanish beneath the disc.
 */
const marks = {
  organic: mark(green, 'eco-fill'),
  local: mark(blue, 'location_on-fill'),
  glutenFree: mark(amber, 'wheat-fill') + line('M14 14l36 36', white, 4),
  vegan: mark(lime, 'nutrition-fill'),
  seasonal: mark(orange, 'sunny-fill'),
  new: mark(blue, 'star-fill'),
  specialOrder: mark(wine, 'schedule'),
  discontinued: mark(red, 'block'),
};

/**
 * A name used in both tables would keep the mark, since the later entry wins in
 * `Object.fromEntries`. `onGround` scales by .84 and shifts by 5, so a thing's centre moves only
 * from 32 to 31.88.
 */
export const goods = Object.fromEntries(
  [...Object.entries(things).map(([name, body]) => [name, onGround(body)]), ...Object.entries(marks)].map(
    ([name, body]) => [name, { width: 64, height: 64, body }],
  ),
);
