import type { FiscalWeek } from '../../src/api/inventory';

import type { Unit } from '../demo';

const day = 86_400_000;
/** A Monday. Weeks are numbered from it. */
const first = Date.UTC(2024, 0, 1);

/** The last week, which is closed, the present one and the next two. */
export function fiscalWeeks(now = Date.now()): FiscalWeek[] {
  const local = new Date(now); // as for the app: UTC's week begins hours earlier or later
  const today = Date.UTC(local.getFullYear(), local.getMonth(), local.getDate());
  const present = Math.floor((today - first) / (7 * day));
  return [-1, 0, 1, 2].map((offset) => {
    const week = present + offset;
    const at = (days: number) => new Date(first + (week * 7 + days) * day).toISOString().slice(0, 19);
    return {
      fiscalInventoryId: 6000 + week,
      weekStartDate: at(0),
      weekEndDate: at(6),
      postDate: at(9),
      periodNumber: (Math.floor(week / 4) % 13) + 1,
      periodWeekNumber: (week % 4) + 1,
      inventoryStatus: offset < 0 ? 'CLOSED' : 'OPEN',
    };
  });
}

export const presentWeek = () => fiscalWeeks()[1]!.fiscalInventoryId;

export const weeksOf = ({ allWeeksClosed }: Unit): FiscalWeek[] =>
  fiscalWeeks().map((week) => (allWeeksClosed ? { ...week, inventoryStatus: 'CLOSED' } : week));
