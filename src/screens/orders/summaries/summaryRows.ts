/*
 * Turns an order's summary, its history row and a receipt header into the list of rows that the
 * details pane shows for one stage. summaryRows picks the builder for the stage and appends the
 * notes. The builders list their rows in display order and leave false where a row has nothing to
 * say, which summaryRows filters out at the end. Rules are placed generously, so a caller has to
 * pass the result through withRulesBetween before drawing it.
 */
import type { Id } from '#/api/endpoint';
import type { OrderDetailSummary, OrderHistoryRow } from '#/api/orders';
import type { ReceiptAdjustment, ReceiptHeader, RejectionImage } from '#/api/receipts';
import { always, Figure, labelled, present, Value } from '#/components/orders/figures';
import { datePart } from '#/foundation/day';
import type { Form } from '#/foundation/device';
import { addExactly } from '#/foundation/quantity';
import { sameId } from '#/foundation/sameId';
import { convertToTitleCase, trimText } from '#/foundation/words';
import { currencyFormat } from '#/session/prices';
import { TextKey, titled, translate } from '#/texts';

import { isReceiptInProgress, isReceiptWithoutOrder, receiptOf, Stage } from '../details/stages';

// What the details pane says of each stage. Amounts and dates come formatted from the service.

export type SummaryRow =
  | ({ kind?: undefined } & Figure)
  | { kind: 'link'; label: string; images: readonly RejectionImage[] }
  | { kind: 'note'; label: string; text: string }
  | { kind: 'rule' };

/**
 * summary and header may each be null. Rows that need them are then left out or shown with an
 * empty value, depending on the helper that makes them.
 */
export type SummarySource = {
  row: OrderHistoryRow;
  summary: OrderDetailSummary | null;
  /** The last one that arrived, with the receipt that it belongs to. */
  header: { receiptId: Id | null; info: ReceiptHeader } | null;
};

/** A row that is not to be rendered is false. */
type Rows = (SummaryRow | false)[];

/**
 * An orderStatusId; a receipt pane gives the rejection reason for this status alone.
 */
const rejectedDelivery = 21;
/**
 * A receiptAdjustmentTypeId; adjustments of other types get no row of their own.
 */
const miscCharge = 4;

export function summaryRows(stage: Stage, source: SummarySource, form: Form): SummaryRow[] {
  // With an empty object the builders need no null checks, and rows made with always keep their
  // labels.
  const summary = source.summary ?? {};
  // Delivery and receipt notes close every pane, but a receipt's pane shows no other receipt's header.
  const isForeign = stage.kind === 'RECEIPT' && !sameId(source.header?.receiptId, stage.receiptId);
  // A foreign or absent header becomes an empty object, which removes the rows and notes that read
  // from it. If the header of receipt 9 is still held while receipt 10 is shown, its number,
  // closing person and notes do not appear.
  const header: Partial<ReceiptHeader> = (!isForeign && source.header?.info) || {};
  // These are functions so that only the builder of the current stage runs.
  const panes = {
    ORDER: () => orderRows(summary, form),
    CONFIRMATION: () => confirmationRows(summary, form),
    INVOICED: () => invoiceRows(summary, stage.invoiceId, form),
    RECEIPT: () => receiptRows(source.row, summary, header, stage.receiptId, form),
  };
  return [
    ...panes[stage.kind](),
    note('orderNotes', summary.specialInstructions),
    note('deliveryNotes', header.deliveryNote),
    note('receiptNote', header.notes),
  ].filter((row) => row !== false);
}

/** A rule stands only between two groups that are both there. */
export const withRulesBetween = (rows: readonly SummaryRow[]) =>
  rows.filter((row, index) => {
    const below = rows[index + 1];
    // Looks at everything above but just at the next row below. In a run of rules only the last
    // can therefore stay, and only if a figure, link or note comes before the run.
    const isAfterGroup = rows.slice(0, index).some(({ kind }) => kind !== 'rule');
    return row.kind !== 'rule' || (isAfterGroup && below !== undefined && below.kind !== 'rule');
  });

/** For labels whose capitals must stay, such as "Received CS". */
const presentUntitled = (key: TextKey, value: Value) => Boolean(value) && labelled(translate(key), value);
/**
 * For the closing total of a pane, which SummaryPane sets in larger type.
 */
const bold = { isBold: true };
const rule: SummaryRow = { kind: 'rule' };
/**
 * Gives false when all values are empty, 0 or missing, so a group without figures brings no rule
 * with it.
 */
const ruleIfAny = (...values: unknown[]) => values.some(Boolean) && rule;

