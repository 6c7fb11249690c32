import type { MoveProductRow, ProductPlace } from '#/api/inventory';
import { addExactly } from '#/foundation/quantity';
import { loginInfoOf } from '#/store/signedIn';

import { countColumns, Counts, takesAll } from './counts';
import { applyChange, Db, openDb } from './db';
import { readPlaces } from './hits';
import { fetchAllLocationData, pathTo } from './locations';
import { placeInLevel, putBack } from './products';
import { lowerTargets, takeOut } from './removal';
import type { ProductRow } from './schema';
import { sumLevels } from './totals';
import { placeKey } from './unsent';

// What the service has moved stands in its new level at once, without waiting for a download.

const UNASSIGNED = 0;

type MovedRow = Omit<MoveProductRow, 'unixTimestamp'>;

/** The rows that a move takes from, and those that it adds to. */
export const rowsOfMove = (db: Db, unitId: number, rows: readonly ProductPlace[], target: number) =>
  readPlaces(
    db,
    [...rows, ...rows.map(({ productId }) => ({ productId, classificationId: target }))],
    unitId,
  );

/**
 * Moves products into another level, as the service does. The source keeps the rest; it is deleted when nothing is
 * left, when the target is Unassigned, and when the row names no week, as in assigning. A row that is in the target
 * already adds the counts: left as it was, its next upload would write the old count over the sum. The others get a row
 * there, in case the download fails. `before` is `rowsOfMove` from before the request: a download may have applied the
 * move already.
 */
export const moveProducts = (
  unitId: number,
  rows: readonly MovedRow[],
  target: number,
  before?: readonly ProductRow[],
  db = openDb(),
): Promise<void> =>
  applyChange(db, async (within) => {
    const moved = rows.filter(({ classificationId }) => classificationId !== target);
    const known = before ?? (await rowsOfMove(within, unitId, moved, target));
    const at = (place: ProductPlace) => known.find((row) => placeKey(row) === placeKey(place));
    await addMissingRows(within, unitId, moved, target);
    const gone: ProductPlace[] = [];
    for (const row of moved) {
      const place = { productId: row.productId, classificationId: target };
      const [source, there] = [at(row), at(place) ?? { ...place, unitId, ...uncounted }];
      await addCounts(within, there, (target === UNASSIGNED && source) || row, 1);
      if (!source || target === UNASSIGNED || !('fiscalInventoryId' in row) || takesAll(row, source))
        gone.push(row);
      else await addCounts(within, source, row, -1);
    }
    await takeOut(within, unitId, gone);
    await sumLevels(within, unitId, [target, ...moved.map(({ classificationId }) => classificationId)]);
  });

const uncounted: Counts = { caseInventoryCount: null, eachInventoryCount: null };

/** Never below 0; what is not counted has nothing to lose. */
async function addCounts(
  db: Db,
  row: ProductPlace & Counts & { unitId: number },
  quantities: Counts,
  sign: 1 | -1,
) {
  const sums = Object.values(countColumns).map((column) => {
    const [count, quantity] = [row[column], quantities[column]];
    if (quantity === null || (count === null && sign < 0)) return count;
    return Math.max(0, addExactly(count ?? 0, sign * quantity));
  });
  await db.run(
    `UPDATE product_details SET caseInventoryCount = ?, eachInventoryCount = ?
     WHERE productId = ? AND classificationId = ? AND unitId = ?`,
    [...sums, row.productId, row.classificationId, row.unitId],
  );
}

/** Not counted, and at the end of the level. */
async function addMissingRows(db: Db, unitId: number, places: readonly ProductPlace[], target: number) {
  const levels = await fetchAllLocationData(db, unitId);
  const level = levels.find(({ classificationId }) => classificationId === target);
  const path = level && target !== UNASSIGNED ? pathTo(level, levels) : null;
  const ids = path && [
    loginInfoOf()?.enterpriseOrganizationId,
    unitId,
    ...path.map((one) => one.classificationId),
  ];
  const there = await db.all<Pick<ProductRow, 'productId' | 'sequenceNumber'>>(
    'SELECT productId, sequenceNumber FROM product_details WHERE classificationId = ? AND unitId = ?',
    [target, unitId],
  );
  const present = new Set(there.map(({ productId }) => productId));
  const last = Math.max(0, ...there.map(placeInLevel));
  let added = 0;

  for (const { productId, classificationId } of places) {
    const [source] = await db.all<ProductRow>(
      'SELECT * FROM product_details WHERE productId = ? AND classificationId = ? AND unitId = ?',
      [productId, classificationId, unitId],
    );
    if (!source || present.has(productId)) continue;
    present.add(productId);
    await putBack(db, {
      ...source,
      classificationId: target,
      parentClassificationId: level?.parentId ?? null,
      classificationName: path?.at(-1)?.classificationName ?? null,
      classificationNameHierarchy: path && path.map((one) => one.classificationName).join('>'),
      classificationIdHierarchy: ids && `/${ids.join('/')}/`,
      caseInventoryCount: null,
      eachInventoryCount: null,
      sequenceNumber: last === Number.MAX_VALUE ? null : last + ++added,
      unixTimeStamp: 0,
    });
  }
  await lowerTargets(db, unitId, target, there.length - present.size);
}
