/*
 * Checks how a history row and its summary become stages, tab labels and the stage that opens
 * first, and what the request for its lines, the quantity text and a reordered item contain. Small
 * builders make partial rows and summaries and cast them, so a case states only the fields it is
 * about. The main table runs stagesOf, then firstStage, then linesBody on the result.
 */
import type { OrderDetailSummary, OrderHistoryRow, OrderProduct } from '#/api/orders';
import type { Form } from '#/foundation/device';

import { quantityLine } from './lines';
import { firstStage, isReceiptWithoutOrder, linesBody, reorderedItem, stagesOf } from './stages';

/**
 * By default a row with an order, two invoice ids and no receipt. Fields given by a case come last
 * and override these.
 */
const row = (fields: Partial<OrderHistoryRow> = {}) =>
  ({ trackingNumber: 50, invoiceIds: '7,8', receiptId: null, accountId: 3, ...fields }) as OrderHistoryRow;

/**
 * Calling it with 7 gives one entry numbered N7, the text expected in a tab label once there are
 * several invoices.
 */
const invoices = (...ids: number[]) =>
  ({
    invoice: true,
    orderInvoicesSummary: ids.map((invoiceId) => ({ invoiceId, invoiceNumber: `N${invoiceId}` })),
  }) as OrderDetailSummary;

/** The last one is the summary's own. */
function receipts(...all: [receiptId: number, receiptStatusId: number][]) {
  const list = all.map(([receiptId, receiptStatusId]) => ({
    orderReceiptHeaderInfo: { receiptId, receiptStatusId },
  }));
  // Spreading the last entry puts its orderReceiptHeaderInfo on the summary itself: from [9, 2]
  // and [10, 2] the list holds both, and the summary carries 10.
  return { receipt: true, orderReceiptsSummary: list, ...list.at(-1) } as OrderDetailSummary;
}

// The row has a receipt and no tracking number in each case, so the invoice ids alone decide. Zero
// counts as a number and as text, but null does not, so null must not be lumped together with the
// other falsy values.
test.each([
  [0, true],
  ['0', true],
  ['', true],
  [null, false],
  ['7,8', false],
])('a receipt with the invoice ids %p has no order: %p', (invoiceIds, expected) => {
  expect(isReceiptWithoutOrder(row({ trackingNumber: null, receiptId: 9, invoiceIds }))).toBe(expected);
});

/**
 * An undefined opens means that no stage may open. The request is compared only where asks is
 * given, and form falls back to phone.
 */
type Case = {
  name: string;
  of?: Partial<OrderHistoryRow>;
  summary: OrderDetailSummary | null;
  form?: Form;
  tabs: string[];
  opens: string | undefined;
  asks?: object;
};

// The order of the tabs is part of the check. With receipts 9 and 10 and a row that names 10,
// phones open the first of two tabs and ask for 9, while tablets have one tab and ask for 10. A
// single invoice is requested by the ids of the row with invoiceId null; with several it is the
// other way round.
test.each<Case>([
  { name: 'only sent', summary: {}, tabs: ['Order'], opens: 'Order' },
  {
    name: 'one invoice is asked for by the ids of the row',
    summary: { confirmed: true, ...invoices(7) },
    tabs: ['Order', 'Confirmation', 'Invoice'],
    opens: 'Invoice',
    asks: { mode: 'INVOICED', invoiceIds: '7,8', invoiceId: null },
  },
  {
    name: 'of several invoices the last opens, by its own id',
    summary: invoices(7, 8),
    tabs: ['Order', 'Invoice # N7', 'Invoice # N8'],
    opens: 'Invoice # N8',
    asks: { mode: 'INVOICED', invoiceIds: null, invoiceId: 8 },
  },
  {
    name: 'a row that is older than its receipt',
    summary: { ...invoices(7), ...receipts([9, 2]) },
    tabs: ['Order', 'Receipt', 'Invoice'],
    opens: 'Receipt',
    asks: { mode: 'RECEIPT', receiptId: 9 },
  },
  {
    name: 'a row whose receipt was deleted and begun anew',
    of: { receiptId: 4 },
    summary: receipts([9, 1]),
    tabs: ['Order', 'Receipt In Progress'],
    opens: 'Receipt In Progress',
    asks: { receiptId: 9 },
  },
  {
    name: 'phones have a tab for each receipt, after the invoices',
    of: { receiptId: 10 },
    summary: { ...invoices(7), ...receipts([9, 2], [10, 2]) },
    tabs: ['Order', 'Invoice', 'Receipt # 9', 'Receipt # 10'],
    opens: 'Receipt # 9',
    asks: { receiptId: 9 },
  },
  {
    name: 'tablets have one for all',
    form: 'tablet',
    of: { receiptId: 10 },
    summary: receipts([9, 2], [10, 2]),
    tabs: ['Order', 'Receipt'],
    opens: 'Receipt',
    asks: { receiptId: 10 },
  },
  {
    name: 'a receipt without an order needs no summary',
    of: { trackingNumber: null, receiptId: 9, invoiceIds: 0 },
    summary: null,
    tabs: ['Order', 'Receipt'],
    opens: 'Receipt',
    asks: { orderId: null, receiptId: 9 },
  },
  {
    name: 'neither order nor anything else',
    of: { trackingNumber: null },
    summary: {},
    tabs: ['Order'],
    opens: undefined,
  },
])('stages: $name', ({ of, summary, form = 'phone', tabs, opens, asks }) => {
  const stages = stagesOf(row(of), summary, form);
  const first = firstStage(stages);
  expect(stages.map(({ label }) => label)).toEqual(tabs);
  expect(first?.label).toBe(opens);
  // The assertion on first holds because each case with asks also names a stage in opens, which
  // the line above has checked. Further fields in the body are allowed here.
  if (asks) expect(linesBody(row(of), first!, null, 1)).toMatchObject(asks);
});

