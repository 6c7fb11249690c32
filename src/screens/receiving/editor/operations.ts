import { Keyboard } from 'react-native';

import type { Outcome } from '#/api/pipeline';
import { toastFailure } from '#/api/toastFailure';
import { withTimeout } from '#/foundation/withTimeout';
import { whenOnline } from '#/store/online';
import { store, Thunk } from '#/store/store';

import type { CloseAttempt } from './ending';
import type { Receipt } from './receipt';

// What rejecting, closing and deleting share, from the editor and from the routes above it.

/** Runs under the loader and online only. A second press meanwhile does nothing. */
export const operate = whenOnline(<Result>(receipt: Receipt, work: () => Promise<Result>) => {
  Keyboard.dismiss();
  return receipt.operate(work);
}, 'noInternet');

/**
 * Returns null after a failure, which it shows to the user, and when the editor has ended meanwhile. After a failure it
 * reads the receipt again: somebody else may have changed or closed it. And where only the answer was lost the service may
 * have done it all the same, which `isMade` can tell then.
 */
export async function send<Reply>(
  receipt: Receipt,
  request: Thunk<Promise<Outcome<Reply>>>,
  isMade = () => false,
  onRefused = () => {},
): Promise<{ data: Reply | null } | null> {
  if (!receipt.isOpen()) return null;
  const answer = await store.dispatch(request);
  if (answer.outdated || !receipt.isOpen()) return null;
  if (answer.ok) return answer;
  const isRefused = !(answer.data instanceof Error);
  if (isRefused) onRefused();
  await withTimeout(Promise.all([receipt.readHeader(), receipt.refresh()]));
  if (!receipt.isOpen()) return null;
  if (!isRefused && isMade()) return { data: null };
  toastFailure();
  return null;
}

/** Sends a request that closes the receipt, and ends the editor. Never a second one for a receipt that is closed. */
export async function sendClose(
  receipt: Receipt,
  request: Thunk<Promise<Outcome<unknown>>>,
  attempt: CloseAttempt,
) {
  // A former one without an answer may have closed it, or may still.
  const former = receipt.closeAttempt();
  const isKnownOpen = !former || (await receipt.readHeader());
  if (!receipt.isOpen()) return;
  if (!isKnownOpen) return toastFailure();
  receipt.setCloseAttempt(attempt);
  const onRefused = () => receipt.setCloseAttempt(former);
  if (await send(receipt, request, undefined, onRefused)) receipt.end(attempt.text);
}

/** Names the receipt in a request. One without an order has no `orderId`. */
export const receiptKeyOf = ({ unitId, receiptId, orderId }: Receipt) => ({
  ...{ unitId, receiptId },
  ...(orderId ? { orderId } : {}),
});
