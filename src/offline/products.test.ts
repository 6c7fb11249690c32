/*
 * Checks the reads, searches, edits and clearings of product_details on one database connection
 * that all tests share. Rows go in through insertProducts, mostly for unit 7, and come back
 * through queries that filter by the unit selected in the store. So the table is emptied and unit
 * 7 selected before each test. Product ids restart at 1 as well, which lets the expectations name
 * rows by the order in which they were made.
 */
import type { InventoryProduct } from '#/api/inventory';
import * as analytics from '#/foundation/analytics';
import { getItem, storeItem } from '#/foundation/storage';
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { product } from '../../test/heldService';
import { announceChange, openDb } from './db';
import { fetchLevelRows, levelReader } from './levelRows';
import {
  clearProductsForOtherUnit,
  clearProductTableData,
  findCountedProductsBySeq,
  findProductsBySeq,
  findUncountedProductsBySeq,
  globalSearchProductsFromDb,
  searchProdsInsideLoc,
  updateProductQuan,
  writeProductsToDbAsGroup,
} from './unused';
import {
  countedProductsCount,
  insertProducts,
  searchAllProducts,
  updateProductCaseCount,
  sequenceNumbers,
} from './products';
import { checkDatabaseVersion, ProductRow } from './schema';

const db = openDb();

let lastId = 0;
/**
 * Ids follow the order of the calls, and a row's place equals its id unless `changes` says
 * otherwise. The counter also moves when `changes` brings its own productId.
 */
const some = (changes: Partial<InventoryProduct> = {}): InventoryProduct => ({
  ...product({
    productId: ++lastId,
    classificationId: 5,
    caseInventoryCount: null,
    eachInventoryCount: null,
    sequenceNumber: lastId,
  }),
  ...changes,
});
const store7 = (...products: InventoryProduct[]) => insertProducts(db, products, 7);
const idsOf = (rows: readonly ProductRow[]) => rows.map(({ productId }) => productId);

beforeAll(() => checkDatabaseVersion());
beforeEach(async () => {
  lastId = 0;
  await db.run('DELETE FROM product_details');
  store.dispatch(changeUnit({ unitId: 7, unitName: '', unitCode: '' }));
});

test('a downloaded product reads back as it came, with booleans as 1 and 0 and lists as JSON text', async () => {
  const longName = 'n'.repeat(1200);
  await store7(
    some({ productDescription: longName, catchWeight: true, productAttributeList: [{ id: 1 }] }),
    some(),
  );
  // The last argument is the position of the first row wanted, counted from 1, not a page number.
  const [first, second] = await findProductsBySeq(db, 5, 1);
  expect(first).toMatchObject({
    productDescription: longName,
    catchWeight: 1,
    splittable: 0,
    unixTimeStamp: 0,
    unitId: 7,
  });
  // JSON.stringify turns a null list into the text "null", so the column does not hold an SQL
  // NULL.
  expect([first?.productAttributeList, second?.productAttributeList]).toEqual(['[{"id":1}]', 'null']);
});

test('pages follow the order of the location, and rows of equal place neither repeat nor vanish', async () => {
  // Product 1 has place 2, product 2 has place 10, product 3 has none, and products 4 to 23 share
  // place 10. Ties are settled by productId; without that, separate page queries could cut equal
  // rows differently. Product 3 comes last because rows without a place are sorted behind the
  // others.
  const places = [2, 10, null, ...Array(20).fill(10)];
  await store7(...places.map((sequenceNumber) => some({ sequenceNumber })));
  const pages = await Promise.all([1, 11, 21].map((from) => findProductsBySeq(db, 5, from)));
  expect(pages.map(({ length }) => length)).toEqual([10, 10, 3]);
  expect(idsOf(pages.flat())).toEqual([1, 2, ...Array.from({ length: 20 }, (_, index) => index + 4), 3]);
});

test('counted means that a count is there, 0 included; the tabs and their totals agree', async () => {
  // The 0 is a count because the SQL tests for NULL, not for a value above zero. The fourth row
  // lies in level 0 and must not enter the totals of level 5.
  await store7(
    some({ eachInventoryCount: 0 }),
    some(),
    some({ caseInventoryCount: 2.5 }),
    some({ classificationId: 0 }),
  );
  expect(idsOf(await findCountedProductsBySeq(db, 5, 1))).toEqual([1, 3]);
  expect(idsOf(await findUncountedProductsBySeq(db, 5, 1))).toEqual([2]);
  expect(await countedProductsCount(db, 5)).toEqual({ all: 3, counted: 2, uncounted: 1 });
  // The text narrows the totals too: only the third row matches, and its 2.5 cases make it
  // counted.
  expect(await countedProductsCount(db, 5, 'product 3')).toEqual({ all: 1, counted: 1, uncounted: 0 });
  expect(await countedProductsCount(db, 99)).toEqual({ all: 0, counted: 0, uncounted: 0 });
});

