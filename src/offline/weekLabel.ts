import type { FiscalWeek } from '#/api/inventory';
import { dayOf } from '#/foundation/day';
import { translate } from '#/texts';

/** What the service leaves out is empty in the label. */
type Week = Partial<Pick<FiscalWeek, 'weekStartDate' | 'weekEndDate' | 'periodNumber' | 'periodWeekNumber'>>;

const dayText = (date: string | undefined, format: string) => dayOf(date)?.format(format) ?? '';

/** "Per: 1, Wk: 1" */
export const weekNumbers = ({ periodNumber, periodWeekNumber }: Week) =>
  `${translate('per')}: ${periodNumber ?? ''}, ${translate('wk')}: ${periodWeekNumber ?? ''}`;

/** "01/02 to 01/08 (Per: 1, Wk: 1)" */
export function weekSpan(week: Week, format = 'MM/DD'): string {
  const [start, end] = [dayText(week.weekStartDate, format), dayText(week.weekEndDate, format)];
  return `${start} ${translate('To').toLowerCase()} ${end} (${weekNumbers(week)})`;
}

const postDate = (week: FiscalWeek, format: string) =>
  `${translate('postDate')}: ${dayText(week.postDate, format)}`;

/** "01/02 to 01/08 (Per: 1, Wk: 1) - Post Date: 01/09/2024" */
export const getFiscalLabel = (week: FiscalWeek) => `${weekSpan(week)} - ${postDate(week, 'MM/DD/YYYY')}`;

/** The same on a phone's two lines. */
export const fiscalLines = (week: FiscalWeek) => ({
  uperLabel: weekSpan(week, 'MMM DD'),
  lowerLabel: postDate(week, 'MMM DD'),
});
