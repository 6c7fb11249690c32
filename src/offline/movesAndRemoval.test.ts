import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';
import { addItemToHeirarchy } from '#/store/unusedActions';

import { levelNode, product } from '../../test/heldService';
import { openDb } from './db';
import { fetchAllLocationData, renameLocation, writeTree } from './locations';
import { insertProducts } from './products';
import { moveProducts } from './moves';
import { removeLevel, removeProducts } from './removal';
import { checkDatabaseVersion } from './schema';
import { finishTotals, recordCount, recordRemoval } from './recordCount';

const db = openDb();

/** Location 1 holds area 2, and this one place 3. Each level has a product of its own, counted and not sent. */
beforeEach(async () => {
  await checkDatabaseVersion();
  store.dispatch(changeUnit({ unitId: 7, unitName: '', unitCode: '' }));
  await db.run('DELETE FROM product_details');
  const places = [1, 2, 3].map((level) => ({ productId: level * 10, classificationId: level }));
  const uncounted = { caseInventoryCount: null, eachInventoryCount: null, sequenceNumber: 1 };
  await insertProducts(
    db,
    places.map((place) => product({ ...place, ...uncounted })),
    7,
  );
  await writeTree(db, 7, [levelNode(1, [levelNode(2, [levelNode(3, [])], 2)], 3)]);
  for (const place of places) await recordCount({ ...place, unitId: 7 }, 'cs', 1, 'tablet');
  await finishTotals();
});

const levels = async () =>
  (await fetchAllLocationData(db, 7)).map((row) => [
    row.classificationId,
    `${row.productProgressCurrent}/${row.productProgressTarget}`,
    row.childClassificationCount,
  ]);
const products = async () =>
  (await db.all<{ id: number }>('SELECT productId AS id FROM product_details ORDER BY 1')).map(
    ({ id }) => id,
  );

test('a deleted area takes all below it along, and the location agrees', async () => {
  await removeLevel(7, 2);
  expect(await levels()).toEqual([[1, '1/1', 0]]);
  expect(await products()).toEqual([10]);
});

test('a deleted product leaves every level above with one less', async () => {
  await removeProducts(7, [{ productId: 30, classificationId: 3 }]);
  expect(await levels()).toEqual([
    [1, '2/2', 1],
    [2, '1/1', 1],
    [3, '0/0', 0],
  ]);
  expect(await products()).toEqual([10, 20]);
});

test('items added to a level are to be counted there and in all above it', async () => {
  store.dispatch(addItemToHeirarchy(4, 2));
  expect(await levels()).toEqual([
    [1, '3/7', 1],
    [2, '2/6', 1],
    [3, '1/1', 0],
  ]);
});

test('a moved product adds its counts to the row that is there, whose next upload would undo the move', async () => {
  const there = { productId: 10, classificationId: 3 };
  const uncounted = { caseInventoryCount: null, eachInventoryCount: null, sequenceNumber: 2 };
  await insertProducts(db, [product({ ...there, ...uncounted })], 7);
  await recordCount({ ...there, unitId: 7 }, 'cs', 4.1, 'search');
  await moveProducts(
    7,
    [{ ...there, classificationId: 1, caseInventoryCount: 6.2, eachInventoryCount: null }],
    3,
  );
  expect(
    await db.all('SELECT * FROM product_details WHERE productId = 10 AND unixTimeStamp > 0'),
  ).toMatchObject([{ ...there, caseInventoryCount: 10.3, eachInventoryCount: null }]);
  expect(await fetchAllLocationData(db, 7)).toMatchObject(
    [12.3, 12.3, 11.3].map((itemsCount) => ({ itemsCount })),
  );
});

test('a product that is new in its level stands there at once, at the end and with its counts', async () => {
  await moveProducts(
    7,
    [{ productId: 10, classificationId: 1, caseInventoryCount: 1, eachInventoryCount: null }],
    3,
  );
  expect(await db.all('SELECT * FROM product_details WHERE productId = 10')).toMatchObject([
    {
      classificationId: 3,
      classificationNameHierarchy: 'Level 1>Level 2>Level 3',
      classificationIdHierarchy: expect.stringContaining('/7/1/2/3/'),
      sequenceNumber: 2,
      caseInventoryCount: 1,
      eachInventoryCount: null,
      unixTimeStamp: 0,
    },
  ]);
  expect(await levels()).toEqual([
    [1, '3/3', 1],
    [2, '3/3', 1],
    [3, '2/2', 0],
  ]);
});

test('the products in and below a renamed level know its new name', async () => {
  const name =
    'UPDATE product_details SET classificationName = ?, classificationNameHierarchy = ?, classificationIdHierarchy = ?';
  await db.run(`${name} WHERE classificationId = 1`, ['Level 1', 'Level 1', '1']);
  await db.run(`${name} WHERE classificationId = 2`, ['Level 2', 'Level 1>Level 2', '1/2']);
  await db.run(`${name} WHERE classificationId = 3`, ['Level 3', 'Level 1>Level 2>Level 3', '1/2/3']);
  await renameLocation(db, 'Dairy', 2, 7);
  expect(
    await db.all(
      'SELECT classificationName AS name, classificationNameHierarchy AS path FROM product_details ORDER BY productId',
    ),
  ).toEqual([
    { name: 'Level 1', path: 'Level 1' },
    { name: 'Dairy', path: 'Level 1>Dairy' },
    { name: 'Level 3', path: 'Level 1>Dairy>Level 3' },
  ]);
});

test('a removal lowers count and value in every level above, never below 0, and all lines or none', async () => {
  const line = (level: number, quantity: number) =>
    ({ row: { productId: level * 10, classificationId: level, unitId: 7 }, kind: 'cs', quantity }) as const;
  expect(await recordRemoval([line(3, 0.25), line(2, 5)])).toBe(true);
  expect(await recordRemoval([line(1, 1), line(9, 1)])).toBe(false);
  expect(await db.all('SELECT * FROM product_details ORDER BY productId')).toMatchObject(
    [1, 0, 0.75].map((caseInventoryCount) => ({ caseInventoryCount, eachInventoryCount: null })),
  );
  expect(await fetchAllLocationData(db, 7)).toMatchObject([
    { itemsCost: 17.5, itemsCount: 3, productProgressCurrent: 3 },
    { itemsCost: 7.5, itemsCount: 2, productProgressCurrent: 2 },
    { itemsCost: 7.5, itemsCount: 1, productProgressCurrent: 1 },
  ]);
});
