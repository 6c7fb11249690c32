import { locale } from '#/foundation/device';
import { withTimeout } from '#/foundation/withTimeout';
import { clearFullStorage, StorageKey, storeItem } from '#/foundation/storage';
import { loginInfoOf } from '#/store/signedIn';
import { logOutUser, resetSignIn } from '#/store/signInActions';
import { store } from '#/store/store';
import { editionFor } from '#/texts';

import { forgetDashboard } from '../dashboard';
import { flushPendingWrites } from '../pendingWrites';
import { leaveScope } from './leaveScope';
import { notifyOtherTabs } from './otherTabs';

type Kept = Partial<Record<StorageKey, string | null | undefined>>;

let running: Promise<void> | undefined;

/**
 * Signs out at the service and on the device, whatever the service answers, and once however often it is called.
 * `leave` takes the user to the access-code screen.
 */
export function signOut(leave: () => void): Promise<void> {
  running ??= run(leave).finally(() => {
    running = undefined;
  });
  return running;
}

async function run(leave: () => void): Promise<void> {
  await flushPendingWrites();
  await withTimeout(store.dispatch(logOutUser()));
  const { accessCode, rememberAccessCode } = store.getState().signInReducer;
  const info = loginInfoOf();
  const language = info && editionFor(info);
  store.dispatch(resetSignIn());
  leave();
  clearDevice({
    deviceLanguage: locale,
    selectedLanguage: language?.edition,
    languageCode: language?.languageCode,
    iconName: info?.storefrontCode,
    accessCode,
    rememberAccessCode,
  });
}

/**
 * Empties the stored keys and both tokens, then writes again what has a value. None of the user's data is left to
 * render.
 */
export function clearDevice(kept: Kept = {}): void {
  leaveScope();
  void clearFullStorage();
  for (const [key, value] of Object.entries(kept)) if (value) void storeItem(key as StorageKey, value);
  store.dispatch({ type: 'CLEAR_STATES_0N_LOGOUT' });
  forgetDashboard();
  notifyOtherTabs();
}
