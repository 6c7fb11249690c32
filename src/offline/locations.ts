import type { Id } from '#/api/endpoint';
import type { ClassificationReply, LocationNode } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import type { LocationRow } from '#/store/inventory';
import { unitIdOf } from '#/store/signedIn';

import { announceChange, Db, openDb, rowsOrNone, runOrLeave } from './db';
import { insertSql, locationColumns } from './schema';

// The unit's locations, their areas, and the places in these. Id 0 is Unassigned, in every unit: every statement names
// its unit.

const select = 'SELECT * FROM location_details WHERE unitId = ?';
/** As the unit has arranged them; equal ones as the service gave them. */
const inSequence = 'ORDER BY CAST(sequence AS REAL), rowid';
/** Parents before their children. */
const asWritten = 'ORDER BY rowid';

// Reads

/** The children of a location or area. */
export const fetchHeirarchyData = (db: Db, parentId: Id) =>
  rowsOrNone<LocationRow>(db, `${select} AND parentId = ? ${inSequence}`, [unitIdOf(), parentId]);

/** The locations, without what is inside them. */
export const fetchLocationData = (db: Db, unitId: Id | null) =>
  rowsOrNone<LocationRow>(db, `${select} AND parentId IS NULL ${inSequence}`, [unitId]);

export const fetchAllLocationData = (db: Db, unitId: Id) =>
  rowsOrNone<LocationRow>(db, `${select} ${asWritten}`, [unitId]);

/** No row for null. */
export const fetchLocation = (db: Db, classificationId: Id | null) =>
  rowsOrNone<LocationRow>(db, `${select} AND classificationId = ?`, [unitIdOf(), classificationId]);

// Changes

/**
 * For a transaction: replaces the unit's levels with the service's tree. Its totals lack the counts that the service has
 * not received, so those levels must be summed again.
 */
export async function writeTree(db: Db, unitId: Id, nodes: readonly LocationNode[]): Promise<void> {
  await db.run('DELETE FROM location_details WHERE unitId = ?', [unitId]);
  await writeNodes(nodes, null);

  async function writeNodes(siblings: readonly LocationNode[], parentId: Id | null) {
    for (const node of siblings) {
      await writeLocationsToDatabase(db, node, Boolean(node.children), parentId, unitId);
      await writeNodes(node.children ?? [], node.classificationId);
    }
  }
}

/** Adds a location, area or place that the service has just created. */
export async function addNode(
  unitId: Id,
  { classificationId, classificationName, classificationSequence }: ClassificationReply,
  parentId: Id | null,
  db = openDb(),
): Promise<void> {
  const node: LocationNode = {
    classificationId,
    classificationName,
    sequence: classificationSequence,
    inventoryStatus: 0,
    itemsCost: 0,
    itemsCount: 0,
    productProgressCurrent: 0,
    productProgressTarget: 0,
    childClassificationCount: 0,
    children: null,
  };
  await writeLocationsToDatabase(db, node, false, parentId, unitId);
  if (parentId === null) return announceChange();
  const siblings = await rowsOrNone(db, `${select} AND parentId = ?`, [unitId, parentId]);
  await updateChildCount(db, siblings.length, parentId, unitId);
}

/** A node that can't be written is reported; the others go on. */
export const writeLocationsToDatabase = (
  db: Db,
  node: LocationNode,
  hasChildren: boolean,
  parentId: Id | null,
  unitId: Id,
): Promise<unknown> => {
  const row: Record<keyof typeof locationColumns, string | number | boolean | null | undefined> = {
    ...node,
    localID: node.localID || node.classificationId,
    unitId,
    children: hasChildren,
    sequence: node.sequence === null || node.sequence === undefined ? null : String(node.sequence),
    parentId,
    updatedAt: Date.now(),
  };
  const values = (Object.keys(locationColumns) as (keyof typeof locationColumns)[]).map((name) => row[name]);
  return db.run(insertSql('location_details', locationColumns), values).catch(recordError);
};

export async function updateChildCount(
  db: Db,
  childClassificationCount: number,
  localID: Id,
  unitId: Id,
): Promise<void> {
  await runOrLeave(
    db,
    'UPDATE location_details SET childClassificationCount = ? WHERE localID = ? AND unitId = ?',
    [childClassificationCount, localID, unitId],
  );
  announceChange();
}

/** No download follows, so the products in and below it get their new path here. */
export async function renameLocation(
  db: Db,
  classificationName: string,
  localID: Id,
  unitId: Id,
): Promise<void> {
  await db
    .transaction(async (within) => {
      await within.run(
        'UPDATE location_details SET classificationName = ? WHERE localID = ? AND unitId = ?',
        [classificationName, localID, unitId],
      );
      const levels = await within.all<LocationRow>(select, [unitId]);
      for (const level of levels) {
        const path = pathTo(level, levels);
        if (!path.some((one) => String(one.localID) === String(localID))) continue;
        await within.run(
          `UPDATE product_details SET classificationName = ?, classificationNameHierarchy = ?
           WHERE classificationId = ? AND unitId = ?`,
          [
            level.classificationName,
            path.map((one) => one.classificationName).join('>'),
            level.classificationId,
            unitId,
          ],
        );
      }
    })
    .catch(() => undefined);
  announceChange();
}

/** From the location down to the level. */
export function pathTo(level: LocationRow, levels: readonly LocationRow[]): LocationRow[] {
  const path: LocationRow[] = [];
  for (
    let at: LocationRow | undefined = level;
    at && !path.includes(at);
    at = levels.find(({ classificationId }) => classificationId === at?.parentId)
  )
    path.unshift(at);
  return path;
}
