/*
 * Checks how the device decides from its own rows whether an unanswered move took effect. `store`
 * replaces the database's products with the present counts, while `sentWith` supplies the counts
 * kept from before the request; the answer comes from comparing the two. The later tests go
 * through `isMade` of a `moveChange`, with a renewal that succeeds without touching the rows.
 */
import { product } from '../../../test/heldService';
import { openDb } from '../db';
import { insertProducts } from '../products';
import { checkDatabaseVersion } from '../schema';
import { moveChange, showsMove } from './changes';

// Whether three cases went from level 1 to level 5, told by rows that have been counted since.

type Cases = { 1?: number; 5?: number | null };

/**
 * A level left out gives no row at all, whereas null gives a row that is not counted.
 */
const rowsOf = (cases: Cases) =>
  Object.entries(cases).map(([level, caseInventoryCount]) => ({
    productId: 1,
    classificationId: Number(level),
    caseInventoryCount,
    eachInventoryCount: null,
  }));
const moved = {
  productId: 1,
  classificationId: 1,
  caseInventoryCount: 3,
  eachInventoryCount: 0,
  fiscalInventoryId: null,
};

const sentWith = (before: Cases) => ({
  about: [],
  asks: [5, [moved]],
  before: rowsOf(before),
  unitId: 7,
});

async function store(cases: Cases) {
  await openDb().run('DELETE FROM product_details');
  const rows = rowsOf(cases).map((row) => product({ ...row, sequenceNumber: 1 }));
  await insertProducts(openDb(), rows, 7);
}

beforeAll(() => checkDatabaseVersion());

// One matching end is enough: with 2 before and 5 now, the target shows 2 + 3 even if the source
// reads 8 instead of 6. A source at 0 stays at 0, since sums stop there, and an unchanged count
// proves nothing.
test.each([
  { name: 'nothing has happened', before: { 1: 9, 5: 2 }, now: { 1: 9, 5: 2 }, isMade: false },
  { name: 'both ends have changed', before: { 1: 9, 5: 2 }, now: { 1: 6, 5: 5 }, isMade: true },
  { name: 'the target is new', before: { 1: 9 }, now: { 1: 6, 5: 3 }, isMade: true },
  { name: 'only the source was counted anew', before: { 1: 9, 5: 2 }, now: { 1: 8, 5: 2 }, isMade: false },
  { name: 'made, then the source was counted', before: { 1: 9, 5: 2 }, now: { 1: 8, 5: 5 }, isMade: true },
  { name: 'made, then the target was counted', before: { 1: 9, 5: 2 }, now: { 1: 6, 5: 4 }, isMade: true },
  { name: 'the source has nothing to lose', before: { 1: 0, 5: 2 }, now: { 1: 0, 5: 2 }, isMade: false },
  { name: 'the source has left whole', before: { 1: 3, 5: null }, now: { 5: 4 }, isMade: true },
])('$name: $isMade', async ({ before, now, isMade }) => {
  await store(now);
  expect(await showsMove(sentWith(before))).toBe(isMade);
});

test('whoever asks for the same again when the lists have shown it for a while gets another one', async () => {
  await store({ 1: 6, 5: 3 });
  const isMade = (shownAt?: number) =>
    moveChange([{ ...moved, unixTimestamp: '1' }], 5).once?.isMade(7, async () => true, {
      ...sentWith({ 1: 9 }),
      shownAt,
    });
  expect(await isMade()).toBe(true);
  expect(await isMade(Date.now())).toBe(true);
  // Sixteen minutes exceeds the limit of fifteen, so the move that the rows still show counts as
  // an earlier one.
  expect(await isMade(Date.now() - 16 * 60_000)).toBe(false);
});

test('a product that has left the inventory holds up none of those that were to move with it', async () => {
  await store({ 1: 9 });
  const pair = [moved, { ...moved, productId: 2 }];
  const isMade = () =>
    moveChange([{ ...moved, unixTimestamp: '1' }], 5).once?.isMade(7, async () => true, {
      ...sentWith({ 1: 9 }),
      asks: [5, pair],
    });
  // Product 2 has no row, but product 1 still stands unmoved at 9 and answers for both.
  expect(await isMade()).toBe(false);
  await openDb().run('DELETE FROM product_details');
  expect(await isMade()).toBeNull(); // nothing is left that could tell
});
