import type {
  OrderDetailSummary,
  OrderHistoryRow,
  OrderInvoiceSummary,
  OrderProduct,
  OrderReceiptSummary,
} from '#/api/orders';

import type { Account } from '../demo';
import { totalOf } from './cart';
import { formattedDate, isoText, money, stateName, sum } from './format';
import {
  confirmedLines,
  invoicesOf,
  invoiceTotalOf,
  newestFirst,
  receiptsOf,
  receiptStatusOf,
  statuses,
  statusOf,
} from './orders';
import { imageOf, itemDetailOf, receiptTotalsOf } from './receipts';
import { rowOf } from './rows';
import type { Invoice, Line, Order, OrderLine, Receipt, Site, Visit } from './site';

// The order history as the app is told of it.

/** An order with what hangs on it, an invoice without an order, or a receipt without either. */
export type Entry = {
  account: Account;
  createdAt: Date;
  deliveryDate: Date;
  order: Order | null;
  invoices: Invoice[];
  receipts: Receipt[];
};

export const entryOfOrder = (site: Site, order: Order): Entry => ({
  ...{ ...datesOf(order), order },
  invoices: invoicesOf(site, order),
  receipts: receiptsOf(site, order),
});

export const entryOfInvoice = (site: Site, invoice: Invoice): Entry => ({
  ...{ ...datesOf(invoice), order: null },
  invoices: [invoice],
  receipts: site.receipts.filter((receipt) => receipt.invoice === invoice),
});

export const entryOfReceipt = (receipt: Receipt): Entry => ({
  ...{ ...datesOf(receipt), order: null },
  invoices: [],
  receipts: [receipt],
});

const datesOf = ({ account, createdAt, deliveryDate }: Order | Invoice | Receipt) => ({
  account,
  createdAt,
  deliveryDate,
});

export const entriesOf = (site: Site, accounts: readonly Account[]): Entry[] =>
  newestFirst([
    ...site.orders.map((order) => entryOfOrder(site, order)),
    ...site.invoices.filter(({ order }) => !order).map((invoice) => entryOfInvoice(site, invoice)),
    ...site.receipts.filter(({ order, invoice }) => !order && !invoice).map(entryOfReceipt),
  ]).filter(({ account }) => accounts.includes(account));

/** The receipt that a row and a summary speak of. */
export const ownReceiptOf = ({ receipts }: Entry) =>
  receipts.find(({ closed }) => !closed) ?? receipts.at(-1);

export function entryStatusOf(site: Site, entry: Entry) {
  const receipt = ownReceiptOf(entry);
  if (receipt) return receiptStatusOf(receipt);
  return entry.order ? statusOf(site, entry.order) : statuses.invoiceOnly;
}

export const ordererOf = (entry: Entry) =>
  entry.order?.orderedBy.fullName || ownReceiptOf(entry)?.submittedBy || null;
export const poNumberOf = (entry: Entry) => entry.order?.poNumber ?? ownReceiptOf(entry)?.poNumber ?? null;

export function historyRowOf(visit: Visit, entry: Entry): OrderHistoryRow {
  const { account, order, invoices, receipts } = entry;
  const status = entryStatusOf(visit.site, entry);
  const total = order
    ? totalOf(order.lines)
    : invoices[0]
      ? invoiceTotalOf(invoices[0])
      : receiptTotalsOf(visit, receipts[0]!).totalReceivedPrice;
  return {
    trackingNumber: order?.id ?? null,
    orderId: order?.id,
    invoiceIds: invoices.map(({ id }) => id).join(',') || 0,
    receiptId: ownReceiptOf(entry)?.id ?? null,
    accountId: account.id,
    accountName: account.name,
    poNumber: poNumberOf(entry),
    orderStatusId: status.id,
    orderStatusName: stateName(visit, status.name),
    distributionCenterName: account.center,
    formattedTotalPrice: money(visit, total ?? 0),
    itemCount: (order ?? invoices[0] ?? receipts[0]!).lines.length,
    orderDate: order || !invoices[0] ? entry.createdAt.toISOString() : null,
    invoicedDate: invoices[0]?.createdAt.toISOString() ?? null,
    deliveryDate: isoText(entry.deliveryDate),
    submittedByName: ordererOf(entry),
  };
}

// The summary

const countsOf = (lines: readonly Line[]) => ({
  items: lines.filter(({ cases, eaches }) => cases || eaches).length,
  cases: sum(lines.map(({ cases }) => cases)),
  eaches: sum(lines.map(({ eaches }) => eaches)),
});

export function summaryOf(visit: Visit, entry: Entry): OrderDetailSummary {
  const { account, order, invoices, receipts } = entry;
  const own = ownReceiptOf(entry);
  const status = entryStatusOf(visit.site, entry);
  const { orderReceiptHeaderInfo, orderReceiptTotalSummary } = own ? receiptSummaryOf(visit, own) : {};
  return {
    orderStatusId: status.id,
    orderStatusName: stateName(visit, status.name),
    accountId: account.id,
    accountName: account.name,
    accountCode: account.code,
    distributor: account.name,
    distributionCenterCode: account.center,
    billTo: { name: visit.site.unit.name },
    toShipAddress: { name: visit.site.unit.name },
    formattedDeliveryDate: formattedDate(entry.deliveryDate).slice(0, 10),
    ...(order && orderPartOf(visit, order)),
    invoice: invoices.length > 0,
    ...(invoices.length > 0 && invoicePartOf(visit, invoices)),
    receipt: receipts.length > 0,
    orderReceiptsSummary: receipts.map((receipt) => receiptSummaryOf(visit, receipt)),
    ...{ orderReceiptHeaderInfo, orderReceiptTotalSummary },
  };
}

