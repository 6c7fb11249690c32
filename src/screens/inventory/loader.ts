import { useEffect, useState } from 'react';

import { debounce, drop } from '#/foundation/debounce';
import { atom } from '#/foundation/atom';
import { pause } from '#/foundation/pause';
import { showInternetToast } from '#/store/inventoryActions';
import { store } from '#/store/store';

// What lies over the inventory's screens for a while. They share it, and `InventoryBanners` draws it on the one in front.

/** How many pieces of work must end before the user can go on. */
export const coveringWork = atom(0);

/** Covers the screen until the work has ended, however it ends; with patience, only when it takes longer than that. */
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

const banner = 'inventory connection banner';

/** Tells for a moment whether there is a connection. */
export function showConnection(): void {
  store.dispatch(showInternetToast(true));
  debounce(banner, hideConnection, 3000);
}

export function hideConnection(): void {
  drop(banner);
  store.dispatch(showInternetToast(false));
}
