/*
 * Makes and finds a site's receipts and turns them into what the app shows of their lines and
 * totals. A receipt starts from an invoice, an order or a bare account, and its lines hold one
 * item for cases and one for eaches, either of which may be null. Receiving fills in the items'
 * quantities and rejections in place. `itemsOf` flattens the lines for whatever goes through the
 * items, and the product details and totals are worked out anew from them at each call.
 */
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type { ReceiptItemDetail, ReceiptProduct, ReceiptTotalSummary, RejectionImage } from '#/api/receipts';

import { ownAccountOf } from '../demo';
import { amountOf, priceOf } from './cart';
import { formattedDate, isoText, money, sum } from './format';
import { confirmedLines } from './orders';
import type { Product } from './product';
import { rowOf, unitNameOf } from './rows';
import {
  Invoice,
  nextId,
  Order,
  Person,
  Photo,
  Quantities,
  Receipt,
  ReceiptItem,
  ReceiptLine,
  Site,
  Visit,
} from './site';

// Receipts, as both receiving and the order history know them.

type NewReceipt = Partial<Omit<Receipt, 'id' | 'lines'>> &
  ({ order: Order } | { invoice: Invoice } | Pick<Receipt, 'account'>);

/** Begins a receipt with the lines of its invoice, else of its order, and nothing received. Without either it is empty. */
export function addReceipt(site: Site, fields: NewReceipt): Receipt {
  // The invoice comes before the order as the source of lines, account and delivery date, since it
  // is nearer to what is delivered. An order that is not passed is taken from the invoice, so that
  // the receipt still counts towards the order's status.
  const invoice = fields.invoice ?? null;
  const order = fields.order ?? invoice?.order ?? null;
  const document = invoice ?? order;
  const account = document?.account ?? fields.account;
  // A plain error and no HTTP answer: the type already demands one of the three, so this is a
  // caller's mistake.
  if (!account) throw new Error('A receipt needs an order, an invoice or an account');
  // `??` passes over only a missing invoice: one with an empty list of lines gives an empty
  // receipt and does not fall back to the order.
  const expected = invoice?.lines ?? (order ? confirmedLines(order) : []);
  // `fields` may replace the defaults above it, such as the PO number or the dates. The id, the
  // links and the lines come after it, so they always fit together.
  const receipt: Receipt = {
    charges: [],
    poNumber: order?.poNumber ?? null,
    invoiceNumber: invoice?.number ?? null,
    submittedBy: order?.orderedBy.fullName ?? '',
    createdAt: new Date(),
    deliveryDate: document?.deliveryDate ?? new Date(),
    deliveryNote: null,
    closed: null,
    rejection: null,
    ...fields,
    id: nextId(site, 'receipt'),
    account,
    order,
    invoice,
    lines: expected.map((line) => receiptLineOf(site, line.product, line)),
  };
  site.receipts.push(receipt);
  return receipt;
}

/** A line with nothing received. Without `expected` it is one that is added to the receipt. */
export function receiptLineOf(site: Site, product: Product, expected?: Quantities): ReceiptLine {
  // Each item draws an id of its own, because cases and eaches are received and rejected apart. An
  // `expected` of null marks an added line, unlike 0, which says that none of this unit was
  // ordered.
  const item = (unit: keyof Quantities): ReceiptItem => ({
    id: nextId(site, 'receiptItem'),
    expected: expected?.[unit] ?? null,
    received: null,
    price: priceOf(product, unit),
    rejection: null,
  });
  // Eaches alone, say 0 cases and 3 eaches, leave out the cases. Two cases of a splittable product
  // get both items, the eaches with 0 expected, so that loose ones can still be received. An added
  // line always has cases, and eaches only if the product is splittable.
  return {
    product,
    cases: expected?.eaches && !expected.cases ? null : item('cases'),
    eaches: product.splittable || expected?.eaches ? item('eaches') : null,
    temperature: null,
    temperatureScale: null,
    photos: [],
  };
}

export function receiptOf(site: Site, id: Id | null | undefined): Receipt {
  const receipt = site.receipts.find((one) => one.id === Number(id));
  if (!receipt) throw new HTTPException(404, { message: `There is no receipt ${id}` });
  return receipt;
}