function orderPartOf(visit: Visit, order: Order): OrderDetailSummary {
  const ordered = countsOf(order.lines);
  const confirmed = countsOf(confirmedLines(order));
  const [total, confirmedTotal] = [order.lines, confirmedLines(order)].map((lines) =>
    money(visit, totalOf(lines)),
  );
  return {
    trackingNumber: order.id,
    poNumber: order.poNumber,
    submittedBy: order.orderedBy.fullName,
    deliveryType: order.deliveryMethod,
    specialInstructions: order.notes,
    orderCreatedDate: order.createdAt.toISOString(),
    formattedCreatedDate: formattedDate(order.createdAt),
    formattedSubmittedDate: formattedDate(order.createdAt),
    itemsOrdered: ordered.items,
    orderedTotalCases: ordered.cases,
    orderedTotalEaches: ordered.eaches,
    formattedSubTotalAmount: total,
    formattedTotalAmount: total,
    confirmed: order.stage === 'confirmed',
    ...(order.stage === 'confirmed' && {
      formattedConfirmedCreatedDate: formattedDate(order.createdAt),
      itemsConfirmed: confirmed.items,
      confirmedTotalCases: confirmed.cases,
      confirmedTotalEaches: confirmed.eaches,
      formattedConfirmedSubTotal: confirmedTotal,
      formattedConfirmedTotalPrice: confirmedTotal,
    }),
  };
}

function invoicePartOf(visit: Visit, invoices: readonly Invoice[]): OrderDetailSummary {
  const lines = invoices.flatMap((invoice) => invoice.lines);
  const taxes = invoices.flatMap((invoice) => invoice.taxes);
  return {
    invoiceNumber: invoices.map(({ number }) => number).join(', '),
    invoiceType: 'Debit',
    invoicedTotalCases: countsOf(lines).cases,
    formattedInvoicedSubTotalAmount: money(visit, totalOf(lines)),
    invoiceTaxList: [...new Set(taxes.map(({ code }) => code))].map((code) => ({
      code,
      formattedAmount: money(
        visit,
        sum(taxes.filter((tax) => tax.code === code).map(({ amount }) => amount)),
      ),
    })),
    orderInvoicesSummary: invoices.map((invoice) => invoiceSummaryOf(visit, invoice)),
  };
}

function invoiceSummaryOf(visit: Visit, invoice: Invoice): OrderInvoiceSummary {
  const { items, cases, eaches } = countsOf(invoice.lines);
  return {
    invoiceId: invoice.id,
    invoiceNumber: invoice.number,
    formattedInvoiceDate: formattedDate(invoice.createdAt),
    formattedDeliveryDate: formattedDate(invoice.deliveryDate).slice(0, 10),
    itemsInvoicedCount: items,
    invoicedTotalCases: cases,
    invoicedTotalEaches: eaches,
    invoiceTotalSummary: {
      formattedTotalAllowances: money(visit, invoice.allowances),
      formattedTotalTax: money(visit, sum(invoice.taxes.map(({ amount }) => amount))),
      formattedTotalFees: money(visit, invoice.fees),
      formattedInvoicedTotalAmount: money(visit, invoiceTotalOf(invoice)),
    },
  };
}

const receiptSummaryOf = (visit: Visit, receipt: Receipt): OrderReceiptSummary => ({
  orderReceiptHeaderInfo: {
    receiptId: receipt.id,
    receiptStatusId: receipt.closed ? 2 : 1,
    receiptStatusName: stateName(visit, receipt.closed ? 'Completed' : 'In progress'),
  },
  orderReceiptTotalSummary: receiptTotalsOf(visit, receipt),
  rejectionImages: receipt.rejection?.photos.map((photo) => imageOf(receipt, photo)) ?? [],
});

// Lines

/** A product with what was ordered of it here, in place of its last order anywhere. */
export const orderLineOf = (
  visit: Visit,
  account: Account,
  product: Line['product'],
  ordered?: OrderLine,
): OrderProduct => ({
  ...rowOf(visit, { account, product }),
  previousOrderedCaseQuantity: ordered?.cases,
  previousOrderedEachQuantity: ordered?.eaches,
  previousOrderItemNote: ordered?.note ?? null,
});

export const confirmationOf = (visit: Visit, line: OrderLine): Partial<OrderProduct> => ({
  orderConfirmedCaseQuantity: (line.confirmed ?? line).cases,
  orderConfirmedEachQuantity: (line.confirmed ?? line).eaches,
  confirmationProductStatus: { name: stateName(visit, line.confirmed?.status ?? 'Confirmed') },
});

export const receivedOf = (
  visit: Visit,
  receipt: Receipt,
  line: Receipt['lines'][number],
): Partial<OrderProduct> => ({
  receiptCasesDetail: itemDetailOf(visit, receipt, line, 'cases'),
  receiptEachDetail: itemDetailOf(visit, receipt, line, 'eaches'),
  receiptItemRejectionImages: line.photos.length ? line.photos.map((photo) => imageOf(receipt, photo)) : null,
  temperatureValue: line.temperature,
  temperatureScale: line.temperatureScale,
});
