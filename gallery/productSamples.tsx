/*
 * Holds the sample product, its pictures and marks, and a quantity row that works by itself. The
 * pictures are small drawings turned into data URIs, so the pages need no image files.
 * `SampleQuantity` plays the host of a quantity row: it keeps the value, reports changes through
 * `tell` and works out the total anew at each render.
 */
import { ComponentProps, useState } from 'react';

import { ProductFacts, QuantityRow } from '#/components/products/ProductCells';
import type { Quantity } from '#/foundation/quantity';

import type { Tell } from './show';

/**
 * The encoding is needed because the drawings hold colours such as `#1565C0`: a bare `#` in a URI
 * starts the fragment and would cut the picture off.
 */
const drawn = (svg: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40">${svg}</svg>`)}`;

export const milkPicture = drawn(
  '<path d="M13 12l3-7h8l3 7v23H13z" fill="#BBDEFB" stroke="#1565C0"/><path d="M13 19h14v9H13z" fill="#1565C0"/>',
);

const leaf = drawn(
  '<circle cx="20" cy="20" r="18" fill="#2E7D32"/><path d="M12 28C10 14 20 11 30 11c0 12-6 19-18 17z" fill="#fff"/>',
);
const snowflake = drawn(
  '<circle cx="20" cy="20" r="18" fill="#1565C0"/><path d="M20 8v24M10 14l20 12M30 14L10 26" stroke="#fff" stroke-width="3"/>',
);
/**
 * The page of the status marks reads indexes 0 and 1, so at least two entries must stay.
 */
export const marks = [
  { uri: leaf, name: 'Organic' },
  { uri: snowflake, name: 'Frozen' },
];

type Facts = ComponentProps<typeof ProductFacts>;

export const milk: Facts = {
  name: 'Milk, whole, 3.25 %',
  source: 'Harbour Dairy, Halifax',
  facts: [
    { label: 'Dist #', text: '4018822' },
    { label: 'Pack Type', text: '4/4 L' },
    { label: 'Brand', text: 'Northern Meadow' },
  ],
};

/**
 * The same three facts as in `milk`, each with a picture's name added.
 */
export const withIcons: Facts['facts'] = [
  { label: 'Dist #', text: '4018822', picture: 'Hash' },
  { label: 'Pack Type', text: '4/4 L', picture: 'Bag' },
  { label: 'Brand', text: 'Northern Meadow', picture: 'Tag' },
];

export const longName =
  'Salmon fillet, Atlantic, farmed, skin on, pin bones out, individually vacuum packed, 6 to 8 ounces, previously frozen';

/**
 * `counter` and `circle` are taken out of the row's own properties, since `field` chooses which
 * one gets the quantity.
 */
type SampleQuantityProps = Omit<ComponentProps<typeof QuantityRow>, 'counter' | 'circle'> & {
  field: 'counter' | 'circle';
  name?: string;
  start?: Quantity;
  placeholder?: string;
  /** Each of them costs so much: the total follows the quantity. */
  each?: number;
  tell: Tell;
};

/** A quantity whose host takes every change. */
export function SampleQuantity(props: SampleQuantityProps) {
  // What is left in `row`, such as `price` or `locked`, goes to the row unchanged.
  const { field, name = 'Milk, case', start = null, placeholder, each, tell, ...row } = props;
  // `start` counts only at the first render; a later change of it does not reset the value.
  const [value, setValue] = useState<Quantity>(start);
  const quantity = {
    ...{ name, value, placeholder },
    // Typed text is kept as a string, whereas the counter hands over a number or null.
    onChangeText(text: string) {
      tell('onChangeText', text);
      setValue(text);
    },
    onPressCounter(_: unknown, next: number | null) {
      tell('onPressCounter', next);
      setValue(next);
    },
  };
  // Null counts as 0, so an empty field with `each` shows "$0.00", and 3 at 24.5 shows "$73.50".
  // Without `each` this is false, and nothing is added below.
  const total = each !== undefined && { label: 'Total', text: `$${(Number(value) * each).toFixed(2)}` };
  // The computed key turns `field` 'circle' into the property `circle`. The total comes after
  // `row`, so it wins over one passed in.
  return <QuantityRow {...row} {...(total && { total })} {...{ [field]: quantity }} />;
}
