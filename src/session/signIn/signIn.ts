import type { Id } from '#/api/endpoint';
import type { SignInReply, Tokens } from '#/api/signIn';
import { logEvent, setUserId } from '#/foundation/analytics';
import { clearItem, StorageKey, storeItem } from '#/foundation/storage';
import type { UserDetails } from '#/store/dashboard';
import { saveUserDetails } from '#/store/dashboardActions';
import type { SelectedUnit } from '#/store/inventory';
import { changeUnit, forgetUnit } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { servesSeveral } from '#/store/signedIn';
import { fetchLoginInfo, fetchUserPref, switchRecentLoggedIn, unitImpersonate } from '#/store/signInActions';
import { store } from '#/store/store';
import { translate, translationKeys } from '#/texts';

import { forgetDashboard } from '../dashboard';
import { flushPendingWrites } from '../pendingWrites';
import { applyLoginInfo } from './language';
import { leaveScope } from './leaveScope';
import { notifyOtherTabs } from './otherTabs';
import { decodeToken } from './token';

// Leads from an accepted sign-in to the home screens, or to the screen that still has a question.

/**
 * `policy`: goes on once a new user has accepted the privacy policy. Tokens and login info were stored before, and the
 * tokens may have been renewed since.
 */
export type SignInFlow = 'password' | 'singleSignOn' | 'policy';

export type Next =
  | { route: 'DrawerNavigator' }
  | { route: 'PrivacyPolicy'; params: { showBack: false } }
  | { route: 'PrimaryUnit'; params: { fromSSO: boolean } }
  | { route: 'SelectUnit'; params: { title: string; toSetPrimary: false; fromWebView: boolean } }
  /** The user stays on the screen, and a new press starts over. Null shows no message. */
  | { message: 'refused' | 'noInternet' | 'somethingWentWrong' | null };

/** Continues the sign-in from the service's response. */
export async function continueSignIn(flow: SignInFlow, answer: SignInReply): Promise<Next> {
  const { dispatch } = store;
  const isNew = flow !== 'policy';
  const fromSSO = flow === 'singleSignOn';
  const claims = isNew ? adoptTokens(answer) : readClaims(answer);
  if (!claims) return { message: 'refused' };
  // A start with a token and a unit leads to the homes: an earlier user's unit must not open them before this sign-in
  // is complete.
  if (isNew) void clearItem('unitData');
  if (fromSSO) dispatch(switchRecentLoggedIn(true)); // with a password, the button's handler has already done so

  if (flow === 'password' && answer.policyAccepted !== '1') {
    if (!(await takeLoginInfo(flow))) return stopped('somethingWentWrong');
    return isOnline() ? { route: 'PrivacyPolicy', params: { showBack: false } } : stopped(null);
  }

  if (!servesSeveral(claims.unitId)) {
    takeUnit(unitOf(claims.unitId, claims));
    const hasInfo = !isNew || (await takeLoginInfo(flow));
    return hasInfo ? { route: 'DrawerNavigator' } : stopped('somethingWentWrong');
  }

  void storeItem('credentialId', String(claims.credentialId));
  if (isNew && !isOnline()) return stopped(null);
  const preferences = await dispatch(fetchUserPref('/all'));
  if (!preferences.ok || preferences.outdated) return stopped(null);
  const valueOf = (name: string) => preferences.data.find(({ prefName }) => prefName === name)?.prefValue;
  const choosePrimary: Next = { route: 'PrimaryUnit', params: { fromSSO } };

  const primary = valueOf('primaryUnitId');
  if (primary === undefined) {
    if (String(valueOf('primaryUnitSelectionSkipped')) !== '1') return choosePrimary;
    const title = translate('SelectUnitToLogin');
    return { route: 'SelectUnit', params: { title, toSetPrimary: false, fromWebView: fromSSO } };
  }

  void storeItem('primaryUnitId', String(primary));
  const granted = await dispatch(unitImpersonate(primary));
  if (granted.outdated) return stopped(null);
  if (!granted.ok) {
    const isUnknown = (granted.data as { error?: unknown } | null)?.error === 'Invalid unitId.';
    return isUnknown && isNew ? choosePrimary : stopped('somethingWentWrong');
  }
  const ofUnit = decodeToken(granted.data.token);
  if (!ofUnit) return stopped('somethingWentWrong');
  // It carries the token from before the impersonation, and would be outdated by the change of unit.
  const hasInfo = await takeLoginInfo(flow, primary);
  adoptTokens(granted.data);
  takeUnit(unitOf(primary, ofUnit));
  return hasInfo ? { route: 'DrawerNavigator' } : stopped('somethingWentWrong');
}

