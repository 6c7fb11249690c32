import { CountedRow, FiscalWeek, uploadTimeout } from '#/api/inventory';
import { recordError } from '#/foundation/analytics';
import { ask, questions } from '#/foundation/messages';
import { queue } from '#/foundation/queue';
import {
  dataAvailableForUpsync,
  getFiscalDates,
  offlineInvTaken,
  toggleInventoryUpdateState,
  upsyncProducts,
} from '#/store/inventoryActions';
import { asList, countsByWeek } from '#/store/read';
import { loginInfoOf } from '#/store/signedIn';
import { translate } from '#/texts';

import { isCounted, toUpload } from '../counts';
import { announceChange, Db, inGroups } from '../db';
import type { ProductRow } from '../schema';
import { markFrom, newStamp } from '../syncStamps';
import { countsWritten } from '../recordCount';
import { sumLevels } from '../totals';
import { placeKey, saveUpdatedProducts, settleReset } from '../unsent';
import { weekNumbers } from '../weekLabel';
import { confirmLeftRows, isClosed, isSameWeek, noteRefusal, unsentByWeek, WeekCounts } from '../weeks';
import { Context, seconds, stampKey } from './context';
import type { Downloads } from './downloads';
import { createNewOrder } from './newOrder';
import type { Notices } from './notices';

/**
 * - `sent`: the service has confirmed every count. `none`: nothing was unsent.
 * - `unconfirmed`: it has answered, but left rows out of its reply. They stay unsent.
 * - `closed`: it has refused counts of a closed week; the user has been told, and they wait until it is open again.
 * - `off`: automatic sync is off.
 */
export type FlushResult = 'none' | 'sent' | 'unconfirmed' | 'closed' | 'failed' | 'off' | 'offline';

/** The service has answered for every count, so a download can follow. It may not have accepted them all. */
export const isSettled = (flushed: FlushResult) =>
  ['none', 'sent', 'unconfirmed', 'closed'].includes(flushed);

/** So few of a reply's rows are confirmed at once, since a new count waits meanwhile. */
const rowsInTransaction = 200;

/** Until an upload that has failed is tried again, or a new order of rows follows another one. */
const retryTime = 90 * seconds;

/** How one request with counts has ended. */
export type Sending = 'news' | 'no news' | 'closed' | 'failed';

