import { timeOf, utcTimeOf } from './day';

/** A device's engine reads ISO texts alone. */
const { Date: EveryDate } = globalThis;
const iso = /^\d{4}-\d\d-\d\d(T\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:\d\d)?)?$/;
globalThis.Date = new Proxy(EveryDate, {
  construct: (_, given) => {
    const isRefused = given.length === 1 && typeof given[0] === 'string' && !iso.test(given[0]);
    return Reflect.construct(EveryDate, isRefused ? [NaN] : given);
  },
});

const afternoon = new Date(Date.UTC(2026, 2, 1, 14, 30));

test.each([
  ['2026-03-01', new Date(2026, 2, 1)],
  ['2026-03-01T14:30:00', new Date(2026, 2, 1, 14, 30)],
  ['2026-03-01 14:30:00Z', afternoon],
  ['2026-03-01 16:30:00 +02:00', afternoon],
  ['03/01/2026 14:30', new Date(2026, 2, 1)],
  ['March 1, 2026', undefined],
  [null, undefined],
])('the time of %s', (text, expected) => {
  expect(timeOf(text)?.toDate()).toEqual(expected);
});

test.each([
  ['2026-03-01T14:30:00', afternoon],
  ['2026-03-01 14:30:00', afternoon],
  ['2026-03-01 14:30:00 +02:00', afternoon],
  ['2026-03-01T14:30:00.000Z', afternoon],
  ['2026-03-01', new Date(Date.UTC(2026, 2, 1))],
  ['', undefined],
])('the time of %s, which is UTC', (text, expected) => {
  expect(utcTimeOf(text)?.toDate()).toEqual(expected);
});
