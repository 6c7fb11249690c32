/*
 * Checks searching and sorting on four rows whose letter case, missing values and order are picked
 * to tell the rules apart.
 */
import { filterLines, sortLines } from './lineList';

const milk = { sequence: 10, brand: 'northern', productDescription: 'Whole Milk', sku: 'AB-1204' };
/**
 * Its SKU differs from that of `milk` in case only, and its sequence 2 would come after 10 if
 * numbers were compared as texts.
 */
const oats = { sequence: 2, brand: 'Acre', productDescription: 'oat milk', sku: 'ab-1204' };
const soap = { sequence: null, brand: '', productDescription: null, sku: null };
/**
 * Ö has a higher character code than N, so this brand sorts after 'northern'.
 */
const salt = { sequence: 1, brand: 'Örn', productDescription: 'Salt', sku: '7' };
const lines = [milk, oats, soap, salt];

test.each([
  { name: 'three characters search nothing yet', text: 'mil', found: lines },
  { name: 'the description in any case', text: 'MILK', found: [milk, oats] },
  { name: 'the SKU in its own case', text: 'AB-1', found: [milk] },
  { name: 'blanks count as typed', text: 'oat ', found: [oats] },
  { name: 'nothing fits', text: 'pepper', found: [] },
])('search: $name', ({ text, found }) => expect(filterLines(lines, text)).toEqual(found));

test.each([
  { field: 'sequence', sorted: [salt, oats, milk, soap] },
  { field: 'brand', sorted: [oats, milk, salt, soap] },
  { field: 'productDescription', sorted: [oats, salt, milk, soap] },
] as const)('sorted by $field, what has none last', ({ field, sorted }) =>
  expect(sortLines(lines, field)).toEqual(sorted),
);
