import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import * as Font from 'expo-font';
import { ComponentType, useEffect, useState } from 'react';
import { LogBox } from 'react-native';

import { catchUncaughtErrors } from '#/foundation/analytics';
import { isTablet, os } from '#/foundation/device';

export const appIdentity = { name: 'Brevana', displayName: 'Brevana' } as const;

LogBox.ignoreAllLogs();
if (!__DEV__) catchUncaughtErrors();

/** Waits for the orientation lock and the fonts, then loads the app, whose styles are built as their files load. */
export function App({ loadRoot = loadMainRoot }: { loadRoot?: () => ComponentType }) {
  const [Root, setRoot] = useState<ComponentType | null>(null);

  useEffect(() => {
    void Promise.all([lockOrientation(), loadFaces()]).then(() => setRoot(() => rootOf(loadRoot)));
  }, [loadRoot]);
  return Root && <Root />;
}

function rootOf(load: () => ComponentType): ComponentType {
  if (os === 'web' && !globalThis.isSecureContext)
    return (require('./InsecurePage') as typeof import('./InsecurePage')).InsecurePage;
  return load();
}

const loadMainRoot = () => (require('./Root') as typeof import('./Root')).Root;

async function lockOrientation(): Promise<void> {
  if (os === 'web') return; // a browser has no lock
  await lockAsync(isTablet ? OrientationLock.LANDSCAPE : OrientationLock.PORTRAIT_UP).catch(() => undefined);
}

const faces = {
  'Lato-Black': require('@expo-google-fonts/lato/900Black/Lato_900Black.ttf'),
  'Lato-BlackItalic': require('@expo-google-fonts/lato/900Black_Italic/Lato_900Black_Italic.ttf'),
  'Lato-Bold': require('@expo-google-fonts/lato/700Bold/Lato_700Bold.ttf'),
  'Lato-BoldItalic': require('@expo-google-fonts/lato/700Bold_Italic/Lato_700Bold_Italic.ttf'),
  'Lato-Italic': require('@expo-google-fonts/lato/400Regular_Italic/Lato_400Regular_Italic.ttf'),
  'Lato-Light': require('@expo-google-fonts/lato/300Light/Lato_300Light.ttf'),
  'Lato-LightItalic': require('@expo-google-fonts/lato/300Light_Italic/Lato_300Light_Italic.ttf'),
  'Lato-Regular': require('@expo-google-fonts/lato/400Regular/Lato_400Regular.ttf'),
  'Lato-Thin': require('@expo-google-fonts/lato/100Thin/Lato_100Thin.ttf'),
  'Lato-ThinItalic': require('@expo-google-fonts/lato/100Thin_Italic/Lato_100Thin_Italic.ttf'),
};

// Almost every text uses the last two; no text uses a face that is not named here.
async function loadFaces(): Promise<void> {
  void load('Lato-Italic', 'Lato-BoldItalic');
  await load('Lato-Regular', 'Lato-Bold');
}

const load = (...names: (keyof typeof faces)[]) =>
  Font.loadAsync(Object.fromEntries(names.map((name) => [name, faces[name]]))).catch(() => undefined);
