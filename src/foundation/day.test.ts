import { timeOf } from './day';

test.each([
  ['2026-03-01', new Date(2026, 2, 1)],
  ['2026-03-01T14:30:00', new Date(2026, 2, 1, 14, 30)],
  ['2026-03-01 14:30:00Z', new Date(Date.UTC(2026, 2, 1, 14, 30))],
  ['03/01/2026 14:30', new Date(2026, 2, 1)],
  ['March 1, 2026', undefined], // only some engines would read it
  [null, undefined],
])('the time of %s', (text, expected) => {
  expect(timeOf(text)?.toDate()).toEqual(expected);
});
