import NetInfo from '@react-native-community/netinfo';
import { ComponentType, lazy, Suspense, useState } from 'react';

import { LoadFailed } from '#/components/controls/EmptyView';
import { Loader } from '#/components/layers/Loader';
import { loadDecoder } from '#/components/search/barcode/barcodeDecoder';
import { loadCamera } from '#/components/search/barcode/Scanner';
import { loadPictures } from '#/foundation/images';
import { importWithRetry } from '#/foundation/importWithRetry';
import { loadRecognizer } from '#/foundation/platform/speech';
import { useIsOnline } from '#/store/online';
import { translate } from '#/texts';

type Screens = typeof import('./lazyScreens').lazyScreens;

let loaded: Screens | undefined;

async function loadScreens(): Promise<Screens> {
  loaded ??= (await importWithRetry(() => import('./lazyScreens'))).lazyScreens;
  return loaded;
}

/** A screen whose code a browser loads when it is first opened, or earlier, by preloading. */
export function lazyScreen(name: keyof Screens): ComponentType {
  const Awaited = lazy<ComponentType>(async () => ({ default: (await loadScreens())[name] }));
  return function LazyScreen() {
    // Suspense shows the loader for at least 300 ms, even for code that is loaded. Chosen once: another component would
    // remount the screen.
    const [Screen] = useState<ComponentType>(() => loaded?.[name] ?? Awaited);
    return (
      <Suspense fallback={<Awaiting />}>
        <Screen />
      </Suspense>
    );
  };
}

/** The code keeps being asked for, so that the screen opens by itself once there is a connection. */
function Awaiting() {
  const isConnected = useIsOnline();
  if (isConnected) return <Loader />;
  return <LoadFailed message={translate('noInternet')} onRetry={() => void NetInfo.refresh()} />;
}

/** Preloads the remaining code and the pictures, so that the inventory works offline. */
export async function loadRemainingScreens(): Promise<void> {
  // A picture that failed to load stays blank. Code that fails to load is reported, and the error shows when its screen
  // is opened.
  await Promise.allSettled([
    loadPictures(),
    loadScreens(),
    import('#/components/controls/HtmlBody'), // missing later, after a new version, it would load the page anew in mid-work
    loadCamera(),
    loadDecoder(),
    loadRecognizer(),
  ]);
}