/** Signs in to a unit that the user has chosen from the list. The language stays as it is until the next start. */
export async function signInToUnit(unit: SelectedUnit): Promise<boolean> {
  if (!(await impersonate(unit))) return false;
  const info = await store.dispatch(fetchLoginInfo(unit.unitId));
  if (!info.ok || info.outdated) return false;
  void storeItem('loginInfo', JSON.stringify(info.data));
  return true;
}

/** Makes it the current unit once the service has granted it; until then nothing changes. */
export async function impersonate(unit: SelectedUnit): Promise<boolean> {
  await flushPendingWrites();
  const granted = await store.dispatch(unitImpersonate(unit.unitId));
  if (!granted.ok || granted.outdated || !adoptTokens(granted.data)) return false;
  takeUnit(unit);
  return true;
}

/** Keeps both tokens, and puts the rights in them in force. Null when they can't be read; then nothing has changed. */
export function adoptTokens(answer: Tokens): UserDetails | null {
  if (!decodeToken(answer.token)) return null;
  leaveScope();
  // Issued together: no request may come between them.
  void storeItem('accessToken', answer.token);
  void storeItem('refreshToken', answer.refreshToken);
  notifyOtherTabs();
  return readClaims(answer);
}

const keysOfUnit: readonly StorageKey[] = [
  'accounts',
  'updateSelectedAccounts',
  'selectedFiscal',
  'inventorySummary',
  'reminderDate',
  'reminderSetOn',
  'repeatDay',
];

/**
 * Makes it the current unit, now and at the next start. What the store and the device hold of the former unit is
 * cleared.
 */
function takeUnit(unit: SelectedUnit): void {
  leaveScope();
  for (const key of keysOfUnit) void clearItem(key);
  store.dispatch(forgetUnit());
  forgetDashboard();
  store.dispatch(changeUnit(unit));
  void storeItem('unitData', JSON.stringify(unit));
  notifyOtherTabs();
}

function readClaims({ token }: Tokens): UserDetails | null {
  const claims = decodeToken(token);
  if (claims) store.dispatch(saveUserDetails(claims));
  return claims;
}

const unitOf = (unitId: number | string, { unitName, unitCode }: UserDetails): SelectedUnit => ({
  unitId: Number(unitId),
  unitName,
  unitCode,
});

async function takeLoginInfo(flow: SignInFlow, unitId?: Id): Promise<boolean> {
  const answer = await store.dispatch(fetchLoginInfo(unitId));
  if (!answer.ok || answer.outdated) return false;
  const info = answer.data;
  if (flow !== 'policy') {
    const enterpriseId = String(info.enterpriseOrganizationId ?? 0);
    setUserId(enterpriseId);
    logEvent('SignIn', { enterpriseId, enterpriseCode: info.enterpriseCode ?? '' });
  }
  if (flow !== 'singleSignOn') applyLoginInfo(info); // else the user's language counts from the next start
  if (flow === 'password' && info.fullName && translationKeys.some((key) => key === info.localizationKey))
    void storeItem('userFullName', info.fullName);
  void storeItem('loginInfo', JSON.stringify(info));
  return true;
}

/** A lost connection is the better explanation. */
const stopped = (message: 'somethingWentWrong' | null): Next => ({
  message: isOnline() ? message : 'noInternet',
});
