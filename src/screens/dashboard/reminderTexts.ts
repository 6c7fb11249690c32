/*
 * Builds the reminder's paragraphs in a fixed order. The two that depend on dates come from
 * helpers that return null when a date is missing, and the filter then removes them.
 */
import type { ClosedInventoryReminder } from '#/api/inventory';
import { dayOf, utcTimeOf } from '#/foundation/day';
import { getTimeZoneAbbr } from '#/foundation/device';
import { weekSpan } from '#/offline/weekLabel';
import { translate } from '#/texts';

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
  const start = dayOf(week.weekStartDate);
  if (!start || !dayOf(week.weekEndDate)) return null;
  // The year is that of the first day: a week from 2024-12-30 to 2025-01-05 is shown with 2024.
  return `${translate('week')}: ${weekSpan(week)} ${start.format('YYYY')}.`;
}

/** Shown in the device's time zone. */
function deadlineText({ forcePeriodCloseDateTimeUTC: utc }: Partial<ClosedInventoryReminder>): string | null {
  const deadline = utcTimeOf(utc);
  if (!deadline) return null;
  // Asked for the deadline's own date, since daylight saving time can give it another abbreviation
  // than today's.
  const zone = getTimeZoneAbbr(deadline.toDate());
  const time = `${deadline.format('MMMM Do YYYY')}, ${translate('at')} ${deadline.format('LT').toLowerCase()}`;
  // Without an abbreviation a space would be left at the end, hence the trim.
  return `${translate('theWeekNeedsToBeClosedBy')}: ${time}. ${zone && `${zone}.`}`.trim();
}
