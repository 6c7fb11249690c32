import type { Account } from '#/api/accounts';
import type { LoginInfo } from '#/api/signIn';
import { changeIcon, getIconName } from '#/foundation/platform/appIcon';
import { os } from '#/foundation/device';
import { clearItem, getItem, getJson, storeItem } from '#/foundation/storage';
import { newStamp, resumeAutoSync } from '#/offline/sync/sync';
import { saveAccounts, saveNewAccounts, saveUserDetails } from '#/store/dashboardActions';
import type { SelectedUnit } from '#/store/inventory';
import { changeUnit } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { countsByWeek } from '#/store/read';
import { loginInfoOf } from '#/store/signedIn';
import { postLoginTracking, saveLoginInfo, switchRecentLoggedIn } from '#/store/signInActions';
import { store } from '#/store/store';

import { restoreWeek } from '../fiscalWeek';
import { askUser, DashboardData, loadDashboard, postponeDashboard } from '../dashboard';
import { hasPermission } from '../rights';
import { decodeToken } from './token';

/** Runs once each time the home screens are entered: restores what a stored sign-in knows, and loads the dashboard. */
export async function enterHome(): Promise<{ isOffline: boolean }> {
  const { dispatch, getState } = store;
  const isFreshSignIn = getState().signInReducer.isRecentLoggedIn;
  void resumeAutoSync();
  const unit = await restoreSignIn();
  void adoptIcon();

  dispatch(switchRecentLoggedIn(false));
  const isOffline = !(await isReachable());
  await recordSignInTime(unit, isOffline);
  if (isOffline) {
    postponeDashboard();
    return { isOffline };
  }
  void loadDashboard();
  if (isFreshSignIn) askUser(duePrompts());
  return { isOffline };
}

async function restoreSignIn(): Promise<SelectedUnit | null> {
  const { dispatch, getState } = store;
  void getItem('accessCode').then((code) => code && dispatch({ type: 'SAVE_ACCESS_CODE', payload: code }));
  void getItem('rememberAccessCode').then(
    (remember) => remember && dispatch({ type: 'REMEMBER_ACCESS_CODE', payload: remember }),
  );
  if (!getState().signInReducer.loginInfo.success) await restoreLoginInfo();
  const claims = decodeToken(await getItem('accessToken'));
  if (claims) dispatch(saveUserDetails(claims));
  const unit = await getJson<SelectedUnit>('unitData');
  const accounts = await getJson<Account[]>('accounts');
  if (accounts) dispatch(saveAccounts(accounts));
  dispatch(saveNewAccounts((await getJson<number[]>('updateSelectedAccounts')) ?? []));
  await restoreWeek();
  if (unit && !getState().inventoryReducer.selectedUnit) dispatch(changeUnit(unit));
  return unit;
}

/** The user's data stored on the device is the fallback for a failed request. */
async function restoreLoginInfo(): Promise<void> {
  const info = await getJson<LoginInfo>('loginInfo');
  if (info) store.dispatch(saveLoginInfo(info));
}

/** The launcher icon follows the enterprise's storefront from the second one on. */
async function adoptIcon(): Promise<void> {
  const storefront = loginInfoOf()?.storefrontCode;
  if (os !== 'ios' || !storefront) return;
  const former = await getItem('iconName');
  void storeItem('iconName', storefront);
  if (former && former !== storefront) await changeIcon(getIconName(storefront));
}

const settlingTime = 1000;

/** Right after the start the connection may not be settled yet, which counts as offline: wait a moment for it. */
function isReachable(): Promise<boolean> {
  if (isOnline()) return Promise.resolve(true);
  return new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer);
      unsubscribe();
      resolve(isOnline());
    };
    const timer = setTimeout(finish, settlingTime);
    const unsubscribe = store.subscribe(() => isOnline() && finish());
  });
}

/** The times of offline openings are stored, and sent at the next online one. */
async function recordSignInTime(unit: SelectedUnit | null, isOffline: boolean): Promise<void> {
  const loginTimestamps = [...((await getJson<string[]>('loginTrackTimestamp')) ?? []), newStamp()];
  if (isOffline) return storeItem('loginTrackTimestamp', JSON.stringify(loginTimestamps));
  if (unit) void store.dispatch(postLoginTracking({ unitId: unit.unitId, loginTimestamps }));
  void clearItem('loginTrackTimestamp');
}

function duePrompts(): DashboardData['prompts'] {
  if (loginInfoOf()?.showContactInfoVerificationPopUp) return 'contact';
  return asksForInventoryReminders() ? 'reminders' : null;
}

/** Only users who can close a fiscal week's inventory are reminded of the open weeks. */
export const asksForInventoryReminders = (): boolean =>
  countsByWeek(store.getState()) &&
  hasPermission('TAKE_INVENTORY') &&
  hasPermission('ACCESS_MOBILE_APP_INVENTORY_MODULE') &&
  hasPermission('VIEW_INVENTORY_LIST') &&
  hasPermission('CLOSE_INVENTORY');
