import Constants from 'expo-constants';
import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { getCalendars, getLocales } from 'expo-localization';
import { Dimensions, Platform } from 'react-native';

/** "web" follows Android wherever only two platforms are told apart. */
export const os: 'ios' | 'android' | 'web' =
  Platform.OS === 'ios' || Platform.OS === 'android' ? Platform.OS : 'web';

const widestPhoneWindow = 700;
const narrowestTablet = 600;

/** A phone that is held sideways has a window as wide as a tablet's. */
function isTabletInBrowser(): boolean {
  const { width, height } = Dimensions.get('screen');
  const isPhone =
    globalThis.matchMedia('(pointer: coarse)').matches && Math.min(width, height) < narrowestTablet;
  return !isPhone && Dimensions.get('window').width >= widestPhoneWindow;
}

/** Fixed for the life of the app. In a browser it is decided once, at the start. */
export const isTablet: boolean =
  os === 'web' ? isTabletInBrowser() : Device.deviceType === Device.DeviceType.TABLET;

/** The same, as rules and tables name it. */
export const form = isTablet ? 'tablet' : 'phone';
export type Form = typeof form;

export const appVersion: string =
  Application.nativeApplicationVersion ?? Constants.expoConfig?.version ?? '0.0.0';

const preferred = getLocales()[0];

/** The tag of the first language that the user prefers, such as "en-US". */
export const locale: string = preferred?.languageTag ?? 'en-US';

export const timeZone: string = getCalendars()[0]?.timeZone ?? 'UTC';

/** Such as "EST". */
export function getTimeZoneAbbr(now = new Date()): string {
  const parts = new Intl.DateTimeFormat('en-US', { timeZone, timeZoneName: 'short' }).formatToParts(now);
  return parts.find((part) => part.type === 'timeZoneName')?.value ?? '';
}
