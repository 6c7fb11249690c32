/*
 * Moves products from the Unassigned level to a target through `changeInventory`, first on the
 * server and then in the local database. The request step builds the rows from stored counts, and
 * the apply step uses those same rows.
 */
import type { MoveProductRow } from '#/api/inventory';
import { openDb } from '#/offline/db';
import { findProducts } from '#/offline/products';
import { moveProducts } from '#/offline/moves';
import { newStamp } from '#/offline/sync/sync';
import { moveProductItem } from '#/store/inventoryActions';

import { changeInventory, Words } from '../changeInventory';

/**
 * The id of the level itself, used both to find its products and as the level they leave.
 */
export const UNASSIGNED = 0;

/** Takes products out of Unassigned. The counts go along: what was entered until now is read from the device. */
export function assignItems(productIds: readonly number[], target: number, words: Partial<Words> = {}) {
  // Shared by the two callbacks: `request` fills it and `apply` reads it, so `request` has to run
  // first.
  let moved: MoveProductRow[] = [];
  return changeInventory({
    request: (unitId) => async (dispatch) => {
      // Indexed by product id. Ids that are not found in Unassigned yield an empty list in the
      // `flatMap` and so drop out.
      const known = new Map((await findProducts(openDb(), UNASSIGNED)).map((row) => [row.productId, row]));
      moved = productIds
        .flatMap((productId) => known.get(productId) ?? [])
        .map(({ productId, caseInventoryCount, eachInventoryCount }) => ({
          productId,
          classificationId: UNASSIGNED,
          caseInventoryCount,
          eachInventoryCount,
          unixTimestamp: newStamp(),
        }));
      if (!moved.length) return { ok: false, data: null, reset: false }; // nothing could be read
      return dispatch(moveProductItem(moved, unitId, target));
    },
    apply: (_, unitId) => moveProducts(unitId, moved, target),
    download: 'awaited',
    texts: { refused: 'unableToAddUnassignedItems' },
    offline: 'banner',
    ...words,
  });
}
