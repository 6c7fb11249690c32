/*
 * Records searches through recordSearch and reads them back, to check when an entry is updated,
 * added or skipped and which number it gets. The tables are emptied before each test because
 * numbers derive from the entries still present.
 */
import { openDb } from './db';
import { recordSearch, searchKinds, SearchKind, SearchReply } from './recentSearches';
import { checkDatabaseVersion } from './schema';

const db = openDb();
const milk = { imageName: 'milk.png', sku: '4711', productDescription: 'Whole milk' };
const reply = (...content: SearchReply['content']): SearchReply => ({
  content,
  totalElements: content.length,
});

beforeAll(() => checkDatabaseVersion());
beforeEach(async () => {
  for (const table of ['recent_search', 'recent_barcode_search']) await db.run(`DELETE FROM ${table}`);
});

const history = (kind: SearchKind, unitId = 7) => searchKinds[kind].fetch(db, unitId);

test('the same search again moves its entry to the top and keeps the rest of it', async () => {
  await recordSearch(db, 'text', 7, 'milk', reply(milk), 1_000_000);
  // Case is ignored, so this updates entry 1. Its count becomes 2, while picture and sku stay
  // those of the first reply. Unit 8 numbers its own entries from 1.
  await recordSearch(db, 'text', 7, 'Milk', reply(milk, milk), 2_000_000);
  await recordSearch(db, 'text', 8, 'milk', reply(), 3_000_000);
  expect(await history('text')).toEqual([
    {
      searchId: 1,
      searchedText: 'milk',
      numberOfItems: 2,
      url: 'milk.png',
      sku: '4711',
      searchedAt: 2000,
      unitId: 7,
    },
  ]);
  expect(await history('text', 8)).toMatchObject([{ searchId: 1, numberOfItems: 0, url: '', sku: '' }]);
});

test('a scanned item number finds the entry of its product; a code without a hit is not remembered', async () => {
  // The single hit leaves sku 4711 in this entry, so the next scan matches it by sku and adds
  // nothing.
  await recordSearch(db, 'barcode', 7, '0071', reply(milk));
  await recordSearch(db, 'barcode', 7, '4711', reply(milk));
  await recordSearch(db, 'barcode', 7, '9999', reply());
  expect(await history('barcode')).toMatchObject([{ searchedText: '0071' }]);
});

test('the table numbers its entries, whatever a screen knows of them', async () => {
  for (const text of ['one', 'two', 'three']) await recordSearch(db, 'text', 7, text, reply());
  await searchKinds.text.remove(db, 1, 7);
  // The highest number left is 3, so "four" gets 4. Once that is removed, "five" gets 4 again.
  await recordSearch(db, 'text', 7, 'four', reply());
  await searchKinds.text.remove(db, 4, 7);
  await recordSearch(db, 'text', 7, 'five', reply());
  expect((await history('text')).map((entry) => [entry.searchId, entry.searchedText])).toEqual([
    [2, 'two'],
    [3, 'three'],
    [4, 'five'],
  ]);
});
