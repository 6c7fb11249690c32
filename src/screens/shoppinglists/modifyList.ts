import type { Id } from '#/api/endpoint';
import { atom } from '#/foundation/atom';

/** How many products an open list was last seen to hold. The home below takes it over without asking the service. */
export const modifyList = atom<{ productListId: Id; templateItemCount: number } | null>(null);
