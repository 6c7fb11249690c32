import { StackActions } from '@react-navigation/native';
import { Keyboard } from 'react-native';

import type { Outcome } from '#/api/pipeline';
import { navigation, StackParams } from '#/components/navigation';
import { toast } from '#/foundation/messages';
import { withTimeout } from '#/foundation/withTimeout';
import { whenOnline } from '#/session/rights';
import { store, Thunk } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { findReceipt, Receipt } from './receipt';

// What rejecting, closing and deleting share, from the editor and from the routes above it.

const busy = new WeakSet<Receipt>();

/** Runs under the loader and online only. A second press before the loader is rendered does nothing. */
export const operate = whenOnline(async (receipt: Receipt, work: () => Promise<unknown>) => {
  if (busy.has(receipt)) return;
  busy.add(receipt);
  Keyboard.dismiss();
  try {
    await receipt.withLoader(work);
  } finally {
    busy.delete(receipt);
  }
}, 'noInternet');

export const isOpen = (receipt: Receipt) => findReceipt(receipt.receiptId) === receipt;

/** Returns null after a failure, which it shows to the user, and when the editor has unmounted meanwhile. */
export async function send<Reply>(receipt: Receipt, request: Thunk<Promise<Outcome<Reply>>>) {
  const answer = await store.dispatch(request);
  if (answer.outdated || !isOpen(receipt)) return null;
  if (answer.ok) return answer;
  // When only the response was lost, the service has done it all the same. And a receipt that is closed, by whomever,
  // refuses everything: trying again would never end.
  await withTimeout(receipt.readHeader());
  if (receipt.state.get().header?.formattedDatetimeClosedBy)
    endEditor(receipt, 'theorderreceipthasbeenclosed');
  else {
    toast.error(translate('somethingWentWrong'));
    receipt.refresh();
  }
  return null;
}

/** Sends a request that closes the receipt, and ends the editor with the text. */
export async function sendClose(receipt: Receipt, request: Thunk<Promise<Outcome<unknown>>>, text: TextKey) {
  if (await send(receipt, request)) endEditor(receipt, text);
}

/** Names the receipt in a request. One without an order has no `orderId`. */
export const receiptKeyOf = ({ unitId, receiptId, orderId }: Receipt) => ({
  ...{ unitId, receiptId },
  ...(orderId ? { orderId } : {}),
});

/** For a receipt that is closed or deleted: removes its editor and what lies above it, in one step. */
export function endEditor(receipt: Receipt, text: TextKey): void {
  receipt.drop();
  toast.success(translate(text));
  const routes = navigation.getRootState()?.routes ?? [];
  const index = routes.findLastIndex(
    ({ name, params }) =>
      (name === 'CreateReceipt' || name === 'TabCreateReceipt') &&
      (params as StackParams[typeof name]).receiptMainData.receiptId === receipt.receiptId,
  );
  if (index > 0) navigation.dispatch(StackActions.pop(routes.length - index));
}
