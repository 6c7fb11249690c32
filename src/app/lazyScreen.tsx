import { ComponentType, lazy, Suspense, useState } from 'react';

import { Loader } from '#/components/layers/Loader';
import { loadDecoder } from '#/components/search/barcode/barcodeDecoder';
import { loadCamera } from '#/components/search/barcode/Scanner';
import { loadPictures } from '#/foundation/images';
import { importWithRetry } from '#/foundation/importWithRetry';
import { loadRecognizer } from '#/foundation/speech';

type Screens = typeof import('./lazyScreens').lazyScreens;

let loaded: Screens | undefined;

async function loadScreens(): Promise<Screens> {
  loaded ??= (await importWithRetry(() => import('./lazyScreens'))).lazyScreens;
  return loaded;
}

/** A screen whose code a browser loads when it is first opened, or when there is time for it. */
export function lazyScreen(name: keyof Screens): ComponentType {
  const Awaited = lazy<ComponentType>(async () => ({ default: (await loadScreens())[name] }));
  return function LazyScreen() {
    // React shows the loader for 300 ms at the least, also for code that is there. Chosen once: a change starts anew.
    const [Screen] = useState<ComponentType>(() => loaded?.[name] ?? Awaited);
    return (
      <Suspense fallback={<Loader />}>
        <Screen />
      </Suspense>
    );
  };
}

/** Brings the rest of the code and the pictures, so that the inventory is whole once the connection is gone. */
export async function loadRemainingScreens(): Promise<void> {
  // A picture that was asked for in vain stays blank. Code that fails is recorded, and shows when its screen is opened.
  await Promise.allSettled([loadPictures(), loadScreens(), loadCamera(), loadDecoder(), loadRecognizer()]);
}
