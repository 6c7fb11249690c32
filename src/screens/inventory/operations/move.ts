/*
 * Turns the entered quantities into the rows of a move request, and tells whether a move would
 * take everything from some row. Both go through `toMove`, so they judge the same numbers.
 */
import type { Id } from '#/api/endpoint';
import type { MoveProductRow, ProductPlace } from '#/api/inventory';
import { Counts, takesAll } from '#/offline/counts';

import { Quantities, quantityKey } from './quantities';

/**
 * A kind that was not set counts as 0: with only 'cs' set to 2, the result is 2 cases and 0
 * eaches.
 */
const toMove = (place: ProductPlace, quantities: Quantities): Counts => ({
  caseInventoryCount: quantities[quantityKey(place, 'cs')] ?? 0,
  eachInventoryCount: quantities[quantityKey(place, 'ea')] ?? 0,
});

/** The request's list. A row names the level that the product leaves. */
export const moveRows = (
  places: readonly ProductPlace[],
  quantities: Quantities,
  unixTimestamp: string,
  fiscalInventoryId: Id | null,
): MoveProductRow[] =>
  places.map((place) => ({
    productId: place.productId,
    classificationId: place.classificationId,
    ...toMove(place, quantities),
    unixTimestamp,
    fiscalInventoryId,
  }));

/** Does a product leave its level altogether? */
export const emptiesRow = (rows: readonly (ProductPlace & Counts)[], quantities: Quantities): boolean =>
  rows.some((row) => takesAll(toMove(row, quantities), row));