const note = (key: TextKey, text: string | null | undefined): SummaryRow | false =>
  text ? { kind: 'note', label: titled(key), text } : false;

/**
 * Sets ordered against what was confirmed or invoiced. A missing ordered figure counts as 0, but a
 * missing second one is red even against 0. Number makes 12 and "12" equal, and a text that is no
 * number becomes NaN, which equals nothing and is red as well. The second key is set even when its
 * value is undefined; SummaryPane relies on that to keep the row on phones.
 */
const compared = (
  first: TextKey,
  second: TextKey,
  ordered: number | null | undefined,
  value: Value,
): SummaryRow => ({
  label: `${titled(first)}/${titled(second)}`,
  value: ordered ?? 0,
  second: value,
  isRed: value == null || Number(value) !== Number(ordered ?? 0),
});

/**
 * Opens every pane and brings its own closing rule, so a builder goes straight on with its next
 * group.
 */
const parties = (summary: OrderDetailSummary): Rows => [
  always('Distributor', summary.distributor),
  always('distributionCenter', summary.distributionCenterCode),
  always('AccountName', summary.accountName),
  always('Account#', summary.accountCode),
  rule,
];

/**
 * The parameters share one type, so the compiler does not notice swapped arguments; callers must
 * spread subtotal, allowances, tax and fees in this order. The total only decides on the last
 * rule, and its row is added by the caller.
 */
const amounts = (subtotal: Value, allowances: Value, tax: Value, fees: Value, total: Value): Rows => [
  present('subTotal', subtotal),
  ruleIfAny(subtotal),
  present('totalAllowances', allowances),
  present('totalTaxes', tax),
  present('totalFees', fees),
  ruleIfAny(total),
];

function orderRows(summary: OrderDetailSummary, form: Form): Rows {
  const { formattedSubTotalAmount, formattedTotalAllowances, formattedTotalTax, formattedTotalFees } =
    summary;
  // The const assertion makes this a tuple, without which it could not be spread into the fixed
  // parameters of amounts.
  const parts = [
    formattedSubTotalAmount,
    formattedTotalAllowances,
    formattedTotalTax,
    formattedTotalFees,
  ] as const;
  // On phones a total alone is enough for the rule above the amounts; on tablets one of the parts
  // must be there.
  const total = summary.formattedTotalAmount;
  // datePart cuts at the blank, so "03/04/2026 09:30 AM" reads "03/04/2026". The eaches use
  // labelled instead of present and so keep a count of 0, which SummaryPane then drops on phones.
  return [
    labelled(translate('PONumber'), summary.poNumber),
    ...parties(summary),
    present('OrderedOn', datePart(summary.formattedCreatedDate)),
    present('orderedByColumnName', summary.submittedBy),
    present('submittedOn', datePart(summary.formattedSubmittedDate)),
    present('DeliveryDate', datePart(summary.formattedDeliveryDate)),
    rule,
    present('trackingNumberHash', summary.trackingNumber),
    present('Shippedto', summary.toShipAddress?.name),
    present('DeliveryType', summary.deliveryType),
    present('billTo', summary.billTo?.name),
    rule,
    present('orderedItems', summary.itemsOrdered),
    presentUntitled('orderedCases', summary.orderedTotalCases),
    labelled((form === 'phone' ? translate : titled)('orderedEach'), summary.orderedTotalEaches),
    ruleIfAny(...parts, form === 'phone' && total),
    ...amounts(...parts, total),
    present('totalOrderCost', total, bold),
  ];
}

function confirmationRows(summary: OrderDetailSummary, form: Form): Rows {
  const parts = [
    summary.formattedConfirmedSubTotal,
    summary.formattedConfirmedTotalAllowances,
    summary.formattedConfirmedTotalTax,
    summary.formattedConfirmedTotalFees,
  ] as const;
  // Here it is the tablet on which the total alone calls for the rule above the amounts.
  const total = summary.formattedConfirmedTotalPrice;
  // The three comparisons and the closing total are unconditional, so this pane has them even when
  // the service sent no figures.
  return [
    ...parties(summary),
    present('OrderedOn', datePart(summary.formattedCreatedDate)),
    present('orderedByColumnName', summary.submittedBy),
    present('DeliveryDate', datePart(summary.formattedDeliveryDate)),
    present('billTo', summary.billTo?.name),
    present('ConfirmedDate', datePart(summary.formattedConfirmedCreatedDate)),
    present('Shippedto', summary.toShipAddress?.name),
    present('submittedOn', datePart(summary.formattedSubmittedDate)),
    present('DeliveryType', summary.deliveryType),
    present('trackingNumberHash', summary.trackingNumber),
    rule,
    compared('itemsOrdered', 'CONFIRMED', summary.itemsOrdered, summary.itemsConfirmed),
    compared('casesOrdered', 'CONFIRMED', summary.orderedTotalCases, summary.confirmedTotalCases),
    compared('eachOrdered', 'CONFIRMED', summary.orderedTotalEaches, summary.confirmedTotalEaches),
    ruleIfAny(...parts, form === 'tablet' && total),
    ...amounts(...parts, total),
    always('totalCostConfirmed', total, bold),
  ];
}

