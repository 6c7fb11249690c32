import { recordError } from '#/foundation/analytics';
import { queue } from '#/foundation/queue';
import { clearItem, getItem, storeItem } from '#/foundation/storage';

import { canOpen, Db, openDb } from './db';
import { explainWait } from './oneTab';

// The tables of the device's database. Each has one list of columns; the CREATE statements, the inserts and the types of
// the rows come from it. SQLite takes the types as a preference only: counts hold decimals, names any length.

export const productColumns = {
  productId: 'INTEGER',
  sku: 'VARCHAR(100)',
  productDescription: 'VARCHAR(999)',
  gtin: 'VARCHAR(999)',
  packDescription: 'VARCHAR(999)',
  splitPackDescription: 'VARCHAR(999)',
  unitOfMeasure: 'VARCHAR(999)',
  splitUnitOfMeasure: 'VARCHAR(999)',
  unitsPerCase: 'INTEGER',
  catchWeight: 'BOOLEAN',
  averageWeight: 'VARCHAR(999)',
  brandName: 'VARCHAR(999)',
  distributorName: 'VARCHAR(999)',
  classificationId: 'INTEGER',
  classificationName: 'VARCHAR(999)',
  classificationNameHierarchy: 'VARCHAR(999)',
  classificationIdHierarchy: 'VARCHAR(999)',
  caseInventoryCount: 'INTEGER',
  eachInventoryCount: 'INTEGER',
  parentClassificationId: 'INTEGER',
  sequenceNumber: 'INTEGER',
  casePrice: 'DECIMAL',
  eachPrice: 'DECIMAL',
  snapshotCasePrice: 'INTEGER',
  datetimeModified: 'INTEGER',
  unitId: 'INTEGER',
  unixTimeStamp: 'INTEGER',
  splittable: 'BOOLEAN',
  lastClosedCaseInvCount: 'INTEGER',
  lastClosedEachInvCount: 'INTEGER',
  imageUrl: 'VARCHAR(999)',
  productTypeId: 'INTEGER',
  distributionCenterName: 'VARCHAR(999)',
  manufacturerName: 'VARCHAR(999)',
  eachPriceUnavailable: 'BOOLEAN',
  casePriceUnavailable: 'BOOLEAN',
  accountProductSku: 'VARCHAR(999)',
  productAttributeList: 'VARCHAR(999)',
  approvedBarCodes: 'VARCHAR(999)',
  upc: 'VARCHAR(999)',
  suggestedBarCodes: 'VARCHAR(999)',
} as const;

export const locationColumns = {
  localID: 'INTEGER',
  classificationId: 'INTEGER',
  classificationName: 'VARCHAR(999)',
  unitId: 'INTEGER',
  inventoryStatus: 'INTEGER',
  itemsCost: 'DECIMAL',
  itemsCount: 'INTEGER',
  productProgressCurrent: 'INTEGER',
  productProgressTarget: 'INTEGER',
  childClassificationCount: 'INTEGER',
  children: 'BOOLEAN',
  sequence: 'VARCHAR(999)',
  parentId: 'INTEGER',
  updatedAt: 'INTEGER',
} as const;

/** Created with the others; nothing reads or writes it. */
const unitColumns = {
  unitId: 'INTEGER',
  unitName: 'VARCHAR(299)',
  noOfAccounts: 'INTEGER',
  credentialId: 'INTEGER',
  isDefault: 'BOOLEAN',
  unitCode: 'VARCHAR(299)',
} as const;

const searchColumns = {
  searchId: 'INTEGER',
  searchedText: 'VARCHAR(299)',
  numberOfItems: 'INTEGER',
  url: 'VARCHAR(999)',
  sku: 'VARCHAR(299)',
  searchedAt: 'INTEGER',
  unitId: 'INTEGER',
} as const;

type Columns = Readonly<Record<string, string>>;
type Row<Table extends Columns, Key extends keyof Table> = {
  [Column in keyof Table]:
    (Table[Column] extends `VARCHAR${string}` ? string : number) | (Column extends Key ? never : null);
};

/** A product in one location. Booleans read back as 1 and 0. */
export type ProductRow = Row<typeof productColumns, 'productId' | 'classificationId' | 'unitId'>;
export type SearchRow = Row<typeof searchColumns, 'searchId' | 'unitId' | 'searchedText'>;