test('the order stage sends no mode, and the fields of a filter', () => {
  // The filter type is taken from the third parameter of linesBody, so the test needs no import
  // for it.
  const filter = { brands: ['Alder'] } as Parameters<typeof linesBody>[2];
  // A strict comparison fails on an extra key even if its value is undefined, which is what proves
  // that mode is absent. The looser match in the table above would not notice it. The brands of
  // the filter are expected at the top level of the body.
  expect(linesBody(row(), stagesOf(row(), {}, 'phone')[0]!, filter, 1)).toStrictEqual({
    ...{ orderId: 50, selectedAccountIds: [3], searchText: '', invoiceIds: '7,8', invoiceId: null },
    ...{ unitId: 1, receiptId: null, brands: ['Alder'] },
  });
});

/**
 * The stages carry different numbers, so reading the wrong one shows up: 5 and 2 ordered, 3 and 0
 * confirmed, and 1 each invoiced with no case quantity at all.
 */
const line: OrderProduct = {
  ...{
    productId: 1,
    accountId: 3,
    unitOfMeasure: 'CS',
    splitUnitOfMeasure: 'EA',
    showEachCartQuantity: true,
  },
  ...{ previousOrderedCaseQuantity: 5, previousOrderedEachQuantity: 2 },
  ...{ orderConfirmedCaseQuantity: 3, orderConfirmedEachQuantity: 0, invoicedEachQuantity: 1 },
};

// A confirmed 0 is printed, while the missing invoiced cases are left out, so 0 and undefined have
// to stay distinct. Without unitOfMeasure the cases disappear although 5 were ordered. A receipt
// repeats the ordered quantities on tablets and gives no text on phones.
test.each([
  ['ORDER', 'phone', {}, 'QTY Ordered 5 CS and 2 EA'],
  ['ORDER', 'phone', { showEachCartQuantity: false }, 'QTY Ordered 5 CS'],
  ['ORDER', 'phone', { unitOfMeasure: undefined }, 'QTY Ordered 2 EA'],
  ['CONFIRMATION', 'phone', {}, 'Qty Confirmed: 3 CS and 0 EA'],
  ['INVOICED', 'tablet', {}, 'Invoiced Qty: 1 EA'],
  ['RECEIPT', 'tablet', {}, 'QTY Ordered 5 CS and 2 EA'],
  ['RECEIPT', 'phone', {}, ''],
] as const)('the quantity line of %s on a %s, with %j', (kind, form, fields, expected) => {
  // The order date is null here, so the expected texts end without one.
  expect(quantityLine({ ...line, ...fields }, kind, form, null)).toBe(expected);
});

test('a confirmed line is reordered as ordered on phones, and as confirmed on tablets unless that is 0', () => {
  expect(reorderedItem(line, 'CONFIRMATION', 'phone')).toMatchObject({ caseQuantity: 5, eachQuantity: 2 });
  // The choice is made for each unit: 3 confirmed cases replace the 5 ordered, while 0 confirmed
  // eaches fall back to the 2 ordered.
  expect(reorderedItem(line, 'CONFIRMATION', 'tablet')).toMatchObject({ caseQuantity: 3, eachQuantity: 2 });
});
