import dayjs from 'dayjs';

import type { InventoryScheduleBody, InventorySummary } from '#/api/inventory';
import { Day, timeOf } from '#/foundation/day';

export type Reminder = {
  dueDate: Date;
  /** 0 on the day itself, negative when overdue. */
  daysLeft: number;
  /** From the day on which the reminder was set. */
  daysInAll: number;
};

/** When the unit's next inventory is due by its schedule; null without one. */
export function reminderDays(
  { schedule, inventoryDateTime }: InventorySummary,
  now = new Date(),
): Reminder | null {
  if (!schedule) return null;
  const scheduled = timeOf(schedule.scheduleDate);
  const closed = timeOf(inventoryDateTime);
  const due =
    closed && scheduled?.isBefore(closed) ? closed.add(daysBetween(schedule, closed), 'day') : scheduled;
  if (!due?.isValid()) return null;

  const wholeDays = due.diff(now, 'day');
  const today = dayjs(now);
  const isPast = due.isBefore(today, 'day');
  const daysLeft = isPast ? Math.min(wholeDays, -1) : due.isSame(today, 'day') ? 0 : wholeDays + 1;
  const setOn = timeOf(schedule.createdOn) ?? today;
  return { dueDate: due.toDate(), daysLeft, daysInAll: due.diff(setOn, 'day') + 1 };
}

const onWeekday = 2;

/** From a closing to the next inventory. A weekday is 1 for Monday to 7 for Sunday, and never the closing's own day. */
const daysBetween = (
  { frequency, frequencyType, repeatDayOfWeek }: InventoryScheduleBody,
  closed: Day,
): number => (frequencyType === onWeekday ? ((repeatDayOfWeek - closed.day() + 6) % 7) + 1 : frequency);
