import { Dimensions, ImageSourcePropType, PixelRatio, useWindowDimensions } from 'react-native';

import { isTablet, os } from './device';
import { logo } from './images';
import { DRAWER_LOGO } from './settings';

// Sizes are given for a design screen and scaled to the window. The window is read once, when this file loads, and
// styles are built once.

const { width, height } = Dimensions.get('window');

// A device started in the other orientation may not have rotated yet: phones will be in portrait, tablets in landscape.
const willRotate = os !== 'web' && (isTablet ? height > width : width > height);

export const screenWidth = willRotate ? height : width;
export const screenHeight = willRotate ? width : height;

const [shortSide, longSide] = isTablet ? [768, 1024] : [320, 568];
const [designWidth, designHeight] =
  screenHeight > screenWidth ? [shortSide, longSide] : [longSide, shortSide];

export const widthScale = (size: number) => (screenWidth / designWidth) * size;
export const heightScale = (size: number) => (screenHeight / designHeight) * size;

/**
 * Multiplies a width from the start: it is below 1 once the window has become narrower, beside another one, turned, or with an
 * enlarged page.
 */
export const useNarrowing = () => Math.min(1, useWindowDimensions().width / screenWidth);

/** Grows only part of the way with the screen: for texts, icons, circles and badges. */
export const normalize = (size: number, factor = 0.5) => size + (widthScale(size) - size) * factor;

let textScale = 1;

/** A browser has no text size that apps follow; this stands in for it. Call it before any style is built. */
export function setTextScale(scale: number): void {
  textScale = scale;
}

/** The size of a text: every text style asks here. */
export const textSize = (size: number) => normalize(size) * textScale;

/** The user has enlarged the text size: what overlays a picture or shares a line may need its own space. */
export const isTextEnlarged = () => textScale * PixelRatio.getFontScale() > 1;

/** `app/App` loads the faces that texts use: name a further one there, too. */
export const FONT_FAMILY = {
  LatoBlack: 'Lato-Black',
  LatoBlackItalic: 'Lato-BlackItalic',
  LatoBold: 'Lato-Bold',
  LatoBoldItalic: 'Lato-BoldItalic',
  LatoItalic: 'Lato-Italic',
  LatoLight: 'Lato-Light',
  LatoLightItalic: 'Lato-LightItalic',
  LatoRegular: 'Lato-Regular',
  LatoThin: 'Lato-Thin',
  LatoThinItalic: 'Lato-ThinItalic',
} as const;

export const colors = {
  buttonBgColor: '#0336FF',
  disbaledButton: '#90CAF9',
  modalBackground: 'rgba(0,0,0,0.6)',
  white: 'rgb(255,255,255)',
  black: 'rgb(0,0,0)',
  screenBackground: '#FAFAFA',
  green: '#009688',
  areaCardBgColor: 'rgba(242, 214, 196, 0.14)',
  placeCardBgColor: 'rgba(206, 229, 204, 0.14)',
  offWhite: '#FAFAFA',
  skyBlue: '#90CAF9',
  grey: '#757575',
  greyBlack: '#687576',
  blackShade: '#212121',
  blueShade: '#0336FF',
  gray: '#F5F5F5',
  yellow: '#F19436',
  seaGreen: '#006C6F',
  /** The background of a selected tab. */
  paleTeal: '#E9F8F8',
  aboveFiftyProgressColor: '#19AADE',
  lessThanSixteenProgressColor: '#DE542C',
  greaterThanSixteenProgressColor: '#EF7E32',
  aboveFiftyProgressColorMiddle: '#1BD4D4',
  greaterThanSixteenProgressColorMiddle: '#EABD3B',
  grayScale1: '#EEEEEE',
  shallowGreen: '#EBF5EA',
  grayBlueShed: '#F5F6FA',
  redShade: '#D4483F',
  appleGreen: '#67AC5C', // dots and icons: too pale for a text
  greenText: '#3B7A31',
  error: '#E25241', // borders, bars and icons: too pale for a text
  errorText: '#C62828',
  warning: '#F5B53F',
  warningText: '#9A5300',
  refresh: '#2196F3',
  grayScale2: '#9E9E9E',
  orange: '#EE772F',
  borderGray: '#E0E0E0',
  rule: '#DFE2E2',
  themePrimary: '#EF7E32',
  themeSecondary: '#F2D6C4',
  themeText: 'white',
  lightPink: '#FCF5F1',
  orangeDot: '#F12417',
  grayScale3: '#616161',
  selectedTab: 'rgb(141,156,163)',
  lightBlue: '#E3F2FD3D',
  highlight: '#E3F2FD',
  pink: '#EB548C',
  badge: '#D12D6E', // dark enough for a white number
  tabBackground: '#F5F6FA',
  lightYellow: '#FBE08F',
  paleYellow: '#FEF8E4',
  disabledGray: '#BDBDBD',

  // The app does not use these.
  lightSeaGreen: '#AAE1E1',
  navyBlue: 'rgb(49,0,255)',
  itemSeparator: 'rgb(246,246,246)',
  lightGray: 'rgb(171,171,173)',
  cardBgColor: 'rgba(179,157,219,0.1)',
  veryLightPink: 'rgb(253,245,240)',
  shadowColor: os === 'ios' ? 'rgba(0, 24, 106,0.18)' : 'rgba(0, 24, 106,0.9)',
} as const;

const textLook =
  (fontFamily: string) =>
  (size: number, color: string = colors.blackShade) => ({ color, fontFamily, fontSize: textSize(size) });

/** For the styles of a text: its face, its size in design units, and its colour. */
export const textRegular = textLook(FONT_FAMILY.LatoRegular);
export const textBold = textLook(FONT_FAMILY.LatoBold);

/** What an enterprise sets of its own; any of it may be missing or empty. */
export type Branding = {
  logoUrl?: string | null;
  zrApplicationTheme?: {
    primary?: string | null;
    secondary?: string | null;
    primarytext?: string | null;
  } | null;
};
type ThemeColors = { primary: string; secondary: string; text: string };

export const menuColors: ThemeColors = {
  primary: colors.themePrimary,
  secondary: colors.themeSecondary,
  text: colors.themeText,
};
export const railColors: ThemeColors = {
  primary: '#455A64',
  secondary: colors.selectedTab,
  text: colors.themeText,
};

/** Each colour falls back on its own. */
export function enterpriseTheme(info: Branding | null | undefined, fallbacks: ThemeColors): ThemeColors {
  const theme = info?.zrApplicationTheme;
  return {
    primary: theme?.primary || fallbacks.primary,
    secondary: theme?.secondary || fallbacks.secondary,
    text: theme?.primarytext || fallbacks.text,
  };
}

export function headerLogo(info: Branding | null | undefined): ImageSourcePropType {
  if (info?.logoUrl) return { uri: `${info.logoUrl}Header_45@3x.png` };
  return DRAWER_LOGO ? { uri: DRAWER_LOGO } : logo;
}
