import type { SQLiteBindValue, SQLiteDatabase } from 'expo-sqlite';

import { recordError } from '#/foundation/analytics';
import { os } from '#/foundation/device';
import { urgentFirst } from '#/foundation/queue';

import { databaseIsOurs } from './oneTab';
import { openFile } from './openFile';

// The inventory's database. One connection and one queue serve reads and writes alike: SQLite has one transaction a
// connection, and a statement from elsewhere would slip into whichever one is open. Writes go first: every count makes
// the screens read again, and the next one would be stored late.

export type Value = string | number | boolean | null | undefined;

export type Db = {
  all: <Row>(sql: string, values?: readonly Value[]) => Promise<Row[]>;
  /** Returns the number of rows that changed, once they are written. */
  run: (sql: string, values?: readonly Value[]) => Promise<number>;
  /**
   * All of the work or none. The work must use the handle that it is given, and await it: the outer one would wait for
   * the transaction's own end. A transaction inside it is a part of it.
   */
  transaction: <Result>(work: (db: Db) => Promise<Result>) => Promise<Result>;
};

let shared: Db | null = null;

/** Returns the one handle at once; the file is opened by `openAtStart`, or else by the first statement. */
export const openDb = (): Db => (shared ??= handle(opened));

/** A browser fetches the database's engine when it is first opened: by the time it is needed, the connection may be gone. */
export const openAtStart = (): void => void opened().catch(recordError);

/** Distinguishes a database that can't be opened, or has no tables, from an empty one. */
export const canOpen = (db = openDb()): Promise<boolean> =>
  db.all('SELECT 1 FROM location_details LIMIT 1').then(
    () => true,
    () => false,
  );

const listeners = new Set<() => void>();

/**
 * Called after a download, an upload's answer and a recalculation of totals. Returns the function that unsubscribes.
 */
export function onChange(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

let version = 0;

/** Changes whenever rows may have come, gone, or changed their names or order. */
export const rowsVersion = () => version;

export function announceChange(): void {
  version += 1;
  announceCounts();
}

/** Only counts and totals have changed: what a search has found still holds. */
export const announceCounts = () => listeners.forEach((listener) => listener());

/** One transaction, after which the screens read again. A failure is only reported. */
export async function applyChange(db: Db, work: (within: Db) => Promise<void>): Promise<void> {
  await db.transaction(work).catch(recordError);
  announceChange();
}

/** For reads that screens call: a failure returns no rows. */
export const rowsOrNone = <Row>(db: Db, sql: string, values?: readonly Value[]): Promise<Row[]> =>
  db.all<Row>(sql, values).catch(() => []);

/** For writes that screens call: a failed update or deletion returns the same as one that matches no row. */
export const runOrLeave = (db: Db, sql: string, values?: readonly Value[]): Promise<never[]> =>
  db.run(sql, values).then(
    () => [],
    () => [],
  );

/** As a table in a statement, for at most `rowsInStatement` rows. */
export const valuesOf = (rows: readonly unknown[], row: string) => `VALUES ${rows.map(() => row).join(', ')}`;
export const rowsInStatement = 150;

/** For long work: counts pass between short transactions, and a statement takes a limited number of parameters. */
export const inGroups = <Item>(items: readonly Item[], size: number): Item[][] =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, index) =>
    items.slice(index * size, (index + 1) * size),
  );

function handle(connect: () => Promise<SQLiteDatabase>, inTransaction = false): Db {
  const next = urgentFirst();
  const inTurn = <Result>(operation: (connection: SQLiteDatabase) => Promise<Result>, isWrite = true) =>
    next(async () => operation(await connect()), isWrite || inTransaction);

  const db: Db = {
    all: (sql, values = []) => inTurn((connection) => connection.getAllAsync(sql, bound(values)), false),
    run: (sql, values = []) =>
      inTurn(async (connection) => (await connection.runAsync(sql, bound(values))).changes),
    transaction: (work) =>
      inTransaction
        ? work(db)
        : inTurn(async (connection) => {
            await connection.execAsync('BEGIN IMMEDIATE');
            try {
              const result = await work(handle(connect, true));
              await connection.execAsync('COMMIT');
              return result;
            } catch (failure) {
              await connection.execAsync('ROLLBACK').catch(() => undefined); // SQLite may have rolled back by itself
              throw failure;
            }
          }),
  };
  return db;
}

/**
 * expo-sqlite makes NULL of undefined, 1 and 0 of booleans; only its types don't say so. Copying the values would slow
 * down downloads.
 */
const bound = (values: readonly Value[]) => values as SQLiteBindValue[];

let opening: Promise<SQLiteDatabase> | null = null;

/** After a failure the next statement tries again. */
const opened = (): Promise<SQLiteDatabase> =>
  (opening ??= open().catch((failure) => {
    opening = null;
    throw failure;
  }));

async function open(): Promise<SQLiteDatabase> {
  await databaseIsOurs();
  const database = await openFile('UserDatabase.db');
  // A large inventory fits in: every search reads all of it, and reading it from the file again is slow in browsers.
  await database.execAsync('PRAGMA cache_size = -65536');
  // Applies to a new file only: in a browser every page written is costly.
  if (os === 'web') await database.execAsync('PRAGMA page_size = 32768');
  else await makeDurable(database);
  return database;
}

/** A count is confirmed when its write has committed, so a commit must outlive a power cut. */
async function makeDurable(database: SQLiteDatabase) {
  await database.execAsync('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL');
  const setting = await database.getFirstAsync<{ synchronous: number }>('PRAGMA synchronous');
  if (setting?.synchronous !== 2) recordError(new Error(`Commits are not durable: ${setting?.synchronous}`));
}
