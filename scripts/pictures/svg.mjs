// The elements that drawings are made of.

export const circle = (x, y, r, fill, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`;
export const box = (x, y, width, height, rx, fill, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}" ${more}/>`;
/**
 * `more` must be finished attributes, such as `stroke="..."`.
 */
export const shape = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;
/**
 * Without `fill="none"` SVG would fill even an open path with black. The round caps lengthen both
 * ends by half the width.
 */
export const line = (d, stroke, width = 3) =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
