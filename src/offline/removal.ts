import type { Id } from '#/api/endpoint';
import type { MoveProductRow, ProductPlace } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';

import { currentLogin } from './currentUnit';
import { announceChange, Db, openDb } from './db';
import { fetchAllLocationData, pathTo } from './locations';
import { putBack } from './products';
import type { ProductRow } from './schema';
import { sumLevels, upToTheTop } from './totals';

// What the service has deleted or moved leaves the device at once, and takes its unsent counts along: the user has dealt
// with them. The levels above agree without waiting for a download.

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

/** Products out of their levels. */
export const removeProducts = (
  unitId: number,
  places: readonly ProductPlace[],
  db = openDb(),
): Promise<void> => remove(db, (within) => takeOut(within, unitId, places));

/**
 * Products into another level. One that is there already adds the counts, as at the service: left as it was, an unsent row
 * would outlast the download and write its old count over the sum. The others get a row there, in case the download fails.
 */
export const moveProducts = (
  unitId: number,
  rows: readonly Omit<MoveProductRow, 'unixTimestamp'>[],
  target: number,
  db = openDb(),
): Promise<void> =>
  remove(db, async (within) => {
    const moved = rows.filter(({ classificationId }) => classificationId !== target);
    await addMissingRows(within, unitId, moved, target);
    for (const row of moved)
      for (const column of ['caseInventoryCount', 'eachInventoryCount'] as const)
        if (row[column] !== null)
          await within.run(
            `UPDATE product_details SET ${column} = round(coalesce(${column}, 0) + ?, 6)
             WHERE productId = ? AND classificationId = ? AND unitId = ?`,
            [row[column], row.productId, target, unitId],
          );
    await takeOut(within, unitId, moved);
    await sumLevels(within, unitId, [target]);
  });

/** Not counted, and at the end of the level. */
async function addMissingRows(db: Db, unitId: number, places: readonly ProductPlace[], target: number) {
  const levels = await fetchAllLocationData(db, unitId);
  const level = levels.find(({ classificationId }) => classificationId === target);
  const path = level && target !== UNASSIGNED ? pathTo(level, levels) : null;
  const ids = path && [
    currentLogin()?.enterpriseOrganizationId,
    unitId,
    ...path.map((one) => one.classificationId),
  ];
  const there = await db.all<Pick<ProductRow, 'productId' | 'sequenceNumber'>>(
    'SELECT productId, sequenceNumber FROM product_details WHERE classificationId = ? AND unitId = ?',
    [target, unitId],
  );
  const present = new Set(there.map(({ productId }) => productId));
  let sequenceNumber = there.reduce((last, row) => Math.max(last, row.sequenceNumber ?? 0), 0);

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
      sequenceNumber: ++sequenceNumber,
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
