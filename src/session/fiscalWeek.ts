import type { FiscalWeek } from '#/api/inventory';
import { captureScope } from '#/api/scope';
import { dayOf, today } from '#/foundation/day';
import { clearItem, getJson, storeItem } from '#/foundation/storage';
import { openDb } from '#/offline/db';
import { isClosed, isSameWeek, setWeekOfCopy } from '#/offline/weeks';
import { getFiscalDates, updateFiscalData } from '#/store/inventoryActions';
import { fiscalIdOf } from '#/store/read';
import { isCurrentUnit, unitIdOf } from '#/store/signedIn';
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
  return inTurn.find((week) => !isClosed(week)) ?? null;
}

/** A week that was chosen before stays while it is still open. */
function chooseWeek(
  weeks: readonly FiscalWeek[],
  stored: FiscalWeek | null,
  now = new Date(),
): FiscalWeek | null {
  const kept = weeks.find((week) => isSameWeek(week, stored) && !isClosed(week));
  return kept ?? findNextOpenWeek(weeks, now);
}

/** The week that inventory is counted for from now on, also after a restart; null for none. */
export function keepWeek(week: FiscalWeek | null): void {
  const former = store.getState().inventoryReducer.fiscalData;
  void storeItem('selectedFiscal', JSON.stringify(week));
  store.dispatch(updateFiscalData(week));
  if (!former || isSameWeek(former, week)) return;
  // The device still holds the former week's figures: a download is required.
  void clearItem('lastSyncUnixTimestamp');
  const unitId = unitIdOf();
  if (unitId !== null) void setWeekOfCopy(openDb(), unitId, former);
}

/** The choice outlasts a restart. */
export async function restoreWeek(): Promise<void> {
  const week = await getJson<FiscalWeek>('selectedFiscal');
  if (week && !store.getState().inventoryReducer.fiscalData) store.dispatch(updateFiscalData(week));
}

/** Asks for the unit's weeks and chooses one of them; without an answer the former choice stays. */
export async function loadWeek(unitId: number): Promise<FiscalWeek[]> {
  const isCurrent = captureScope();
  const answer = await store.dispatch(getFiscalDates(unitId));
  const stored = await getJson<FiscalWeek>('selectedFiscal');
  if (!answer.ok || !isCurrent() || !isCurrentUnit(unitId)) return [];
  if (answer.data.length) keepWeek(chooseWeek(answer.data, stored));
  return answer.data;
}
