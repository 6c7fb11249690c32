import type { Id } from '#/api/endpoint';
import type { CountedRow, ProductPlace } from '#/api/inventory';
import { unitIdOf } from '#/store/signedIn';

import type { Counts } from './counts';
import { Db, inGroups, rowsInStatement, rowsOrNone, runOrLeave, valuesOf } from './db';
import type { ProductRow } from './schema';
import { sumLevels } from './totals';

// A row whose sync mark is above 0 was counted on the device, and the service has not yet confirmed it. Below 0 it was
// only moved: its place is newer, but its counts are as old as the last download.

const unsent = 'SELECT * FROM product_details WHERE unixTimeStamp > 0 AND unitId';

/** Rejects when it can't read: that is not "nothing unsent". */
export const unsentRows = (db: Db, unitId: Id) => db.all<ProductRow>(`${unsent} = ?`, [unitId]);

/** Rows of which only the place is unsent. */
export const movedRows = (db: Db, unitId: Id) =>
  db.all<ProductRow>('SELECT * FROM product_details WHERE unixTimeStamp < 0 AND unitId = ?', [unitId]);

/**
 * For a transaction: gives moved rows the service's counts, and returns them. A row that is no longer as it was when the
 * service was `asked` may have been counted, sent and moved again since.
 */
export async function renewMovedRows(
  db: Db,
  unitId: number,
  products: readonly (ProductPlace & Counts)[],
  asked: ReadonlyMap<string, SentRow>,
): Promise<ProductRow[]> {
  const renewed = new Set<string>();
  for (const product of products) {
    const key = placeKey(product);
    const counts = [product.caseInventoryCount, product.eachInventoryCount];
    const isRenewed = await db.run(
      `UPDATE product_details SET caseInventoryCount = ?, eachInventoryCount = ?
       WHERE productId = ? AND classificationId = ? AND unitId = ? AND unixTimeStamp < 0 AND ${asSent}`,
      [...counts, product.productId, product.classificationId, unitId, ...valuesAsSent(asked.get(key)!)],
    );
    if (isRenewed) renewed.add(key);
  }
  await sumLevels(db, unitId, new Set(products.map(({ classificationId }) => classificationId)));
  return (await movedRows(db, unitId)).filter((row) => renewed.has(placeKey(row)));
}

export const fetchUpdatedProducts = (db: Db, unitId: Id) =>
  rowsOrNone<ProductRow>(db, `${unsent} = ?`, [unitId]);
/** A row as it was sent in an upload. */
export type SentRow = Pick<
  ProductRow,
  'productId' | 'classificationId' | 'unitId' | 'caseInventoryCount' | 'eachInventoryCount' | 'sequenceNumber'
>;

/** Tells the products of one unit apart: one product can stand in several locations. */
export const placeKey = ({ productId, classificationId }: ProductPlace) => `${productId}/${classificationId}`;

export const sameCounts = (row: SentRow, sent: SentRow) =>
  row.caseInventoryCount === sent.caseInventoryCount &&
  row.eachInventoryCount === sent.eachInventoryCount &&
  row.sequenceNumber === sent.sequenceNumber;

// Many edits share one sync mark, so only the values tell whether a row was changed since it was sent.
const asSent = 'caseInventoryCount IS ? AND eachInventoryCount IS ? AND sequenceNumber IS ?';
const valuesAsSent = (sent: SentRow) => [
  sent.caseInventoryCount,
  sent.eachInventoryCount,
  sent.sequenceNumber,
];

/**
 * Confirms a row with the service's counts. With `sent`, only while the row is still as it was sent: what was entered
 * since is newer. A count that the reply lacks stays; an explicit null is a count, too.
 */
export function saveUpdatedProducts(
  db: Db,
  productId: Id,
  classificationId: Id,
  replyRow: Partial<CountedRow>,
  sent?: SentRow,
): Promise<unknown> {
  const columns = (['caseInventoryCount', 'eachInventoryCount'] as const).filter(
    (column) => replyRow[column] !== undefined,
  );
  return runOrLeave(
    db,
    `UPDATE product_details SET ${columns.map((column) => `${column} = ?, `).join('')}unixTimeStamp = 0
     WHERE productId = ? AND classificationId = ? AND unitId = ?${sent ? ` AND ${asSent}` : ''}`,
    [
      ...columns.map((column) => replyRow[column]),
      productId,
      classificationId,
      sent ? sent.unitId : unitIdOf(),
      ...(sent ? valuesAsSent(sent) : []),
    ],
  );
}

/**
 * After an upload that was answered with a reset: what it carried has arrived. The other unsent rows get a fresh mark,
 * or the service would treat them as part of the discarded inventory and order a second reset.
 */
export const settleReset = (db: Db, unitId: Id, sentRows: readonly SentRow[], mark: number): Promise<void> =>
  db.transaction(async (within) => {
    for (const group of inGroups(sentRows, rowsInStatement))
      await within.run(
        `UPDATE product_details SET unixTimeStamp = 0 FROM (${valuesOf(group, '(?, ?, ?, ?, ?)')})
         WHERE productId = column1 AND classificationId = column2 AND unitId = ?
         AND caseInventoryCount IS column3 AND eachInventoryCount IS column4 AND sequenceNumber IS column5`,
        [...group.flatMap((sent) => [sent.productId, sent.classificationId, ...valuesAsSent(sent)]), unitId],
      );
    await within.run('UPDATE product_details SET unixTimeStamp = ? WHERE unitId = ? AND unixTimeStamp > 0', [
      mark,
      unitId,
    ]);
  });