const create = (table: string, columns: Columns, key: readonly string[]) => {
  const declared = Object.entries(columns).map(([name, type]) => `${name} ${type}`);
  return `CREATE TABLE IF NOT EXISTS ${table} (${declared.join(', ')}, PRIMARY KEY (${key.join(', ')}))`;
};

export const createProducts = (columns: Columns = productColumns, table = 'product_details') =>
  create(table, columns, ['productId', 'classificationId', 'unitId']);
const createSearches = (table: string) => create(table, searchColumns, ['searchId', 'unitId']);

/** The script of an earlier version: its product table had the first columns of today's. */
const recreate = (columnCount?: number) => [
  'DROP TABLE IF EXISTS product_details',
  createProducts(Object.fromEntries(Object.entries(productColumns).slice(0, columnCount))),
];

export const schemaDetails = {
  version: 6,
  createTables: [
    createProducts(),
    create('location_details', locationColumns, ['localID', 'unitId']),
    create('units', unitColumns, ['unitId', 'credentialId']),
    createSearches('recent_search'),
    createSearches('recent_barcode_search'),
    createSearches('recent_voice_search'),
  ],
  dbQuery_v2: [...recreate(34), createSearches('recent_voice_search')],
  dbQuery_v3: recreate(36),
  dbQuery_v4: recreate(37),
  dbQuery_v5: recreate(38),
  dbQuery_v6: recreate(),
} as const;

/** An insert of so many rows, in the order of the columns. */
export function insertSql(table: string, columns: Columns, rows = 1): string {
  const names = Object.keys(columns);
  const row = `(${names.map(() => '?').join(', ')})`;
  return `INSERT INTO ${table} (${names.join(', ')}) VALUES ${Array(rows).fill(row).join(', ')}`;
}

export class SqlManipulations {
  constructor(private readonly db: Db) {}

  /** Creates the tables that are missing. After a sign-out an older table may stand there unnoticed: it is upgraded. */
  initialize = () =>
    this.db.transaction(async (db) => {
      const columns = await columnsOf(db, 'product_details');
      if (columns.length && Object.keys(productColumns).some((name) => !columns.includes(name)))
        await upgrade(db);
      else await runAll(db, schemaDetails.createTables);
    });

  /** Upgrades an older database. Counts that were never sent exist nowhere else, so they move into the new table. */
  migrate = () => this.db.transaction(upgrade);
}

async function upgrade(db: Db) {
  await clearItem('lastSyncUnixTimestamp'); // only unsent rows are kept: the rest must be downloaded again
  const columns = (await columnsOf(db, 'product_details'))
    .filter((name) => name in productColumns)
    .join(', ');
  if (columns) await db.run('ALTER TABLE product_details RENAME TO older_products');
  await runAll(db, [...schemaDetails.dbQuery_v6, ...schemaDetails.createTables]);
  if (!columns) return;
  await db.run(
    `INSERT INTO product_details (${columns}) SELECT ${columns} FROM older_products WHERE unixTimeStamp > 0`,
  );
  await db.run('DROP TABLE older_products');
}

const columnsOf = async (db: Db, table: string) =>
  (await db.all<{ name: string }>(`PRAGMA table_info(${table})`)).map(({ name }) => name);

async function runAll(db: Db, statements: readonly string[]) {
  for (const statement of statements) await db.run(statement);
}

const checks = queue();

/** Creates or upgrades the database at the start of the app. */
export const checkDatabaseVersion = (db: Db = openDb()): Promise<void> => checks(() => bringUpToDate(db));

/** For the opening of the inventory: tries again what failed at the start. Returns whether the database can be used. */
export async function prepareDatabase(db: Db = openDb()): Promise<boolean> {
  explainWait();
  await checkDatabaseVersion(db);
  if (await canOpen(db)) return true;
  await clearItem('dataBaseVersion'); // a browser that is short of space deletes the database, but not this entry
  await checkDatabaseVersion(db);
  return canOpen(db);
}

async function bringUpToDate(db: Db): Promise<void> {
  const { version } = schemaDetails;
  const stored = await getItem('dataBaseVersion');
  if (stored && !(Number(stored) < version)) return;
  try {
    const script = new SqlManipulations(db);
    await (stored ? script.migrate() : script.initialize());
    await storeItem('dataBaseVersion', String(version));
  } catch (failure) {
    recordError(failure);
  }
}
