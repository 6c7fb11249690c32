import type { Id } from '#/api/endpoint';
import type { InventoryProduct } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import type { LocationRow } from '#/store/inventory';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

import { announceChange, Db, openDb, rowsOrNone, runOrLeave } from './db';
import {
  checkForEnhancedBarcode,
  Condition,
  counted,
  inLevel,
  inOrBelow,
  insertProducts,
  noted,
  selectRows,
  storedCount,
  thisRow,
  uncounted,
} from './products';
import { searchKinds } from './recentSearches';
import type { ProductRow } from './schema';
import { flushCounts } from './sync/sync';
import { markFrom } from './syncStamps';
import { unsentRows } from './unsent';

// The app calls none of these. They stay under their agreed names and do what they say, but they are not the way to go:
// what the app calls instead stands above each group.

// `fetchAllLocationData`, `fetchLocation`

export const fetchProdLocData = (db: Db, ids: readonly Id[]) =>
  rowsOrNone<LocationRow>(
    db,
    `SELECT * FROM location_details WHERE unitId = ? AND classificationId IN (${ids.map(() => '?').join(', ')}) ORDER BY rowid`,
    [unitIdOf(), ...ids],
  );

export const findLocationTableCount = async (db: Db): Promise<number> => {
  const sql = 'SELECT count(*) AS rows FROM location_details WHERE unitId = ?';
  return (await rowsOrNone<{ rows: number }>(db, sql, [unitIdOf()]))[0]?.rows ?? 0;
};

// `recordCount` and `removeProducts`, which keep the totals right

export const updateLocationDataOnProductUpdate = (
  db: Db,
  classificationId: Id,
  productProgressCurrent: number,
  itemsCount: number,
  itemsCost: number,
  unitId: Id,
) =>
  runOrLeave(
    db,
    `UPDATE location_details SET productProgressCurrent = ?, itemsCount = ?, itemsCost = ?
     WHERE classificationId = ? AND unitId = ?`,
    [productProgressCurrent, itemsCount, itemsCost, classificationId, unitId],
  );

export const updateLocationTargetCount = (db: Db, productProgressTarget: number, classificationId: Id) =>
  runOrLeave(
    db,
    'UPDATE location_details SET productProgressTarget = ? WHERE classificationId = ? AND unitId = ?',
    [productProgressTarget, classificationId, unitIdOf()],
  );

export const updateProductQuan = (
  db: Db,
  productId: Id,
  caseCount: number | null,
  eachCount: number | null,
  mark: Id | null,
  classificationId: Id,
  unitId: Id,
) =>
  runOrLeave(
    db,
    `UPDATE product_details SET caseInventoryCount = ?, eachInventoryCount = ?, unixTimeStamp = ? ${thisRow}`,
    [storedCount(caseCount), storedCount(eachCount), markFrom(mark), productId, classificationId, unitId],
  );

export const deleteProductOnProductId = (db: Db, productId: Id, classificationId: Id, unitId: Id) =>
  runOrLeave(db, `DELETE FROM product_details ${thisRow}`, [productId, classificationId, unitId]);

// `storeSequence`, which leaves a colleague's counts as they are

export const updateProductSequence = (
  db: Db,
  sequenceNumber: number | null,
  productId: Id,
  classificationId: Id,
  mark: Id | null,
  unitId: Id,
) =>
  runOrLeave(db, `UPDATE product_details SET sequenceNumber = ?, unixTimeStamp = ? ${thisRow}`, [
    sequenceNumber,
    markFrom(mark),
    productId,
    classificationId,
    unitId,
  ]);

// `removeLevel`: this one leaves what is below the level, and the totals above it

export async function deleteLocation(db: Db, localID: Id, unitId: Id): Promise<void> {
  await runOrLeave(db, 'DELETE FROM location_details WHERE localID = ? AND unitId = ?', [localID, unitId]);
  announceChange();
}

// `fetchLevelRows`, `findProducts`. `_to` is the caller's count of the page's last row; a page's size alone bounds it.

