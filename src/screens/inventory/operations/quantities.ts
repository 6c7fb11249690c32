import type { ProductPlace } from '#/api/inventory';
import { step } from '#/foundation/quantity';
import { CountEdit, parseCount } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import { placeKey } from '#/offline/unsent';

// How much of a product is to be moved or removed.

/** By `quantityKey`; what is missing has not been set. */
export type Quantities = Readonly<Partial<Record<string, number>>>;

export const quantityKey = (place: ProductPlace, kind: CountKind) => `${placeKey(place)}/${kind}`;

/** False for a text such as "1.2.3". */
export const isQuantity = (edit: CountEdit): boolean =>
  typeof edit === 'string' || parseCount(edit.typed, Infinity) !== undefined;

/** Never below 0, nor above `most`: the last plus takes what is left. An emptied field sets none. */
export function nextQuantity(
  quantity: number | undefined,
  edit: CountEdit,
  most = Infinity,
): number | undefined {
  const next = typeof edit === 'string' ? (step(quantity, edit) ?? 0) : parseCount(edit.typed, Infinity);
  if (next === undefined) return quantity;
  return next === null ? undefined : Math.min(next, most);
}
