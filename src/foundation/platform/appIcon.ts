import { os } from '../device';

const ownIcons = [
  'ZRGreenleaf',
  'ZRHaystack',
  'ZRSilver',
  'ZRSkyblue',
  'ZRSkynight',
  'ZRSunset',
  'VANTOR',
  'ZPL',
  'TULMEN',
] as const;
type IconName = (typeof ownIcons)[number] | 'TAVOR';

/** The launcher icon of an enterprise's storefront. */
export const getIconName = (storefrontCode: string | null | undefined): IconName =>
  ownIcons.find((icon) => icon === storefrontCode) ?? 'TAVOR';

/** Only iOS can show another launcher icon; elsewhere nothing happens. */
export async function changeIcon(name: IconName): Promise<void> {
  if (os !== 'ios') return;
  const { setAlternateAppIcon, supportsAlternateIcons } = await import('expo-alternate-app-icons');
  if (supportsAlternateIcons) await setAlternateAppIcon(name).catch(() => undefined);
}
