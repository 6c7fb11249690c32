import { eachShown, isCounted, nextCount, parseCount, rowValue, Surface, toUpload } from './counts';
import type { ProductRow } from './schema';

const row = (changes: Partial<ProductRow> = {}) =>
  ({
    productId: 1,
    classificationId: 0,
    caseInventoryCount: null,
    eachInventoryCount: null,
    casePrice: 10,
    eachPrice: 2,
    catchWeight: 0,
    averageWeight: null,
    splittable: 0,
    sequenceNumber: 3,
    unixTimeStamp: 1700000000,
    ...changes,
  }) as ProductRow;

test.each([
  ['', null],
  ['0', 0],
  ['2.5', 2.5],
  ['.5', 0.5],
  ['7.', 7],
  ['999999', 999999],
  ['1000000', undefined],
  ['.', undefined],
  ['1.2.3', undefined],
  ['-1', undefined],
  ['1e3', undefined],
])('the text "%s" is the count %s', (text, count) => {
  expect(parseCount(text)).toBe(count);
});

const minusAndEmptied: [Surface, [number, number | null][], number | null][] = [
  ['phone', [[0, 0], [0.4, 0], [1, 0], [3.5, 2.5]], 0],
  ['phoneUncounted', [[0, null], [0.4, 0], [1, 0], [3.5, 2.5]], null],
  ['groupedSearch', [[0, null], [0.4, 0], [1, 0], [3.5, 2.5]], null],
  ['tabletCards', [[0, 0], [0.4, 0], [1, 0], [3.5, 2.5]], null],
  ['tabletCardsUncounted', [[0, null], [0.4, null], [1, null], [3.5, 2.5]], null],
]; // prettier-ignore

test.each(minusAndEmptied)('minus and an emptied field on %s', (surface, minus, emptied) => {
  for (const [shown, expected] of minus) expect(nextCount(shown, 'minus', surface)).toBe(expected);
  expect(nextCount(4, { typed: '' }, surface)).toBe(emptied);
});

test.each([
  { name: 'plus on an empty count gives 1', shown: null, edit: 'add', expected: 1 },
  { name: 'a typed count can still be text', shown: '3', edit: 'add', expected: 4 },
  { name: 'no binary noise', shown: 2.3, edit: 'minus', expected: 1.3 },
  { name: 'plus stops at the largest count', shown: 999999, edit: 'add', expected: undefined },
  { name: 'minus still lowers it', shown: 999999, edit: 'minus', expected: 999998 },
  { name: 'a text too large changes nothing', shown: 5, edit: { typed: '1000000' }, expected: undefined },
] as const)('$name', ({ shown, edit, expected }) => {
  expect(nextCount(shown, edit, 'phone')).toBe(expected);
});

test('0 is a count, and either count will do', () => {
  expect([row(), row({ eachInventoryCount: 0 }), row({ caseInventoryCount: 0 })].map(isCounted)).toEqual([
    false,
    true,
    true,
  ]);
});

test.each([
  { name: 'an ordinary product', product: {}, hide: false, shown: true },
  { name: 'hidden by the enterprise', product: {}, hide: true, shown: false },
  { name: 'catch weight', product: { catchWeight: 1 }, hide: false, shown: false },
  { name: 'hidden, but splittable', product: { splittable: 1 }, hide: true, shown: true },
  {
    name: 'catch weight, but splittable',
    product: { catchWeight: 1, splittable: 1 },
    hide: false,
    shown: true,
  },
])('each counts of $name: $shown, and they go up as such', ({ product, hide, shown }) => {
  const login = { hideEachOnMasterInventory: hide };
  const counted = row({ ...product, eachInventoryCount: 4 });
  expect(eachShown(counted, login)).toBe(shown);
  expect(toUpload(counted, login)).toEqual({
    productId: 1,
    classificationId: 0,
    caseInventoryCount: 0,
    eachInventoryCount: shown ? 4 : 0,
    unixTimestamp: 1700000000,
    sequence: 3,
  });
});

test.each([
  { name: 'by the piece', product: {}, byWeight: false, value: 26 },
  { name: 'catch weight counted by weight', product: { catchWeight: 1 }, byWeight: true, value: 26 },
  {
    name: 'catch weight counted by units',
    product: { catchWeight: 1, averageWeight: '1.5' },
    byWeight: false,
    value: 39,
  },
  { name: 'catch weight of unknown weight', product: { catchWeight: 1 }, byWeight: false, value: 0 },
])('the value of 2 cases and 3 eaches $name', ({ product, byWeight, value }) => {
  const counted = row({ ...product, caseInventoryCount: 2, eachInventoryCount: 3 });
  expect(rowValue(counted, { takeCatchWeightInventoryByWeight: byWeight })).toBe(value);
});