export function createUploads(context: Context, downloads: Downloads, notices: Notices) {
  const { db, store, storage, now, after, state, isConnected, unitNow, weekNow } = context;
  const { answered, enterUnit, answerTo, noteAnswer } = context;
  const uploads = queue();
  const order = createNewOrder(context, downloads, notices, { uploads, send });

  async function flushCounts({ force = false } = {}): Promise<FlushResult> {
    if (!force && !state().autoSyncEnabled) return 'off';
    return uploads(() => upload(notices.endings()));
  }

  async function upload(known: number, isFirst = true): Promise<FlushResult> {
    const unitId = unitNow();
    if (unitId === null) return 'none';
    store.dispatch(toggleInventoryUpdateState(true));
    try {
      await enterUnit();
      await countsWritten();
      const waiting = await countsToSend(unitId);
      const moved = isConnected() ? [] : await order.unsentRows();
      if (!isConnected() && (waiting.length || moved.length)) {
        store.dispatch(dataAvailableForUpsync(waiting.length > 0 || moved.some(isCounted)));
        return 'offline';
      }
      if (!waiting.length) {
        store.dispatch(dataAvailableForUpsync(false));
        return 'none';
      }
      if (isFirst) await reportOfflineCount(unitId);
      const outcomes: Sending[] = [];
      for (const counts of waiting) outcomes.push(await send(unitId, counts));
      if (outcomes.includes('failed')) {
        uploadIn(retryTime); // no connection was lost whose return would send them
        return endWithoutNotice('failed');
      }
      if (outcomes.includes('closed')) return endWithoutNotice('closed');
      // Counts entered during an upload are uploaded right after it: its caller waits for every count.
      await countsWritten();
      const answers = (await countsToSend(unitId)).flatMap(({ week, rows }) =>
        rows.map((row) => answerTo(row, week)),
      );
      if (answers.includes(null)) return await upload(known, false);
      if (answers.includes('left out')) return endWithoutNotice('unconfirmed');
      notices.announceUpload(outcomes.includes('news'), known);
      return 'sent';
    } catch (failure) {
      recordError(failure);
      return 'failed';
    } finally {
      store.dispatch(toggleInventoryUpdateState(false));
    }
  }

  function endWithoutNotice(result: FlushResult): FlushResult {
    notices.cancelPending();
    store.dispatch(dataAvailableForUpsync(false));
    return result;
  }

  const isOpenIn = (weeks: readonly FiscalWeek[], week: FiscalWeek | null) =>
    weeks.some((one) => isSameWeek(one, week) && !isClosed(one));

  async function countsToSend(unitId: number): Promise<WeekCounts[]> {
    const unsent = await unsentByWeek(db, unitId, weekNow());
    return unsent.filter(({ week, isRefused }) => !isRefused || isOpenIn(asList(state().fiscalDates), week));
  }

  /** The current unit's rows that the service has not confirmed, except those of a closed week. Rejects when it can't read. */
  async function unconfirmedRows(): Promise<ProductRow[]> {
    const unitId = unitNow();
    if (unitId === null) return [];
    await countsWritten();
    return (await countsToSend(unitId)).flatMap(({ rows }) => rows);
  }

  async function send(unitId: number, counts: WeekCounts): Promise<Sending> {
    const { week, rows } = counts;
    const stamp = await storage.getItem(stampKey);
    if (unitNow() !== unitId) return 'failed'; // the token is another unit's by now
    noteAnswer(rows, week, null);
    const login = loginInfoOf(store.getState());
    const body = rows.map((row) => toUpload(row, login));
    const named = login && !countsByWeek(store.getState()) ? null : week; // an enterprise may stop using fiscal weeks
    const since = stamp ?? markFrom(rows[0]?.unixTimeStamp);
    const answer = await answered(
      store.dispatch(upsyncProducts(unitId, since, body, named?.fiscalInventoryId ?? null)),
      uploadTimeout(rows),
    );
    if (!answer || answer.data instanceof Error) return 'failed';
    if (!answer.ok) return named ? takeRefusal(unitId, named) : 'failed';
    if (!answer.reset && !Array.isArray(answer.data)) return 'failed';
    const hasNews = answer.reset
      ? await takeReset(unitId, counts)
      : await takeCounts(unitId, counts, answer.data);
    // An outdated response still confirms its rows, but the sync stamp and the notices now belong to another unit or
    // user.
    if (answer.outdated) notices.cancelPending();
    else if (hasNews && !answer.reset) await renewStamp(unitId);
    announceChange();
    return hasNews ? 'news' : 'no news';
  }

  /** A refusal gives no reason that could be relied on: the list of weeks tells whether trying again is of any use. */
  async function takeRefusal(unitId: number, week: FiscalWeek): Promise<Sending> {
    const weeks = unitNow() === unitId ? await answered(store.dispatch(getFiscalDates(unitId))) : null;
    if (!weeks?.ok || !Array.isArray(weeks.data) || !weeks.data.length || isOpenIn(weeks.data, week))
      return 'failed';
    const message = `${translate('dataSyncFailed')} (${weekNumbers(week)})\n\n${translate('fiscalWeekCloseMsg')}`;
    if (!questions.get().some((shown) => shown.message === message))
      void ask({ title: translate('fiscalWeekClosed'), message, buttons: { ok: translate('Ok') } });
    await noteRefusal(db, unitId, week);
    return 'closed';
  }

  /** Sent before the counts, and not waited for. Its time is kept until it has arrived. */
  async function reportOfflineCount(unitId: number) {
    const key = 'storedUtcTimeForOfflineInv';
    const time = await storage.getJson<string>(key);
    if (!time) return;
    const report = store.dispatch(offlineInvTaken({ unitId, inventoryOfflineTakenDateTime: time }));
    void report.then(async ({ ok }) => {
      if (ok && (await storage.getJson<string>(key)) === time) void storage.clearItem(key);
    });
  }

  async function takeCounts(unitId: number, counts: WeekCounts, replies: CountedRow[]): Promise<boolean> {
    const { week, rows } = counts;
    const sent = new Map(rows.map((row) => [placeKey(row), row]));
    const named = replies.filter((reply) => reply && sent.has(placeKey(reply)));
    const confirmed = named.flatMap((reply) => sent.get(placeKey(reply)) ?? []);
    noteAnswer(rows, week, 'left out');
    noteAnswer(confirmed, week, 'confirmed');
    downloads.noteConfirmed(unitId, confirmed);
    // A reply without rows, too, shows that the week is open.
    for (const group of named.length ? inGroups(named, rowsInTransaction) : [[]]) {
      const isInCopy = await db.transaction(async (within) => {
        const isCurrent = await confirmLeftRows(within, unitId, counts, confirmed);
        if (isCurrent) await confirmRows(within, unitId, group, sent);
        else downloads.outdateDownload(unitId); // a running download may be for these rows' week
        return isCurrent;
      });
      if (!isInCopy) break;
    }
    return named.length > 0;
  }

  async function confirmRows(
    to: Db,
    unitId: number,
    replies: readonly CountedRow[],
    sent: ReadonlyMap<string, ProductRow>,
  ) {
    for (const reply of replies)
      await saveUpdatedProducts(
        to,
        reply.productId,
        reply.classificationId,
        reply,
        sent.get(placeKey(reply)),
      );
    // "Not counted" comes back as 0, which counts.
    await sumLevels(to, unitId, new Set(replies.map(({ classificationId }) => classificationId)));
  }

  async function renewStamp(unitId: number) {
    const stamp = await storage.getItem(stampKey);
    if (stamp !== null && unitNow() === unitId)
      await storage.storeItemWhile(stampKey, stamp, stampKey, newStamp(now())); // unless it was cleared meanwhile
  }

  async function takeReset(unitId: number, counts: WeekCounts): Promise<true> {
    noteAnswer(counts.rows, counts.week, 'confirmed');
    downloads.outdateDownload(unitId);
    if (unitNow() === unitId) await storage.clearItem(stampKey);
    await db.transaction(async (within) => {
      const rows = (await confirmLeftRows(within, unitId, counts, counts.rows)) ? counts.rows : [];
      await settleReset(within, unitId, rows, Number(newStamp(now())));
    });
    void downloads.renew(unitId);
    return true;
  }

  /** Uploads the counts. A new order follows, for which nobody waits. */
  async function flushAll(options?: { force: boolean }): Promise<FlushResult> {
    const flushed = await flushCounts(options);
    if (isSettled(flushed)) void followWithOrder().catch(recordError);
    return flushed;
  }

  async function followWithOrder() {
    const unitId = unitNow();
    if (unitId === null || timers.has(retryTime) || !(await order.unsentRows()).length) return;
    uploadIn(retryTime); // takes along what is moved meanwhile, or fails
    await order.send(unitId);
  }

  /** One for each length, so that a failure puts off no upload of newer counts. */
  const timers = new Map<number, () => void>();

  function uploadIn(time: number) {
    timers.get(time)?.();
    const cancel = after(time, () => {
      timers.delete(time);
      void flushAll();
    });
    timers.set(time, cancel);
  }

  return {
    flushCounts,
    flushAll,
    order,
    unconfirmedRows,
    /** For tablets: an upload once nothing has been counted for a while. */
    scheduleUpload: () => uploadIn(6 * seconds),
    cancelUpload() {
      timers.forEach((cancel) => cancel());
      timers.clear();
    },
  };
}

export type Uploads = ReturnType<typeof createUploads>;
