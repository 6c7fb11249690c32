import type { Id } from '#/api/endpoint';
import type { InventoryProduct } from '#/api/inventory';
import { logConsolesOnCrashlytics, logEvent } from '#/foundation/analytics';
import { dataLimit } from '#/foundation/codes';
import { isTablet, os } from '#/foundation/device';
import { getJson, storeItem } from '#/foundation/storage';
import { convertToTitleCase } from '#/foundation/words';
import { isOnline } from '#/store/online';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';

import { applyChange, Db, openDb, rowsOrNone, Value } from './db';
import { markFrom } from './syncStamps';
import { insertSql, productColumns, ProductRow } from './schema';

// The unit's products, one row for each location that holds one. Screens read them here and never from the service.

export const pageSize = isTablet ? 50 : 10;

/** Rows in one insert of a download: a statement takes a limited number of parameters. */
export const groupSize =
  os === 'android'
    ? dataLimit[isTablet ? 'ANDROID_TABLET' : 'ANDROID']
    : dataLimit[isTablet ? 'IOS_TABLET' : 'IPHONE'];

// Reads

export type Condition = { sql: string; values?: readonly Value[] };

type Selection = {
  where?: readonly Condition[];
  /** Only rows that the text finds. An empty one filters nothing, also not a product without any text. */
  text?: string;
  /** One page, in the order of the location; 1 is its first row. Without it, every row in no fixed order. */
  from?: number;
  /** The rows of that page. */
  size?: number;
  columns?: string;
};

/** Rows of the selected unit. */
export function selectRows<Row = ProductRow>(
  db: Db,
  { where = [], text, from, size = pageSize, columns = '*' }: Selection,
) {
  const conditions = [
    { sql: 'unitId = ?', values: [unitIdOf()] },
    ...where,
    ...(text ? [productTextFilter(text)] : []),
  ];
  const page =
    ' ORDER BY sequenceNumber IS NULL, sequenceNumber, classificationId, productId LIMIT ? OFFSET ?';
  return rowsOrNone<Row>(
    db,
    `SELECT ${columns} FROM product_details WHERE ${conditions.map(({ sql }) => sql).join(' AND ')}${from ? page : ''}`,
    [...conditions.flatMap(({ values = [] }) => values), ...(from ? [size, from - 1] : [])],
  );
}

/** By its place in its level; rows that were never put in order stand behind the others. */
export const placeInLevel = ({ sequenceNumber }: Pick<ProductRow, 'sequenceNumber'>) =>
  sequenceNumber ?? Number.MAX_VALUE;

export const inLevel = (classificationId: Id): Condition => ({
  sql: 'classificationId = ?',
  values: [classificationId],
});

/** The location itself, and every one below it. Whole ids are compared: 12 is no part of 112. */
export const inOrBelow = (classificationId: Id): Condition => ({
  sql: `instr('/' || classificationIdHierarchy || '/', ?) > 0`,
  values: [`/${classificationId}/`],
});

export const counted: Condition = { sql: 'coalesce(caseInventoryCount, eachInventoryCount) IS NOT NULL' };
export const uncounted: Condition = { sql: 'coalesce(caseInventoryCount, eachInventoryCount) IS NULL' };

const searchedColumns = ['productDescription', 'sku', 'accountProductSku', 'gtin', 'upc'];
const barcodeLists = ['suggestedBarCodes', 'approvedBarCodes'];

/**
 * Finds the text anywhere in a name or number, and as one whole barcode of a list. "%" and "_" in it are wildcards.
 * LIKE takes the capitals A to Z for small letters, but no others: "évaporé" needs more tests to find "ÉVAPORÉ" and
 * "Évaporé".
 */
export function productTextFilter(text: string): Condition {
  const isPlain = !/[^\x00-\x7f]/.test(text);
  const spellings = isPlain ? [text] : [text, text.toUpperCase(), convertToTitleCase(text)];
  const tests = spellings.flatMap((spelling) => [
    ...searchedColumns.map((column) => ({ sql: `${column} LIKE ?`, value: `%${spelling}%` })),
    ...barcodeLists.map((column) => ({ sql: `',' || ${column} || ',' LIKE ?`, value: `%,${spelling},%` })),
  ]);
  return { sql: `(${tests.map(({ sql }) => sql).join(' OR ')})`, values: tests.map(({ value }) => value) };
}

export async function noted<Row>(rows: Promise<Row[]>, what: string): Promise<Row[]> {
  const found = await rows;
  logConsolesOnCrashlytics(`${found.length} products ${what}`);
  return found;
}

export const findProducts = (db: Db, classificationId: Id) =>
  noted(selectRows(db, { where: [inLevel(classificationId)] }), 'fetched from local DB - findProducts');

export const counterColumns = [
  'productId',
  'unitOfMeasure',
  'splitUnitOfMeasure',
  'catchWeight',
  'averageWeight',
  'classificationId',
  'caseInventoryCount',
  'eachInventoryCount',
  'casePrice',
  'eachPrice',
  'splittable',
] as const satisfies readonly (keyof ProductRow)[];
export type CounterRow = Pick<ProductRow, (typeof counterColumns)[number]>;

/** What the totals of a location are made of. */
export const fetchCounterRelatedData = (db: Db, classificationId: Id) =>
  noted(
    selectRows<CounterRow>(db, { where: [inLevel(classificationId)], columns: counterColumns.join(', ') }),
    'info fetched from local DB - fetchCounterRelatedData',
  );

