import type { Id } from '#/api/endpoint';
import type { MoveProductRow, ProductPlace } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import { addExactly } from '#/foundation/quantity';
import { loginInfoOf } from '#/store/signedIn';

import { countColumns, Counts, takesAll } from './counts';
import { announceChange, Db, openDb } from './db';
import { readPlaces } from './hits';
import { fetchAllLocationData, pathTo } from './locations';
import { placeInLevel, putBack } from './products';
import type { ProductRow } from './schema';
import { sumLevels, upToTheTop } from './totals';
import { placeKey } from './unsent';

// What the service has deleted or moved is removed from the device at once, with its unsent counts: the user has dealt
// with them. The totals of the levels above are updated without waiting for a download.

/** A location, area or place, with everything in and below it. */
export const removeLevel = (unitId: number, levelId: number, db = openDb()): Promise<void> =>
  remove(db, async (within) => {
    const [level] = await within.all<{ parentId: number | null; productProgressTarget: number | null }>(
      'SELECT parentId, productProgressTarget FROM location_details WHERE classificationId = ? AND unitId = ?',
      [levelId, unitId],
    );
    const levels = `classificationId IN (
      WITH RECURSIVE branch (id) AS (
        SELECT ? UNION SELECT classificationId FROM location_details, branch WHERE parentId = id AND unitId = ?
      )
      SELECT id FROM branch
    ) AND unitId = ?`;
    await within.run(`DELETE FROM product_details WHERE ${levels}`, [levelId, unitId, unitId]);
    await within.run(`DELETE FROM location_details WHERE ${levels}`, [levelId, unitId, unitId]);
    if (!level || level.parentId === null) return;
    await within.run(
      `UPDATE location_details SET childClassificationCount = childClassificationCount - 1
       WHERE classificationId = ? AND unitId = ?`,
      [level.parentId, unitId],
    );
    await lower(within, unitId, level.parentId, level.productProgressTarget ?? 0);
  });

/** Removes products from their levels. */
export const removeProducts = (
  unitId: number,
  places: readonly ProductPlace[],
  db = openDb(),
): Promise<void> => remove(db, (within) => takeOut(within, unitId, places));

/** After a closing: its counts are history, and the next inventory comes with a download. */
export const removeInventory = (unitId: number, db = openDb()): Promise<void> =>
  remove(db, async (within) => {
    await within.run('DELETE FROM product_details WHERE unitId = ? AND unixTimeStamp = 0', [unitId]);
    await within.run('DELETE FROM location_details WHERE unitId = ?', [unitId]);
  });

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
  remove(db, async (within) => {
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
  await lower(db, unitId, target, there.length - present.size);
}

const UNASSIGNED = 0;

async function takeOut(db: Db, unitId: number, places: readonly ProductPlace[]) {
  const fewer = new Map<number, number>();
  for (const { productId, classificationId } of places) {
    const gone = await db.run(
      'DELETE FROM product_details WHERE productId = ? AND classificationId = ? AND unitId = ?',
      [productId, classificationId, unitId],
    );
    fewer.set(classificationId, (fewer.get(classificationId) ?? 0) + gone);
  }
  for (const [levelId, gone] of fewer) await lower(db, unitId, levelId, gone);
}

/** Fewer products to count (more, when negative) in the level and in each one above it, and new totals. */
async function lower(db: Db, unitId: Id, levelId: number, gone: number) {
  await db.run(
    `UPDATE location_details SET productProgressTarget = max(0, productProgressTarget - ?) WHERE ${upToTheTop}`,
    [gone, unitId, levelId, unitId],
  );
  await sumLevels(db, unitId, [levelId]);
}

async function remove(db: Db, work: (within: Db) => Promise<void>): Promise<void> {
  await db.transaction(work).catch(recordError);
  announceChange();
}
