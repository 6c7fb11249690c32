import { StackActions } from '@react-navigation/native';

import type { ReceiptHeader } from '#/api/receipts';
import { navigation, StackParams } from '#/components/navigation';
import { toast } from '#/foundation/messages';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

// How an editor ends when its receipt is closed or deleted, by whomever.

/** A request that closes the receipt. `isMade` tells by the header whether it was this one that has closed it. */
export type CloseAttempt = { text: TextKey; isMade: (header: ReceiptHeader) => boolean };

/** Removes the editor and what lies above it, in one step. */
export function endEditor(receiptId: number, text: TextKey): void {
  toast.success(translate(text));
  const routes = navigation.getRootState()?.routes ?? [];
  const index = routes.findLastIndex(
    ({ name, params }) =>
      (name === 'CreateReceipt' || name === 'TabCreateReceipt') &&
      (params as StackParams[typeof name]).receiptMainData.receiptId === receiptId,
  );
  if (index > 0) navigation.dispatch(StackActions.pop(routes.length - index));
}

type Loss = {
  /** Something was under way that the receipt did not take any more. */
  isCutShort: boolean;
  hasUnsaved: boolean;
};

export function endClosed(
  header: ReceiptHeader,
  attempt: CloseAttempt | null,
  { isCutShort, hasUnsaved }: Loss,
): void {
  const isOwn = attempt?.isMade(header) === true;
  endEditor(header.receiptId, isOwn ? attempt.text : 'theorderreceipthasbeenclosed');
  if (isOwn && hasUnsaved) toast.error(a11yLabel('receiptClosedBefore'));
  if (isCutShort && !isOwn) toast.error(a11yLabel('receiptWasClosed'));
}
