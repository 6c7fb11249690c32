import type { LoginInfo } from '#/api/signIn';
import { asRecord } from '#/store/read';
import { store } from '#/store/store';

// The enterprise's settings that affect counting.

export type Login = Pick<LoginInfo, 'hideEachOnMasterInventory' | 'takeCatchWeightInventoryByWeight'> | null;

/** null matches no row. */
export const selectedUnitId = (state = store.getState()): number | null =>
  state.inventoryReducer.selectedUnit?.unitId ?? null;

export const currentLogin = (state = store.getState()): LoginInfo | null =>
  asRecord(state.signInReducer.loginInfo, 'username');