/** For a change: refuses a closed one with 409. */
export function openReceiptOf(site: Site, id: Id | null | undefined): Receipt {
  // Looks the receipt up first, so an unknown id gives 404 and only a known but closed receipt
  // gives 409.
  const receipt = receiptOf(site, id);
  if (receipt.closed) throw new HTTPException(409, { message: `Receipt ${id} is closed` });
  return receipt;
}

/** Noon of a day that is sent as "YYYY-MM-DD". Refuses anything else with 400. */
export function dateOf(day: string): Date {
  // At noon UTC the calendar day is the same for places up to twelve hours behind and eleven
  // ahead; midnight would slip to the day before anywhere west of Greenwich. An unreadable text
  // makes an invalid date, whose time is NaN.
  const date = new Date(`${day}T12:00:00Z`);
  if (Number.isNaN(date.getTime())) throw new HTTPException(400, { message: `"${day}" is no day` });
  return date;
}

/** The cases and eaches of all lines, side by side. */
export const itemsOf = (lines: readonly ReceiptLine[]) =>
  lines.flatMap((line) =>
    (['cases', 'eaches'] as const).flatMap((unit) => {
      // The item is passed on itself, not copied, so a caller that changes it changes the receipt.
      // A unit that the line lacks is left out.
      const item = line[unit];
      return item ? [{ line, unit, item }] : [];
    }),
  );

/** For demo states: everything came as expected. With `closedBy` the receipt was closed on the day of its delivery. */
export function receiveAll(receipt: Receipt, closedBy?: Person): Receipt {
  // Writes through to the receipt's own items. An added line expects null and so stays not
  // received.
  for (const { item } of itemsOf(receipt.lines)) item.received = item.expected;
  if (closedBy) receipt.closed = { at: receipt.deliveryDate, by: closedBy, receivedBy: closedBy.fullName };
  return receipt;
}

// As the app is told

export const imageOf = (receipt: Receipt, { id, fileName }: Photo): RejectionImage => ({
  imageId: id,
  imageFileName: fileName,
  receiptId: receipt.id,
});

export function itemDetailOf(
  visit: Visit,
  receipt: Receipt,
  line: ReceiptLine,
  unit: keyof Quantities,
): ReceiptItemDetail | null {
  // Picks the cases or the eaches by the name in `unit`.
  const { product, [unit]: item } = line;
  if (!item) return null;
  // The average weight is that of a case, so an each gets its share: 40 pounds with 4 to the case
  // makes 10.
  const { averageWeight, unitsPerCase } = product;
  return {
    receiptItemId: item.id,
    receiptItemRejectionId: item.rejection?.id ?? null,
    documentQuantity: item.expected ?? 0,
    orderQuantity: item.expected,
    unitOfMeasure: unitNameOf(product, unit),
    receivedUnitOfMeasure: unitNameOf(product, unit),
    deliveryDate: isoText(item.deliveryDate ?? receipt.deliveryDate),
    receivedQuantity: item.received,
    receivedPrice: item.price ?? undefined,
    formattedReceivedPrice: item.price === null ? undefined : money(visit, item.price),
    averageWeight: averageWeight ? averageWeight / (unit === 'cases' ? 1 : unitsPerCase) : undefined,
    rejectedQuantity: item.rejection?.quantity ?? null,
    rejectionReasonName: item.rejection?.reason ?? null,
    notes: item.rejection?.note ?? null,
  };
}

/** A line of an open receipt. It is rejected as a whole when all that was received of it is. */
export function receiptProductOf(visit: Visit, receipt: Receipt, line: ReceiptLine): ReceiptProduct {
  const { product } = line;
  const isOwn = product.range === 'own';
  // An off-catalog item belongs to the unit's hidden account, whichever account the delivery came
  // from, so its row is made with that one.
  const row = rowOf(visit, { product, account: isOwn ? ownAccountOf(visit.site.unit) : receipt.account });
  const items = itemsOf([line]).map(({ item }) => item);
  // Both flags below need a rejection; what was kept decides between them. Of 5 received cases, 5
  // rejected reject the line as a whole and 2 only in part. A single each that is kept is enough
  // to make it partial.
  const isRejected = items.some(({ rejection }) => rejection);
  const isAnyKept = items.some(({ received, rejection }) => (received ?? 0) > (rejection?.quantity ?? 0));
  return {
    ...row,
    productName: product.name,
    productImageUrl: row.imageName,
    offCatalog: isOwn,
    customerNumber: product.customerNumber,
    completeRejected: isRejected && !isAnyKept,
    partiallyRejected: isRejected && isAnyKept,
    splittable: Number(product.splittable),
    temperatureValue: line.temperature,
    temperatureScale: line.temperatureScale,
    rejectionImages: line.photos.map((photo) => imageOf(receipt, photo)),
    caseDetail: itemDetailOf(visit, receipt, line, 'cases'),
    eachDetail: itemDetailOf(visit, receipt, line, 'eaches'),
  };
}

