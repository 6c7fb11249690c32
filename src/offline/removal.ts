import type { Id } from '#/api/endpoint';
import type { ProductPlace } from '#/api/inventory';

import { applyChange, Db, openDb } from './db';
import { sumLevels, upToTheTop } from './totals';

// What the service has deleted is removed from the device at once, with its unsent counts: the user has dealt with them.
// The totals of the levels above are updated without waiting for a download.

/** A location, area or place, with everything in and below it. */
export const removeLevel = (unitId: number, levelId: number, db = openDb()): Promise<void> =>
  applyChange(db, async (within) => {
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
    await lowerTargets(within, unitId, level.parentId, level.productProgressTarget ?? 0);
  });

/** Removes products from their levels. */
export const removeProducts = (
  unitId: number,
  places: readonly ProductPlace[],
  db = openDb(),
): Promise<void> => applyChange(db, (within) => takeOut(within, unitId, places));

/** After a closing: its counts are history, and the next inventory comes with a download. */
export const removeInventory = (unitId: number, db = openDb()): Promise<void> =>
  applyChange(db, async (within) => {
    await within.run('DELETE FROM product_details WHERE unitId = ? AND unixTimeStamp = 0', [unitId]);
    await within.run('DELETE FROM location_details WHERE unitId = ?', [unitId]);
    const uncount = 'UPDATE product_details SET caseInventoryCount = NULL, eachInventoryCount = NULL';
    await within.run(`${uncount} WHERE unitId = ? AND unixTimeStamp < 0`, [unitId]);
  });

/** For a transaction. */
export async function takeOut(db: Db, unitId: number, places: readonly ProductPlace[]) {
  const fewer = new Map<number, number>();
  for (const { productId, classificationId } of places) {
    const gone = await db.run(
      'DELETE FROM product_details WHERE productId = ? AND classificationId = ? AND unitId = ?',
      [productId, classificationId, unitId],
    );
    fewer.set(classificationId, (fewer.get(classificationId) ?? 0) + gone);
  }
  for (const [levelId, gone] of fewer) await lowerTargets(db, unitId, levelId, gone);
}

/** Fewer products to count (more, when negative) in the level and in each one above it, and new totals. */
export async function lowerTargets(db: Db, unitId: Id, levelId: number, gone: number) {
  await db.run(
    `UPDATE location_details SET productProgressTarget = max(0, productProgressTarget - ?) WHERE ${upToTheTop}`,
    [gone, unitId, levelId, unitId],
  );
  await sumLevels(db, unitId, [levelId]);
}
