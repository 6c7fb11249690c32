import type { FiscalWeek, InventoryProduct } from '#/api/inventory';
import { longTimeout } from '#/api/timeout';
import type { queue } from '#/foundation/queue';

import type { ProductRow } from '../schema';
import { isCounted } from '../counts';
import { newStamp } from '../syncStamps';
import { movedRows, placeKey, renewMovedRows } from '../unsent';
import { isSameWeek, WeekCounts, weekOfCopy } from '../weeks';
import type { Context } from './context';
import type { Downloads } from './downloads';
import type { Notices } from './notices';
import type { Sending } from './uploads';

// A row goes up with its counts, also when it was only moved, and a colleague's may be newer than the device's. So the
// service is asked for them right before, page by page: a whole download takes long enough for others to count.

type Uploading = {
  uploads: ReturnType<typeof queue>;
  send: (unitId: number, counts: WeekCounts) => Promise<Sending>;
};

export function createNewOrder(
  context: Context,
  downloads: Downloads,
  notices: Notices,
  { uploads, send }: Uploading,
) {
  const { db, now, unitNow, weekNow, answered, ensureAccounts, answerTo, noteAnswer } = context;
  /** How many requests have changed counts at the service. */
  let changes = 0;

  const unsent = (unitId: number) =>
    db.transaction(async (within) => ({
      week: (await weekOfCopy(within, unitId)) ?? weekNow(),
      rows: await movedRows(within, unitId),
    }));

  return {
    /** Without rows that the service has left out: they would be asked for again and again. */
    async unsentRows(): Promise<ProductRow[]> {
      const unitId = unitNow();
      if (unitId === null) return [];
      const { week, rows } = await unsent(unitId);
      return rows.filter((row) => answerTo(row, week) === null);
    },

    /** Returns whether the service has answered for every row. */
    async send(unitId: number): Promise<boolean> {
      const known = notices.endings();
      const { week, rows } = await unsent(unitId);
      if (!rows.length) return true;
      if (!(await answered(ensureAccounts()))) return false;
      const asked = new Map(rows.map((row) => [placeKey(row), row]));
      const left = new Map(asked);
      for (let page = 0, isLast = false; left.size && !isLast; page++) {
        const before = changes;
        const answer = await answered(downloads.fetchPageOfAll(unitId, page, week), longTimeout);
        if (!answer?.ok || !Array.isArray(answer.data.content)) return false;
        const { content, last } = answer.data;
        isLast = last ?? content.length === 0;
        const found = content.filter((product) => left.has(placeKey(product)));
        found.forEach((product) => left.delete(placeKey(product)));
        const isSent = () => uploads(async () => before === changes && sendRows(unitId, week, found, asked));
        if (found.length && !(await isSent())) return false;
      }
      noteAnswer([...left.values()], week, 'left out');
      notices.announceUpload(rows.some(isCounted), known);
      return true;
    },

    /** For a request that changes counts at the service: no upload runs beside it, nor with counts from before it. */
    changeAlone: <Result>(request: () => Promise<Result>): Promise<Result> =>
      uploads(() => request().finally(() => changes++)),
  };

  async function sendRows(
    unitId: number,
    week: FiscalWeek | null,
    found: readonly InventoryProduct[],
    asked: ReadonlyMap<string, ProductRow>,
  ) {
    const rows = await db.transaction(async (within) => {
      const copy = await weekOfCopy(within, unitId);
      return copy && !isSameWeek(copy, week) ? null : renewMovedRows(within, unitId, found, asked);
    });
    if (!rows) return false;
    const uncounted = rows.filter((row) => !isCounted(row));
    noteAnswer(uncounted, week, 'left out'); // "not counted" would go up as 0, so they wait until that changes
    const unixTimeStamp = Number(newStamp(now()));
    const sent = rows.filter(isCounted).map((row) => ({ ...row, unixTimeStamp }));
    if (!sent.length) return true;
    const outcome = await send(unitId, { week, rows: sent, isRefused: false });
    if (outcome === 'closed') noteAnswer(rows, week, 'left out');
    return outcome !== 'failed';
  }
}
