import { useEffect, useState } from 'react';

import { debounce, drop } from '#/foundation/debounce';
import { atom } from '#/foundation/atom';
import { pause } from '#/foundation/pause';
import { finishTotals } from '#/offline/recordCount';
import { showInternetToast } from '#/store/inventoryActions';
import { store } from '#/store/store';

// The loader and notices shown over the inventory's screens. They are shared, and `InventoryBanners` renders them on
// the focused screen.

/** How many blocking operations are pending. */
export const coveringWork = atom(0);

/**
 * Shows the loader until the work succeeds or fails; with `patience`, only once it has taken longer than that many ms.
 */
export async function withLoader<Result>(work: () => Promise<Result>, patience = 0): Promise<Result> {
  let isCovered = false;
  const cover = () => {
    isCovered = true;
    coveringWork.set(coveringWork.get() + 1);
  };
  const timer = patience ? setTimeout(cover, patience) : cover();
  try {
    return await work();
  } finally {
    if (timer !== undefined) clearTimeout(timer);
    if (isCovered) coveringWork.set(coveringWork.get() - 1);
  }
}

/** Product screens show their rows a second after they were opened; the rows are read meanwhile. */
export function useOpening(): boolean {
  const [isOpened, setIsOpened] = useState(false);
  useEffect(() => void withLoader(() => pause(1000)).then(() => setIsOpened(true)), []);
  return isOpened;
}

/** For Back on a screen that counts: the level above shows the new totals at once. */
export const finishCounting = (): Promise<unknown> =>
  withLoader(() => Promise.all([finishTotals(), pause(2000)]));

const banner = 'inventory connection banner';

/** Briefly shows whether there is a connection. */
export function showConnection(): void {
  store.dispatch(showInternetToast(true));
  debounce(banner, hideConnection, 3000);
}

export function hideConnection(): void {
  drop(banner);
  store.dispatch(showInternetToast(false));
}