// Barcode lists are compared with commas around both sides: ",34,12," contains ",12,", but
// ",312,5," does not. In "a_c%r" the "_" stands for the b and the "%" for " flou". The quote needs
// no escaping because the text is bound as a parameter.
test.each([
  {
    name: 'small letters for capitals',
    text: 'abc',
    product: { productDescription: 'ABC flour' },
    found: true,
  },
  { name: 'accented capitals', text: 'café', product: { productDescription: 'CAFÉ MOULU' }, found: true },
  {
    name: 'an accented initial',
    text: 'évaporé',
    product: { productDescription: 'Lait Évaporé' },
    found: true,
  },
  { name: 'a part of an item number', text: '12', product: { sku: 'X12Y' }, found: true },
  { name: 'one barcode of a list', text: '12', product: { approvedBarCodes: '34,12' }, found: true },
  { name: 'no part of a listed barcode', text: '12', product: { suggestedBarCodes: '312,5' }, found: false },
  { name: 'wildcards', text: 'a_c%r', product: { productDescription: 'abc flour' }, found: true },
  { name: 'a quote as a quote', text: "o'n", product: { productDescription: "O'Neill" }, found: true },
])('the text filter finds $name: $found', async ({ text, product: changes, found }) => {
  // Description and sku are overwritten first, so that a hit can't come from their default texts.
  await store7(some({ productDescription: 'x', sku: 'x', ...changes }));
  expect(await searchAllProducts(db, 1, text)).toHaveLength(found ? 1 : 0);
});

test('a product without any text is counted like the others', async () => {
  // LIKE on a NULL column is never true, so an empty text must add no filter at all; a pattern of
  // "%%" would not match these NULL columns.
  await store7(some({ productDescription: null, sku: null, caseInventoryCount: 1 }));
  expect(await countedProductsCount(db, 5)).toEqual({ all: 1, counted: 1, uncounted: 0 });
});

test.each([
  { state: 'all', ids: [1, 2, 3, 4] },
  { state: 'uncounted', ids: [1, 3, 4] },
  { state: 'counted', ids: [2, 4] },
] as const)('the rows of the tab $state reach down to the one that is typed in', async ({ state, ids }) => {
  // Row 4 gets the state that does not belong to the tab under test: no count for the counted tab,
  // 7 for the uncounted one.
  const focused = state === 'counted' ? null : 7; // a download has moved it to the other tab
  await store7(
    ...[null, 1, null, focused, null, 1].map((caseInventoryCount) => some({ caseInventoryCount })),
  );
  // One row is asked for, yet the result runs down to row 4. The uncounted tab gives 1 and 3, then
  // 4 in spite of its count; rows 5 and 6 lie beyond it and stay out.
  expect(idsOf(await fetchLevelRows(db, 5, { state, text: '', rows: 1, focused: 4 }))).toEqual(ids);
});

test('a list reads a whole row only once, until more than counts have changed', async () => {
  await store7(some(), some(), some());
  const read = levelReader();
  const shown = { state: 'uncounted', text: '', rows: 2, kept: [2] } as const;
  await read(db, 5, shown);
  // Row 1 leaves the uncounted tab with its 4 cases. Row 2 gets a 0, which is a count too, but
  // stays because `kept` names it, and row 3 fills the second place.
  await updateProductCaseCount(db, 1, 4, 'cs', 9, 5, 7);
  await updateProductCaseCount(db, 2, 0, 'ea', 9, 5, 7);
  const counted = await read(db, 5, shown);
  expect(idsOf(counted)).toEqual([2, 3]);
  expect(counted).toEqual(await fetchLevelRows(db, 5, shown));

  // Changed by plain SQL and not announced, so the reader still hands out the brand it holds. This
  // shows that whole rows are not fetched again before announceChange.
  await db.run(`UPDATE product_details SET brandName = 'Other'`);
  expect(await read(db, 5, shown)).toEqual(counted);
  announceChange();
  expect(await read(db, 5, shown)).toMatchObject([{ brandName: 'Other' }, { brandName: 'Other' }]);
});

test('a search below a location compares whole ids, and a dictated number is a text', async () => {
  // With slashes around it, "/1/12/5/" contains "/12/", while "/112/5/" does not. A bare search
  // for "12" would have found the second row as well.
  const paths = ['1/12/5', '112/5', '1/12', '12'];
  await store7(...paths.map((classificationIdHierarchy) => some({ classificationIdHierarchy })));
  expect(idsOf(await searchProdsInsideLoc(db, 12, 'product'))).toEqual([1, 3, 4]);
  expect(idsOf(await searchAllProducts(db, 1, 4))).toEqual([4]);
});

test('a hit by the only barcode of a list is told once', async () => {
  const event = jest.spyOn(analytics, 'logEvent').mockReturnValue(undefined);
  await store7(
    some({ approvedBarCodes: '555' }),
    some({ suggestedBarCodes: '555' }),
    some({ approvedBarCodes: '11,22' }),
  );
  // "22" is found as one barcode of "11,22", but is not the whole list, so no event is logged.
  // "555" is the whole list of two rows and still gives one event.
  expect(await globalSearchProductsFromDb(db, '22')).toHaveLength(1);
  expect(event).not.toHaveBeenCalled();
  expect(await globalSearchProductsFromDb(db, '555')).toHaveLength(2);
  expect(event).toHaveBeenCalledTimes(1);
});

