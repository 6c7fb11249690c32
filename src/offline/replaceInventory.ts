import type { FiscalWeek, InventoryProduct, LocationNode, ProductPlace } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import { queue } from '#/foundation/queue';

import { Db, inGroups, rowsInStatement, valuesOf } from './db';
import { writeTree } from './locations';
import { groupSize, insertProducts, putBack } from './products';
import { createProducts, productColumns, ProductRow } from './schema';
import { sumLevels } from './totals';
import { placeKey, unsentRows } from './unsent';
import { changeWeekOfCopy } from './weeks';

export type InventoryCopy = {
  locations: readonly LocationNode[];
  products: readonly InventoryProduct[];
  /** The fiscal week that the download was requested for. */
  week?: FiscalWeek | null;
};

type DeviceKnows = {
  /** Confirmed since the first page was requested, so the pages can hold older counts. */
  confirmed: readonly ProductPlace[];
  /** May this unsent row be deleted if the download lacks it? */
  isGone: (row: ProductRow) => boolean;
  /** Checked up to the last moment: a download that has become outdated is not applied. */
  isWanted?: () => boolean;
};

// A count waits for the transaction that is open, and exists only in memory meanwhile. So a download is written to a
// side table in short transactions, and one more makes that table the inventory. If the app is killed, either the old
// inventory or the new one remains.
const next = 'next_products';
const former = 'former_products';
const rowsInTransaction = groupSize * Math.floor(500 / groupSize);
const oneAtATime = queue();

/**
 * Replaces a unit's inventory with a complete download. The device's counts, order and unsent marks stay wherever they
 * are newer, and so does an unsent row that the download lacks. No count passes from one fiscal week into another.
 */
export const replaceInventory = (
  db: Db,
  unitId: number,
  copy: InventoryCopy,
  knows: DeviceKnows,
): Promise<void> =>
  oneAtATime(async () => {
    const { isWanted = () => true } = knows;
    await dropSideTables(db); // a killed app leaves them behind
    try {
      await db.run(createProducts(productColumns, next));
      const written = new Set<string>();
      for (const products of inGroups(copy.products, rowsInTransaction)) {
        if (!isWanted()) return;
        await db.transaction((within) => fill(within, unitId, products, written));
      }
      await db.transaction(async (within) => {
        if (isWanted()) await swap(within, unitId, copy, knows, written);
      });
    } finally {
      await dropSideTables(db).catch(recordError);
    }
  });

async function dropSideTables(db: Db) {
  for (const table of [next, former]) await db.run(`DROP TABLE IF EXISTS ${table}`);
}

/** Adds the keys of the products to `written`. Any failure aborts the whole replacement: the old inventory stays. */
async function fill(db: Db, unitId: number, products: readonly InventoryProduct[], written: Set<string>) {
  // A product that is added at the service between two pages moves another one onto both.
  const fresh = products.filter((product) => {
    const isNew = !written.has(placeKey(product));
    written.add(placeKey(product));
    return isNew;
  });
  for (const group of inGroups(fresh, groupSize)) await insertProducts(db, group, unitId, next);
}

async function swap(
  db: Db,
  unitId: number,
  { locations, week = null }: InventoryCopy,
  { confirmed, isGone }: DeviceKnows,
  written: ReadonlySet<string>,
) {
  const unsent = await unsentRows(db, unitId);
  const { isOtherWeek, returning } = await changeWeekOfCopy(db, unitId, week, unsent);
  const known = isOtherWeek ? returning : [...returning, ...unsent, ...(await rowsAt(db, unitId, confirmed))];
  const newer = [...new Map(known.map((row) => [placeKey(row), row])).values()];

  const columns = Object.keys(productColumns).join(', ');
  await db.run(`INSERT INTO ${next} (${columns}) SELECT ${columns} FROM product_details WHERE unitId <> ?`, [
    unitId,
  ]);
  await db.run(`ALTER TABLE product_details RENAME TO ${former}`);
  await db.run(`ALTER TABLE ${next} RENAME TO product_details`);

  await keepPlaces(db, unitId);
  await keepOwnValues(db, unitId, newer);
  const waiting = newer.filter(
    (row) => Number(row.unixTimeStamp) > 0 && !written.has(placeKey(row)) && !isGone(row),
  );
  for (const row of waiting) await putBack(db, row);

  await writeTree(db, unitId, locations);
  await sumLevels(db, unitId, new Set(newer.map(({ classificationId }) => classificationId)));
}

/** Belongs to no version of the schema. */
const createPlaces = `CREATE TABLE IF NOT EXISTS moved_places
  (unitId INTEGER, productId INTEGER, classificationId INTEGER, sequenceNumber INTEGER,
  PRIMARY KEY (unitId, productId, classificationId))`;

/**
 * Of rows that were only moved. They also pass into another week: a place belongs to none. While the download lacks the
 * row, as when its account is switched off, its place waits in a table of its own.
 */
async function keepPlaces(db: Db, unitId: number) {
  const isSame = `own.unitId = ? AND product_details.unitId = own.unitId
    AND product_details.productId = own.productId AND product_details.classificationId = own.classificationId`;
  await db.run(createPlaces);
  await db.run(
    `INSERT OR REPLACE INTO moved_places SELECT unitId, productId, classificationId, sequenceNumber
     FROM ${former} WHERE unixTimeStamp < 0 AND unitId = ?`,
    [unitId],
  );
  await db.run(
    `UPDATE product_details SET sequenceNumber = own.sequenceNumber, unixTimeStamp = -1
     FROM moved_places AS own WHERE ${isSame}`,
    [unitId],
  );
  await db.run(
    `DELETE FROM moved_places AS own WHERE EXISTS (SELECT 1 FROM product_details WHERE ${isSame})`,
    [unitId],
  );
}

async function keepOwnValues(db: Db, unitId: number, rows: readonly ProductRow[]) {
  for (const group of inGroups(rows, rowsInStatement))
    await db.run(
      `UPDATE product_details
       SET caseInventoryCount = column3, eachInventoryCount = column4, sequenceNumber = column5, unixTimeStamp = column6
       FROM (${valuesOf(group, '(?, ?, ?, ?, ?, ?)')})
       WHERE productId = column1 AND classificationId = column2 AND unitId = ?`,
      [
        ...group.flatMap((row) => [
          row.productId,
          row.classificationId,
          row.caseInventoryCount,
          row.eachInventoryCount,
          row.sequenceNumber,
          row.unixTimeStamp,
        ]),
        unitId,
      ],
    );
}

async function rowsAt(db: Db, unitId: number, places: readonly ProductPlace[]): Promise<ProductRow[]> {
  const rows: ProductRow[] = [];
  for (const group of inGroups(places, rowsInStatement))
    rows.push(
      ...(await db.all<ProductRow>(
        `SELECT product_details.* FROM (${valuesOf(group, '(?, ?)')})
         CROSS JOIN product_details ON productId = column1 AND classificationId = column2 AND unitId = ?`,
        [...group.flatMap(({ productId, classificationId }) => [productId, classificationId]), unitId],
      )),
    );
  return rows;
}
