import { getItem, getJson } from '#/foundation/storage';
import type { SelectedUnit } from '#/store/inventory';
import { isCurrentUnit } from '#/store/signedIn';
import { store } from '#/store/store';

import { decodeToken } from './token';

// The tabs of a browser share one stored sign-in. A tab that went on after another has changed it would show one user
// and act with the next one's token.

const channel = new BroadcastChannel('signIn');

/** Call it after the writes that change the sign-in or the unit have been issued. */
export function notifyOtherTabs(): void {
  void getItem('accessToken').then(() => channel.postMessage(null)); // the read waits for those writes
}

/** Reloads this tab when its user or its unit is no longer the stored one. Returns the function that stops it. */
export function watchOtherTabs(beforeRestart: () => void): () => void {
  channel.onmessage = async () => {
    if (!(await isReplaced())) return;
    beforeRestart();
    globalThis.location.reload();
  };
  return () => {
    channel.onmessage = null;
  };
}

// Not at every change: two tabs whose sign-on page signs in by itself would restart each other for ever.
async function isReplaced(): Promise<boolean> {
  const [token, unit] = await Promise.all([getItem('accessToken'), getJson<SelectedUnit>('unitData')]);
  const { dashBoardReducer, inventoryReducer } = store.getState();
  const { userDetails } = dashBoardReducer;
  if (!userDetails) return false;
  if (decodeToken(token)?.credentialId !== userDetails.credentialId) return true;
  return inventoryReducer.selectedUnit !== null && !(unit && isCurrentUnit(unit.unitId));
}
