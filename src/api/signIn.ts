import { os } from '#/foundation/device';
import { getItem } from '#/foundation/storage';
import type { Branding } from '#/foundation/theme';

import { addressOf, del, endpoint, get, Id, post, put } from './endpoint';
import { API_URL, LOGIN_TRACKING } from './paths';
import { fetchWithTimeout } from './timeout';

// Sign-in, tokens, the settings of the signed-in user, and preferences.

export type Credentials = { username: string; password: string };

export type Tokens = { token: string; refreshToken: string };

/** `policyAccepted` is "1" when the user has accepted the privacy policy; a single sign-on doesn't tell. */
export type SignInReply = Tokens & { policyAccepted?: string };

/** The settings of the signed-in user for the current unit. */
export type LoginInfo = Branding & {
  username: string;
  fullName: string | null;
  enterpriseCode: string;
  enterpriseOrganizationId?: number | null;
  localizationKey?: string | null;
  languageCode?: string | null;
  storefrontCode?: string | null;
  currencySymbol?: string | null;
  currencyFormat?: { currency?: string | null } | null;
  organizationRuleset?: { useInventoryFiscalPeriod?: boolean; enableEmailVerification?: boolean } | null;
  /** Inventory is counted in cases only, but for products that can be split. */
  hideEachOnMasterInventory?: boolean;
  /** The count of a catch-weight product is a weight. */
  takeCatchWeightInventoryByWeight?: boolean;
  showContactInfoVerificationPopUp?: boolean;
  /** 0 for a user of several units. */
  unitId: number;
};

type PreferenceName = 'primaryUnitId' | 'primaryUnitSelectionSkipped' | 'showHideProdTableColTab';
export type NewPreference = { prefName: PreferenceName; prefValue: number | string; status: 1 };
export type Preference = { id?: number; prefName: string; prefValue: number | string; status: number };

/** When the home was opened: whole seconds, as text. */
type LoginTimes = { unitId: Id; loginTimestamps: string[] };

export const signIn = endpoint((credentials: Credentials) =>
  post.record<SignInReply>('SIGNIN', { body: credentials, token: 'none' }),
);

export const ssoLogin = endpoint((signOn: string) =>
  post.record<SignInReply>('SSO_LOGIN', { token: { signOn } }),
);

/**
 * What the service says of an enterprise's access code, whatever the status. The request must carry none of the usual
 * headers.
 */
export async function getSignOnPage(code: string): Promise<string> {
  const { text } = await fetchWithTimeout(addressOf(API_URL.CUSTOMER_PORTAL, code));
  return text;
}

export const refreshToken = endpoint(() => get<{ token: string }>('REFRESH_TOKEN', {}, { token: 'refresh' }));

export const logOut = async () => endSession(await getItem('refreshToken'));
const endSession = endpoint((held: string | null) => post('LOGOUT', { body: { refreshToken: held } }));

export const acceptPolicy = endpoint(() => put('ACCEPT_POLICY', { body: {} }));

export const getLoginInfo = endpoint((unitId: Id = '') =>
  get.record<LoginInfo>('GET_LOGIN_INFO', { unitId }),
);

export const impersonateUnit = endpoint((unitId: Id) =>
  post.record<Tokens>('IMPERSONATE_UNIT', { at: unitId }),
);

export const getUserPref = endpoint((suffix: '/all') =>
  get.list<Preference>(`${API_URL.USER_PREFERNCE}${suffix}`),
);

export const createUserPref = endpoint((preference: NewPreference) =>
  post('USER_PREFERNCE', { body: preference }),
);

export const deleteUserPref = endpoint((id: number) => del('USER_PREFERNCE', { at: id }));

/** The version that the service asks for, as "2.4.0|true" when it is required; or the address of the store page. */
export const getAppVersion = endpoint((version: boolean = false) => {
  const platform = os === 'ios' ? 'ios' : 'android';
  const propertyName = version ? `zr.app.version.${platform}` : `zr.${platform}.app.url`;
  return get<{ value: string | null }>('GET_APP_VERSION', { propertyName });
});

export const loginTracking = endpoint((times: LoginTimes) => post(LOGIN_TRACKING, { body: times }));
