import { reminderDays } from './reminder';

const now = new Date(2026, 2, 10, 12);
const repeats = { frequency: 7, frequencyType: 1, repeatDayOfWeek: 0 } as const;

test.each([
  { name: 'tomorrow morning', due: '2026-03-11T08:00:00', daysLeft: 1, daysInAll: 11 },
  { name: 'later today', due: '2026-03-10T20:00:00', daysLeft: 0, daysInAll: 10 },
  { name: 'earlier today', due: '2026-03-10T08:00:00', daysLeft: 0, daysInAll: 10 },
  { name: 'yesterday evening', due: '2026-03-09T20:00:00', daysLeft: -1, daysInAll: 9 },
  { name: 'closed since: once more', due: '2026-03-06T08:00:00', closed: true, daysLeft: 4, daysInAll: 14 },
  {
    name: 'closed since, then on Saturdays',
    due: '2026-03-06T08:00:00',
    closed: true,
    weekday: 6,
    daysLeft: 4,
    daysInAll: 14,
  },
  {
    name: 'closed since, then on Sundays',
    due: '2026-03-06T08:00:00',
    closed: true,
    weekday: 7,
    daysLeft: -2,
    daysInAll: 8,
  },
  {
    name: 'set on a day in another form',
    due: '2026-03-11T08:00:00',
    setOn: '03/01/2026',
    daysLeft: 1,
    daysInAll: 11,
  },
])(
  'an inventory due $name',
  ({ due, closed, weekday, setOn = '2026-03-01T07:00:00', daysLeft, daysInAll }) => {
    const onWeekday = weekday && ({ frequency: 0, frequencyType: 2, repeatDayOfWeek: weekday } as const);
    const schedule = { ...repeats, ...onWeekday, scheduleDate: due, createdOn: setOn };
    const inventoryDateTime = closed ? '2026-03-07T09:00:00' : null;
    expect(reminderDays({ inventoryStatus: 0, inventoryDateTime, schedule }, now)).toMatchObject({
      daysLeft,
      daysInAll,
    });
  },
);
