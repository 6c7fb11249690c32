import { ComponentType, lazy, Suspense, useState } from 'react';

import { Loader } from '#/components/layers/Loader';
import { loadPictures } from '#/foundation/images';
import { importWithRetry } from '#/foundation/importWithRetry';

type Load = () => Promise<ComponentType>;

const waiting = new Set<Load>();

const present = new Map<Load, ComponentType>();

/** A screen whose code a browser loads when it is first opened, or when there is time for it. */
export function lazyScreen(load: Load): ComponentType {
  waiting.add(load);
  const Awaited = lazy(async () => ({ default: await loaded(load) }));
  return function LazyScreen() {
    // React shows the loader for 300 ms at the least, also for code that is there. Chosen once: a change starts anew.
    const [Screen] = useState(() => present.get(load) ?? Awaited);
    return (
      <Suspense fallback={<Loader />}>
        <Screen />
      </Suspense>
    );
  };
}

async function loaded(load: Load): Promise<ComponentType> {
  const screen = await importWithRetry(load);
  present.set(load, screen);
  waiting.delete(load);
  return screen;
}

/** Brings the rest of the code and the pictures, so that the inventory is whole once the connection is gone. */
export async function loadRemainingScreens(): Promise<void> {
  await loadPictures(); // they are small, and a picture that was asked for in vain stays blank
  // A failure has been recorded, and shows when its screen is opened.
  for (const load of [...waiting]) await loaded(load).catch(() => undefined);
}
