import dayjs from 'dayjs';
import advancedFormat from 'dayjs/plugin/advancedFormat';
import localizedFormat from 'dayjs/plugin/localizedFormat';

import type { ClosedInventoryReminder } from '#/api/inventory';
import { dayOf, utcTimeOf } from '#/foundation/day';
import { getTimeZoneAbbr } from '#/foundation/device';
import { translate } from '#/texts';

dayjs.extend(advancedFormat);
dayjs.extend(localizedFormat);

/** The paragraphs about a week that is to be closed; one whose dates are missing is left out. */
export const reminderTexts = (week: Partial<ClosedInventoryReminder>): string[] =>
  [
    `${translate('inventoryNeedsToBeClosedFor')}:`,
    weekText(week),
    deadlineText(week),
    translate('autoCloseInventoryMsg'),
    translate('inventoryMustBeClosedOnTheDesktopSite'),
  ].filter((text) => text !== null);

function weekText(week: Partial<ClosedInventoryReminder>): string | null {
  const [start, end] = [dayOf(week.weekStartDate), dayOf(week.weekEndDate)];
  if (!start || !end) return null;
  const days = `${start.format('MM/DD')} ${translate('To').toLowerCase()} ${end.format('MM/DD')}`;
  const { periodNumber, periodWeekNumber } = week;
  const place = `${translate('per')}: ${periodNumber ?? ''}, ${translate('wk')}: ${periodWeekNumber ?? ''}`;
  return `${translate('week')}: ${days} (${place}) ${start.format('YYYY')}.`;
}

/** Shown in the device's time zone. */
function deadlineText({ forcePeriodCloseDateTimeUTC: utc }: Partial<ClosedInventoryReminder>): string | null {
  const deadline = utcTimeOf(utc);
  if (!deadline) return null;
  const zone = getTimeZoneAbbr(deadline.toDate());
  const time = `${deadline.format('MMMM Do YYYY')}, ${translate('at')} ${deadline.format('LT').toLowerCase()}`;
  return `${translate('theWeekNeedsToBeClosedBy')}: ${time}. ${zone && `${zone}.`}`.trim();
}
