/**
 * Makes any number of refused products, with skus counting up from AB-1200, so 30 of them end at
 * AB-1229 and none gives an empty list. The picture stands unencoded in its URI, which works while
 * it contains no `#`; its colour is therefore a name.
 */
const picture =
  'data:image/svg+xml;utf8,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path fill="teal" d="M2 1h5v7H2z"/></svg>';

/** The first has the longest texts and no picture. */
export const refusedProducts = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    imageName: index === 0 ? undefined : picture,
    productDescription:
      index === 0
        ? 'Milk, whole, from the northern provinces, pasteurised, in cases of twelve bottles of one litre each, returnable'
        : `Product ${index + 1}`,
    sku: `AB-${1200 + index}`,
    message:
      index === 0
        ? 'This product is not available from your distribution center until the middle of next month. Please choose a substitute'
        : 'This product has been discontinued',
  }));
