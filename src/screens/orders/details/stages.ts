import type { Id } from '#/api/endpoint';
import type {
  OrderDetailSummary,
  OrderHistoryRow,
  OrderProduct,
  OrderProductsQuery,
  OrderReceiptSummary,
} from '#/api/orders';
import type { CartItem, ProductFilter } from '#/api/products';
import type { Form } from '#/foundation/device';
import { sameId } from '#/foundation/sameId';
import { titled, translate } from '#/texts';

// An order is read stage by stage: as placed, as confirmed, as each invoice billed it and as each receipt took it in.

export type StageKind = 'ORDER' | 'CONFIRMATION' | 'INVOICED' | 'RECEIPT';

export type Stage = {
  kind: StageKind;
  /** Only of one invoice among several. */
  invoiceId: Id | null;
  /** Only of a receipt. */
  receiptId: Id | null;
  label: string;
  enabled: boolean;
  loadsLines: boolean;
  /** Its receipt is not closed yet. */
  inProgress: boolean;
};

const receiptStatus = { inProgress: 1, completed: 2 };

export const sameStage = (one: Stage, other: Stage | null) =>
  one.kind === other?.kind &&
  sameId(one.invoiceId, other.invoiceId) &&
  sameId(one.receiptId, other.receiptId);

export const hasOrder = (row: OrderHistoryRow): row is OrderHistoryRow & { trackingNumber: Id } =>
  row.trackingNumber != null && row.trackingNumber !== '';

/** Invoice ids of "" and "0" are none; null says nothing, although `Number(null)` is 0. */
export const isReceiptWithoutOrder = (row: OrderHistoryRow) =>
  !hasOrder(row) && row.receiptId != null && row.invoiceIds != null && Number(row.invoiceIds) === 0;

/** The summary's own receipt decides, whichever of the order's receipts is in view. */
export const isReceiptInProgress = (summary: OrderDetailSummary | null) =>
  summary?.orderReceiptHeaderInfo?.receiptStatusId === receiptStatus.inProgress;

/** Lines can be ordered again from what was ordered or confirmed. */
export const offersReorder = (kind: StageKind | undefined) => kind !== 'INVOICED' && kind !== 'RECEIPT';

export const receiptOf = (summary: OrderDetailSummary | null, receiptId: Id | null) =>
  summary?.orderReceiptsSummary?.find((receipt) =>
    sameId(receipt.orderReceiptHeaderInfo?.receiptId, receiptId),
  );

const stage = (kind: StageKind, label: string, rest?: Partial<Stage>): Stage => ({
  ...{ kind, label, invoiceId: null, receiptId: null, enabled: true, loadsLines: true, inProgress: false },
  ...rest,
});

/** The tabs from left to right. */
export function stagesOf(row: OrderHistoryRow, summary: OrderDetailSummary | null, form: Form): Stage[] {
  const order = stage('ORDER', translate('order'), { enabled: hasOrder(row) });
  if (isReceiptWithoutOrder(row))
    return [order, stage('RECEIPT', translate('receipt'), { receiptId: row.receiptId })];
  if (!summary) return [order];

  const invoices = summary.orderInvoicesSummary ?? [];
  const receipts = summary.orderReceiptsSummary ?? [];
  const tabForEachReceipt = form === 'phone' && receipts.length > 1;
  return [
    order,
    ...(summary.confirmed ? [stage('CONFIRMATION', translate('confirmation'))] : []),
    ...(summary.receipt && !tabForEachReceipt ? [onlyReceipt(row, summary)] : []),
    ...invoices.map(({ invoiceId, invoiceNumber }) =>
      invoices.length === 1
        ? stage('INVOICED', translate('Invoice'))
        : stage('INVOICED', `${translate('Invoice')} # ${invoiceNumber ?? ''}`, { invoiceId }),
    ),
    ...(tabForEachReceipt ? receipts.map(oneOfSeveralReceipts) : []),
  ];
}

function onlyReceipt(row: OrderHistoryRow, summary: OrderDetailSummary): Stage {
  const own = summary.orderReceiptHeaderInfo ?? summary.orderReceiptsSummary?.[0]?.orderReceiptHeaderInfo;
  // The row may be older than the receipt, or name one that has been deleted since.
  const isRowCurrent = row.receiptId != null && (!own || receiptOf(summary, row.receiptId) !== undefined);
  const inProgress = own?.receiptStatusId === receiptStatus.inProgress;
  const state = own?.receiptStatusId === receiptStatus.completed ? '' : ` ${titled('INPROGRESS')}`;
  return stage('RECEIPT', translate('receipt') + state, {
    receiptId: (isRowCurrent ? row.receiptId : own?.receiptId) ?? null,
    loadsLines: own != null && !inProgress,
    inProgress,
  });
}

const oneOfSeveralReceipts = ({ orderReceiptHeaderInfo: header }: OrderReceiptSummary) =>
  stage('RECEIPT', `${translate('receipt')} # ${header?.receiptId ?? ''}`, {
    receiptId: header?.receiptId ?? null,
    inProgress: header?.receiptStatusId === receiptStatus.inProgress,
  });

/** The furthest stage reached: the first receipt, else the last invoice, else the confirmation, else the order. */
export function firstStage(stages: readonly Stage[]): Stage | null {
  const of = (kind: StageKind) => stages.filter((one) => one.kind === kind && one.enabled);
  return of('RECEIPT')[0] ?? of('INVOICED').at(-1) ?? of('CONFIRMATION')[0] ?? of('ORDER')[0] ?? null;
}

export const linesBody = (
  row: OrderHistoryRow,
  { kind, invoiceId, receiptId }: Stage,
  filter: ProductFilter | null,
  unitId: Id,
): OrderProductsQuery => ({
  orderId: row.trackingNumber ?? null,
  selectedAccountIds: [row.accountId],
  searchText: '',
  invoiceIds: invoiceId === null ? (row.invoiceIds ?? null) : null,
  invoiceId,
  unitId,
  receiptId: receiptId ?? row.receiptId ?? null,
  ...filter,
  ...(kind !== 'ORDER' && { mode: kind }),
});

type Quantities = [cases: number | null | undefined, eaches: number | null | undefined];

/** What the stage recorded of a line. Of a receipt, tablets name what was ordered; phones have a block of their own. */
export function stageQuantities(line: OrderProduct, kind: StageKind, form: Form): Quantities {
  if (kind === 'CONFIRMATION') return [line.orderConfirmedCaseQuantity, line.orderConfirmedEachQuantity];
  if (kind === 'INVOICED') return [line.invoicedCaseQuantity, line.invoicedEachQuantity];
  if (kind === 'RECEIPT' && form === 'phone') return [null, null];
  return [line.previousOrderedCaseQuantity, line.previousOrderedEachQuantity];
}

/** What Reorder adds to the cart: on tablets the stage's quantities, and the ordered one for a unit at 0. */
export function reorderedItem(line: OrderProduct, kind: StageKind, form: Form): CartItem {
  const [cases, eaches] = stageQuantities(line, form === 'tablet' ? kind : 'ORDER', form);
  return {
    productId: line.productId,
    accountId: line.accountId,
    caseQuantity: cases || line.previousOrderedCaseQuantity || 0,
    eachQuantity: eaches || line.previousOrderedEachQuantity || 0,
  };
}
