import { capOf, cleanQuantity, lineTotal, step, typedNumber } from './quantity';

test.each([
  { name: 'letters go', typed: '12a3', expected: '123' },
  { name: 'a decimal comma', typed: '1,5', expected: '1.5' },
  { name: 'a decimal comma in front', typed: ',5', expected: '.5' },
  { name: 'a comma after a dot', typed: '1.5,', expected: '1.5' },
  { name: 'a comma with three decimals', typed: '1,180', expected: '1.180' },
  { name: 'a comma between thousands, pasted', typed: '1,180.00', expected: '1180.00' },
  { name: 'a French amount, pasted', typed: '1 180,50 $', expected: '1180.50' },
  { name: 'the degree sign goes', typed: '12°', expected: '12' },
  { name: 'a last dot too many', typed: '2.5.', expected: '2.5' },
  { name: 'the dot pressed twice', typed: '5..', expected: '5.' },
  { name: 'inner dots stay', typed: '1.2.3', expected: '1.2.3' },
  { name: 'two zeros', typed: '00', expected: '0' },
  { name: 'two zeros and more', typed: '00.5', expected: '0' },
  { name: 'a digit after zero takes its place', typed: '07', expected: '7' },
  { name: 'a decimal being typed', typed: '0.', expected: '0.' },
  { name: 'a lone dot', typed: '.', expected: '.' },
  { name: 'more than the limit', typed: '015', max: 12, expected: '12' },
  { name: 'a limit of 0 is none', typed: '15', max: 0, expected: '15' },
  { name: 'no number, no limit', typed: '1.2.3', max: 1, expected: '1.2.3' },
  { name: 'no minus sign', typed: '-5', expected: '5' },
  { name: 'a minus sign anywhere', typed: '5-', negative: true, expected: '-5' },
  { name: 'a minus sign alone', typed: '-', negative: true, expected: '-' },
  { name: 'a decimal comma below zero', typed: '-1,5', negative: true, expected: '-1.5' },
])('typed: $name', ({ typed, expected, ...rules }) => {
  expect(cleanQuantity(typed, rules)).toBe(expected);
});

test.each([
  { name: 'without its last digit', shown: '$1,180.00', typed: '$1,180.0', expected: '1180.0' },
  { name: 'without its decimals', shown: '$1,180.00', typed: '$1,180', expected: '1180' },
  { name: 'with another first digit', shown: '$1,180.00', typed: '$2,180.00', expected: '2180.00' },
  { name: 'with points between thousands', shown: '1.180,00 €', typed: '1.180', expected: '1180' },
  { name: 'with a new beginning', shown: '1.180,00 €', typed: '2.180,00 €', expected: '2180.00' },
  { name: 'in French', shown: '1 180,00 $', typed: '1 180,0', expected: '1180.0' },
  { name: 'below a thousand', shown: '12,50 $', typed: '12,5', expected: '12.5' },
  { name: 'replaced by a typed one', shown: '$1,180.00', typed: '1,5', expected: '1.5' },
])('a shown amount $name', ({ shown, typed, expected }) => {
  expect(cleanQuantity(typed, { shown })).toBe(expected);
});

test.each([
  { typed: '12,50 $', expected: '12.50' },
  { typed: '.', expected: '.' },
  { typed: '', expected: '' },
  { typed: '1.2.3', expected: '7' },
  { typed: 'x', expected: '7' },
])('a field for numbers alone holds 7, then "$expected" after "$typed"', ({ typed, expected }) => {
  expect(typedNumber(typed, '7')).toBe(expected);
});

test.each([
  { name: 'plus on nothing', value: null, action: 'add', expected: 1 },
  { name: 'plus keeps the decimals', value: '2.3', action: 'add', expected: 3.3 },
  { name: 'plus at the cap', value: 999, action: 'add', expected: 999 },
  { name: 'minus keeps the decimals', value: 2.3, action: 'minus', expected: 1.3 },
  { name: 'minus below one', value: 0.4, action: 'minus', expected: 0 },
  { name: 'minus at zero leaves nothing', value: 0, action: 'minus', expected: null },
  { name: 'minus at the cap', value: '999', action: 'minus', expected: 998 },
  { name: 'minus above the cap', value: 1200, action: 'minus', expected: 1200 },
] as const)('step: $name', ({ value, action, expected }) => {
  expect(step(value, action, capOf({ maximumQuantityCharacters: 3 }))).toBe(expected);
});

test('a product that names no length takes one digit', () => expect(capOf({})).toBe(9));

const beef = { casePrice: 10, eachPrice: 4, catchWeight: true, averageWeight: 2.5, unitsPerCase: 4 };
test.each([
  { name: 'cases', row: { casePrice: 0.1 }, unit: 'cs', quantity: '3', expected: 0.3 },
  { name: 'cases by weight', row: beef, unit: 'cs', quantity: 2, expected: 50 },
  { name: 'eaches by weight', row: beef, unit: 'ea', quantity: 3, expected: 7.5 },
  { name: 'an empty field', row: beef, unit: 'cs', quantity: '', expected: 0 },
  { name: 'no price', row: {}, unit: 'ea', quantity: 3, expected: null },
  { name: 'no weight', row: { ...beef, averageWeight: 0 }, unit: 'cs', quantity: 1, expected: null },
  {
    name: 'the weight of an order line',
    row: { ...beef, averageWeight: 0, caseDetail: { averageWeight: 5 } },
    unit: 'cs',
    quantity: 2,
    expected: 100,
  },
  {
    name: 'unknown eaches in a case',
    row: { ...beef, unitsPerCase: null },
    unit: 'ea',
    quantity: 3,
    expected: null,
  },
] as const)('line total: $name', ({ row, unit, quantity, expected }) => {
  expect(lineTotal(row, unit, quantity)).toBe(expected);
});
