import { getItem, getJson } from '#/foundation/storage';
import type { Account } from '#/api/accounts';
import type { LoginInfo } from '#/api/signIn';
import { saveAccounts, saveNewAccounts, saveUserDetails } from '#/store/dashboardActions';
import { changeUnit } from '#/store/inventoryActions';
import type { SelectedUnit } from '#/store/inventory';
import { saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';

import { decodeToken } from './token';

/** The work of an entry into the homes: what a stored sign-in knows comes back into the store. */
export async function enterHome(): Promise<void> {
  const { dispatch, getState } = store;
  void getItem('accessCode').then((code) => code && dispatch({ type: 'SAVE_ACCESS_CODE', payload: code }));
  void getItem('rememberAccessCode').then(
    (remember) => remember && dispatch({ type: 'REMEMBER_ACCESS_CODE', payload: remember }),
  );

  if (!getState().signInReducer.loginInfo.success) {
    const loginInfo = await getJson<LoginInfo>('loginInfo');
    if (loginInfo) dispatch(saveLoginInfo(loginInfo));
  }
  const claims = decodeToken(await getItem('accessToken'));
  if (claims) dispatch(saveUserDetails(claims));
  const unit = await getJson<SelectedUnit>('unitData');
  const accounts = await getJson<Account[]>('accounts');
  if (accounts) dispatch(saveAccounts(accounts));
  dispatch(saveNewAccounts((await getJson<Account['accountId'][]>('updateSelectedAccounts')) ?? []));
  if (unit && !getState().inventoryReducer.selectedUnit) dispatch(changeUnit(unit));
}
