import dayjs from 'dayjs';

import { formOf, repeatOf, Schedule, scheduleBody, withKind } from './schedule';

const date = dayjs('2026-12-21T15:04:05.123Z');
const schedule = (
  frequencyType: Schedule['frequencyType'],
  frequency: number,
  repeatDayOfWeek = 0,
): Schedule => ({
  frequency,
  frequencyType,
  repeatDayOfWeek,
});

test.each([
  { name: 'every third day', given: schedule(0, 3), shown: 'Every3Days', saved: schedule(0, 3) },
  { name: 'every third week', given: schedule(1, 21), shown: 'Every3Week', saved: schedule(1, 21) },
  { name: 'Sundays', given: schedule(2, 0, 7), shown: 'SUN', saved: schedule(2, 0, 7) },
  { name: 'Mondays', given: schedule(2, 0, 1), shown: 'MON', saved: schedule(2, 0, 1) },
  { name: 'every tenth day', given: schedule(0, 10), shown: undefined, saved: schedule(0, 1) },
  { name: 'weekly, of ten days', given: schedule(1, 10), shown: undefined, saved: schedule(1, 7) },
  { name: 'daily, of no days', given: schedule(0, 0), shown: undefined, saved: null },
  { name: 'an eighth weekday', given: schedule(2, 0, 8), shown: undefined, saved: null },
  { name: 'no schedule', given: null, shown: undefined, saved: null },
])('opened and saved: $name', ({ given, shown, saved }) => {
  const form = formOf(given, date);
  expect(repeatOf(form)?.label).toBe(shown);
  expect(scheduleBody(form)).toEqual(saved && { ...saved, scheduleDate: '2026-12-21T15:04:05Z' });
});

test('only another kind empties the repetition', () => {
  const weekly = formOf(schedule(1, 21), date);
  expect(withKind(weekly, 3).repeatEvery).toBe(3);
  expect(scheduleBody(withKind(weekly, 2))).toBeNull();
});
