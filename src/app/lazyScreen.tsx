import { ComponentType, lazy, Suspense } from 'react';

import { Loader } from '#/components/Loader';
import { loadPatiently } from '#/foundation/loadPatiently';

type Load = () => Promise<ComponentType>;

const waiting = new Set<Load>();

/** A screen whose code a browser loads when it is first opened, or when there is time for it. */
export function lazyScreen(load: Load): ComponentType {
  waiting.add(load);
  const Screen = lazy(async () => ({ default: await loaded(load) }));
  return function LazyScreen() {
    return (
      <Suspense fallback={<Loader />}>
        <Screen />
      </Suspense>
    );
  };
}

async function loaded(load: Load): Promise<ComponentType> {
  const screen = await loadPatiently(load);
  waiting.delete(load);
  return screen;
}

/** Brings the rest of the code, so that the inventory also opens once the connection is gone. */
export async function loadRemainingScreens(): Promise<void> {
  for (const load of [...waiting]) await loaded(load);
}
