import type { InventoryProduct, LocationNode, ProductPlace } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';

import { Db } from './db';
import { writeTree } from './locations';
import { asRow, groupSize, insertRows, NewRow } from './products';
import type { ProductRow } from './schema';
import { sumLevels } from './totals';
import { placeKey, unsentRows } from './unsent';

export type InventoryCopy = { locations: readonly LocationNode[]; products: readonly InventoryProduct[] };

type DeviceKnows = {
  /** Confirmed since the first page was asked for, so the pages can hold older counts. */
  confirmed: readonly ProductPlace[];
  /** Has an answered upload carried this unsent row as it is? */
  isCarried: (row: ProductRow) => boolean;
};

/**
 * Puts a complete new copy of a unit's inventory in place of the old one, in one transaction. The device's counts, order
 * and marks stay wherever they are newer. An unsent row that the new copy lacks stays until an upload has carried it.
 */
export const replaceInventory = (
  db: Db,
  unitId: number,
  { locations, products }: InventoryCopy,
  { confirmed, isCarried }: DeviceKnows,
): Promise<void> =>
  db.transaction(async (within) => {
    const unsent = await unsentRows(within, unitId);
    const newer = [...unsent, ...(await rowsAt(within, unitId, confirmed))];
    const missing = new Map(newer.map((row) => [placeKey(row), row]));
    await within.run('DELETE FROM product_details WHERE unitId = ?', [unitId]);

    for (let start = 0; start < products.length; start += groupSize) {
      const group = products.slice(start, start + groupSize);
      const isStored = await insertGroup(
        within,
        group.map((product) => merge(product, unitId, missing)),
      );
      if (isStored && missing.size) group.forEach((product) => missing.delete(placeKey(product)));
    }
    const waiting = [...missing.values()].filter((row) => row.unixTimeStamp && !isCarried(row));
    for (const row of waiting) await insertRows(within, [row]);

    await writeTree(within, unitId, locations);
    await sumLevels(within, unitId, new Set(newer.map(({ classificationId }) => classificationId)));
  });

function merge(product: InventoryProduct, unitId: number, newer: ReadonlyMap<string, ProductRow>): NewRow {
  const row = asRow(product, unitId);
  const known = newer.size ? newer.get(placeKey(product)) : undefined;
  if (!known) return row;
  const { caseInventoryCount, eachInventoryCount, sequenceNumber, unixTimeStamp } = known;
  return { ...row, caseInventoryCount, eachInventoryCount, sequenceNumber, unixTimeStamp };
}

/** A doubled product costs its group and is reported. Any other failure ends the whole replacement: the old copy stays. */
async function insertGroup(db: Db, group: readonly NewRow[]): Promise<boolean> {
  try {
    await insertRows(db, group);
    return true;
  } catch (failure) {
    if (!/constraint/i.test(String(failure))) throw failure;
    recordError(failure);
    return false;
  }
}

async function rowsAt(db: Db, unitId: number, places: readonly ProductPlace[]): Promise<ProductRow[]> {
  const sql = 'SELECT * FROM product_details WHERE productId = ? AND classificationId = ? AND unitId = ?';
  const rows: ProductRow[] = [];
  for (const { productId, classificationId } of places)
    rows.push(...(await db.all<ProductRow>(sql, [productId, classificationId, unitId])));
  return rows;
}
