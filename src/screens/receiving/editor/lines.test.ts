import {
  canCloseReceipt,
  Edits,
  getPopupOptions,
  isNewPrice,
  Item,
  itemsChanged,
  Line,
  toLine,
  validateTemperature,
  withEdits,
} from './lines';

const item = (receiptItemId: number, more?: Partial<Item>): Item => ({
  receiptItemId,
  orderQuantity: 2,
  receivedQuantity: 2,
  receivedPrice: 12.5,
  formattedReceivedPrice: '$12.50',
  deliveryDate: '2026-03-01T00:00:00',
  ...more,
});
const line = (more?: Partial<Line>): Line => ({
  productId: 1,
  accountId: 1,
  productName: 'Milk',
  caseDetail: item(1),
  eachDetail: item(2, { receivedQuantity: 0 }),
  temperatureValue: '0°',
  temperatureScale: 'Celsius',
  ...more,
});
const entry = { deliveryDate: '2026-03-01', temperatureValue: '0', temperatureScale: 'Celsius' };
const cases = { ...entry, receiptItemId: 1, receivedQuantity: 2 };
const eaches = { ...entry, receiptItemId: 2, receivedQuantity: 0 };

test.each<{ name: string; edits: Edits; of?: Line; expected: object[] }>([
  {
    name: 'a typed quantity goes as typed, and 0 degrees stay',
    edits: { ea: '2.5' },
    expected: [cases, { ...eaches, receivedQuantity: '2.5' }],
  },
  {
    name: 'a price takes the other price along, and a quantity of 0 goes as none',
    edits: { csPrice: '9.9' },
    expected: [
      { ...cases, receivedPrice: '9.9' },
      { ...eaches, receivedQuantity: null, receivedPrice: 12.5 },
    ],
  },
  {
    name: 'an emptied price is 0',
    edits: { csPrice: '' },
    of: line({ eachDetail: null }),
    expected: [{ ...cases, receivedPrice: 0 }],
  },
  {
    name: 'a temperature goes with every item',
    edits: { temperature: -4 },
    expected: [cases, eaches].map((one) => ({ ...one, temperatureValue: '-4' })),
  },
  {
    name: 'a scale goes with the case item alone',
    edits: { scale: 'Fahrenheit' },
    expected: [{ ...cases, temperatureScale: 'Fahrenheit' }],
  },
  {
    name: 'or with the each item where there is no other',
    edits: { scale: 'Fahrenheit' },
    of: line({ caseDetail: null, temperatureValue: null }),
    expected: [{ ...eaches, temperatureValue: null, temperatureScale: 'Fahrenheit' }],
  },
  {
    name: 'edits of several fields go together, with the scale on every item',
    edits: { cs: 5, csPrice: '9.9', scale: 'Fahrenheit' },
    expected: [
      { ...cases, receivedQuantity: 5, receivedPrice: '9.9', temperatureScale: 'Fahrenheit' },
      { ...eaches, receivedQuantity: null, receivedPrice: 12.5, temperatureScale: 'Fahrenheit' },
    ],
  },
  {
    name: 'a date goes with every item',
    edits: { day: '2026-03-04' },
    expected: [cases, eaches].map((one) => ({ ...one, deliveryDate: '2026-03-04' })),
  },
])('itemsChanged: $name', ({ edits, of = line(), expected }) => {
  expect(itemsChanged(of, edits)).toEqual(expected);
});

test.each([
  ['12,50 $', 12.5],
  ['$1,234.50', 1234.5],
  ['$3.13', 3.125],
  [null, 7],
])('an untouched price shown as %s is sent as its number, and keeps its look', (shown, price) => {
  const before = line({ caseDetail: item(1, { formattedReceivedPrice: shown, receivedPrice: price }) });
  const changes = itemsChanged(before, { eaPrice: '3' });
  const after = withEdits(before, { eaPrice: '3' });

  expect(changes.map(({ receivedPrice }) => receivedPrice)).toEqual([price, '3']);
  expect(after.caseDetail?.formattedReceivedPrice).toBe(shown);
  expect(after.eachDetail).toMatchObject({ formattedReceivedPrice: '3', receivedPrice: 12.5 });
});

test('only another number is a new price, and the one that is shown rounded is none', () => {
  const typed = ['$12.50', '12.5', '.', '1.2.5', '13', ''];
  expect(typed.filter((text) => isNewPrice(item(1), text))).toEqual(['13', '']);
  const rounded = item(1, { formattedReceivedPrice: '$3.13', receivedPrice: 3.125 });
  expect(isNewPrice(rounded, '3.13')).toBe(false);
});

test('two prices that are edited one after the other both reach the service', () => {
  const edited = withEdits(line(), { csPrice: '9.9' });
  expect(itemsChanged(edited, { eaPrice: '3' })).toMatchObject([
    { receivedPrice: '9.9' },
    { receivedPrice: '3' },
  ]);
});

test.each([
  { name: 'nothing of a case line', quantities: [0], expected: false },
  { name: 'an emptied field', quantities: ['', null], expected: false },
  { name: 'a typed zero', quantities: ['0.0', 0], expected: false },
  { name: 'eaches in place of cases', quantities: [null, '0.5'], expected: true },
  { name: 'nothing of a line with eaches alone', quantities: [undefined, 0], expected: true },
])('canCloseReceipt: $name', ({ quantities, expected }) => {
  const [caseDetail = null, eachDetail = null] = quantities.map((receivedQuantity, index) =>
    receivedQuantity === undefined ? null : item(index, { receivedQuantity }),
  );
  expect(canCloseReceipt([line(), line({ caseDetail, eachDetail })])).toBe(expected);
});

test.each([
  ['-20°', 'Celsius', ''],
  ['-21°', 'Celsius', '(-20°C  - 100°C)'],
  ['212', 'Fahrenheit', ''],
  ['212.5', 'Fahrenheit', '(0°F  - 212°F)'],
  ['-', 'Celsius', ''],
  [null, 'Fahrenheit', ''],
] as const)('the hint for %s in %s', (temperatureValue, temperatureScale, hint) => {
  expect(validateTemperature({ temperatureValue, temperatureScale })).toBe(hint);
});

test('a line from the service keeps 0 degrees, and takes the preferred scale where it has none', () => {
  const product = { productId: 1, accountId: 1, productName: '', caseDetail: null, eachDetail: null };
  expect(toLine({ ...product, temperatureValue: 0 }, 'Celsius')).toMatchObject({
    temperatureValue: '0°',
    temperatureScale: 'Celsius',
  });
});

test('an added line can be deleted: last in the menu, first among the links', () => {
  const added = line({ completeRejected: true, caseDetail: item(1, { orderQuantity: null }) });
  const rest = ['partiallyRejectItem', 'changeDeliveryDate'];
  expect(getPopupOptions(added, 'phone')).toEqual([
    'editRejection',
    'cancelRejection',
    ...rest,
    'DeleteItem',
  ]);
  expect(getPopupOptions(added, 'tablet')).toEqual([
    'DeleteItem',
    'cancelRejection',
    'editRejection',
    ...rest,
  ]);
  expect(getPopupOptions(line({ eachDetail: item(2, { orderQuantity: 0 }) }), 'phone')).not.toContain(
    'DeleteItem',
  );
});
