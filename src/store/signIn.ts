import type { LoginInfo, Preference, SignInReply, Tokens } from '#/api/signIn';
import type { Edition } from '#/texts';

import { request, sliceReducer } from './slice';

// The current sign-in: who, in which language, and how its requests ended.

type Fields = {
  selectedLanguage: Edition | 'en';
  accessCode: string | null;
  rememberAccessCode: 'true' | 'false' | null;
  isRefreshTokenExpired: boolean;
  /** The dashboard has not yet done its work after a sign-in. */
  isRecentLoggedIn: boolean;
};

const fields: Fields = {
  selectedLanguage: 'en',
  accessCode: null,
  rememberAccessCode: null,
  isRefreshTokenExpired: false,
  isRecentLoggedIn: false,
};

export const signInReducer = sliceReducer({
  requests: {
    signIn: request<SignInReply>('SIGN_IN'),
    logout: request('LOGOUT_USER'),
    /** Of a fetch or a save, whichever answered last. */
    userPref: request<Preference[]>('USER_PREF'),
    impersonate: request<Tokens>('IMPERSONATE_UNIT'),
    loginInfo: request<LoginInfo>('GET_LOGIN_INFO'),
    policyAccepted: request('ACCEPT_PRIVACY_POLICY'),
    appVersion: request<{ value: string | null }>('GET_APP_VERSION'),
    deleteUserPref: request('DELETE_USER_PREF'),
  },
  fields,
  reset: 'RESET_SIGNIN',
  onReset: { isRefreshTokenExpired: false },
  onSignOut: ['signIn', 'userPref', 'impersonate', 'loginInfo'],
  setters: {
    CHANGE_LANGUAGE: 'selectedLanguage',
    IS_RECENT_LOGGED_IN: 'isRecentLoggedIn',
    SAVE_ACCESS_CODE: 'accessCode',
    REMEMBER_ACCESS_CODE: 'rememberAccessCode',
  },
  cases: {
    SAVE_LOGIN_INFO: (_, stored: LoginInfo) => ({
      loginInfo: { success: false, error: false, response: stored },
    }),
    REFRESH_TOKEN_EXPIRED: () => ({ isRefreshTokenExpired: true }),
  },
});
