/*
 * Checks the wording and marks of a product row: cart state, last order, rebate, offer and
 * pictures. Each function gets a plain object with just the fields it reads, and permissions are
 * mocked as granted.
 */
import { isInCart, lastOrderedText, marksOf, offerOf, rebateText } from './productRow';

// Without the right to see rebates `rebateText` returns null, so the rebate test depends on this.
jest.mock('#/session/rights', () => ({ hasPermission: () => true }));

const units = { unitOfMeasure: 'CS', splitUnitOfMeasure: 'EA' };

// Quantities may be half-typed texts. '0.' is truthy but worth 0, so the number decides, and '0.5'
// is enough to count.
test.each([
  { caseQuantity: null, eachQuantity: '', expected: false },
  { caseQuantity: '0.', eachQuantity: 0, expected: false },
  { caseQuantity: 0, eachQuantity: '0.5', expected: true },
])('in the cart with $caseQuantity and $eachQuantity: $expected', ({ expected, ...quantities }) => {
  expect(isInCart(quantities)).toBe(expected);
});

test.each([
  { name: 'both units', cases: 2, eaches: 1, expected: 'Last ordered 2 CS, 1 EA on 03/04/2024' },
  { name: 'eaches alone', cases: 0, eaches: 3, expected: 'Last ordered, 3 EA on 03/04/2024' },
  { name: 'no quantity', cases: null, eaches: 0, expected: null },
  { name: 'the date alone', eaches: 0, wording: { dateAlone: true }, expected: 'Last ordered on 03/04/2024' },
  {
    name: 'no comma',
    eaches: 3,
    wording: { commaBetween: true },
    expected: 'Last ordered 3 EA on 03/04/2024',
  },
])('last order: $name', ({ cases, eaches, wording, expected }) => {
  // Local noon on 4 March (months count from 0) written in UTC, so formatting it in local time
  // gives 03/04 in whatever zone the test runs. If the ' +14:00' added below were applied, the
  // time would move back 14 hours, to 22:00 on 3 March.
  const time = new Date(2024, 2, 4, 12).toISOString().slice(0, 19); // UTC, whatever follows it
  const ordered = {
    previousOrderedCaseQuantity: cases,
    previousOrderedEachQuantity: eaches,
    lastOrderedDate: `${time} +14:00`,
  };
  expect(lastOrderedText({ ...units, ...ordered }, wording)).toBe(expected);
});

test('an amount names its unit, a percentage does not', () => {
  // Cases carry an amount and eaches a percentage, so one row covers both forms.
  const productRebate = {
    monetaryRebate: 1.5,
    formattedPercentageRebate: '',
    formattedPercentageRebateSplit: '3%',
  };
  const row = { ...units, productRebate };
  expect([rebateText(row, 'cs'), rebateText(row, 'ea')]).toEqual(['Rebate $1.50/CS', 'Rebate 3%']);
});

test('a replacement goes before substitutes', () => {
  expect(offerOf({ replacedOnOrderGuide: true, hasSubstitution: true })).toBe('replacement');
  expect(offerOf({ replacedOnOrderGuide: null, hasSubstitution: true })).toBe('substitute');
});

test('marks: the visible statuses around the active attributes', () => {
  const row = {
    catalogProductStatus: { isVisible: true, productStatusImage: 'catalog' },
    productAttributeList: [
      { isActive: false, attributeImage: 'off' },
      { isActive: true, attributeImage: 'local' },
      { isActive: true, attributeImage: null },
    ],
  };
  const marks = marksOf(row, { isVisible: true, productStatusImage: 'guide' });
  // The inactive attribute and the one without an image are dropped, and the guide's status comes
  // last.
  expect(marks.map(({ uri }) => uri)).toEqual(['catalog', 'local', 'guide']);
});
