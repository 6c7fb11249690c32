import { changeTIstatus } from '#/store/dashboardActions';
import { changeUnit } from '#/store/inventoryActions';
import { saveRemainderDay } from '#/store/notificationActions';
import { store } from '#/store/store';

import { levelNode as node, product } from '../../test/heldService';
import { openDb } from './db';
import { deleteLocation, fetchProdLocData } from './unused';
import {
  addNode,
  fetchAllLocationData,
  fetchHeirarchyData,
  fetchLocation,
  fetchLocationData,
  renameLocation,
  writeTree,
} from './locations';
import { insertProducts } from './products';
import { removeLevel, removeProducts } from './removal';
import { checkDatabaseVersion } from './schema';
import { finishTotals, recordCount } from './recordCount';
import { sumRows } from './totals';

const db = openDb();

/** Location 1 has the areas 2 and 4, area 2 the place 3. Each holds one product, and so does Unassigned. */
const tree = [node(1, [node(2, [node(3)]), node(4)]), node(5, []), node(0)];

beforeAll(() => checkDatabaseVersion());
beforeEach(async () => {
  store.dispatch(changeUnit({ unitId: 7, unitName: '', unitCode: '' }));
  await db.run('DELETE FROM product_details');
  const products = [1, 2, 3, 4, 0].map((classificationId, index) =>
    product({
      productId: index + 1,
      classificationId,
      caseInventoryCount: null,
      eachInventoryCount: null,
      sequenceNumber: 1,
    }),
  );
  await insertProducts(db, products, 7);
  await writeTree(db, 7, tree);
});

const totals = async () =>
  Object.fromEntries(
    (await fetchAllLocationData(db, 7)).map((row) => [
      row.classificationId,
      [row.productProgressCurrent, row.itemsCount, row.itemsCost],
    ]),
  );
const none = [0, 0, 0];
const place = { productId: 3, classificationId: 3, unitId: 7 };

test('a tree is read back level by level', async () => {
  expect((await fetchAllLocationData(db, 7)).map((row) => [row.localID, row.parentId, row.children])).toEqual(
    [
      [1, null, 1],
      [2, 1, 1],
      [3, 2, 0],
      [4, 1, 0],
      [5, null, 1],
      [0, null, 0],
    ],
  );
  expect((await fetchLocationData(db, 7)).map(({ localID }) => localID)).toEqual([1, 5, 0]);
  expect((await fetchHeirarchyData(db, 1)).map(({ localID }) => localID)).toEqual([2, 4]);
  expect((await fetchProdLocData(db, ['1', '2'])).map(({ localID }) => localID)).toEqual([1, 2]);
  expect(await fetchLocation(db, null)).toEqual([]);
});

test('levels made, renamed and deleted in the app', async () => {
  await addNode(7, { classificationId: 9, classificationName: 'Shelf', classificationSequence: 2 }, 2);
  await renameLocation(db, `"sequence" isn't`, 9, 7);
  expect((await fetchHeirarchyData(db, 2)).map((row) => row.classificationName)).toEqual([
    'Level 3',
    `"sequence" isn't`,
  ]);
  expect((await fetchLocation(db, 2))[0]?.childClassificationCount).toBe(2);
  await deleteLocation(db, 2, 7);
  expect((await fetchAllLocationData(db, 7)).map(({ localID }) => localID)).toEqual([1, 3, 4, 5, 0, 9]);
});

test('the next inventory is ahead until the first count is stored', async () => {
  store.dispatch(changeTIstatus(false));
  store.dispatch(saveRemainderDay(3));
  const known = () => {
    const { dashBoardReducer, notificationReducer } = store.getState();
    return [dashBoardReducer.takeInventoryStatus, notificationReducer.remainderDay];
  };
  await recordCount({ ...place, productId: 99 }, 'cs', 2, 'tablet');
  expect(known()).toEqual([false, 3]);
  await recordCount(place, 'cs', 2, 'tablet');
  expect(known()).toEqual([true, null]);
});

test.each(['phoneLevel', 'phoneList', 'tablet'] as const)(
  'a count climbs to its location: %s',
  async (rollUp) => {
    expect(await recordCount(place, 'cs', 2, rollUp)).toBe(true);
    expect(await recordCount(place, 'cs', 1, rollUp)).toBe(true);
    void recordCount({ productId: 1, classificationId: 1, unitId: 7 }, 'ea', 3, rollUp); // and the screen is left
    await finishTotals();
    expect(await totals()).toEqual({
      0: none,
      1: [2, 4, 16],
      2: [1, 1, 10],
      3: [1, 1, 10],
      4: none,
      5: none,
    });
  },
);

test.each(['search', 'tablet'] as const)('a count moves the totals at once: %s', async (rollUp) => {
  const steps = [
    [2, [1, 0, 20]],
    [3, [1, 0, 30]],
    [0, [1, 0, 0]],
    [null, none],
  ] as const;
  for (const [count, expected] of steps) {
    await recordCount(place, 'cs', count, rollUp);
    expect(await totals()).toEqual({ 0: none, 1: expected, 2: expected, 3: expected, 4: none, 5: none });
  }
  await finishTotals();
});

test('a count that finds no row is not stored, and says so', async () => {
  const gone = { productId: 99, classificationId: 3, unitId: 7 };
  expect(await recordCount(gone, 'cs', 2, 'search')).toBe(false);
  expect(await recordCount(gone, 'cs', 2, 'tablet')).toBe(false);
});

test('what is deleted at the service takes its products, counts and targets along', async () => {
  const targets = async () => (await fetchAllLocationData(db, 7)).map((row) => row.productProgressTarget);
  const productIds = async () =>
    (await db.all<{ productId: number }>('SELECT productId FROM product_details')).map(
      (row) => row.productId,
    );
  await writeTree(db, 7, [node(1, [node(2, [node(3)]), node(4)]), node(0)]);
  await db.run('UPDATE location_details SET productProgressTarget = 4 WHERE classificationId = 1');
  await db.run('UPDATE location_details SET productProgressTarget = 2 WHERE classificationId = 2');
  for (const [index, levelId] of [1, 2, 3, 4].entries())
    await recordCount({ productId: index + 1, classificationId: levelId, unitId: 7 }, 'cs', 1, 'tablet');
  await finishTotals();

  await removeProducts(7, [place]);
  expect(await targets()).toEqual([3, 1, 0, 1, 1]);
  expect(await totals()).toMatchObject({ 1: [3, 3, 30], 2: [1, 1, 10], 3: none, 4: [1, 1, 10] });

  await removeLevel(7, 2);
  expect(await productIds()).toEqual([1, 4, 5]);
  expect(await targets()).toEqual([2, 1, 1]);
  expect(await fetchLocation(db, 1)).toMatchObject([{ childClassificationCount: 1, itemsCost: 20 }]);
});

test('on the level screen of phones an each count without a counter adds no progress', () => {
  const counted = {
    ...product({ ...place, sequenceNumber: 1, caseInventoryCount: null, eachInventoryCount: 3 }),
  };
  const [row] = [{ ...counted, catchWeight: 0, splittable: 0, averageWeight: null }];
  const login = { hideEachOnMasterInventory: true };
  expect(sumRows([row!], login, 'shownCounts')).toEqual({
    productProgressCurrent: 0,
    itemsCount: 3,
    itemsCost: 6,
  });
  expect(sumRows([row!], login)).toEqual({ productProgressCurrent: 1, itemsCount: 3, itemsCost: 6 });
});
