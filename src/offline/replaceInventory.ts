import type { FiscalWeek, InventoryProduct, LocationNode, ProductPlace } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';

import { Db } from './db';
import { writeTree } from './locations';
import { groupSize, insertProducts, putBack } from './products';
import type { ProductRow } from './schema';
import { sumLevels } from './totals';
import { placeKey, unsentRows } from './unsent';
import { turnCopy } from './weeks';

export type InventoryCopy = {
  locations: readonly LocationNode[];
  products: readonly InventoryProduct[];
  /** The fiscal week that it was asked for with. */
  week?: FiscalWeek | null;
};

type DeviceKnows = {
  /** Confirmed since the first page was asked for, so the pages can hold older counts. */
  confirmed: readonly ProductPlace[];
  /** Has an answered upload carried this unsent row as it is? */
  isCarried: (row: ProductRow) => boolean;
};

/**
 * Puts a complete new copy of a unit's inventory in place of the old one, in one transaction. The device's counts, order
 * and marks stay wherever they are newer. An unsent row that the new copy lacks stays until an upload has carried it.
 * Nothing passes from one fiscal week into another.
 */
export const replaceInventory = (
  db: Db,
  unitId: number,
  { locations, products, week = null }: InventoryCopy,
  { confirmed, isCarried }: DeviceKnows,
): Promise<void> =>
  db.transaction(async (within) => {
    const unsent = await unsentRows(within, unitId);
    const { isOther, back } = await turnCopy(within, unitId, week, unsent);
    const newer = isOther ? back : [...back, ...unsent, ...(await rowsAt(within, unitId, confirmed))];
    const missing = new Map(newer.map((row) => [placeKey(row), row]));
    await within.run('DELETE FROM product_details WHERE unitId = ?', [unitId]);

    const own = newer.length ? (product: ProductPlace) => missing.get(placeKey(product)) : undefined;
    for (let start = 0; start < products.length; start += groupSize) {
      const group = products.slice(start, start + groupSize);
      try {
        await insertProducts(within, group, unitId, own);
        if (own) group.forEach((product) => missing.delete(placeKey(product)));
      } catch (failure) {
        // A doubled product costs its group. Any other failure ends the whole replacement: the old copy stays.
        if (!hasDouble(products.slice(0, start), group)) throw failure;
        recordError(failure);
      }
    }
    const waiting = [...missing.values()].filter((row) => row.unixTimeStamp && !isCarried(row));
    for (const row of waiting) await putBack(within, row);

    await writeTree(within, unitId, locations);
    await sumLevels(within, unitId, new Set(newer.map(({ classificationId }) => classificationId)));
  });

/** The failure itself doesn't tell: a browser words it differently. */
function hasDouble(earlier: readonly ProductPlace[], group: readonly ProductPlace[]): boolean {
  const keys = new Set(earlier.map(placeKey));
  const before = keys.size;
  group.forEach((product) => keys.add(placeKey(product)));
  return keys.size < before + group.length;
}

async function rowsAt(db: Db, unitId: number, places: readonly ProductPlace[]): Promise<ProductRow[]> {
  const sql = 'SELECT * FROM product_details WHERE productId = ? AND classificationId = ? AND unitId = ?';
  const rows: ProductRow[] = [];
  for (const { productId, classificationId } of places)
    rows.push(...(await db.all<ProductRow>(sql, [productId, classificationId, unitId])));
  return rows;
}
