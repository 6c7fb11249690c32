/*
 * Fills the app's store with a signed-in user, their permissions and the sample answers, so that
 * components find the data they read. It must run before they are drawn, or they see the store
 * without it.
 */
import type { LoginInfo } from '#/api/signIn';
import { store } from '#/store/store';

import { answers } from './headerSamples';

/**
 * Read once at load, from an address ending in `?language=fr-CA` for example; without it the
 * language is en-US.
 */
const language = new URLSearchParams(globalThis.location.search).get('language') ?? 'en-US';

/**
 * Only exactly 'fr-CA' gives Canadian dollars; 'en-CA' would still give USD.
 */
const loginInfo: LoginInfo = {
  username: 'gallery',
  fullName: 'Grace Hill',
  enterpriseCode: 'DEMO',
  localizationKey: language,
  languageCode: language,
  currencyFormat: { currency: language === 'fr-CA' ? 'CAD' : 'USD' },
  unitId: 0,
};

const userDetails = {
  permissions: [
    'ACCESS_MOBILE_APP_ORDERING_MODULE',
    'ACCESS_MOBILE_APP_INVENTORY_MODULE',
    'TAKE_INVENTORY',
    'VIEW_BAR_CODES',
    'SHOW_PRODUCT_REBATES',
    'MANAGE_RECEIPTS',
    'CLOSE_RECEIPTS',
  ],
  unitId: '0',
  unitName: 'Harbour Kitchen',
  unitCode: '0042',
  credentialId: 7,
};

/** What the components read from the store: someone who may do everything, in a unit of their own. */
export function fillStore(): void {
  store.dispatch({ type: 'SAVE_LOGIN_INFO', payload: loginInfo });
  store.dispatch({ type: 'SAVE_USER_DETAILS', payload: userDetails });
  // These are the same answers that the tablet frame's page sends again with "Every request
  // succeeds".
  answers.forEach(store.dispatch);
}
