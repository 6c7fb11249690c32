import { Keyboard } from 'react-native';

import type { Outcome } from '#/api/pipeline';
import { toastFailure } from '#/api/toastFailure';
import { withTimeout } from '#/foundation/withTimeout';
import { whenOnline } from '#/store/online';
import { store, Thunk } from '#/store/store';
import type { TextKey } from '#/texts';

import type { Receipt } from './receipt';

// What rejecting, closing and deleting share, from the editor and from the routes above it.

/** Runs under the loader and online only. A second press meanwhile does nothing. */
export const operate = whenOnline(<Result>(receipt: Receipt, work: () => Promise<Result>) => {
  Keyboard.dismiss();
  return receipt.operate(work);
}, 'noInternet');

/**
 * Returns null after a failure, which it shows to the user, and when the editor has ended meanwhile. After a failure it
 * reads the receipt again: somebody else may have changed or closed it, or only the answer was lost.
 */
export async function send<Reply>(receipt: Receipt, request: Thunk<Promise<Outcome<Reply>>>) {
  if (!receipt.isOpen()) return null;
  const answer = await store.dispatch(request);
  if (answer.outdated || !receipt.isOpen()) return null;
  if (answer.ok) return answer;
  await withTimeout(Promise.all([receipt.readHeader(), receipt.refresh()]));
  if (receipt.isOpen()) toastFailure();
  return null;
}

/** Sends a request that closes the receipt, and ends the editor. Never a second one for a receipt that is closed. */
export async function sendClose(receipt: Receipt, request: Thunk<Promise<Outcome<unknown>>>, text: TextKey) {
  const mayClose = await receipt.mayClose();
  if (mayClose && (await send(receipt, request))) receipt.end(text);
  if (!mayClose && receipt.isOpen()) toastFailure();
}

/** Names the receipt in a request. One without an order has no `orderId`. */
export const receiptKeyOf = ({ unitId, receiptId, orderId }: Receipt) => ({
  ...{ unitId, receiptId },
  ...(orderId ? { orderId } : {}),
});
