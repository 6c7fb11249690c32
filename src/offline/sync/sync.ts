import { recordError } from '#/foundation/analytics';
import { toast } from '#/foundation/messages';
import * as deviceStorage from '#/foundation/storage';
import { ensureAccounts } from '#/store/accounts';
import { onReconnect } from '#/store/online';
import { manualSyncInProgress, toggleInvAutoSyncEnableState } from '#/store/inventoryActions';
import { store as appStore } from '#/store/store';
import { translate } from '#/texts';

import { announceChange, openDb } from '../db';
import { keepFile } from '../openFile';
import { sumUnsentLevels } from '../totals';
import { createChanges } from './changes';
import { createContext, Needs, seconds } from './context';
import { createDownloads } from './downloads';
import { createNotices } from './notices';
import { askBeforeSignOut } from './signOut';
import { createUploads, FlushResult, isSettled } from './uploads';

// Syncs the device's inventory with the service. The guarantee: a count that the user has seen on the screen is never
// lost, whatever answers, fails, restarts, signs out or arrives late.
//
// One upload runs at a time, beside a download if need be. A row stays unsent until a reply names it, and a reply
// changes it only while it is still as it was sent. A download is applied only when it is complete, and never over what
// is newer on the device. While no sync stamp is stored, a download is required. Counts are uploaded under the fiscal
// week that they were made for.
//
// Known limit: uploads carry no sequence number, so a service that processes an old one after a newer one keeps the
// older counts.

export function createSync(needs: Needs) {
  const context = createContext(needs);
  const notices = createNotices(context);
  const downloads = createDownloads(context, notices);
  const uploads = createUploads(context, downloads, notices);
  const { db, store, after, state, isConnected, unitNow } = context;
  const changes = createChanges(context, downloads, notices, { ...uploads, confirmCounts });
  const { needsDownload } = downloads;
  const { flushCounts, unconfirmedRows } = uploads;

  const downloadInventory: typeof downloads.downloadInventory = async (unitId, options) => {
    const isDone = await downloads.downloadInventory(unitId, options);
    if (isDone) await changes.noteShown(unitId);
    return isDone;
  };

  /**
   * For a caller that needs the counts to have arrived. A reply also leaves out products that the service no longer
   * has: a download removes those, so that they block nothing.
   */
  async function confirmCounts({ force = false } = {}): Promise<FlushResult> {
    const unitId = unitNow();
    const flushed = await flushCounts({ force });
    if (flushed !== 'unconfirmed' || unitId === null) return flushed;
    return (await downloadInventory(unitId)) && (await isConfirmed(flushed)) ? 'sent' : flushed;
  }

  /** For after the download that followed an upload: has the service confirmed everything that the upload carried? */
  async function isConfirmed(flushed: FlushResult): Promise<boolean> {
    if (flushed !== 'unconfirmed') return flushed === 'none' || flushed === 'sent';
    return (await unconfirmedRows().catch(() => null))?.length === 0;
  }

  /**
   * Uploads the counts, runs the caller's requests (`between`, which can abort with false), then downloads everything,
   * with one toast at the end. With `confirmedFirst`, `between` only runs when every count is confirmed. Offline
   * nothing happens.
   */
  async function manualSync(
    between: () => Promise<unknown> = async () => true,
    { confirmedFirst = false } = {},
  ): Promise<boolean> {
    const unitId = unitNow();
    if (unitId === null || !isConnected()) return false;
    store.dispatch(manualSyncInProgress(true));
    notices.cancelPending();
    let isDone = false;
    try {
      const flushed = await (confirmedFirst ? confirmCounts({ force: true }) : flushCounts({ force: true }));
      const canGoOn = isSettled(flushed) && !(confirmedFirst && flushed === 'unconfirmed');
      isDone =
        canGoOn &&
        (await between()) !== false &&
        (await downloadInventory(unitId)) &&
        (await uploads.order.send(unitId)) &&
        (await isConfirmed(flushed));
    } catch (failure) {
      recordError(failure);
    } finally {
      store.dispatch(manualSyncInProgress(false));
    }
    if (isDone) toast.success(translate('dataHasBeenSynced'));
    else toast.error(translate('dataSyncFailed'));
    return isDone;
  }

  /**
   * Turns automatic sync back on, when another feature is opened or the user asks for it, and uploads pending counts.
   */
  async function resumeAutoSync(): Promise<FlushResult> {
    if (state().autoSyncEnabled) return 'none';
    const flushed = uploads.flushAll({ force: true });
    store.dispatch(toggleInvAutoSyncEnableState(true));
    return flushed;
  }

  // From the first opening of an inventory home to the sign-out

  let stop: (() => void) | null = null;

  function startSync() {
    const unitId = unitNow();
    if (stop || unitId === null) return;
    let cancel = () => {};
    const stopWaiting = onReconnect(() => {
      cancel();
      cancel = after(3 * seconds, () => void catchUp());
    }, store);
    const stopWatching = store.subscribe(() => unitNow() === null && stopSync());
    stop = () => {
      stopWaiting();
      stopWatching();
      cancel();
      uploads.cancelUpload();
    };
    void keepFile().catch(recordError);
    // The app may have ended between a count and its totals.
    void db.transaction((within) => sumUnsentLevels(within, unitId)).then(announceChange, recordError);
    void flushCounts();
  }

  function stopSync() {
    stop?.();
    stop = null;
  }

  async function catchUp() {
    await uploads.flushAll();
    const unitId = unitNow();
    if (unitId !== null && (await needsDownload(unitId))) await downloadInventory(unitId);
  }

  return {
    ...changes,
    asOneExchange: notices.asOneExchange,
    flushCounts,
    flushAll: uploads.flushAll,
    confirmCounts,
    isConfirmed,
    unconfirmedRows,
    scheduleUpload: uploads.scheduleUpload,
    downloadInventory,
    needsDownload,
    manualSync,
    dropOtherUnits: downloads.dropOtherUnits,
    startSync,
    stopSync,
    resumeAutoSync,
    confirmSignOut: () => askBeforeSignOut(uploads),
  };
}

export const {
  makeChange,
  unanswered,
  asOneExchange,
  flushCounts,
  flushAll,
  confirmCounts,
  isConfirmed,
  unconfirmedRows,
  scheduleUpload,
  downloadInventory,
  needsDownload,
  manualSync,
  dropOtherUnits,
  startSync,
  resumeAutoSync,
  confirmSignOut,
} = createSync({
  db: openDb(),
  store: appStore,
  storage: deviceStorage,
  ensureAccounts,
  now: Date.now,
  after: (milliseconds, action) => {
    const timer = setTimeout(action, milliseconds);
    return () => clearTimeout(timer);
  },
});

export { editMark, newStamp } from '../syncStamps';
export { type FlushResult, isSettled } from './uploads';
