import type { PayloadAction } from '@reduxjs/toolkit';

import type { Id } from '#/api/endpoint';
import { recordError } from '#/foundation/analytics';
import { debounceTimeout } from '#/foundation/codes';
import { debounce, flush } from '#/foundation/debounce';
import { roundTo } from '#/foundation/money';
import { queue } from '#/foundation/queue';
import { changeTIstatus } from '#/store/dashboardActions';
import type { AddedItems, LocationRow } from '#/store/inventory';
import { saveRemainderDay } from '#/store/notificationActions';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';
import { listeners, store } from '#/store/store';

import { countColumns, eachShown, isCounted, rowValue } from './counts';
import type { Login } from './counts';
import { announceCounts, Db, openDb, runOrLeave } from './db';
import { editMark } from './syncStamps';
import { CounterRow, counterColumns, CountKind, thisRow, updateProductCaseCount } from './products';
import type { ProductRow } from './schema';

// Counting, and the totals that follow from it: how many products of a level (location, area or place) and of everything
// below it are counted, how many units, and what they are worth.

type Totals = Pick<LocationRow, 'productProgressCurrent' | 'itemsCount' | 'itemsCost'>;

/** Does an each count add progress when its counter is hidden? On the phone's level screen it does not. */
type ProgressRule = 'anyCount' | 'shownCounts';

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

// Counting

/**
 * How the totals follow a count, by the screen that takes it. `atOnce` moves them by the count's own difference, which
 * is cheap. `rule` sums the whole level again, after the end of a burst of edits.
 */
const rollUps = {
  phoneLevel: { atOnce: false, rule: 'shownCounts' },
  phoneList: { atOnce: false, rule: 'anyCount' },
  tablet: { atOnce: true, rule: 'anyCount' },
  /** A search shows rows of many levels. */
  search: { atOnce: true, rule: null },
} as const;

export type RollUp = keyof typeof rollUps;
type RowKey = Pick<ProductRow, 'productId' | 'classificationId' | 'unitId'>;

const counting = queue();

/**
 * The only way for a screen to store a count. Returns whether the count is stored; if not, the screen reads the row
 * again and says so. The totals follow by themselves.
 */
export const recordCount = (
  row: RowKey,
  kind: CountKind,
  value: number | null,
  rollUp: RollUp,
  db = openDb(),
): Promise<boolean> =>
  counting(async () => {
    const mark = await editMark();
    const write = (to: Db) =>
      updateProductCaseCount(to, row.productId, value, kind, mark, row.classificationId, row.unitId);
    const { atOnce, rule } = rollUps[rollUp];
    const isStored = await (atOnce
      ? storeCounts(db, (within) => withDifference(within, row, () => write(within)))
      : write(db));
    if (isStored && rule) sumLater(row.unitId, row.classificationId, rule);
    if (isStored) noteStart();
    return isStored;
  });

/** With the first count, the next inventory is no longer ahead. */
function noteStart() {
  if (store.getState().dashBoardReducer.takeInventoryStatus) return;
  store.dispatch(changeTIstatus(true));
  store.dispatch(saveRemainderDay(null));
}

/** Resolves when every count entered so far has been stored, or has failed. */
export const countsWritten = (): Promise<void> => counting(async () => undefined);

type RemovalLine = { row: RowKey; kind: CountKind; quantity: number };

/**
 * Lowers the counts that the database holds, never below 0: all lines or none. A negative quantity takes an earlier
 * removal back. Returns whether it is stored.
 */
export const recordRemoval = (lines: readonly RemovalLine[], db = openDb()): Promise<boolean> =>
  counting(async () => {
    const mark = await editMark();
    const lower = ({ row, kind, quantity }: RemovalLine, within: Db) => {
      const column = countColumns[kind];
      return within.run(
        `UPDATE product_details SET ${column} = round(max(0, ${column} - ?), 6), unixTimeStamp = ? ${thisRow}`,
        [quantity, mark, row.productId, row.classificationId, row.unitId],
      );
    };
    return storeCounts(db, async (within) => {
      for (const line of lines)
        if (line.quantity !== 0) await withDifference(within, line.row, () => lower(line, within));
    });
  });

/** One transaction. Returns whether it is stored. */
async function storeCounts(db: Db, work: (within: Db) => Promise<void>): Promise<boolean> {
  const isStored = await db.transaction(work).then(
    () => true,
    () => false,
  );
  announceCounts();
  return isStored;
}

/** For a transaction: moves the totals by what the write changes. Rejects when the row is not there, or not written. */
async function withDifference(db: Db, row: RowKey, write: () => Promise<boolean | number>): Promise<void> {
  const read = () =>
    db.all<CounterRow>(`SELECT ${counterColumns.join(', ')} FROM product_details ${thisRow}`, [
      row.productId,
      row.classificationId,
      row.unitId,
    ]);
  const [before] = await read();
  if (!before || !(await write())) throw new Error('The count was not written');
  await adjustTotals(row.unitId, row.classificationId, difference(before, (await read())[0]), db);
}

type TotalsChange = Pick<Totals, 'productProgressCurrent' | 'itemsCost'>;

function difference(before: CounterRow, after: CounterRow = before): TotalsChange {
  const [was, is] = [sumRows([before], loginInfoOf()), sumRows([after], loginInfoOf())];
  return {
    productProgressCurrent: is.productProgressCurrent - was.productProgressCurrent,
    itemsCost: is.itemsCost - was.itemsCost,
  };
}

// Debounced recalculation of totals

type Level = { unitId: Id; levelId: Id; rule: ProgressRule };
const waiting = new Map<string, Level>();
const summing = queue();
const purpose = 'inventory totals';

function sumLater(unitId: Id, levelId: Id, rule: ProgressRule) {
  waiting.set(`${unitId}/${levelId}`, { unitId, levelId, rule });
  debounce(purpose, sumWaiting, debounceTimeout.LOCATION_DATA_MANUAL_UPDATE);
}

const sumWaiting = () =>
  summing(async () => {
    await countsWritten(); // queued counts are written first, and are summed together
    const levels = [...waiting.values()];
    waiting.clear();
    for (const { unitId, levelId, rule } of levels) await recomputeTotals(unitId, levelId, rule);
  });

/** For a screen that is left: starts the pending recalculations, and resolves when the totals are written. */
export async function finishTotals(): Promise<void> {
  await countsWritten();
  await flush(purpose);
  await summing(async () => undefined);
}

// Summing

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

/** Items that the store adds to a level are to be counted on the device, too, there and in all above it. */
listeners.startListening({
  predicate: (action): action is PayloadAction<AddedItems> => action.type === 'UPDATE_HEIRARCHY_ITEM_ADD',
  effect: ({ payload: { itemCount, classificationId } }) => {
    const sql = `UPDATE location_details SET productProgressTarget = productProgressTarget + ? WHERE ${upToTheTop}`;
    const unitId = unitIdOf();
    void runOrLeave(openDb(), sql, [itemCount, unitId, classificationId, unitId]);
  },
});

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
