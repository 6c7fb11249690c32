/*
 * Starts several counts and removals without waiting between them, then checks the answers, the
 * number of transactions, the stored count and the level's totals. Row, level and counters are set
 * up anew each time, since totals move by differences.
 */
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { levelNode, product } from '../../test/heldService';
import { Db, openDb } from './db';
import { fetchAllLocationData, writeTree } from './locations';
import { insertProducts } from './products';
import { recordCount, recordRemoval } from './recordCount';
import { checkDatabaseVersion } from './schema';

// Digits come faster than a slow device writes them.

const db = openDb();
const place = { productId: 1, classificationId: 1, unitId: 7 };
const uncounted = { caseInventoryCount: null, eachInventoryCount: null, sequenceNumber: 1 };

let writes = 0;
let failing = 0;
/** Counts the transactions, of which the first ones can fail. */
const watched: Db = {
  ...db,
  // With `failing` at 1, the first transaction rejects before its work runs and the second goes
  // through.
  transaction: (work) =>
    db.transaction((within) => (writes++ < failing ? Promise.reject(new Error('Busy')) : work(within))),
};

beforeEach(async () => {
  [writes, failing] = [0, 0];
  await checkDatabaseVersion();
  store.dispatch(changeUnit({ unitId: 7, unitName: '', unitCode: '' }));
  await db.run('DELETE FROM product_details');
  await insertProducts(db, [product({ ...place, ...uncounted })], 7);
  await writeTree(db, 7, [levelNode(1)]);
});

/**
 * The tablet roll-up stores a count inside a transaction, which is what `watched` can tally.
 */
const count = (cases: number) => recordCount(place, 'cs', cases, 'tablet', watched);
const remove = (quantity: number) => recordRemoval([{ row: place, kind: 'cs', quantity }], watched);

test.each([
  { name: 'one write takes all digits', steps: () => [count(2), count(20), count(205)], ends: 205, needs: 1 },
  {
    name: 'the newest has a try of its own when an earlier one fails',
    // The first write already takes the 20 and fails, so nothing is marked as stored and the
    // second call writes it again.
    steps: () => [count(2), count(20)],
    fails: 1,
    ends: 20,
    needs: 2,
  },
  {
    name: 'a removal lowers what was counted before it, and nothing else',
    // The removal gives later counts a new key, so 7 can't be written early: 9, then 8, then 7.
    steps: () => [count(9), remove(1), count(7)],
    ends: 7,
    needs: 3,
  },
])('$name', async ({ steps, fails = 0, ends, needs }) => {
  failing = fails;
  const told = await Promise.all(steps());
  expect(told).toEqual(told.map((_, index) => index >= fails));
  expect(writes).toBe(needs);
  expect(await db.all('SELECT caseInventoryCount AS cases FROM product_details')).toEqual([{ cases: ends }]);
  expect(await fetchAllLocationData(db, 7)).toMatchObject([
    { productProgressCurrent: 1, itemsCost: ends * 10 },
  ]);
});