export type ProductCounts = { all: number; counted: number; uncounted: number };

export async function countedProductsCount(db: Db, classificationId: Id, text = ''): Promise<ProductCounts> {
  const [found] = await selectRows<{ matches: number; counted: number }>(db, {
    where: [inLevel(classificationId)],
    text: text.toLowerCase(),
    columns: 'count(*) AS matches, count(coalesce(caseInventoryCount, eachInventoryCount)) AS counted',
  });
  const { matches, counted } = found ?? { matches: 0, counted: 0 };
  return { all: matches, counted, uncounted: matches - counted };
}

// Searches

/** The whole unit, a page at a time. A dictated number arrives as a number. */
export const searchAllProducts = (db: Db, from: number, text: string | number = '', size = pageSize) =>
  selectRows(db, { text: String(text).toLowerCase(), from, size });

/** Tells that a product was found by the only barcode of one of its lists. */
export function checkForEnhancedBarcode(
  rows: readonly Pick<ProductRow, 'approvedBarCodes' | 'suggestedBarCodes'>[],
  text: string,
): void {
  const isText = (barcodes: string | null) => Boolean(barcodes) && barcodes?.toLowerCase() === text;
  if (rows.some((row) => isText(row.approvedBarCodes) || isText(row.suggestedBarCodes))) logBarcodeFound();
}

export function logBarcodeFound(): void {
  const login = loginInfoOf();
  logEvent('EnhancedBarcodeFound', {
    enterpriseCode: login?.enterpriseCode,
    enterpriseId: login?.enterpriseOrganizationId,
  });
}

// Downloaded rows

type Column = keyof ProductRow;
const columnNames = Object.keys(productColumns) as Column[];

/** Written out for speed: no object is made for a row, since a download has 20,000 of them. */
function valueOf(product: InventoryProduct, column: Column, unitId: Id): Value {
  switch (column) {
    case 'unitId':
      return unitId;
    case 'unixTimeStamp':
      return 0;
    case 'productAttributeList':
      return JSON.stringify(product.productAttributeList);
    default:
      return product[column];
  }
}

/** One insert for all. A duplicate product fails it, and then none of the rows is stored. */
export async function insertProducts(
  db: Db,
  products: readonly InventoryProduct[],
  unitId: Id,
  table = 'product_details',
): Promise<void> {
  const values: Value[] = [];
  for (const product of products)
    for (const column of columnNames) values.push(valueOf(product, column, unitId));
  await db.run(insertSql(table, productColumns, products.length), values);
}

/** Inserts a row as it was read. */
export const putBack = (db: Db, row: ProductRow) =>
  db.run(
    insertSql('product_details', productColumns),
    columnNames.map((column) => row[column]),
  );

// Edits

export const thisRow = 'WHERE productId = ? AND classificationId = ? AND unitId = ?';
/** A negative count means "not counted". */
export const storedCount = (count: number | null) => (count !== null && count < 0 ? null : count);

export type CountKind = 'cs' | 'ea';

/** Returns whether the count is stored. */
export async function updateProductCaseCount(
  db: Db,
  productId: Id,
  count: number | null,
  kind: CountKind,
  mark: Id | null,
  classificationId: Id,
  unitId: Id,
): Promise<boolean> {
  const column = kind === 'ea' ? 'eachInventoryCount' : 'caseInventoryCount';
  // Queued first: a later edit must not overtake it while the time is looked up.
  const isStored = db
    .run(`UPDATE product_details SET ${column} = ?, unixTimeStamp = ? ${thisRow}`, [
      storedCount(count),
      markFrom(mark),
      productId,
      classificationId,
      unitId,
    ])
    .then(
      (changed) => changed > 0,
      () => false,
    );
  if (!isOnline()) await noteOfflineCount();
  return isStored;
}

/** The service is told when the first count was made that it could not receive. */
async function noteOfflineCount() {
  const time = new Date().toISOString().slice(0, 'yyyy-mm-ddThh:mm:ss'.length);
  if (!(await getJson('storedUtcTimeForOfflineInv')))
    void storeItem('storedUtcTimeForOfflineInv', JSON.stringify(time));
}

/**
 * Rows that are not the first of their level reuse the sequence numbers that they held, so the others keep their
 * places.
 */
export function sequenceNumbers(
  rows: readonly Pick<ProductRow, 'sequenceNumber'>[],
  isPartial: boolean,
): (number | null)[] {
  if (!isPartial) return rows.map((_, index) => index + 1);
  return [...rows]
    .sort((one, other) => placeInLevel(one) - placeInLevel(other))
    .map(({ sequenceNumber }) => sequenceNumber);
}

/** The rows of a level in their new order. Those without an unsent count are marked as moved only. */
export async function storeSequence(
  rows: readonly ProductRow[],
  isPartial = false,
  db = openDb(),
): Promise<void> {
  const numbers = sequenceNumbers(rows, isPartial);
  await applyChange(db, async (within) => {
    for (const [index, { sequenceNumber, productId, classificationId, unitId }] of rows.entries())
      if (sequenceNumber !== numbers[index])
        await within.run(
          `UPDATE product_details
           SET sequenceNumber = ?, unixTimeStamp = iif(unixTimeStamp > 0, unixTimeStamp, -1) ${thisRow}`,
          [numbers[index], productId, classificationId, unitId],
        );
  });
}
