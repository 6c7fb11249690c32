import AsyncStorage from '@react-native-async-storage/async-storage';

import { getItem, storeItem } from '#/foundation/storage';

import { openDb } from './db';
import { checkDatabaseVersion, prepareDatabase, schemaDetails } from './schema';

const db = openDb();
const tables = [
  'product_details',
  'location_details',
  'units',
  'recent_search',
  'recent_barcode_search',
  'recent_voice_search',
];

beforeEach(async () => {
  await AsyncStorage.clear();
  for (const table of tables) await db.run(`DROP TABLE IF EXISTS ${table}`);
});

const columnsOf = async (table: string) => (await db.all(`PRAGMA table_info(${table})`)).length;

test('a new device gets six empty tables', async () => {
  await checkDatabaseVersion();
  expect(await Promise.all(tables.map(columnsOf))).toEqual([41, 14, 6, 7, 7, 7]);
  expect(await getItem('dataBaseVersion')).toBe('6');
});

describe('a device of version 5', () => {
  const count =
    'INSERT INTO product_details (productId, classificationId, unitId, caseInventoryCount, unixTimeStamp)';
  beforeEach(async () => {
    for (const statement of [...schemaDetails.dbQuery_v5, ...schemaDetails.createTables])
      await db.run(statement);
    await db.run(`${count} VALUES (1, 0, 7, 2.5, 1700000000), (2, 0, 7, 3, 0)`);
    await db.run('INSERT INTO recent_search (searchId, searchedText, unitId) VALUES (1, ?, 7)', ['milk']);
  });

  test.each([
    { name: 'upgraded at its start', stored: '5' },
    { name: 'upgraded after a sign-out, which emptied the stored version', stored: null },
  ])('$name keeps unsent counts and searches, and owes a download', async ({ stored }) => {
    await storeItem('dataBaseVersion', stored);
    await storeItem('lastSyncUnixTimestamp', '1700000000');
    await checkDatabaseVersion();
    expect(await columnsOf('product_details')).toBe(41);
    expect(
      await db.all('SELECT productId, caseInventoryCount, unixTimeStamp, upc FROM product_details'),
    ).toEqual([{ productId: 1, caseInventoryCount: 2.5, unixTimeStamp: 1700000000, upc: null }]);
    expect(await db.all('SELECT searchedText FROM recent_search')).toEqual([{ searchedText: 'milk' }]);
    expect(await getItem('dataBaseVersion')).toBe('6');
    expect(await getItem('lastSyncUnixTimestamp')).toBeNull();
  });

  test('a failed upgrade leaves everything as it was and is tried again', async () => {
    await storeItem('dataBaseVersion', '5');
    await db.run('CREATE TABLE older_products (id INTEGER)'); // in the way of the renaming
    await checkDatabaseVersion();
    expect(await getItem('dataBaseVersion')).toBe('5');
    expect(await db.all('SELECT productId FROM product_details')).toHaveLength(2);

    await db.run('DROP TABLE older_products');
    await checkDatabaseVersion();
    expect(await getItem('dataBaseVersion')).toBe('6');
    expect(await db.all('SELECT productId FROM product_details')).toEqual([{ productId: 1 }]);
  });
});

test('an up-to-date database is left alone, and so is one after a sign-out', async () => {
  await checkDatabaseVersion();
  await db.run(
    'INSERT INTO product_details (productId, classificationId, unitId, unixTimeStamp) VALUES (1, 0, 7, 0)',
  );
  await checkDatabaseVersion();
  await storeItem('dataBaseVersion', null);
  await checkDatabaseVersion();
  expect(await db.all('SELECT productId FROM product_details')).toHaveLength(1);
});

test('a database that the browser has deleted is created again when the inventory is opened', async () => {
  await storeItem('dataBaseVersion', '6');
  expect(await prepareDatabase()).toBe(true);
  expect(await Promise.all(tables.map(columnsOf))).toEqual([41, 14, 6, 7, 7, 7]);
});
