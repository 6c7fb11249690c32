import type { CartSummary } from '#/api/cart';
import { atom, useAtom } from '#/foundation/atom';

import { asRecord } from './read';
import { store } from './store';

// After a failed request the store's record holds the error body. Every header shows the cart, and a cart that looks
// empty for a moment makes people order twice: so the last real answer stays.

const lastKnown = atom<CartSummary | null>(null);
let unitId: unknown;
let seen: unknown;

function follow(): void {
  const { orderGuideReducer, inventoryReducer } = store.getState();
  const unit = inventoryReducer.selectedUnit?.unitId; // a sign-out takes it away
  if (unit !== unitId) lastKnown.set(null);
  unitId = unit;

  const { cartSummary } = orderGuideReducer;
  if (cartSummary.response === seen) return;
  seen = cartSummary.response;
  const summary = asRecord(cartSummary, 'itemCount');
  if (typeof summary?.itemCount === 'number') lastKnown.set(summary);
}
follow();
store.subscribe(follow);

/** The cart of the current unit as the service last returned it; null until it has. */
export const useCartSummary = (): CartSummary | null => useAtom(lastKnown);
