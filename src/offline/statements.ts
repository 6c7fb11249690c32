import type { SQLiteBindValue, SQLiteDatabase, SQLiteExecuteAsyncResult, SQLiteStatement } from 'expo-sqlite';

// Statements are prepared once and used again. In a browser each step of one is a message to the database's worker, whose
// answer waits while the page is busy.

const most = 40;
const prepared = new WeakMap<SQLiteDatabase, Map<string, SQLiteStatement>>();

/** Only one at a time: a second run of the same statement would take the rows of the first. */
export async function execute<Row, Result>(
  connection: SQLiteDatabase,
  sql: string,
  values: SQLiteBindValue[],
  take: (result: SQLiteExecuteAsyncResult<Row>) => Result | Promise<Result>,
): Promise<Result> {
  const known = prepared.get(connection) ?? new Map<string, SQLiteStatement>();
  prepared.set(connection, known);
  const statement = known.get(sql) ?? (await connection.prepareAsync(sql));
  known.delete(sql);
  try {
    const result = await take(await statement.executeAsync<Row>(values));
    known.set(sql, statement); // behind all others: the first one is the longest unused
    return result;
  } catch (failure) {
    await statement.finalizeAsync().catch(() => undefined);
    throw failure;
  } finally {
    const [oldest] = known;
    if (oldest && known.size > most) {
      known.delete(oldest[0]);
      await oldest[1].finalizeAsync().catch(() => undefined);
    }
  }
}