export const fetchProductData = (db: Db, classificationId: Id) =>
  noted(selectRows(db, { where: [inLevel(classificationId)] }), 'fetched from local DB - fetchProductData');

export const findProductsBySeq = (db: Db, classificationId: Id, from: number, _to?: number) =>
  selectRows(db, { where: [inLevel(classificationId)], from });

const pagesOf =
  (state: Condition) =>
  (db: Db, classificationId: Id, from: number, _to?: number, text = '') =>
    selectRows(db, { where: [inLevel(classificationId), state], text: text.toLowerCase(), from });
export const findCountedProductsBySeq = pagesOf(counted);
export const findUncountedProductsBySeq = pagesOf(uncounted);

// `findHits`, `searchAllProducts`

export const searchProductsInDb = (db: Db, classificationId: Id, text: string) =>
  searchRows(db, text, [inLevel(classificationId)]);

export const searchProdsInsideLoc = (db: Db, classificationId: Id, text: string) =>
  searchRows(db, text, [inOrBelow(classificationId)]);

export const globalSearchProductsFromDb = (db: Db, text: string) => searchRows(db, text);

async function searchRows(db: Db, text: string, where?: Condition[]) {
  const rows = await selectRows(db, { where, text });
  checkForEnhancedBarcode(rows, text);
  return rows;
}

// `replaceInventory`, `dropOtherUnits`. Counts that were never sent exist nowhere else: clearing never deletes them.

export const writeProductsToDbAsGroup = (
  db: Db,
  products: readonly InventoryProduct[],
  unitId: Id,
): Promise<void> => insertProducts(db, products, unitId).catch(recordError);

export const clearLocationTableData = (db: Db, unitId: Id) =>
  runOrLeave(db, 'DELETE FROM location_details WHERE unitId = ?', [unitId]);

export const clearLocationsForOtherUnit = (db: Db, unitId: Id) =>
  runOrLeave(db, 'DELETE FROM location_details WHERE unitId <> ?', [unitId]);

export const clearProductTableData = (db: Db) =>
  runOrLeave(db, 'DELETE FROM product_details WHERE unitId = ? AND unixTimeStamp = 0', [unitIdOf()]);

export const clearProductsForOtherUnit = (db: Db, unitId: Id) =>
  runOrLeave(db, 'DELETE FROM product_details WHERE unitId <> ? AND unixTimeStamp = 0', [unitId]);

// `flushCounts`, `unsentRows`

/** True when there is something to send; it does not wait for the answer, so nothing is accepted yet. */
export async function upsyncProductsData(_withOfflineTaken = false, force = false): Promise<boolean> {
  const { isInventoryUpdating, autoSyncEnabled } = store.getState().inventoryReducer;
  const unitId = unitIdOf();
  if (isInventoryUpdating || !(force || autoSyncEnabled) || unitId === null) return false;
  const rows = await unsentRows(openDb(), unitId).catch(() => []);
  if (rows.length) void flushCounts({ force });
  return rows.length > 0;
}

export const fetchUpdatedProductsForOtherUnit = (db: Db, unitId: Id) =>
  rowsOrNone<ProductRow>(db, 'SELECT * FROM product_details WHERE unixTimeStamp > 0 AND unitId <> ?', [
    unitId,
  ]);

// `searchKinds`

export const {
  fetch: fetchRecentSearchHistory,
  add: addRecentSearch,
  update: updateSearchHistory,
  remove: deleteSearchHistory,
} = searchKinds.text;

export const {
  fetch: fetchRecentBarcodeSearchHistory,
  add: addRecentBarcodeSearch,
  update: updateBarcodeSearchHistory,
  remove: deleteBarcodeSearchHistory,
} = searchKinds.barcode;

export const {
  fetch: fetchRecentVoiceSearchHistory,
  add: addRecentVoiceSearch,
  update: updateVoiceSearchHistory,
  remove: deleteVoiceSearchHistory,
} = searchKinds.voice;
