import { messageOf } from '#/api/pipeline';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { toast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { skipWhileBusy } from '#/foundation/queue';
import type { Change, ChangeOutcome } from '#/offline/sync/changes';
import { isConfirmed, makeChange } from '#/offline/sync/sync';
import { isOnline } from '#/store/online';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { showConnection, withLoader } from './loader';

/** For the crash report. */
export type ChangeLines = {
  sent?: string;
  done?: readonly string[];
  refused?: string;
  renewed?: string;
  notRenewed?: string;
};

export type Words = {
  /**
   * `done` shows when the service accepts; `renewed` replaces the usual notice once the inventory has been downloaded
   * again.
   */
  texts: { done?: TextKey; renewed?: TextKey; refused: TextKey };
  /** Follows the text `renewed`, such as the level that items were added to. */
  name?: string | null;
  /** A refusal is shown in the service's own words, where it has any. */
  showsMessage?: boolean;
  /** How the user learns that there is no connection. */
  offline: 'banner' | 'toast';
  lines?: ChangeLines;
};

/**
 * `unsent`: the service was not asked, so what the user has typed or chosen should stay. `unanswered`, only for a
 * change with `once`: it may have been made, which the next attempt finds out first.
 */
export type ChangeResult = ChangeOutcome['result'];

const skipSecond = skipWhileBusy();

/** Runs every inventory change that needs the service. Errors are shown here; the caller continues from the result. */
export async function changeInventory<Reply>(change: Change<Reply> & Words): Promise<ChangeResult> {
  const result = await skipSecond(async (): Promise<ChangeResult> => {
    const unitId = unitIdOf();
    if (unitId === null || !(change.isForced ? requireConnection() : requireService(change.offline)))
      return 'unsent';
    return withLoader(() => changeAndTell(unitId, change));
  });
  return result ?? 'unsent';
}

async function changeAndTell<Reply>(unitId: number, change: Change<Reply> & Words): Promise<ChangeResult> {
  const { texts, lines = {} } = change;
  const outcome = await makeChange(unitId, change, () => log(lines.sent));
  if (outcome.result === 'unsent') {
    toast.error(translate('dataSyncFailed'));
    return 'unsent';
  }
  if (outcome.result !== 'done') {
    log(lines.refused);
    const message = change.showsMessage && outcome.result === 'refused' && messageOf(outcome.reply);
    if (!change.onlyAsks) toast.error(message || translate(texts.refused));
    return change.once ? outcome.result : 'refused';
  }

  log(...(lines.done ?? []));
  if (texts.done) toast.success(translate(texts.done));
  // The download's notice is delayed, so that the change's own toast can be read.
  const isRead = pause(texts.done ? 2000 : 0);
  void outcome.renewed?.then(async (isComplete) => {
    log(isComplete ? lines.renewed : lines.notRenewed);
    await isRead;
    if (unitIdOf() !== unitId) return;
    const isGood = isComplete && (texts.renewed !== undefined || (await isConfirmed(outcome.flushed)));
    const notice = [translate(texts.renewed ?? 'dataHasBeenSynced'), change.name].filter(Boolean).join(' ');
    if (isGood) toast.success(notice);
    else toast.error(translate('dataSyncFailed'));
  });
  await (change.download === 'behind' ? pause(1000) : outcome.renewed);
  return 'done';
}

/** Whether the service can be asked now; if not, the user is told why. */
export function requireService(offline: Words['offline']): boolean {
  if ((offline === 'toast' && !requireConnection()) || !requireSync()) return false;
  const isConnected = isOnline();
  if (!isConnected) showConnection();
  return isConnected;
}

/** Without a connection, a toast says so. */
export function requireConnection(): boolean {
  const isConnected = isOnline();
  if (!isConnected) toast.error(translate('noInternet'));
  return isConnected;
}

/** With automatic sync off only counts can be changed, which the user is told. */
export function requireSync(): boolean {
  const { autoSyncEnabled } = store.getState().inventoryReducer;
  if (!autoSyncEnabled) toast.error(translate('dataSyncTurnedOffMsg'));
  return autoSyncEnabled;
}

const log = (...lines: (string | undefined)[]) =>
  lines.forEach((line) => line && logConsolesOnCrashlytics(line));
