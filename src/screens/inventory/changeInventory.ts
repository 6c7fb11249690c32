import type { Outcome } from '#/api/pipeline';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { withTimeout } from '#/foundation/withTimeout';
import { toast } from '#/foundation/messages';
import { clearItem } from '#/foundation/storage';
import { selectedUnitId } from '#/offline/currentUnit';
import {
  downloadInventory,
  flushCounts,
  FlushResult,
  isConfirmed,
  outdateDownload,
} from '#/offline/sync/sync';
import { isAddingInInventory } from '#/store/inventoryActions';
import { store, Thunk } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { pause, showConnection, withLoader } from './loader';

type Change<Reply> = {
  request: (unitId: number) => Thunk<Promise<Outcome<Reply>>>;
  /** Makes the same change on the device. */
  apply: (reply: Reply, unitId: number) => Promise<unknown>;
  /** Renews the device's copy afterwards: before the user goes on, or behind their back. */
  download?: 'awaited' | 'behind';
  texts: { done?: TextKey; refused: TextKey };
  /** How the user learns that there is no connection. */
  offline: 'banner' | 'toast';
  /** For the crash report. */
  lines?: { sent?: string; done?: readonly string[]; refused?: string };
};

/** `unsent`: the service was not asked, so what the user has typed or chosen should stay. */
export type ChangeResult = 'done' | 'refused' | 'unsent';

/** The one road of every change that needs the service. What goes wrong is told here; the caller goes on from the result. */
export async function changeInventory<Reply>(change: Change<Reply>): Promise<ChangeResult> {
  const { download, texts, lines = {} } = change;
  const unitId = selectedUnitId();
  if (unitId === null || !isPossible(change.offline)) return 'unsent';

  return withLoader(async () => {
    const flushed = download ? await flushQuietly() : 'none'; // unsent counts survive the download: a failure stops nothing
    log(lines.sent);
    const answer = await withTimeout(store.dispatch(change.request(unitId)), longestAnswer);
    if (!answer?.ok) {
      // Without an answer the change may have been made all the same: the next copy tells.
      if (!answer || answer.data instanceof Error) await clearItem('lastSyncUnixTimestamp');
      log(lines.refused);
      toast.error(translate(texts.refused));
      return 'refused';
    }
    if (download) await clearItem('lastSyncUnixTimestamp'); // owed until it is complete, also after a restart
    await change.apply(answer.data, unitId);
    log(...(lines.done ?? []));
    if (texts.done) toast.success(translate(texts.done));
    const isRead = pause(texts.done ? 2000 : 0);

    if (!download) outdateDownload(unitId);
    const renewed = download && renew(unitId, flushed, isRead);
    await (download === 'behind' ? pause(1000) : renewed);
    return 'done';
  });
}

const longestAnswer = 60_000;

/** Whether the service can be asked now; if not, the user is told why. */
export function isPossible(offline: Change<unknown>['offline']): boolean {
  const { isConnected } = store.getState().main;
  if (!isConnected && offline === 'toast') toast.error(translate('noInternet'));
  else if (!isSyncOn()) return false;
  else if (!isConnected) showConnection();
  return isConnected;
}

/** With automatic sync off only counts can be changed, which the user is told. */
export function isSyncOn(): boolean {
  const { autoSyncEnabled } = store.getState().inventoryReducer;
  if (!autoSyncEnabled) toast.error(translate('dataSyncTurnedOffMsg'));
  return autoSyncEnabled;
}

/** The notice of the download speaks for the upload, too. */
async function flushQuietly(): Promise<FlushResult> {
  store.dispatch(isAddingInInventory(true));
  try {
    return await flushCounts();
  } finally {
    store.dispatch(isAddingInInventory(false));
  }
}

/** Its notice leaves the change's own toast time to be read. */
async function renew(unitId: number, flushed: FlushResult, isRead: Promise<unknown>) {
  const isSynced = (await downloadInventory(unitId, { anew: true })) && (await isConfirmed(flushed));
  void isRead.then(() => {
    if (selectedUnitId() !== unitId) return;
    if (isSynced) toast.success(translate('dataHasBeenSynced'));
    else toast.error(translate('dataSyncFailed'));
  });
}

const log = (...lines: (string | undefined)[]) =>
  lines.forEach((line) => line && logConsolesOnCrashlytics(line));
