import { chargeChange, chargeKey, chargeRows, getCounts } from './charges';

const stored = (typeId: number, name: string, amount: number, sequenceNumber?: number) => ({
  receiptAdjustmentTypeId: typeId,
  receiptAdjustmentDescription: name,
  receiptAdjustmentAmount: amount,
  sequenceNumber,
});

test.each([
  { name: 'each in the row of its number', numbers: [3, 1], expected: ['B', '', 'A', ''] },
  {
    name: 'without a number in the next free row',
    numbers: [undefined, 1, 0],
    expected: ['B', 'A', 'C', ''],
  },
  { name: 'two of one number both show', numbers: [2, 2], expected: ['B', 'A', '', ''] },
  { name: 'a fifth gets a row', numbers: [1, 2, 3, 4, undefined], expected: ['A', 'B', 'C', 'D', 'E'] },
])('free charges: $name', ({ numbers, expected }) => {
  const charges = numbers.map((number, index) => stored(4, 'ABCDE'[index]!, 1, number));
  expect(
    chargeRows(charges, {})
      .slice(4)
      .map(({ name }) => name),
  ).toEqual(expected);
});

test('what is typed lies over what is stored, field by field, and only amounts count', () => {
  const charges = [stored(5, 'Shipping', 15), stored(1, 'Tax', 0), stored(4, 'Fuel', 4.5, 1)];
  const rows = chargeRows(charges, {
    [chargeKey(4, 1)]: { name: ' Fuel levy ' },
    [chargeKey(4, 2)]: { name: 'Ice' },
  });

  expect(rows.map(({ amount }) => amount)).toEqual(['15', '', '', '', '4.5', '', '', '']);
  expect(getCounts(rows)).toBe(2);
  expect(chargeChange(rows[4]!)).toEqual({ ...stored(4, 'Fuel levy', 0, 1), receiptAdjustmentAmount: '4.5' });
});
