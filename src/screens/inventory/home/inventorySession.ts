import { Keyboard } from 'react-native';

import type { FiscalWeek, InventorySummary } from '#/api/inventory';
import { usualTimeout } from '#/api/timeout';
import { toastFailure } from '#/api/toastFailure';
import { logConsolesOnCrashlytics as log } from '#/foundation/analytics';
import { withTimeout } from '#/foundation/withTimeout';
import { toast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { announceChange, openDb } from '#/offline/db';
import { prepareDatabase } from '#/offline/schema';
import * as sync from '#/offline/sync/sync';
import { isClosed, isSameWeek, weekOfCopy } from '#/offline/weeks';
import { keepWeek, loadWeek } from '#/session/fiscalWeek';
import { loadInventorySummary, restoreSummary } from '#/session/dashboard';
import { setIsAccountChanged } from '#/store/dashboardActions';
import {
  callManualSync,
  isInventoryOpenedFromDrawer,
  isInvModuleOpened,
  toggleInvAutoSyncEnableState,
} from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { asList, asRecord, countsByWeek } from '#/store/read';
import { isCurrentUnit, unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { coveringWork, showConnection, withLoader } from '../loader';

// How the inventory's home stays in sync with the service. What the device holds stays on the screen throughout.

/** Where the phone's and the tablet's home differ. */
export type SessionOptions = {
  /** Does opening the home offline show a notice about unsent counts? */
  reportsUnsentCounts: boolean;
  /** Is a known summary asked for again? */
  renewsSummary: boolean;
  /** A manual sync that another screen has asked for starts at once, also while automatic sync is off. */
  syncsAtOnce?: boolean;
  /** Called after every summary. */
  afterSummary?: () => Promise<unknown>;
};

type Sync = {
  /**
   * Runs between the upload of the counts, which belong to the former state and must be confirmed, and the download.
   */
  change?: () => void;
  isInUse?: boolean;
};

const state = () => store.getState().inventoryReducer;

export function createInventorySession(options: SessionOptions) {
  /** For every time that the home comes to the front. `isInUse`: it has been there for a while, so no loader comes. */
  async function arrive({ isInUse = false } = {}): Promise<void> {
    const unitId = unitIdOf();
    if (unitId === null || state().manualSyncInProgress) return;
    log('Inventory home focus');
    if (!state().isInventoryModuleOpened) store.dispatch(isInvModuleOpened(true));
    await restoreSummary();
    if (!(await openDatabase())) return toastFailure();
    if (isOnline() && countsByWeek(store.getState()) && !state().fiscalData) {
      await withTimeout(loadWeek(unitId), usualTimeout);
      isInUse = true;
    }
    if (!state().fiscalData && !asList(state().fiscalDates).length) await followCopy(unitId);
    sync.startSync();
    await exchange(unitId, isInUse);
    await followCopy(unitId);
    if (isCurrentUnit(unitId)) await sync.dropOtherUnits(unitId);
  }

  async function exchange(unitId: number, isInUse: boolean): Promise<void> {
    const { autoSyncEnabled, callManualSync: isSyncWanted } = state();
    const canSync = autoSyncEnabled || options.syncsAtOnce;
    if (canSync && isSyncWanted && isOnline()) await syncWith({ isInUse });
    else if (autoSyncEnabled && (isOnline() || options.reportsUnsentCounts)) await refresh(unitId, isInUse);
    // Even with automatic sync off, a download that the service has ordered or that was interrupted still runs.
    else if (isOnline() && (await sync.needsDownload(unitId))) await download(unitId);
  }

  async function refresh(unitId: number, isInUse: boolean): Promise<void> {
    const isDue = isOnline() && (await isCopyDue(unitId));
    const work = sync.asOneExchange(sendAndAsk(unitId, isDue));
    await (isDue && !isInUse ? coverBriefly(work) : work);
  }

  async function sendAndAsk(unitId: number, isDue: boolean): Promise<void> {
    const flushed = await sync.flushAll();
    if (flushed === 'sent' || flushed === 'unconfirmed') log('Inventory products update success');
    if (flushed === 'failed' || flushed === 'closed') log('Inventory products update error');
    const isInformed = !options.renewsSummary && knowsSummary() && knowsWeeks();
    const step = nextStep({ flushed, isDue, isInformed });
    if (step === 'nothing') return;
    const summary = await ask(unitId, isDue);
    if (step === 'download' || summary?.inventoryStatus === 0 || (await holdsOtherWeek(unitId)))
      await download(unitId);
  }

  /** The week and the summary; null without a summary. */
  async function ask(unitId: number, isRenewal = false): Promise<InventorySummary | null> {
    if (isRenewal || !knowsWeeks()) {
      const weeks = countsByWeek(store.getState()) && (await withTimeout(loadWeek(unitId), usualTimeout));
      if (weeks) log(`fiscalDates API ${weeks.length ? 'success' : 'error'}`);
    }
    log('Summary API called');
    const summary = await withTimeout(loadInventorySummary(unitId), usualTimeout);
    if (summary) log('Inventory summary fetch API success & locations/products fetch API called');
    else if (state().manualSyncInProgress) log('Manual sync inventory summary fetch error');
    else log('Inventory summary fetch API error');
    await options.afterSummary?.();
    return summary;
  }

  async function syncWith({ change, isInUse = false }: Sync = {}): Promise<boolean> {
    const unitId = unitIdOf();
    if (unitId === null || state().manualSyncInProgress) return false;
    if (!isOnline()) {
      showConnection();
      return false;
    }
    store.dispatch(callManualSync(false));
    log('Manual sync started');
    let isAnswered = false;
    const between = async () => {
      change?.();
      isAnswered = (await ask(unitId)) !== null;
      return isAnswered;
    };
    const work = openDatabase().then(() =>
      sync.manualSync(between, { confirmedFirst: change !== undefined }),
    );
    const isDone = await (change ? withLoader(() => work) : isInUse ? work : coverBriefly(work));
    await followCopy(unitId);
    if (isDone) noteRenewal();
    else if (isAnswered) log('Mobile Manual sync fail with error in products fetch');
    log('Manual sync completed');
    return isDone;
  }

  /** The counts are uploaded for the former week, which stays selected if the new week's download fails. */
  async function changeWeek(week: FiscalWeek): Promise<void> {
    const former = state().fiscalData;
    const unitId = unitIdOf();
    if (unitId === null || (await syncWith({ change: () => keepWeek(week) }))) return;
    if (!(await weekOfCopy(openDb(), unitId)) && isSameWeek(state().fiscalData, week)) keepWeek(former);
  }

  /** Once automatic sync is on again, the skipped work is caught up. */
  async function toggleAutoSync(): Promise<void> {
    if (state().autoSyncEnabled) return void store.dispatch(toggleInvAutoSyncEnableState(false));
    await sync.resumeAutoSync();
    await arrive({ isInUse: true });
  }

  return { arrive, manualSync: () => syncWith(), toggleAutoSync, changeWeek };
}

/** The loader covers the device's data only briefly, so that counting can continue on a poor connection. */
async function coverBriefly<Result>(work: Promise<Result>): Promise<Result> {
  await withLoader(() => withTimeout(work, 3000));
  return work;
}

type Arrival = {
  /** The result of uploading the counts. */
  flushed: sync.FlushResult;
  /** Is the device's inventory incomplete or out of date? */
  isDue: boolean;
  /** Are summary and weeks known? */
  isInformed: boolean;
};

/** What follows the upload when the home is opened. Nothing does unless the service has answered for every count. */
export function nextStep({ flushed, isDue, isInformed }: Arrival): 'nothing' | 'summary' | 'download' {
  if (!sync.isSettled(flushed)) return 'nothing';
  if (isDue) return 'download';
  return flushed === 'none' && isInformed ? 'nothing' : 'summary';
}

let hasFailedToOpen = false;

/** Retries in case the database could not be opened at start-up. */
async function openDatabase(): Promise<boolean> {
  const isOpen = await prepareDatabase();
  if (isOpen && hasFailedToOpen) announceChange();
  hasFailedToOpen = !isOpen;
  return isOpen;
}

/** Opened from the menu or the dashboard, for other accounts or another week, or never completed. */
const isCopyDue = async (unitId: number): Promise<boolean> =>
  (await sync.needsDownload(unitId)) ||
  (await holdsOtherWeek(unitId)) ||
  state().inventoryOpenedFromDrawer ||
  store.getState().dashBoardReducer.isAccountsChanged;

async function holdsOtherWeek(unitId: number): Promise<boolean> {
  const held = await weekOfCopy(openDb(), unitId);
  return held !== null && countsByWeek(store.getState()) && !isSameWeek(held, state().fiscalData);
}

/** The chosen week's figures have not come: the count goes on in the week that the device holds. */
async function followCopy(unitId: number): Promise<void> {
  const held = await weekOfCopy(openDb(), unitId);
  const isFree = isCurrentUnit(unitId) && !state().manualSyncInProgress;
  if (held && isFree && !isSameWeek(held, state().fiscalData)) keepWeek(held);
}

/** Waits no longer than the connection lasts. */
function whileOnline(work: Promise<unknown>): Promise<unknown> {
  return new Promise((resolve) => {
    const stop = store.subscribe(() => isOnline() || resolve(null));
    void work.then(resolve).finally(stop);
  });
}

/**
 * For when another week has been chosen, maybe while someone counts: they wait for its rows. If those fail to come, or the
 * connection is lost, the count goes on in the former week.
 */
export async function enterWeek(unitId: number): Promise<void> {
  const mayBeCounting = coveringWork.get() === 0;
  Keyboard.dismiss(); // the rest of a number would go into the new row
  await withLoader(async () => {
    await whileOnline(download(unitId));
    await followCopy(unitId);
    if (mayBeCounting) await pause(1000); // the screens read the new rows meanwhile
  });
}

async function download(unitId: number): Promise<void> {
  const isDone = await sync.downloadInventory(unitId);
  if (!isCurrentUnit(unitId)) return;
  if (isDone) noteRenewal();
  else toast.error(translate('dataSyncFailed'));
}

function noteRenewal(): void {
  store.dispatch(isInventoryOpenedFromDrawer(false));
  store.dispatch(setIsAccountChanged(false));
}

const knowsSummary = () => asRecord(state().inventorySummary, 'inventoryStatus') !== null;
/** With the chosen one among them, and still open. */
const knowsWeeks = () =>
  !countsByWeek(store.getState()) ||
  asList(state().fiscalDates).some((week) => !isClosed(week) && isSameWeek(week, state().fiscalData));
