import type { Id } from '#/api/endpoint';
import { debounceTimeout } from '#/foundation/codes';
import { debounce, flush } from '#/foundation/debounce';
import { queue } from '#/foundation/queue';
import { changeTIstatus } from '#/store/dashboardActions';
import { saveRemainderDay } from '#/store/notificationActions';
import { loginInfoOf } from '#/store/signedIn';
import { store } from '#/store/store';

import { countColumns } from './counts';
import { announceCounts, Db, openDb } from './db';
import {
  CounterRow,
  counterColumns,
  CountKind,
  storedCount,
  thisRow,
  updateProductCaseCount,
} from './products';
import type { ProductRow } from './schema';
import { editMark } from './syncStamps';
import { adjustTotals, ProgressRule, recomputeTotals, sumRows, TotalsChange } from './totals';
import { placeKey } from './unsent';

// How counts are stored, and lowered by a removal.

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

/** A field with counts that wait to be written. They are numbered. */
type Field = { newest: number | null; entered: number; stored: number };
const fields = new Map<string, Field>();
let removals = 0;

/**
 * The only way for a screen to store a count. Returns whether the count is stored, or a newer one of its field; if not,
 * the screen reads the row again and says so. The totals follow by themselves.
 *
 * Digits can come faster than they are written. So each write takes the newest count of its field, and those that it has
 * overtaken write nothing.
 */
export function recordCount(
  row: RowKey,
  kind: CountKind,
  value: number | null,
  rollUp: RollUp,
  db = openDb(),
): Promise<boolean> {
  const key = [removals, row.unitId, placeKey(row), kind].join(); // no count may come before an earlier removal
  const field = fields.get(key) ?? { newest: value, entered: 0, stored: 0 };
  fields.set(key, field);
  field.newest = value;
  const number = ++field.entered;

  async function store(): Promise<boolean> {
    if (number <= field.stored) return true;
    const mark = await editMark();
    let taken = 0;
    let count = value;
    const write = (to: Db) => {
      [taken, count] = [field.entered, field.newest];
      const { productId, classificationId, unitId } = row;
      return updateProductCaseCount(to, productId, count, kind, mark, classificationId, unitId);
    };
    const written = () => ({ [countColumns[kind]]: storedCount(count) });
    const { atOnce, rule } = rollUps[rollUp];
    const isStored = await (atOnce
      ? storeCounts(db, (within) => withDifference(within, row, () => write(within), written))
      : write(db));
    if (!isStored) return false;
    field.stored = taken;
    if (rule) sumLater(row.unitId, row.classificationId, rule);
    noteStart();
    return true;
  }
  return counting(() => store().finally(() => number === field.entered && fields.delete(key)));
}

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
export function recordRemoval(lines: readonly RemovalLine[], db = openDb()): Promise<boolean> {
  removals++;
  return counting(async () => {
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
}

/** One transaction. Returns whether it is stored. */
async function storeCounts(db: Db, work: (within: Db) => Promise<void>): Promise<boolean> {
  const isStored = await db.transaction(work).then(
    () => true,
    () => false,
  );
  announceCounts();
  return isStored;
}

/**
 * For a transaction: moves the totals by what the write changes. Rejects when the row is not there, or not written. With
 * `written` the row is not read again: every digit waits for this.
 */
async function withDifference(
  db: Db,
  row: RowKey,
  write: () => Promise<boolean | number>,
  written?: () => Partial<CounterRow>,
): Promise<void> {
  const read = () =>
    db.all<CounterRow>(`SELECT ${counterColumns.join(', ')} FROM product_details ${thisRow}`, [
      row.productId,
      row.classificationId,
      row.unitId,
    ]);
  const [before] = await read();
  if (!before || !(await write())) throw new Error('The count was not written');
  const after = written ? { ...before, ...written() } : (await read())[0];
  await adjustTotals(row.unitId, row.classificationId, difference(before, after), db);
}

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
