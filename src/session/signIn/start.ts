import { BackHandler, Linking } from 'react-native';

import type { Id } from '#/api/endpoint';
import type { LoginInfo } from '#/api/signIn';
import { logEvent } from '#/foundation/analytics';
import { appVersion, os } from '#/foundation/device';
import { withTimeout } from '#/foundation/withTimeout';
import { ask, withdrawQuestions } from '#/foundation/messages';
import { ANDROID_APP_URL, IOS_APP_URL } from '#/foundation/settings';
import { getItem, getJson, storeItem } from '#/foundation/storage';
import type { SelectedUnit } from '#/store/inventory';
import { loginInfoOf } from '#/store/signedIn';
import { fetchLoginInfo, getVersion, resetSignIn, saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { applyLoginInfo } from './language';
import { clearDevice } from './signOut';

/** Where the start screen goes on to; it waits while the user is asked, and for ever when a newer check has begun. */
type Start = { goTo: 'Landing' | 'DrawerNavigator' } | { stays: true };

let newest = 0;

/**
 * Resumes the stored sign-in and looks for a due upgrade. `onWait` tells that the user is being asked. Nobody waits long
 * for a slow line, as one can count without the service; what it says counts all the same when it comes.
 */
export async function startCheck(onWait: () => void): Promise<Start> {
  const mine = ++newest;
  const isStale = () => mine !== newest;
  withdrawQuestions();
  store.dispatch(resetSignIn());

  const unit = await getJson<SelectedUnit>('unitData');
  if (await getItem('accessToken')) {
    const resumed = resumeSignIn(unit?.unitId ?? '', isStale);
    const search = resumed.then((isResumed) => (isResumed ? findUpgrade() : null));
    const upgrade = (await withTimeout(resumed)) && (await withTimeout(search));
    if (isStale()) return { stays: true };
    if (upgrade) {
      onWait();
      if ((await askToUpgrade(upgrade)) === 'stays') return { stays: true };
    } else
      void search.then((late) => {
        if (late?.forced && !isStale()) void askToUpgrade(late);
      });
    if (store.getState().signInReducer.isRefreshTokenExpired) return endExpiredSignIn();
  }
  // A restored backup brings the unit back, but not the tokens.
  const isSignedIn = (await getItem('unitData')) && (await getItem('accessToken'));
  const goTo = isSignedIn ? 'DrawerNavigator' : 'Landing';
  return isStale() ? { stays: true } : { goTo };
}

/** False when the service gives no login info; then the stored one stays in force. */
async function resumeSignIn(unitId: Id, isStale: () => boolean): Promise<boolean> {
  const stored = await getJson<LoginInfo>('loginInfo');
  const { ok, data, outdated } = await store.dispatch(fetchLoginInfo(unitId));
  if (outdated) return false;
  if (!ok) {
    // At once: without the login info a count would be uploaded without its fiscal week.
    if (stored) store.dispatch(saveLoginInfo(stored));
    return false;
  }
  if (isStale()) return false;
  void storeItem('loginInfo', JSON.stringify(data));
  applyLoginInfo(data);
  const { enterpriseCode, enterpriseOrganizationId: enterpriseId } = data;
  logEvent('ApplicationLaunched', { enterpriseCode, enterpriseId });
  return true;
}

function endExpiredSignIn(): Start {
  const { accessCode, rememberAccessCode } = store.getState().signInReducer;
  const iconName = loginInfoOf()?.storefrontCode;
  store.dispatch(resetSignIn());
  clearDevice({ accessCode, rememberAccessCode, iconName });
  return { goTo: 'Landing' };
}

type Upgrade = { version: string; forced: boolean; link: string };

/** Null when none is due, or when the service doesn't say. */
async function findUpgrade(): Promise<Upgrade | null> {
  const policy = await store.dispatch(getVersion(true));
  if (!policy.ok) return null;
  const page = await store.dispatch(getVersion());
  if (!page.ok) return null;
  const [version = '', force] = (policy.data?.value ?? '').split('|');
  const link = page.data?.value || (os === 'ios' ? IOS_APP_URL : ANDROID_APP_URL);
  return isOlder(appVersion, version) ? { version, forced: force === 'true', link } : null;
}

/** Compares number by number: 1.9.0 is older than 1.10.0, and a missing part counts as 0. */
function isOlder(installed: string, required: string): boolean {
  const [mine, theirs] = [installed, required].map((version) =>
    version.split('.').map((part) => parseInt(part, 10) || 0),
  );
  for (let place = 0; place < Math.max(mine!.length, theirs!.length); place++) {
    const difference = (mine![place] ?? 0) - (theirs![place] ?? 0);
    if (difference) return difference < 0;
  }
  return false;
}

async function askToUpgrade({ version, forced, link }: Upgrade): Promise<'goes on' | 'stays'> {
  const title = translate('newVersionAvailable');
  const update = translate('update');
  if (!forced) {
    const buttons = { later: translate('noThanks'), update };
    const answer = await ask({ title, message: translate('normalUpdateMsg'), buttons });
    return answer === 'update' && (await openStore(link)) ? 'stays' : 'goes on';
  }
  // Only Android lets an app close itself: wherever it still runs, it asks again.
  for (;;) {
    await ask({ title, message: `${translate('forceUpdateMsg')} ${version}`, buttons: { update } });
    await openStore(link);
    if (os === 'android') BackHandler.exitApp();
  }
}

// `canOpenURL` denies the stores' schemes unless the manifests declare them; `openURL` rejects by itself.
const openStore = (link: string): Promise<boolean> =>
  Linking.openURL(link).then(
    () => true,
    () => false,
  );
