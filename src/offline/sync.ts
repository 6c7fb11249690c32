import type { CountedRow, FiscalWeek, InventoryProduct } from '#/api/inventory';
import type { Outcome } from '#/api/pipeline';
import { recordError } from '#/foundation/analytics';
import { ask, questions, toast } from '#/foundation/messages';
import { queue } from '#/foundation/queue';
import * as deviceStorage from '#/foundation/storage';
import {
  dataAvailableForUpsync,
  fetchProducts,
  fetchUnitLocations,
  getFiscalDates,
  manualSyncInProgress,
  offlineInvTaken,
  setDownsyncInProgress,
  toggleInvAutoSyncEnableState,
  toggleInventoryUpdateState,
  upsyncProducts,
} from '#/store/inventoryActions';
import { accountIdsOf, asList, countsByWeek, fiscalIdOf, fiscalWeekOf } from '#/store/read';
import { store as appStore } from '#/store/store';
import { translate } from '#/texts';

import { InventoryCopy, replaceInventory } from './replaceInventory';
import { toUpload } from './counts';
import { currentLogin, selectedUnitId } from './currentUnit';
import { announceChange, Db, openDb } from './db';
import { markFrom, newStamp } from './syncStamps';
import type { ProductRow } from './schema';
import { countsWritten, sumLevels, sumUnsentLevels } from './totals';
import { placeKey, sameCounts, saveUpdatedProducts, SentRow, settleReset, unsentRows } from './unsent';
import {
  forgetOtherCopies,
  isClosed,
  isSameWeek,
  noteRefusal,
  settleLeft,
  unsentByWeek,
  WeekCounts,
} from './weeks';

// Carries the device's inventory to the service and back. Its promise: a count that the user has seen on the screen is
// never lost, whatever answers, fails, restarts, signs out or arrives late.
//
// One upload runs at a time, beside a download if need be. An answer changes a row only while the row is still as it was
// sent. A new copy is put in place only when it is complete, and never over what is newer on the device. While no stamp
// is stored, a download is owed. Counts go up under the fiscal week that they were made for.
//
// What this can't repair: an upload carries no number, so a service that takes an old one after a newer one keeps the
// older counts.

/**
 * `sent`: every count has been in an answered upload. `none`: nothing was unsent. `off`: automatic sync is off. `closed`:
 * the service has refused counts of a closed week; the user has been told, and they wait until it is open again.
 */
export type FlushResult = 'none' | 'sent' | 'closed' | 'failed' | 'off' | 'offline';

/** Nothing is left that another try would bring to the service. */
export const isSettled = (flushed: FlushResult) =>
  flushed === 'none' || flushed === 'sent' || flushed === 'closed';

type Needs = {
  db: Db;
  store: Pick<typeof appStore, 'getState' | 'dispatch' | 'subscribe'>;
  storage: Pick<typeof deviceStorage, 'getItem' | 'getJson' | 'storeItem' | 'storeItemWhile' | 'clearItem'>;
  /** Milliseconds. */
  now: () => number;
  /** Runs the action later, and gives what calls it off. */
  after: (milliseconds: number, action: () => void) => () => void;
};

/** How one request with counts has ended. */
type Sending = 'news' | 'no news' | 'closed' | 'failed';

type Download = {
  unitId: number;
  result: Promise<boolean>;
  /** Something changed at the service since it began: what has arrived is out of date. */
  again: boolean;
  /** Rows confirmed since the first page was asked for. */
  confirmed: SentRow[];
  /** The accounts and the week that its pages are asked for with. */
  basis: string;
};

const stampKey = 'lastSyncUnixTimestamp';
const seconds = 1000;
const longestAnswer = 60 * seconds;
const longestPage = 180 * seconds;