/** Type, taxes and subtotal are the summary's: the service has none for each invoice. */
function invoiceRows(summary: OrderDetailSummary, invoiceId: Id | null, form: Form): Rows {
  const invoices = summary.orderInvoicesSummary ?? [];
  // No id means the first invoice. An id that is not in the list gives undefined rather than
  // another invoice, so the invoice's own figures stay empty.
  const invoice = invoiceId === null ? invoices[0] : invoices.find((one) => sameId(one.invoiceId, invoiceId));
  const totals = invoice?.invoiceTotalSummary;
  const taxes = summary.invoiceTaxList ?? [];
  const subtotal = summary.formattedInvoicedSubTotalAmount;
  // Without a tracking number there is no order to compare with, and the invoiced counts stand
  // alone. With one, 3 ordered and 2 invoiced items read as 3/2 in red.
  const counts = summary.trackingNumber
    ? [
        compared('itemsOrdered', 'INVOICED', summary.itemsOrdered, invoice?.itemsInvoicedCount),
        compared('casesOrdered', 'INVOICED', summary.orderedTotalCases, invoice?.invoicedTotalCases),
        compared('eachOrdered', 'INVOICED', summary.orderedTotalEaches, invoice?.invoicedTotalEaches),
      ]
    : [
        always('itemsInvoiced', invoice?.itemsInvoicedCount),
        always('casesInvoiced', summary.invoicedTotalCases),
        always('eachInvoiced', invoice?.invoicedTotalEaches),
      ];
  // The summary's invoiceNumber only decides whether the number is shown; the value is the
  // invoice's own, such as "B" where the summary has "A, B". Invoice dates keep their time, as
  // they skip datePart. A tax without an amount gets no row, and its code is title-cased, so "GST"
  // reads "Gst".
  return [
    ...parties(summary),
    Boolean(summary.invoiceNumber) && always('invoiceHash', invoice?.invoiceNumber),
    present('invoiceDate', invoice?.formattedInvoiceDate),
    present('invoiceType', summary.invoiceType),
    present('billTo', summary.billTo?.name),
    present('DeliveryDate', invoice?.formattedDeliveryDate),
    present('Shippedto', summary.toShipAddress?.name),
    present('DeliveryType', summary.deliveryType),
    rule,
    ...counts,
    ruleIfAny(taxes.length, form === 'phone' ? totals : subtotal),
    ...taxes.map(
      ({ code, formattedAmount }) =>
        Boolean(formattedAmount) && labelled(convertToTitleCase(code ?? ''), trimText(formattedAmount ?? '')),
    ),
    always('subTotal', subtotal),
    ruleIfAny(subtotal),
    always('totalAllowances', totals?.formattedTotalAllowances),
    always('totalTaxes', totals?.formattedTotalTax),
    always('totalFees', totals?.formattedTotalFees),
    ruleIfAny(form === 'phone', totals),
    always('totalCostInvoiced', totals?.formattedInvoicedTotalAmount, bold),
  ];
}

