/*
 * Makes the creators for signing in and out, the user's preferences and the stored sign-in data;
 * request creators call the service, while plain ones act on `signInReducer` without it.
 */
import * as api from '#/api';
import type { LoginInfo } from '#/api/signIn';
import type { Edition } from '#/texts';

import { plainAction, requestAction } from './slice';

export const signInUser = requestAction('SIGN_IN', api.signIn);
/**
 * Shares its stem with `signInUser`, so both ways of signing in fill the one `signIn` record.
 */
export const ssoTokenLogin = requestAction('SIGN_IN', api.ssoLogin);
export const logOutUser = requestAction('LOGOUT_USER', api.logOut);
export const fetchLoginInfo = requestAction('GET_LOGIN_INFO', api.getLoginInfo);
export const unitImpersonate = requestAction('IMPERSONATE_UNIT', api.impersonateUnit);
export const fetchUserPref = requestAction('USER_PREF', api.getUserPref);
/**
 * Also under USER_PREF: the answer to a save replaces the fetched preferences in the record.
 */
export const setUserPref = requestAction('USER_PREF', api.createUserPref);
export const userPrefDelete = requestAction('DELETE_USER_PREF', api.deleteUserPref);
export const acceptPrivacyPolicy = requestAction('ACCEPT_PRIVACY_POLICY', api.acceptPolicy);
export const getVersion = requestAction('GET_APP_VERSION', api.getAppVersion);
/** No slice keeps its outcome. */
export const postLoginTracking = requestAction('POST_LOGIN_TRACKING', api.loginTracking);

export const resetSignIn = plainAction('RESET_SIGNIN');
/**
 * Fills `loginInfo` with both flags false, unlike an answered request.
 */
export const saveLoginInfo = plainAction<LoginInfo>('SAVE_LOGIN_INFO');
export const cahngeLanguage = plainAction<Edition>('CHANGE_LANGUAGE');
export const switchRecentLoggedIn = plainAction<boolean>('IS_RECENT_LOGGED_IN');
