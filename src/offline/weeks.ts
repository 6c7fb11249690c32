import type { FiscalWeek } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import { StringConstant } from '#/foundation/codes';
import { sameId } from '#/foundation/sameId';

import { Db, rowsOrNone } from './db';
import type { ProductRow } from './schema';
import { placeKey, sameCounts, unsentRows } from './unsent';

// A count belongs to the fiscal week of the downloaded inventory that it was made on, whichever week is selected when
// it is uploaded. So the database records the week of each unit's inventory, and keeps unsent rows when another week's
// inventory replaces it. An inventory downloaded without a week has no entry: it counts as the selected week's.

export const isClosed = ({ inventoryStatus }: Pick<FiscalWeek, 'inventoryStatus'>) =>
  inventoryStatus === StringConstant.inventoryStatusClose;

export const isSameWeek = (one: FiscalWeek | null, other: FiscalWeek | null) =>
  sameId(one?.fiscalInventoryId, other?.fiscalInventoryId);

/** What one upload carries. */
export type WeekCounts = {
  week: FiscalWeek | null;
  rows: ProductRow[];
  /** Rows kept from an earlier week's inventory, which the service refused because that week is closed. */
  isRefused: boolean;
};

/** `leftRows` is null for the week that the device's inventory belongs to. */
type Entry = { week: FiscalWeek; leftRows: ProductRow[] | null; isRefused: boolean };

const create = `CREATE TABLE IF NOT EXISTS week_details
  (unitId INTEGER, weekId INTEGER, week TEXT, leftRows TEXT, isRefused BOOLEAN, PRIMARY KEY (unitId, weekId))`;
const thisWeek = 'WHERE unitId = ? AND weekId = ?';
const ofCopy = 'FROM week_details WHERE unitId = ? AND leftRows IS NULL';

/** The table belongs to no version of the schema: it is made where it is missing. */
async function entriesOf(db: Db, unitId: number): Promise<Entry[]> {
  await db.run(create);
  const stored = await db.all<{ week: string; leftRows: string | null; isRefused: number | null }>(
    'SELECT * FROM week_details WHERE unitId = ?',
    [unitId],
  );
  return stored.map(({ week, leftRows, isRefused }) => ({
    week: JSON.parse(week),
    leftRows: JSON.parse(leftRows ?? 'null'),
    isRefused: Boolean(isRefused),
  }));
}

const isCopy = ({ leftRows }: Entry) => leftRows === null;

const storeWeek = (db: Db, unitId: number, week: FiscalWeek) =>
  db.run('INSERT OR REPLACE INTO week_details (unitId, weekId, week) VALUES (?, ?, ?)', [
    unitId,
    week.fiscalInventoryId,
    JSON.stringify(week),
  ]);

const storeLeftRows = (
  db: Db,
  unitId: number,
  { fiscalInventoryId: id }: FiscalWeek,
  rows: readonly ProductRow[],
) =>
  rows.length
    ? db.run(`UPDATE week_details SET leftRows = ? ${thisWeek}`, [JSON.stringify(rows), unitId, id])
    : db.run(`DELETE FROM week_details ${thisWeek}`, [unitId, id]);

/** The week whose figures the device holds; null when it doesn't know. */
export async function weekOfCopy(db: Db, unitId: number): Promise<FiscalWeek | null> {
  const [entry] = await rowsOrNone<{ week: string }>(db, `SELECT week ${ofCopy}`, [unitId]);
  return entry ? JSON.parse(entry.week) : null;
}

/** Call it when the selected week changes: an inventory without a recorded week was counted as this week's. */
export const setWeekOfCopy = (db: Db, unitId: number, week: FiscalWeek): Promise<void> =>
  db
    .transaction(async (within) => {
      if ((await entriesOf(within, unitId)).some((one) => isCopy(one) || isSameWeek(one.week, week))) return;
      const rows = await within.all('SELECT 1 FROM product_details WHERE unitId = ? LIMIT 1', [unitId]);
      if (rows.length) await storeWeek(within, unitId, week);
    })
    .catch(recordError);

/**
 * For the transaction that stores a week's download. `isOtherWeek`: the former inventory was another week's, and its
 * unsent rows are kept for that week. `returning`: the rows that were kept for this week.
 */
export async function changeWeekOfCopy(
  db: Db,
  unitId: number,
  week: FiscalWeek | null,
  unsent: readonly ProductRow[],
): Promise<{ isOtherWeek: boolean; returning: ProductRow[] }> {
  const entries = await entriesOf(db, unitId);
  const former = entries.find(isCopy);
  if (former && isSameWeek(former.week, week)) return { isOtherWeek: false, returning: [] };
  if (former) await storeLeftRows(db, unitId, former.week, unsent);
  if (week) await storeWeek(db, unitId, week);
  return {
    isOtherWeek: Boolean(former),
    returning: entries.find((one) => isSameWeek(one.week, week))?.leftRows ?? [],
  };
}

/** For the transaction that removes the other units' inventories. Counts kept for other weeks stay. */
export async function forgetOtherUnits(db: Db, unitId: number): Promise<void> {
  await db.run(create);
  await db.run('DELETE FROM week_details WHERE unitId <> ? AND leftRows IS NULL', [unitId]);
}

/** Every unsent row of the unit, those of the current inventory first. Rejects when it can't read. */
export const unsentByWeek = (db: Db, unitId: number, chosen: FiscalWeek | null): Promise<WeekCounts[]> =>
  db.transaction(async (within) => {
    const entries = await entriesOf(within, unitId);
    const week = entries.find(isCopy)?.week ?? chosen;
    return [
      { week, rows: await unsentRows(within, unitId), isRefused: false },
      ...entries.map(({ leftRows, ...entry }) => ({ ...entry, rows: leftRows ?? [] })),
    ].filter(({ rows }) => rows.length > 0);
  });

/**
 * For the transaction that applies an upload's response: rows kept for another week are deleted once confirmed. Returns
 * whether the uploaded rows are in the current inventory instead, which may have been replaced during the upload.
 */
export async function confirmLeftRows(
  db: Db,
  unitId: number,
  { week }: WeekCounts,
  confirmed: readonly ProductRow[],
): Promise<boolean> {
  if (!week) return true;
  const entries = await entriesOf(db, unitId);
  const own = entries.find((one) => isSameWeek(one.week, week));
  if (own?.isRefused) await noteRefusal(db, unitId, week, false); // it is open again
  if (!own?.leftRows) return own !== undefined || !entries.some(isCopy);
  const sent = new Map(confirmed.map((row) => [placeKey(row), row]));
  const isSent = (row: ProductRow, asSent = sent.get(placeKey(row))) => asSent && sameCounts(row, asSent);
  await storeLeftRows(
    db,
    unitId,
    week,
    own.leftRows.filter((row) => !isSent(row)),
  );
  return false;
}

export const noteRefusal = (db: Db, unitId: number, week: FiscalWeek, isRefused = true) =>
  db.run(`UPDATE week_details SET isRefused = ? ${thisWeek}`, [isRefused, unitId, week.fiscalInventoryId]);
