import type { Id } from '#/api/endpoint';
import { unitIdOf } from '#/store/signedIn';

import { Db, rowsVersion } from './db';
import { Condition, counted, inLevel, selectRows, uncounted } from './products';
import type { ProductRow } from './schema';

// The rows that a level's product list shows.

/** What a tab shows. */
export type CountedState = 'all' | 'uncounted' | 'counted';

type Shown = {
  state: CountedState;
  text: string;
  /** Infinity for every row. */
  rows: number;
  /** Products that show although they are counted by now. */
  kept?: readonly number[];
  /** No other product of the level. */
  productId?: number;
  /** The product that is being typed in: it shows on every tab, and the rows reach down to it. */
  focused?: number | null;
};

/** The first rows of a level, in its order. */
export async function fetchLevelRows<Row extends Pick<ProductRow, 'productId'> = ProductRow>(
  db: Db,
  classificationId: Id,
  { state, text, rows, kept = [], focused = null, productId }: Shown,
  columns = '*',
): Promise<Row[]> {
  const ofTab =
    state === 'counted' ? orProducts(counted, [focused]) : orProducts(uncounted, [...kept, focused]);
  const level = {
    where: [
      inLevel(classificationId),
      ...(productId === undefined ? [] : [{ sql: 'productId = ?', values: [productId] }]),
      ...(state === 'all' ? [] : [ofTab]),
    ],
    text: text.toLowerCase(),
    from: 1,
    columns,
  };
  const isFocused = (row: Pick<ProductRow, 'productId'>) => row.productId === focused;
  const page = await selectRows<Row>(db, { ...level, size: Number.isFinite(rows) ? rows : everyRow });
  if (focused === null || page.length < rows || page.some(isFocused)) return page;
  const keys = await selectRows<Pick<ProductRow, 'productId'>>(db, {
    ...level,
    size: everyRow,
    columns: 'productId',
  });
  return selectRows<Row>(db, { ...level, size: Math.max(rows, keys.findIndex(isFocused) + 1) });
}

const everyRow = -1;
const orProducts = ({ sql }: Condition, productIds: readonly (number | null)[]): Condition => ({
  sql: `(${sql} OR productId IN (${productIds.map(() => '?').join(', ')}))`,
  values: productIds,
});

/** The columns that a count changes in its row. */
const changing = ['caseInventoryCount', 'eachInventoryCount', 'unixTimeStamp'] as const;
type Counts = Pick<ProductRow, 'productId' | (typeof changing)[number]>;

/**
 * `fetchLevelRows` for a list, which reads again after every digit and can hold thousands of rows. Until the next
 * `announceChange` it reads a whole row only once, and from then on only its counts.
 */
export function levelReader() {
  let known = { scope: '', rows: new Map<number, ProductRow>() };

  return async (db: Db, levelId: Id, shown: Shown): Promise<ProductRow[]> => {
    const scope = `${unitIdOf()} ${levelId} ${rowsVersion()}`;
    const rows = await (scope === known.scope
      ? refreshRows(db, levelId, shown, known.rows)
      : fetchLevelRows(db, levelId, shown));
    known = { scope, rows: byProduct(rows) };
    return rows;
  };
}

async function refreshRows(db: Db, levelId: Id, shown: Shown, known: ReadonlyMap<number, ProductRow>) {
  const listed = await fetchLevelRows<Counts>(db, levelId, shown, ['productId', ...changing].join(', '));
  const missing = listed.filter(({ productId }) => !known.has(productId));
  // Inlined into the SQL: a statement takes only a limited number of parameters.
  const isMissing = { sql: `productId IN (${missing.map(({ productId }) => Number(productId)).join(', ')})` };
  const added = byProduct(
    missing.length ? await selectRows(db, { where: [inLevel(levelId), isMissing] }) : [],
  );
  return listed.flatMap((counts) => {
    const row = known.get(counts.productId);
    if (!row) return added.get(counts.productId) ?? [];
    return changing.every((column) => row[column] === counts[column]) ? row : { ...row, ...counts };
  });
}

const byProduct = (rows: readonly ProductRow[]) => new Map(rows.map((row) => [row.productId, row]));
