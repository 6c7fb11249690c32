import {
  Entries,
  fieldAfter,
  firstEntries,
  isComplete,
  offCatalogBody,
  toggled,
  withText,
} from './offCatalogItem';

const filled: Entries = { ...firstEntries('A-1'), productName: 'Quince jam', uom: 'CS', price: '12.50' };

test.each([
  { keys: '0.50', price: '0.50' },
  { keys: '.05', price: '.05' },
  { keys: '1,5', price: '1.5' },
  { keys: '1.2.3x', price: '1.23' },
])('the keys $keys leave the price $price', ({ keys, price }) => {
  const typed = [...keys].reduce(
    (entries, key) => withText(entries, 'price', entries.price + key),
    firstEntries(),
  );
  expect(typed.price).toBe(price);
});

test.each<{ name: string; more: Partial<Entries>; expected: boolean }>([
  { name: 'the four fields', more: {}, expected: true },
  { name: 'blanks as a text', more: { uom: ' ' }, expected: true },
  { name: 'a price of zero', more: { price: '0.0' }, expected: false },
  { name: 'a lone point', more: { price: '.' }, expected: false },
  { name: 'breakable without its price', more: { breakableItem: true, breakUOM: 'EA' }, expected: false },
  { name: 'catch weight without units', more: { catchWeight: true, averageWeight: '2' }, expected: false },
])('complete with $name: $expected', ({ more, expected }) => {
  expect(isComplete({ ...filled, ...more })).toBe(expected);
});

test('the return key passes over fields that are switched off', () => {
  expect(fieldAfter(filled, 'price')).toBe('unitsPerCase');
  expect(fieldAfter({ ...filled, catchWeight: true }, 'price')).toBe('averageWeight');
  expect(fieldAfter({ ...filled, breakableItem: true }, 'price')).toBe('breakUOM');
  expect(fieldAfter(filled, 'upc')).toBeUndefined();
});

test('only the case price is a number, no zero is sent, and an unticked box takes its fields along', () => {
  const weighed = { catchWeight: true, averageWeight: '2.5', unitsPerCase: '6' };
  const all = { ...filled, ...weighed, breakableItem: true, breakUOM: 'EA', breakPrice: '3.25' };
  expect(offCatalogBody(all)).toMatchObject({
    customSKU: 'A-1',
    casePrice: 12.5,
    eachPrice: '3.25',
    averageWeight: '2.5',
    splitMinimum: 1,
    catchWeight: 1,
  });
  expect(offCatalogBody(toggled(toggled(all, 'catchWeight'), 'breakableItem'))).toMatchObject({
    splitUnitOfMeasure: '',
    eachPrice: '',
    averageWeight: 0,
    unitsPerCase: '6',
  });
  expect(offCatalogBody({ ...filled, unitsPerCase: '0.' }).unitsPerCase).toBe('');
});
