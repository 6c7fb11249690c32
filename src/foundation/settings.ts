import { os } from './device';

// Read when the app is built (README, "Settings"). Each must be named in full, or the bundler leaves it out.

/** The service's address. Without a setting the browser version talks to the server that it came from. */
export const BASE_URL: string =
  process.env.EXPO_PUBLIC_SERVICE_URL || (os === 'web' ? globalThis.location.origin : '');

/** The address of the logo for enterprises that have none; empty for the app's own. */
export const DRAWER_LOGO: string = process.env.EXPO_PUBLIC_DEFAULT_LOGO || '';

export const ANDROID_APP_URL: string =
  process.env.EXPO_PUBLIC_ANDROID_STORE_URL || 'market://details?id=com.plenvia.brevana';
export const IOS_APP_URL: string =
  process.env.EXPO_PUBLIC_IOS_STORE_URL || 'itms-apps://apps.apple.com/search?term=Brevana';

export const PRIVACY_POLICY_URL: string =
  process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL || `${BASE_URL}/privacy-policy`;

/** Events and crash reports are collected only with a key. */
export const ANALYTICS_KEY: string = process.env.EXPO_PUBLIC_ANALYTICS_KEY || '';
export const ANALYTICS_HOST: string = process.env.EXPO_PUBLIC_ANALYTICS_HOST || '';

export const EMAIL_REGEX = '^[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\\.[a-zA-Z]{2,4}$';

// The app does not use these, and the README does not name them.
export const DEV_BASE_URL: string = process.env.EXPO_PUBLIC_DEV_SERVICE_URL || BASE_URL;
export const UAT_BASE_URL: string = process.env.EXPO_PUBLIC_UAT_SERVICE_URL || BASE_URL;
