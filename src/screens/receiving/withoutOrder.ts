import type { ReceiptHeader } from '#/api/receipts';
import type { ReceiptWithoutPoBody } from '#/api/receiving';
import { Day, dayOf } from '#/foundation/day';

// The rules of the form for a receipt without an order.

/** The header does not hold the account's id: the editor adds it. */
export type EditedReceipt = ReceiptHeader & { accountId: number };

export type Entries = {
  accountId: number | null;
  orderDate: Day | null;
  deliveryDate: Day | null;
  poNumber: string;
  invoiceNumber: string;
  submittedBy: string;
  notes: string;
};

export const firstEntries = (accountIds: readonly number[], edited?: EditedReceipt): Entries => ({
  accountId: accountIds.find((id) => !edited || id === edited.accountId) ?? null,
  orderDate: dayOf(edited?.formattedOrderedDate),
  deliveryDate: dayOf(edited?.formattedDeliveryDate),
  poNumber: edited?.purchaseOrderCode ?? '',
  invoiceNumber: edited?.invoiceNumbers ?? '',
  submittedBy: edited?.submittedBy ?? '',
  notes: edited?.deliveryNote ?? '',
});

export const isDeliveredTooEarly = ({ orderDate, deliveryDate }: Entries): boolean =>
  orderDate !== null && deliveryDate !== null && deliveryDate.isBefore(orderDate, 'day');

/** null while the form can't be sent. `receiptId` is that of the receipt being edited. */
export function receiptBody(
  entries: Entries,
  receiptId: number | null,
): Omit<ReceiptWithoutPoBody, 'unitId'> | null {
  const { accountId, orderDate, deliveryDate, notes } = entries;
  if (accountId === null || !orderDate || !deliveryDate || notes === '' || isDeliveredTooEarly(entries))
    return null;
  return {
    accountId,
    dateDelivered: deliveryDate.format('YYYY-MM-DD'),
    dateSubmitted: orderDate.format('YYYY-MM-DD'),
    purchaseOrderCode: entries.poNumber,
    receiptId,
    submittedByName: entries.submittedBy,
    ...(receiptId !== null && { isEdit: true }),
    deliveryNote: notes,
    invoiceNumber: entries.invoiceNumber,
  };
}
