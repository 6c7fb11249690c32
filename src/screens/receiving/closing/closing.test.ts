import type { ReviewProduct } from '#/api/receipts';
import type { InventoryQuantity } from '#/api/receiving';
import type { Quantity } from '#/foundation/quantity';

import { Line, toLine, withEdits } from '../editor/lines';
import {
  changesSince,
  countKey,
  getProductsDataForInventory,
  isAllPlaced,
  isOverPlaced,
  reviewedQuantities,
} from './closing';

type Item = [received: number, rejected?: number];
const detail = (item?: Item) =>
  item
    ? { receiptItemId: 1, unitOfMeasure: 'CS', receivedQuantity: item[0], rejectedQuantity: item[1] }
    : null;

const product = (productId: number, cases?: Item, eaches?: Item, more?: Partial<ReviewProduct>) =>
  ({
    ...{ productId, accountId: 1, caseDetail: detail(cases), eachDetail: detail(eaches) },
    classifications: [12, 22].map((classificationId) => ({ classificationId, hierarchyString: '' })),
    classificationIdsMapping: [12, 22],
    ...more,
  }) as ReviewProduct;

const casesIn = (row: ReviewProduct, first: Quantity, second: Quantity) => ({
  [countKey(row, 12, 'cs')]: first,
  [countKey(row, 22, 'cs')]: second,
});
const now = new Date(1_700_000_000_600);
const short = (entries: InventoryQuantity[]) =>
  entries.map((one) => [one.productId, one.classificationId, one.caseInventoryCount, one.eachInventoryCount]);
const weighed = { catchWeight: true, splittable: 0 };

test('a direct close posts what was kept, eaches always, into the first location or into Unassigned', () => {
  const lines = [
    product(1, [1.1, 1], [3], weighed),
    product(2, undefined, [2], { classificationIdsMapping: null }),
  ];
  const entries = getProductsDataForInventory(lines, now);
  expect(short(entries)).toEqual([
    [1, 12, 0.1, 3],
    [2, 0, 0, 2],
  ]);
  expect(entries.map(({ unixTimestamp }) => unixTimestamp)).toEqual(['1700000002', '1700000002']);
});

test('only other figures count as changed since the user has seen them, and an own new price does not', () => {
  const named = (productName: string, cases: Item, eaches?: Item) =>
    toLine(product(productName.length, cases, eaches, { productName }), 'Celsius');
  const priced = (line: Line, receivedPrice: number, formattedReceivedPrice: string) => ({
    ...line,
    caseDetail: { ...line.caseDetail!, receivedPrice, formattedReceivedPrice },
  });
  const seen = [
    withEdits(priced(named('Milk', [2]), 5, '$5.00'), { cs: '2.0', csPrice: '9.9' }),
    named('Cream', [3, 1], [1]),
    named('Butter', [1]),
    priced(named('Oranges', [1]), 5, '$5.00'),
  ];
  const now = [
    { ...priced(named('Milk', [2]), 9.9, '$9.90'), temperatureValue: '5' },
    named('Cream', [3], [1]),
    named('Oat milk', [4]),
    priced(named('Oranges', [1]), 6, '$6.00'),
  ];
  const lineChanges = ['Cream: 3 CS, 1 CS', 'Oat milk: 4 CS', 'Oranges: 1 CS ($6.00)'];
  const changes = (charges: number | null, totalElements: number) =>
    changesSince({ lines: seen, totalElements: 4, charges }, { lines: now, totalElements, charges: 7.5 });
  expect(changes(5, 4)).toEqual([...lineChanges, 'Butter has been deleted', 'Additional Charges: $7.50']);
  // Neither charges that were never read nor a line on a further page have changed.
  expect(changes(null, 5)).toEqual(lineChanges);
});

test.each<[string, ReviewProduct, [Quantity, Quantity], 'exact' | 'short' | 'over']>([
  ['spread over two', product(1, [5, 2]), [1, '2.'], 'exact'],
  ['too little', product(1, [3]), [1, 1], 'short'],
  ['too much', product(1, [3]), [2, 2], 'over'],
  ['fractions', product(1, [0.3]), ['0.1', '0.2'], 'exact'],
  ['rejected whole', product(1, [2, 2]), [0, 0], 'exact'],
  ['eaches are left', product(1, [1], [2]), [1, 0], 'short'],
  ['eaches without a counter', product(1, [1], [2], weighed), [1, 0], 'exact'],
])('placing: %s', (_, row, placed, expected) => {
  const counts = casesIn(row, ...placed);
  expect(isAllPlaced([row], counts, null)).toBe(expected === 'exact');
  expect(isOverPlaced(row, 'cs', counts)).toBe(expected === 'over');
});

test('a review posts what was entered, and then every other line once', () => {
  const [other, spread, rejected] = [product(1, [4], [2], weighed), product(2, [2.5]), product(3, [1, 1])];
  const placed = { rows: [spread, rejected], counts: casesIn(spread, '1.5', 1), login: null };
  expect(short(reviewedQuantities(placed, [other, spread, rejected], now))).toEqual([
    [2, 12, 1.5, 0],
    [2, 22, 1, 0],
    [1, 12, 4, 0],
    [3, 12, 0, 0],
  ]);
});
