import { findNextOpenWeek } from './fiscalWeek';

const week = (
  number: number,
  weekStartDate: string,
  weekEndDate: string,
  inventoryStatus: 'OPEN' | 'CLOSED',
) => ({
  number,
  weekStartDate,
  weekEndDate,
  inventoryStatus,
});

/** Three weeks in March 2026, from Sunday to Saturday. */
const weeks = (...statuses: ('OPEN' | 'CLOSED')[]) =>
  statuses.map((status, index) =>
    week(
      index + 1,
      `2026-03-${String(1 + 7 * index).padStart(2, '0')}`,
      `2026-03-${String(7 + 7 * index).padStart(2, '0')}`,
      status,
    ),
  );

const noon = (date: number) => new Date(2026, 2, date, 12);

test.each([
  { name: 'the current week', statuses: ['OPEN', 'OPEN', 'OPEN'], now: noon(10), expected: 2 },
  {
    name: 'its first minute counts',
    statuses: ['OPEN', 'OPEN', 'OPEN'],
    now: new Date(2026, 2, 8, 0, 1),
    expected: 2,
  },
  {
    name: 'its last minute counts',
    statuses: ['OPEN', 'OPEN', 'OPEN'],
    now: new Date(2026, 2, 14, 23, 59),
    expected: 2,
  },
  { name: 'closed: the next open one', statuses: ['OPEN', 'CLOSED', 'OPEN'], now: noon(10), expected: 3 },
  {
    name: 'none open behind it: again from the top',
    statuses: ['OPEN', 'CLOSED', 'CLOSED'],
    now: noon(10),
    expected: 1,
  },
  {
    name: 'before all weeks: the first to come',
    statuses: ['OPEN', 'OPEN'],
    now: new Date(2026, 1, 20),
    expected: 1,
  },
  { name: 'after all weeks: from the top', statuses: ['CLOSED', 'OPEN', 'OPEN'], now: noon(30), expected: 2 },
  { name: 'all closed', statuses: ['CLOSED', 'CLOSED'], now: noon(10), expected: undefined },
  { name: 'no weeks', statuses: [], now: noon(10), expected: undefined },
] as const)('the fiscal week to preselect: $name', ({ statuses, now, expected }) => {
  expect(findNextOpenWeek(weeks(...statuses), now)?.number).toBe(expected);
});

test('between two weeks the one to come is taken, with times of day left out', () => {
  const gap = [
    week(1, '2026-03-01T00:00:00', '2026-03-07T00:00:00', 'OPEN'),
    week(2, '2026-03-15T00:00:00', '2026-03-21T00:00:00', 'OPEN'),
  ];
  expect(findNextOpenWeek(gap, noon(7))?.number).toBe(1);
  expect(findNextOpenWeek(gap, noon(10))?.number).toBe(2);
});