export function createSync({ db, store, storage, now, after }: Needs) {
  const state = () => store.getState().inventoryReducer;
  const isConnected = () => store.getState().main.isConnected;
  const unitNow = () => selectedUnitId(store.getState());
  const weekNow = () => fiscalWeekOf(store.getState());

  /** null when no answer comes in time; one that comes later is ignored. */
  function answered<Reply>(outcome: Promise<Outcome<Reply>>, longest = longestAnswer) {
    return new Promise<Outcome<Reply> | null>((resolve) => {
      const callOff = after(longest, () => resolve(null));
      void outcome.then(resolve).finally(callOff);
    });
  }

  let lastUnit: number | null = null;

  /** The stamp tells about one unit's copy: another unit's is owed. */
  async function enterUnit() {
    const unitId = unitNow();
    const isOther = unitId !== null && lastUnit !== null && lastUnit !== unitId;
    lastUnit = unitId ?? lastUnit;
    if (isOther) await storage.clearItem(stampKey);
  }

  // One exchange, one notice

  /** How often something has failed or had its own notice: an upload that began before that announces nothing. */
  let endings = 0;
  const exchanges = new Set<Promise<unknown>>();

  /** For work that may go on from an upload to a download: the notice of the upload waits for its end. */
  function asOneExchange<Result>(work: Promise<Result>): Promise<Result> {
    const ended: Promise<unknown> = work.catch(() => undefined).then(() => exchanges.delete(ended));
    exchanges.add(ended);
    return work;
  }

  // Up

  const uploads = queue();
  /** Rows as the service has them for certain: the last upload with them was answered, whether or not it named them. */
  const carried = new Map<string, SentRow>();
  const carriedKey = (row: SentRow, week: FiscalWeek | null) =>
    `${row.unitId}/${week?.fiscalInventoryId}/${placeKey(row)}`;

  async function flushCounts({ force = false, offlineReport = false } = {}): Promise<FlushResult> {
    if (!force && !state().autoSyncEnabled) return 'off';
    return uploads(() => upload(offlineReport));
  }

  async function upload(offlineReport: boolean, known = endings): Promise<FlushResult> {
    const unitId = unitNow();
    if (unitId === null) return 'none';
    store.dispatch(toggleInventoryUpdateState(true));
    try {
      await enterUnit();
      await countsWritten();
      const waiting = await countsToSend(unitId);
      if (!waiting.length) {
        store.dispatch(dataAvailableForUpsync(false));
        return 'none';
      }
      if (!isConnected()) {
        store.dispatch(dataAvailableForUpsync(true));
        return 'offline';
      }
      if (offlineReport) await reportOfflineCount(unitId);
      const outcomes: Sending[] = [];
      for (const counts of waiting) outcomes.push(await send(unitId, counts));
      if (outcomes.includes('failed') || outcomes.includes('closed')) {
        endings++;
        store.dispatch(dataAvailableForUpsync(false));
        return outcomes.includes('failed') ? 'failed' : 'closed';
      }
      if (await isCountedSince(unitId)) return await upload(false, known);
      tell(outcomes.includes('news'), known);
      return 'sent';
    } catch (failure) {
      recordError(failure);
      return 'failed';
    } finally {
      store.dispatch(toggleInventoryUpdateState(false));
    }
  }

  const isOpenIn = (weeks: readonly FiscalWeek[], week: FiscalWeek | null) =>
    weeks.some((one) => isSameWeek(one, week) && !isClosed(one));

  async function countsToSend(unitId: number): Promise<WeekCounts[]> {
    const unsent = await unsentByWeek(db, unitId, weekNow());
    return unsent.filter(({ week, isRefused }) => !isRefused || isOpenIn(asList(state().fiscalDates), week));
  }

  async function send(unitId: number, counts: WeekCounts): Promise<Sending> {
    const { week, rows } = counts;
    const stamp = await storage.getItem(stampKey);
    if (unitNow() !== unitId) return 'failed'; // the token is another unit's by now
    rows.forEach((row) => carried.delete(carriedKey(row, week)));
    const login = currentLogin(store.getState());
    const body = rows.map((row) => toUpload(row, login));
    const named = login && !countsByWeek(store.getState()) ? null : week; // an enterprise may give up its weeks
    const since = stamp ?? markFrom(rows[0]?.unixTimeStamp);
    const answer = await answered(
      store.dispatch(upsyncProducts(unitId, since, body, named?.fiscalInventoryId ?? null)),
    );
    if (!answer || answer.data instanceof Error) return 'failed';
    if (!answer.ok) return named ? takeRefusal(unitId, named) : 'failed';
    rows.forEach((row) => carried.set(carriedKey(row, week), row));
    const hasNews = answer.reset
      ? await takeReset(unitId, counts)
      : await takeCounts(unitId, counts, answer.data);
    announceChange();
    return hasNews ? 'news' : 'no news';
  }

  /** A refusal gives no reason that could be relied on: the list of weeks tells whether trying again is of any use. */
  async function takeRefusal(unitId: number, week: FiscalWeek): Promise<Sending> {
    const weeks = unitNow() === unitId ? await answered(store.dispatch(getFiscalDates(unitId))) : null;
    if (!weeks?.ok || !Array.isArray(weeks.data) || !weeks.data.length || isOpenIn(weeks.data, week))
      return 'failed';
    const which = `${translate('per')}: ${week.periodNumber}, ${translate('wk')}: ${week.periodWeekNumber}`;
    const message = `${translate('dataSyncFailed')} (${which})\n\n${translate('fiscalWeekCloseMsg')}`;
    if (!questions.get().some((shown) => shown.message === message))
      void ask({ title: translate('fiscalWeekClosed'), message, buttons: { ok: translate('Ok') } });
    await noteRefusal(db, unitId, week);
    return 'closed';
  }

  /** What was entered during an upload goes up at once: its caller waits for every count. */
  async function isCountedSince(unitId: number): Promise<boolean> {
    await countsWritten();
    return (await countsToSend(unitId)).some(({ week, rows }) => rows.some((row) => !isCarried(row, week)));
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
    const { rows } = counts;
    const sent = new Map(rows.map((row) => [placeKey(row), row]));
    const named = (Array.isArray(replies) ? replies : []).filter((reply) => sent.has(placeKey(reply)));
    if (download?.unitId === unitId) download.confirmed.push(...rows);
    await db.transaction(async (within) => {
      if (!(await settleLeft(within, unitId, counts))) return outdateDownload(unitId); // it may be for their week
      for (const reply of named)
        await saveUpdatedProducts(
          within,
          reply.productId,
          reply.classificationId,
          reply,
          sent.get(placeKey(reply)),
        );
      // "Not counted" comes back as 0, which counts.
      await sumLevels(within, unitId, new Set(named.map(({ classificationId }) => classificationId)));
    });

    const stamp = await storage.getItem(stampKey);
    if (named.length && stamp !== null && unitNow() === unitId)
      await storage.storeItemWhile(stampKey, stamp, stampKey, newStamp(now())); // it may be owed by now
    return named.length > 0;
  }

  async function takeReset(unitId: number, counts: WeekCounts): Promise<true> {
    if (download?.unitId === unitId) download.again = true;
    if (unitNow() === unitId) await storage.clearItem(stampKey);
    await db.transaction(async (within) => {
      const rows = (await settleLeft(within, unitId, counts)) ? counts.rows : [];
      await settleReset(within, unitId, rows, Number(newStamp(now())));
    });
    void renew(unitId);
    return true;
  }

  async function renew(unitId: number) {
    if (unitNow() !== unitId) return;
    const isManual = state().manualSyncInProgress; // that one tells how it ends
    store.dispatch(setDownsyncInProgress(true));
    try {
      const isDone = await downloadInventory(unitId, { anew: true });
      if (!isDone && !isManual && unitNow() === unitId) toast.error(translate('dataSyncFailed'));
    } finally {
      store.dispatch(setDownsyncInProgress(false));
    }
  }

  /** Other screens have words of their own, and no toast may cover a keypad in use. */
  function tell(hasNews: boolean, known: number) {
    const { manualSyncInProgress: isManual, isAddingInInventory: isChanging, isRemovingInventory } = state();
    const { inventoryLoadingType: pane } = store.getState().dashBoardReducer;
    const isTyping = !Array.isArray(pane) && pane.keyboardIsOpen && pane.tab === uncountedTab;
    const isQuiet = !hasNews || isManual || isChanging || isRemovingInventory || isTyping;
    after(2 * seconds, () => {
      store.dispatch(dataAvailableForUpsync(false));
      if (!isQuiet) after(seconds, () => void announce(known));
    });
  }

  async function announce(known: number) {
    while (exchanges.size) await Promise.all(exchanges);
    if (endings === known) toast.success(translate('dataHasBeenSynced'));
  }

  /** True when there is something to send; does not wait for the answer, so nothing is accepted yet. */
  async function upsyncProductsData(withOfflineTaken = false, force = false): Promise<boolean> {
    const unitId = unitNow();
    if (state().isInventoryUpdating || (!force && !state().autoSyncEnabled) || unitId === null) return false;
    const rows = await unsentRows(db, unitId).catch(() => []);
    if (rows.length) void flushCounts({ force, offlineReport: withOfflineTaken });
    return rows.length > 0;
  }

  // Down

  let download: Download | null = null;

  /**
   * Renews the current unit's copy; answers whether it is complete and in place. A second call gets the first one's
   * promise. `anew` is for a caller who has just changed something at the service: what has arrived so far is asked for
   * again, and the new copy is owed until it is complete.
   */
  function downloadInventory(unitId: number, { anew = false } = {}): Promise<boolean> {
    if (unitNow() !== unitId) return Promise.resolve(false);
    if (anew) void storage.clearItem(stampKey);
    if (download?.unitId !== unitId) {
      const started: Download = {
        unitId,
        again: false,
        confirmed: [],
        basis: '',
        result: Promise.resolve(false),
      };
      download = started;
      started.result = asOneExchange(runDownload(started));
    } else if (anew) download.again = true;
    return download.result;
  }

  /** For a caller who has changed something at the service and on the device alike: a running download begins again. */
  function outdateDownload(unitId: number) {
    if (download?.unitId === unitId) download.again = true;
  }

  async function runDownload(mine: Download): Promise<boolean> {
    let isComplete = false;
    try {
      await enterUnit();
      await db.all('SELECT 1'); // while another tab counts on the database, pages would grow old
      do {
        isComplete = false;
        mine.again = false;
        mine.confirmed = [];
        mine.basis = basisNow();
        const week = weekNow();
        const copy = await collect(mine);
        if (!copy) continue;
        const { confirmed } = mine;
        await replaceInventory(
          db,
          mine.unitId,
          { ...copy, week },
          { confirmed, isCarried: (row) => isCarried(row, week) },
        );
        announceChange();
        if (!isCurrent(mine)) continue;
        await storage.storeItem(stampKey, newStamp(now()));
        isComplete = true;
      } while (mine.again && isWanted(mine));
      return isComplete;
    } catch (failure) {
      recordError(failure);
      return false;
    } finally {
      if (download === mine) download = null;
      if (!isComplete) endings++;
    }
  }

  /** Tree and pages, one request at a time; null when one fails, the unit is left, or it must begin again. */
  async function collect(mine: Download): Promise<InventoryCopy | null> {
    const { unitId } = mine;
    const tree = isConnected() ? await answered(store.dispatch(fetchUnitLocations(unitId))) : null;
    if (!tree?.ok || !Array.isArray(tree.data)) return null;
    const products: InventoryProduct[] = [];
    for (let page = 0; isCurrent(mine); page++) {
      const answer = await answered(store.dispatch(fetchProducts(unitId, page)), longestPage);
      if (!answer?.ok || !Array.isArray(answer.data.content)) return null;
      products.push(...answer.data.content);
      if (answer.data.last) return isCurrent(mine) ? { locations: tree.data, products } : null;
    }
    return null;
  }

  /** When accounts or week have changed, it begins again. */
  function isCurrent(mine: Download): boolean {
    if (basisNow() !== mine.basis) mine.again = true;
    return !mine.again && isWanted(mine);
  }

  /** Once another unit's has begun, it has missed what was confirmed since, also when the user is back in its unit. */
  const isWanted = (mine: Download) => download === mine && unitNow() === mine.unitId;

  const basisNow = () => JSON.stringify([accountIdsOf(store.getState(), true), fiscalIdOf(store.getState())]);

  function isCarried(row: ProductRow, week: FiscalWeek | null): boolean {
    const sent = carried.get(carriedKey(row, week));
    return sent !== undefined && sameCounts(row, sent);
  }

  /** Was the unit's copy never completed, or has the service discarded it? */
  async function isDownloadOwed(unitId: number): Promise<boolean> {
    await enterUnit();
    if ((await storage.getItem(stampKey)) === null) return true;
    return !(
      await db.all('SELECT 1 FROM location_details WHERE unitId = ? LIMIT 1', [unitId]).catch(() => [0])
    ).length;
  }

  // For the screens

  /**
   * Counts up, the caller's own requests, everything down: one end with one toast. `between` can refuse with false.
   * Without a connection nothing happens.
   */
  async function manualSync(between: () => Promise<unknown> = async () => true): Promise<boolean> {
    const unitId = unitNow();
    if (unitId === null || !isConnected()) return false;
    store.dispatch(manualSyncInProgress(true));
    endings++;
    let isDone = false;
    try {
      const flushed = await flushCounts({ force: true });
      isDone =
        isSettled(flushed) &&
        (await between()) !== false &&
        (await downloadInventory(unitId)) &&
        flushed !== 'closed';
    } catch (failure) {
      recordError(failure);
    } finally {
      store.dispatch(manualSyncInProgress(false));
    }
    if (isDone) toast.success(translate('dataHasBeenSynced'));
    else toast.error(translate('dataSyncFailed'));
    return isDone;
  }

  let callOffUpload = () => {};

  /** The tablet's one timer: an upload once nothing has been counted for a while. */
  function scheduleUpload() {
    callOffUpload();
    callOffUpload = after(6 * seconds, () => void flushCounts());
  }

  /** Other units' rows go only when none of them holds a count that was never sent. Answers whether they went. */
  async function dropOtherUnits(unitId: number): Promise<boolean> {
    await enterUnit();
    return db
      .transaction(async (within) => {
        const unsent = 'SELECT 1 FROM product_details WHERE unitId <> ? AND unixTimeStamp > 0 LIMIT 1';
        if ((await within.all(unsent, [unitId])).length) return false;
        await within.run('DELETE FROM product_details WHERE unitId <> ?', [unitId]);
        await within.run('DELETE FROM location_details WHERE unitId <> ?', [unitId]);
        await forgetOtherCopies(within, unitId);
        return true;
      })
      .catch(() => false);
  }

  /** Another feature is opened, or the user wants it back: what waits goes up now. */
  async function resumeAutoSync(): Promise<FlushResult> {
    if (state().autoSyncEnabled) return 'none';
    const flushed = flushCounts({ force: true });
    store.dispatch(toggleInvAutoSyncEnableState(true));
    return flushed;
  }

  /** Asks only when counts are unsent, or may be. They stay on the device and go up after the next sign-in. */
  async function confirmSignOut(): Promise<boolean> {
    const unitId = unitNow();
    if (unitId === null) return true;
    await countsWritten();
    if ((await countsToSend(unitId).catch(() => null))?.length === 0) return true;
    const answer = await ask({
      title: translate('Alert'),
      message: translate('UnsyncMsgOnLogout'),
      buttons: { cancel: translate('Cancel').toUpperCase(), ok: translate('Ok') },
    });
    return answer === 'ok';
  }

  // From the first opening of an inventory home to the sign-out

  let stop: (() => void) | null = null;

  function startSync() {
    const unitId = unitNow();
    if (stop || unitId === null) return;
    let wasConnected = isConnected();
    let callOff = () => {};
    const unsubscribe = store.subscribe(() => {
      if (unitNow() === null) return stopSync();
      if (isConnected() === wasConnected) return;
      wasConnected = !wasConnected;
      callOff();
      if (wasConnected) callOff = after(3 * seconds, () => void catchUp());
    });
    stop = () => {
      unsubscribe();
      callOff();
      callOffUpload();
    };
    // The app may have ended between a count and its totals.
    void db.transaction((within) => sumUnsentLevels(within, unitId)).then(announceChange, recordError);
    void flushCounts({ offlineReport: true });
  }

  function stopSync() {
    stop?.();
    stop = null;
  }

  async function catchUp() {
    await flushCounts({ offlineReport: true });
    const unitId = unitNow();
    if (unitId !== null && (await isDownloadOwed(unitId))) await downloadInventory(unitId);
  }

  return {
    asOneExchange,
    flushCounts,
    upsyncProductsData,
    scheduleUpload,
    downloadInventory,
    outdateDownload,
    isDownloadOwed,
    manualSync,
    dropOtherUnits,
    startSync,
    stopSync,
    resumeAutoSync,
    confirmSignOut,
  };
}

const uncountedTab = 2;

export const {
  asOneExchange,
  flushCounts,
  upsyncProductsData,
  scheduleUpload,
  downloadInventory,
  outdateDownload,
  isDownloadOwed,
  manualSync,
  dropOtherUnits,
  startSync,
  stopSync,
  resumeAutoSync,
  confirmSignOut,
} = createSync({
  db: openDb(),
  store: appStore,
  storage: deviceStorage,
  now: Date.now,
  after: (milliseconds, action) => {
    const timer = setTimeout(action, milliseconds);
    return () => clearTimeout(timer);
  },
});

export { editMark, newStamp } from './syncStamps';
