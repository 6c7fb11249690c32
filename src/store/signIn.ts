import type { LoginInfo, SignInReply } from '#/api/signIn';
import type { Edition } from '#/texts';

import { request, sliceReducer } from './slice';
import { unread } from './unread';

// The current sign-in: who, in which language, and how its requests ended.

type Fields = {
  /** Not read: `#/texts` knows the language in force. */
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
    ...unread.signIn,
    signIn: request<SignInReply>('SIGN_IN'),
    loginInfo: request<LoginInfo>('GET_LOGIN_INFO'),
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
