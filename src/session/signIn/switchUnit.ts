import { captureScope } from '#/api/scope';
import { clearItem, getJson, storeItem } from '#/foundation/storage';
import { withTimeout } from '#/foundation/withTimeout';
import { openDb } from '#/offline/db';
import { explainWait } from '#/offline/oneTab';
import { dropOtherUnits, flushCounts, isSettled } from '#/offline/sync/sync';
import { fetchUpdatedProducts } from '#/offline/unsent';
import { loadAccounts } from '#/store/accounts';
import { fetchDataOnUnitChange } from '#/store/dashboardActions';
import type { SelectedUnit } from '#/store/inventory';
import { setUpsyncInProgress, toggleInvAutoSyncEnableState } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { loginInfoOf, sameUnit } from '#/store/signedIn';
import { fetchLoginInfo, postLoginTracking, saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';
import type { TextKey } from '#/texts';

import { askUser, refreshDashboard } from '../dashboard';
import { asksForInventoryReminders } from './enterHome';
import { impersonate } from './signIn';

/** `switched`: the unit is the current one. `message` says what went wrong, or why nothing happened. */
export type SwitchResult = { switched: boolean; message?: TextKey };

let running = false;

/**
 * Changes to another of the user's units: counts are uploaded first, and the former unit stays until the service has
 * granted the new one. While counts are being uploaded, the store's `upsyncInProgress` is set.
 */
export async function switchUnit(unit: SelectedUnit): Promise<SwitchResult> {
  const { dispatch, getState } = store;
  dispatch(fetchDataOnUnitChange(true)); // the next accounts come with the service's own choice
  if (running) return { switched: false, message: 'dataSyncMessage' };
  const former = getState().inventoryReducer.selectedUnit;
  if (sameUnit(former?.unitId, unit.unitId)) return { switched: false };
  if (!isOnline()) return { switched: false, message: 'offlineMessage' };

  running = true;
  explainWait();
  try {
    if (former) {
      await reportOfflineSignIns(former);
      if (!(await sendCounts(former))) return { switched: false, message: 'dataSyncFailed' };
    }
    if (!(await impersonate(unit))) return { switched: false, message: 'somethingWentWrong' };
    await dropOtherUnits(unit.unitId); // refuses while one of them holds unsent rows
    if (!getState().inventoryReducer.autoSyncEnabled) dispatch(toggleInvAutoSyncEnableState(true));

    const isCurrent = captureScope();
    const accounts = loadAccounts();
    void accounts.then(() => (isCurrent() ? loadRest(unit) : undefined));
    await withTimeout(accounts); // the unit is already the current one: counting works without the accounts
    const { error } = getState().dashBoardReducer.accounts;
    return error ? { switched: true, message: 'somethingWentWrong' } : { switched: true };
  } finally {
    running = false;
  }
}

/** Kept while the app was opened without a connection. They are deleted whatever the service answers. */
async function reportOfflineSignIns({ unitId }: SelectedUnit): Promise<void> {
  const loginTimestamps = await getJson<string[]>('loginTrackTimestamp');
  if (!loginTimestamps?.length) return;
  void store.dispatch(postLoginTracking({ unitId, loginTimestamps }));
  void clearItem('loginTrackTimestamp');
}

/** Whether everything that was counted has arrived, or waits for a closed week. */
async function sendCounts({ unitId }: SelectedUnit): Promise<boolean> {
  const { length } = await fetchUpdatedProducts(openDb(), unitId);
  store.dispatch(setUpsyncInProgress(length > 0));
  const flushed = await flushCounts({ force: true });
  store.dispatch(setUpsyncInProgress(false));
  return isSettled(flushed);
}

/** Loads the dashboard, even when the login info has failed. */
async function loadRest({ unitId }: SelectedUnit): Promise<void> {
  const { dispatch } = store;
  const former = loginInfoOf();
  const info = await dispatch(fetchLoginInfo(unitId));
  if (info.outdated) return;
  if (info.ok) {
    void storeItem('loginInfo', JSON.stringify(info.data));
    if (asksForInventoryReminders()) askUser('reminders');
  } else if (former) dispatch(saveLoginInfo(former)); // the user is still the same
  await refreshDashboard();
}
