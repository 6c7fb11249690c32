import type { PayloadAction } from '@reduxjs/toolkit';

import type { Id } from '#/api/endpoint';
import { recordError } from '#/foundation/analytics';
import { roundTo } from '#/foundation/money';
import type { LocationRow } from '#/store/inventory';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';
import { listeners } from '#/store/store';
import type { AddedItems } from '#/store/unread';

import { eachShown, isCounted, Login, rowValue } from './counts';
import { announceCounts, Db, openDb, runOrLeave } from './db';
import { CounterRow, counterColumns } from './products';

// The totals of a level (location, area or place) and of everything below it: how many products are counted, how many
// units, and what they are worth.

type Totals = Pick<LocationRow, 'productProgressCurrent' | 'itemsCount' | 'itemsCost'>;

/** Does an each count add progress when its counter is hidden? On the phone's level screen it does not. */
export type ProgressRule = 'anyCount' | 'shownCounts';

export function sumRows(rows: readonly CounterRow[], login: Login, rule: ProgressRule = 'anyCount'): Totals {
  const totals: Totals = { productProgressCurrent: 0, itemsCount: 0, itemsCost: 0 };
  for (const row of rows) {
    const shown = rule === 'anyCount' || eachShown(row, login) ? row : { ...row, eachInventoryCount: null };
    if (isCounted(shown)) totals.productProgressCurrent += 1;
    totals.itemsCount += (row.caseInventoryCount ?? 0) + (row.eachInventoryCount ?? 0);
    totals.itemsCost += rowValue(row, login);
  }
  return { ...totals, itemsCount: roundTo(totals.itemsCount, 6) };
}

/** Sums a level's own products and the stored totals of what is inside it, then the same for each level above. */
export async function recomputeTotals(
  unitId: Id,
  levelId: Id,
  rule: ProgressRule = 'anyCount',
  db = openDb(),
): Promise<void> {
  await db.transaction((within) => sumLevels(within, unitId, [Number(levelId)], rule)).catch(recordError);
  announceCounts();
}

/** For a transaction: the levels that hold counts of which the service knows nothing. */
export async function sumUnsentLevels(db: Db, unitId: Id): Promise<void> {
  const levels = await db.all<{ id: number }>(
    'SELECT DISTINCT classificationId AS id FROM product_details WHERE unitId = ? AND unixTimeStamp > 0',
    [unitId],
  );
  await sumLevels(
    db,
    unitId,
    levels.map(({ id }) => id),
  );
}

type Node = Totals & Pick<LocationRow, 'classificationId' | 'parentId'>;

/** For a transaction: these levels and all above them. */
export async function sumLevels(
  db: Db,
  unitId: Id,
  levelIds: Iterable<number>,
  rule?: ProgressRule,
): Promise<void> {
  const ids = [...levelIds];
  if (!ids.length) return;
  const nodes = await db.all<Node>(
    `SELECT classificationId, parentId, productProgressCurrent, itemsCount, itemsCost
     FROM location_details WHERE unitId = ?`,
    [unitId],
  );
  const levels = upwards(nodes, ids);
  const products = await db.all<CounterRow>(
    `SELECT ${counterColumns.join(', ')} FROM product_details
     WHERE unitId = ? AND classificationId IN (${levels.map(() => '?').join(', ')})
     AND coalesce(caseInventoryCount, eachInventoryCount) IS NOT NULL`,
    [unitId, ...levels.map(({ classificationId }) => classificationId)],
  );
  const login = loginInfoOf();
  for (const level of levels) {
    const own = products.filter(({ classificationId }) => classificationId === level.classificationId);
    const inside = nodes.filter(({ parentId }) => parentId === level.classificationId);
    Object.assign(level, add([sumRows(own, login, rule), ...inside]));
    await db.run(
      `UPDATE location_details SET productProgressCurrent = ?, itemsCount = ?, itemsCost = ?
       WHERE classificationId = ? AND unitId = ?`,
      [level.productProgressCurrent, level.itemsCount, level.itemsCost, level.classificationId, unitId],
    );
  }
}

/** The levels and all above them, each once, the deepest first. */
function upwards(nodes: readonly Node[], levelIds: readonly number[]): Node[] {
  const byId = new Map(nodes.map((node) => [node.classificationId, node]));
  const depths = new Map<Node, number>();
  const depthOf = (node: Node): number => {
    const known = depths.get(node);
    if (known !== undefined) return known;
    depths.set(node, 0); // guards against a cycle
    const parent = node.parentId === null ? undefined : byId.get(node.parentId);
    const depth = parent ? depthOf(parent) + 1 : 0;
    depths.set(node, depth);
    return depth;
  };
  levelIds.flatMap((id) => byId.get(id) ?? []).forEach(depthOf);
  return [...depths].sort(([, one], [, other]) => other - one).map(([node]) => node);
}

const add = (parts: readonly Totals[]): Totals => ({
  productProgressCurrent: parts.reduce((sum, part) => sum + (part.productProgressCurrent ?? 0), 0),
  itemsCount: roundTo(
    parts.reduce((sum, part) => sum + (part.itemsCount ?? 0), 0),
    6,
  ),
  itemsCost: parts.reduce((sum, part) => sum + (part.itemsCost ?? 0), 0),
});

/** Finds a level and all above it, given the unit, the level and the unit again. */
export const upToTheTop = `unitId = ? AND classificationId IN (
  WITH RECURSIVE path (id) AS (
    SELECT ? UNION SELECT parentId FROM location_details, path WHERE classificationId = id AND unitId = ?
  )
  SELECT id FROM path
)`;

/** Items that are added to a level in the store, which no screen does, are to be counted on the device, too. */
listeners.startListening({
  predicate: (action): action is PayloadAction<AddedItems> => action.type === 'UPDATE_HEIRARCHY_ITEM_ADD',
  effect: ({ payload: { itemCount, classificationId } }) => {
    const sql = `UPDATE location_details SET productProgressTarget = productProgressTarget + ? WHERE ${upToTheTop}`;
    const unitId = unitIdOf();
    void runOrLeave(openDb(), sql, [itemCount, unitId, classificationId, unitId]);
  },
});

export type TotalsChange = Pick<Totals, 'productProgressCurrent' | 'itemsCost'>;

/** Moves the totals of a level and of all above it by the change of one row. The items count stays as it is. */
export const adjustTotals = async (
  unitId: Id,
  levelId: Id,
  { productProgressCurrent, itemsCost }: TotalsChange,
  db = openDb(),
): Promise<void> => {
  await db.run(
    `UPDATE location_details
     SET productProgressCurrent = coalesce(productProgressCurrent, 0) + ?,
         itemsCost = round(coalesce(itemsCost, 0) + ?, 6)
     WHERE ${upToTheTop}`,
    [productProgressCurrent, itemsCost, unitId, levelId, unitId],
  );
};