test('a group with a doubled product stores none of its rows and is reported', async () => {
  const report = jest.spyOn(analytics, 'recordError').mockReturnValue(undefined);
  // Made first, so `doubled` is product 1, and the other row of the failing group is product 2.
  // Product 3 comes in the next group, which must be stored in spite of the failure before it.
  const doubled = some();
  await writeProductsToDbAsGroup(db, [some(), doubled, doubled], 7);
  await writeProductsToDbAsGroup(db, [some()], 7);
  expect(idsOf(await findProductsBySeq(db, 5, 1))).toEqual([3]);
  expect(report).toHaveBeenCalledTimes(1);
});

test('a count names its row by product, location and unit, and says whether it is stored', async () => {
  await store7(some({ classificationId: 0 }));
  // The id is set by hand because the counter would give 2. Both units then hold product 1 in
  // location 0, and only unitId tells the rows apart.
  await insertProducts(db, [some({ productId: 1, classificationId: 0 })], 8);
  expect(await updateProductCaseCount(db, 1, 2.5, 'ea', '1700000000', 0, 7)).toBe(true);
  // A negative count is stored as null. The result is still true, since it tells whether a row was
  // updated; product 99 has no row and gives false.
  expect(await updateProductCaseCount(db, 1, -1, 'cs', null, 0, 8)).toBe(true);
  expect(await updateProductCaseCount(db, 99, 1, 'cs', null, 0, 7)).toBe(false);
  // Read by plain SQL, because the product queries show only the selected unit.
  const [row7, row8] = await db.all<ProductRow>('SELECT * FROM product_details ORDER BY unitId');
  expect(row7).toMatchObject({
    caseInventoryCount: null,
    eachInventoryCount: 2.5,
    unixTimeStamp: 1700000000,
  });
  expect(row8).toMatchObject({ caseInventoryCount: null, eachInventoryCount: null });
  expect(row8?.unixTimeStamp).toBeGreaterThan(1700000000); // without a sync stamp, the current time is used

  // Sets both counts at once: 4 cases, and -1 for the eaches, which clears the 2.5. The row of
  // unit 8 must come through untouched.
  await updateProductQuan(db, 1, 4, -1, 1700000001, 0, 7);
  expect(await db.all('SELECT * FROM product_details ORDER BY unitId')).toEqual([
    { ...row7, caseInventoryCount: 4, eachInventoryCount: null, unixTimeStamp: 1700000001 },
    row8,
  ]);
});

test('the first count made offline leaves its time', async () => {
  const key = 'storedUtcTimeForOfflineInv';
  const count = () => updateProductCaseCount(db, 1, 1, 'cs', null, 5, 7);
  await store7(some());
  await storeItem(key, null);
  await count();
  expect(await getItem(key)).toBeNull();
  store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: false });
  await count();
  const first = await getItem(key);
  // The quotes belong to the value, which is stored as JSON text. The time ends with the seconds,
  // without fractions or zone.
  expect(first).toMatch(/^"\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d"$/);
  // A second count within the same second would write the same text, so a time that can't be the
  // current one is put in to reveal an overwrite.
  await storeItem(key, '"2026-01-05T08:00:00"');
  await count();
  expect(await getItem(key)).toBe('"2026-01-05T08:00:00"');
  // The store outlives this test, and later ones expect to be online.
  store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: true });
});

test('no clearing takes an unsent count along', async () => {
  await store7(some(), some());
  await insertProducts(db, [some(), some()], 8);
  // Rows 1 and 4 now carry a time stamp, one in each unit. Rows 2 and 3 still have the 0 of a
  // download, so the clearings may take them.
  await updateProductCaseCount(db, 4, 1, 'cs', null, 5, 8);
  await updateProductCaseCount(db, 1, 1, 'cs', null, 5, 7);
  await clearProductTableData(db);
  await clearProductsForOtherUnit(db, 7);
  expect(idsOf(await db.all('SELECT * FROM product_details ORDER BY productId'))).toEqual([1, 4]);
});

test.each([
  { name: 'the beginning of a level is numbered from 1', isPartial: false, numbers: [1, 2, 3, 4] },
  { name: 'rows among hidden ones share out their numbers', isPartial: true, numbers: [3, 5, 12, null] },
])('after a drag $name', ({ isPartial, numbers }) => {
  // Among hidden rows, the held numbers 12, null, 3 and 5 are sorted and dealt out again from the
  // top, the missing one last. No number is used that a hidden row might hold.
  const dragged = [12, null, 3, 5].map((sequenceNumber) => ({ sequenceNumber }));
  expect(sequenceNumbers(dragged, isPartial)).toEqual(numbers);
});
