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
import { asRecord } from '#/store/read';
import { fetchLoginInfo, getVersion, resetSignIn, saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { applyLoginInfo, applyStoredLanguage } from './language';
import { clearDevice } from './signOut';

/** Where the start screen goes on to; it waits while the user is asked, and for ever when a newer check has begun. */
type Start = { goTo: 'Landing' | 'DrawerNavigator' } | { stays: true };

let newest = 0;

/** Resumes the stored sign-in and looks for a due upgrade. `onWait` tells that the user is being asked. */
export async function startCheck(onWait: () => void): Promise<Start> {
  const mine = ++newest;
  const isStale = () => mine !== newest;
  withdrawQuestions();
  store.dispatch(resetSignIn());

  const unit = await getJson<SelectedUnit>('unitData');
  if (await getItem('accessToken')) {
    const info = await askForLoginInfo(unit?.unitId ?? '');
    if (isStale()) return { stays: true };
    if (info?.ok) {
      void storeItem('loginInfo', JSON.stringify(info.data));
      applyLoginInfo(info.data);
      const { enterpriseCode, enterpriseOrganizationId: enterpriseId } = info.data;
      logEvent('ApplicationLaunched', { enterpriseCode, enterpriseId });
      const upgrade = await withTimeout(findUpgrade());
      if (isStale()) return { stays: true };
      if (upgrade) {
        onWait();
        if ((await askToUpgrade(upgrade)) === 'stays') return { stays: true };
      }
    } else await applyStoredLanguage();
    if (store.getState().signInReducer.isRefreshTokenExpired) return endExpiredSignIn();
  }
  // A restored backup brings the unit back, but not the tokens.
  const isSignedIn = (await getItem('unitData')) && (await getItem('accessToken'));
  const goTo = isSignedIn ? 'DrawerNavigator' : 'Landing';
  return isStale() ? { stays: true } : { goTo };
}

/** Null after a timeout: a user in a cold store can count without it. */
async function askForLoginInfo(unitId: Id) {
  const stored = await getJson<LoginInfo>('loginInfo');
  const request = store.dispatch(fetchLoginInfo(unitId));
  const answer = await withTimeout(request);
  if (!answer)
    void request.then((late) => {
      // At once: without the login info a count would be uploaded without its fiscal week.
      if (!late.ok && !late.outdated && stored) store.dispatch(saveLoginInfo(stored));
    });
  return answer?.outdated ? null : answer;
}

function endExpiredSignIn(): Start {
  const { accessCode, rememberAccessCode, loginInfo } = store.getState().signInReducer;
  store.dispatch(resetSignIn());
  clearDevice({ accessCode, rememberAccessCode, iconName: asRecord(loginInfo, 'username')?.storefrontCode });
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