function receiptRows(
  row: OrderHistoryRow,
  summary: OrderDetailSummary,
  header: Partial<ReceiptHeader>,
  receiptId: Id | null,
  form: Form,
): Rows {
  const receipt = receiptOf(summary, receiptId);
  // The totals at the top of the summary belong to the receipt named in orderReceiptHeaderInfo.
  // They are used for that receipt, or when none is found in the summary; another receipt reads
  // the totals of its own entry.
  const isOwn = !receipt || sameId(receiptId, summary.orderReceiptHeaderInfo?.receiptId);
  const totals = (isOwn && summary.orderReceiptTotalSummary) || receipt?.orderReceiptTotalSummary;
  // The rows for parties, delivery and billing read from this one object, whether or not there is
  // an order behind the receipt.
  const about = isReceiptWithoutOrder(row) ? asSummary(header, totals?.createdDate) : summary;
  // Holds back figures while the receipt is in progress. The arguments are evaluated either way,
  // so they must cope with missing totals.
  const ifClosed = (...rows: Rows) => (isReceiptInProgress(summary) ? [] : rows);

  const { itemsReceived, totalReceivedPrice, formattedTotalDiscountAdjustment: discount } = totals ?? {};
  const images = receipt?.rejectionImages ?? [];
  const photographs: Rows = [images.length > 0 && { kind: 'link', label: titled('receiptImages'), images }];
  // Kept apart, like the photographs, because phones show the images first and tablets the
  // rejected items.
  const rejected = ifClosed(present('rejectedItems', totals?.itemsRejected));
  // Missing amounts count as 0: a price of 100 with adjustments of 12.5 gives 112.5. The row
  // itself needs a received price other than 0, so adjustments alone show no total cost.
  const cost = addExactly(totalReceivedPrice ?? 0, totals?.totalAllAdjustments ?? 0);
  const costLabel = convertToTitleCase(`${translate('totalCost')} ${translate('received')}`);
  // The minus sign is put before the discount only if there is one, so "$1.00" reads "-$1.00" and
  // an empty discount leaves no lone sign. Photographs and miscellaneous charges stand outside
  // ifClosed and show for a receipt in progress too.
  return [
    ...parties(about),
    present('invoiceHash', header.invoiceNumbers),
    present('receiptId', header.receiptId),
    present('DeliveryDate', about.formattedDeliveryDate),
    present('billTo', about.billTo?.name),
    present('Shippedto', about.toShipAddress?.name),
    present('DeliveryType', about.deliveryType),
    present('ReceiptSource', header.receiptSource),
    present('receivedDate', about.createdDate),
    present('receivedDate', datePart(header.formattedReceiptedDate)),
    present('ClosedDate', datePart(header.formattedDatetimeClosedBy)),
    present('ClosedBy', header.closedByFirstName && getFullName(header)),
    ...ifClosed(
      presentUntitled(
        'receivedItems',
        itemsReceived && `${itemsReceived} ${translate(itemsReceived === 1 ? 'item' : 'items')}`,
      ),
      present('receivedBy', header.receivedBy),
      presentUntitled('receivedCs', totals?.casesReceived),
      presentUntitled('receivedEa', totals?.eachesReceived),
      rule,
    ),
    ...(form === 'phone' ? [...photographs, ...rejected] : [...rejected, ...photographs]),
    ...ifClosed(
      present('rejectedCost', totals?.formattedTotalRejectedAmount),
      present('shipping', totals?.formattedTotalShippingAdjustment),
      present('Tax', totals?.formattedTotalTaxAdjustment),
      present('freight', totals?.formattedTotalFreightAdjustment),
    ),
    ...(totals?.receiptAdjustments ?? []).map((charge) => miscChargeRow(charge, form)),
    ...ifClosed(
      present('discount', discount && `-${discount}`, { isRed: true }),
      present('totalAdditionalCharges', totals?.formattedTotalAllAdjustments),
      present('ReceiptSubtotal', totals?.formattedTotalReceivedPrice),
    ),
    ruleIfAny(totalReceivedPrice),
    ...ifClosed(Boolean(totalReceivedPrice) && labelled(costLabel, trimText(currencyFormat(cost)), bold)),
    row.orderStatusId === rejectedDelivery && present('rejectionReason', header.rejectionReasons),
  ];
}

/** A receipt without an order has no summary: its header names the same things. */
const asSummary = (
  header: Partial<ReceiptHeader>,
  createdDate: OrderDetailSummary['createdDate'],
): OrderDetailSummary => ({
  distributor: header.distributorName,
  distributionCenterCode: header.distributionCenterName,
  accountName: header.accountName,
  accountCode: header.accountNumber,
  formattedDeliveryDate: header.formattedDeliveryDate,
  billTo: header.billTo,
  toShipAddress: header.shipTo,
  deliveryType: header.deliveryType,
  createdDate,
});

/**
 * Expects a first name, which the caller checks; without it the text would begin with "undefined".
 * A missing last name is left empty.
 */
const getFullName = (header: Partial<ReceiptHeader>) =>
  trimText(`${header.closedByFirstName} ${header.closedByLastName ?? ''}`);

/**
 * The amount is formatted before it is labelled, so a free charge still shows as "$0.00" instead
 * of being dropped as 0. Without a description the label has no brackets.
 */
function miscChargeRow(charge: ReceiptAdjustment, form: Form): SummaryRow | false {
  if (charge.receiptAdjustmentTypeId !== miscCharge) return false;
  const description = trimText(charge.receiptAdjustmentDescription ?? '', form === 'phone' ? 15 : 20);
  const label = translate('MiscCharges') + (description && ` (${description})`);
  return labelled(convertToTitleCase(label), trimText(currencyFormat(charge.receiptAdjustmentAmount ?? 0)));
}
