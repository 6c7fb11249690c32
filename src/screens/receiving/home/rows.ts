import type { ReceiptListRow } from '#/api/receipts';
import { dayOf } from '#/foundation/day';
import type { Form } from '#/foundation/device';
import { trimText } from '#/foundation/words';
import { translate } from '#/texts';

// The tabs of the receiving list, and what its rows say.

export const receiptTabs = [
  { code: 0, value: 'ALL', status: null },
  { code: 1, value: 'INPROGRESS', status: [1, 2] },
  { code: 2, value: 'NOTSTARTED', status: [0] },
] as const;
export type ReceiptTab = (typeof receiptTabs)[number];

export function tabText({ code, value }: ReceiptTab, counts: { inProgress: number; notStarted: number }) {
  const count = [counts.inProgress + counts.notStarted, counts.inProgress, counts.notStarted][code];
  return `${translate(value).toUpperCase()} (${count})`;
}

/** Status 2 counts as in progress too, yet its receipt has to be created. */
export const continuesReceipt = (row: ReceiptListRow): boolean => row.receiptStatusId === 1;

/** "0 items", "1 item". On phones an order without a count of its own shows the receipt's. */
export function itemsText(row: ReceiptListRow, form: Form): string {
  const ofOrder = row.orderId && (form === 'tablet' || row.orderItemCount);
  const count = (ofOrder ? row.orderItemCount : row.receiptLineItems) ?? 0;
  return `${count} ${translate(count === 1 ? 'item' : 'items').toLowerCase()}`;
}

export const totalText = (row: ReceiptListRow): string =>
  (row.orderId ? row.formattedOrderTotal : row.formattedReceiptTotal) ?? '';

export function ordererText({ submittedByName }: ReceiptListRow): string {
  const name = submittedByName ?? '';
  return name.length > 50 ? trimText(name, 47) : name;
}

export const dateText = (label: 'Ordered' | 'DeliveryDate', date: string | null | undefined): string =>
  `${translate(label)}: ${dayOf(date)?.format('MMM DD, YYYY') ?? ''}`;