/** The received price is that of the accepted goods; the charges come on top. */
export function receiptTotalsOf(visit: Visit, { lines, charges, createdAt }: Receipt): ReceiptTotalSummary {
  const items = itemsOf(lines);
  // The three readers below take null as 0, so the helpers after them can count or price expected,
  // received and rejected quantities with the same code.
  type Quantity = (item: ReceiptItem) => number;
  const expected: Quantity = (item) => item.expected ?? 0;
  const received: Quantity = (item) => item.received ?? 0;
  const rejected: Quantity = (item) => item.rejection?.quantity ?? 0;

  // Counts lines and not items: a line with 2 cases and 3 eaches received has two items but counts
  // once, which the set sees to.
  const linesWith = (quantity: Quantity) =>
    new Set(items.filter(({ item }) => quantity(item) > 0).map(({ line }) => line)).size;
  const count = (wanted: keyof Quantities, quantity: Quantity) =>
    sum(items.filter(({ unit }) => unit === wanted).map(({ item }) => quantity(item)));
  // Values the goods at the price that stands on the receipt's item.
  const worth = (quantity: Quantity) =>
    sum(items.map(({ line, unit, item }) => amountOf(line.product, unit, quantity(item), item.price)));
  // Charges of one type may be several, and are added up; a type without charges gives the sum of
  // an empty list.
  const charged = (type: number) =>
    sum(charges.filter(({ typeId }) => typeId === type).map(({ amount }) => amount));

  // Type 3 is the discount. It is stored as a positive amount and subtracted only here: a tax of
  // 10 and a discount of 30 give -20, while the discount's own formatted total below stays
  // positive.
  const adjustments = sum([charged(1), charged(2), -charged(3), charged(4), charged(5)]);
  // No item price is passed here, unlike in `worth`, so the ordered total does not follow a price
  // from the receipt.
  const ordered = sum(items.map(({ line, unit, item }) => amountOf(line.product, unit, expected(item))));
  // Three cases received at 10 with one rejected are worth 30 - 10 = 20. Adjustments are answered
  // separately and are not in this total.
  const total = sum([worth(received), -worth(rejected)]);
  return {
    receiptAdjustments: charges.map(({ typeId, sequenceNumber, description, amount }) => ({
      receiptAdjustmentTypeId: typeId,
      receiptAdjustmentDescription: description,
      receiptAdjustmentAmount: amount,
      sequenceNumber,
    })),
    formattedTotalTaxAdjustment: money(visit, charged(1)),
    formattedTotalFreightAdjustment: money(visit, charged(2)),
    formattedTotalDiscountAdjustment: money(visit, charged(3)),
    formattedTotalMiscAdjustment: money(visit, charged(4)),
    formattedTotalShippingAdjustment: money(visit, charged(5)),
    formattedTotalAllAdjustments: money(visit, adjustments),
    totalAllAdjustments: adjustments,
    itemsOrdered: linesWith(expected),
    itemsReceived: linesWith(received),
    itemsRejected: linesWith(rejected),
    casesOrdered: count('cases', expected),
    casesReceived: count('cases', received),
    eachesOrdered: count('eaches', expected),
    eachesReceived: count('eaches', received),
    totalOrderPrice: ordered,
    totalReceivedPrice: total,
    formattedTotalOrderPrice: money(visit, ordered),
    formattedTotalReceivedPrice: money(visit, total),
    formattedTotalRejectedAmount: money(visit, worth(rejected)),
    createdDate: formattedDate(createdAt),
  };
}
