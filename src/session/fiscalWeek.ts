import type { FiscalWeek } from '#/api/inventory';
import { StringConstant } from '#/foundation/codes';
import { dayOf, today } from '#/foundation/day';
import { fiscalIdOf } from '#/store/read';
import { store } from '#/store/store';

/** The fiscal week that inventory is counted for; null where the enterprise has none. */
export const getFiscalId = () => fiscalIdOf(store.getState());

type Week = Pick<FiscalWeek, 'weekStartDate' | 'weekEndDate' | 'inventoryStatus'>;

/**
 * The week to preselect: the current one, else the next to come, else the first; when that one is closed, the next open
 * one after it, beginning again at the top. Null when all are closed.
 */
export function findNextOpenWeek<Given extends Week>(
  weeks: readonly Given[],
  now = new Date(),
): Given | null {
  const day = today(now).valueOf();
  const spans = weeks.map(
    (week) => [dayOf(week.weekStartDate)?.valueOf(), dayOf(week.weekEndDate)?.valueOf()] as const,
  );
  const current = spans.findIndex(
    ([start, end]) => start !== undefined && end !== undefined && start <= day && day <= end,
  );
  const coming = spans.findIndex(([start]) => start !== undefined && start > day);
  const first = current >= 0 ? current : Math.max(coming, 0);
  const inTurn = [...weeks.slice(first), ...weeks.slice(0, first)];
  return inTurn.find((week) => week.inventoryStatus !== StringConstant.inventoryStatusClose) ?? null;
}
