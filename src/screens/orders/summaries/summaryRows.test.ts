/*
 * Checks the rows of each stage's pane as plain lines of text. read builds a full source from the
 * few fields that a case gives, runs summaryRows and flattens the result, so that a case can list
 * the lines it expects and a pattern that must not occur. The fixtures invoiced, receipt and
 * received supply the nested data.
 */
import type { OrderDetailSummary, OrderHistoryRow } from '#/api/orders';
import type { Form } from '#/foundation/device';

import type { Stage } from '../details/stages';
import { summaryRows, SummarySource, withRulesBetween } from './summaryRows';

type Given = { stage: Partial<Stage>; summary: object; header?: object; row?: object; form?: Form };

/** The rows as they read; a figure that differs ends with "!". */
function read({ stage, summary, header, row, form = 'tablet' }: Given): string[] {
  // The header always belongs to receipt 9, so a case with receipt 10 gets a foreign one. The row
  // has an order, number 50, unless the case overrides it.
  const source = {
    row: { trackingNumber: 50, ...row } as OrderHistoryRow,
    summary: summary as OrderDetailSummary,
    header: (header ? { receiptId: 9, info: header } : null) as SummarySource['header'],
  };
  // flatMap lets a rule vanish by returning an empty array, while a text is added as one line.
  return summaryRows({ invoiceId: null, receiptId: null, ...stage } as Stage, source, form).flatMap((one) => {
    if (one.kind === 'rule') return [];
    if (one.kind === 'note') return `${one.label}: ${one.text}`;
    if (one.kind === 'link') return `${one.label}: ${one.images.length}`;
    if (!('second' in one)) return `${one.label}: ${one.value ?? ''}`;
    return `${one.label}: ${one.value}/${one.second ?? ''}${one.isRed ? '!' : ''}`;
  });
}

/**
 * The summary names both invoices while each entry names its own, so a case can tell which number
 * was used. There is no trackingNumber, so the figures are compared only where a case adds one.
 */
const invoiced = {
  ...{ itemsOrdered: 3, invoiceNumber: 'A, B', invoiceTaxList: [{ code: 'GST', formattedAmount: '$2.00' }] },
  orderInvoicesSummary: [
    { invoiceId: 7, invoiceNumber: 'A', itemsInvoicedCount: 1, formattedInvoiceDate: '03/04/2026 09:30 AM' },
    { invoiceId: 8, invoiceNumber: 'B', itemsInvoicedCount: 2 },
  ],
};

/**
 * Status 2 serves as a closed receipt and 1 as one in progress. The number of images is the id
 * less 8: one for receipt 9, two for receipt 10. Ids below 8 would make Array throw.
 */
const receipt = (receiptId: number, receiptStatusId: number, totalReceivedPrice: number) => ({
  orderReceiptHeaderInfo: { receiptId, receiptStatusId },
  orderReceiptTotalSummary: {
    ...{
      totalReceivedPrice,
      totalAllAdjustments: 12.5,
      itemsReceived: 1,
      formattedTotalDiscountAdjustment: '$1.00',
    },
    receiptAdjustments: [
      {
        receiptAdjustmentTypeId: 4,
        receiptAdjustmentDescription: 'Pallet deposit fee',
        receiptAdjustmentAmount: 0,
      },
      { receiptAdjustmentTypeId: 4, receiptAdjustmentAmount: 2 },
    ],
  },
  rejectionImages: Array(receiptId - 8).fill({}),
});
/**
 * The first receipt stands both at the top level and in the list, the second in the list alone.
 * That is how a case tells whether the totals came from the right place: 100 + 12.5 gives $112.50,
 * 200 + 12.5 gives $212.50.
 */
const received = (own = receipt(9, 2, 100)) => ({ ...own, orderReceiptsSummary: [own, receipt(10, 2, 200)] });
const header = {
  receiptId: 9,
  closedByFirstName: 'Maximiliane',
  closedByLastName: 'Lindqvist',
  notes: 'Late',
  rejectionReasons: 'Warm',
};

// The form is the tablet's unless a case says otherwise. Descriptions are cut at 15 characters on
// phones and at 20 on tablets, so "Pallet deposit fee" with its 18 is cut in the phone case and
// whole in the tablet case.
test.each<Given & { name: string; has: string[]; lacks?: RegExp }>([
  {
    name: 'an order cuts its dates at the blank, and leaves out counts of 0 but for the eaches',
    stage: { kind: 'ORDER' },
    summary: { formattedCreatedDate: '03/04/2026 09:30 AM', orderedTotalCases: 0, orderedTotalEaches: 0 },
    header,
    has: ['PO#: ', 'Ordered On: 03/04/2026', 'Ordered Each: 0', 'Receipt Notes: Late'],
    lacks: /Ordered Cases/,
  },
  {
    name: 'a confirmation compares by value, and a missing figure differs',
    stage: { kind: 'CONFIRMATION' },
    summary: { itemsOrdered: 12, itemsConfirmed: '12', confirmedTotalCases: 3, orderedTotalEaches: 0 },
    has: ['Items Ordered/Confirmed: 12/12', 'Cases Ordered/Confirmed: 0/3!', 'Each Ordered/Confirmed: 0/!'],
  },
  {
    name: 'one of several invoices shows its own figures',
    stage: { kind: 'INVOICED', invoiceId: 8 },
    summary: { ...invoiced, trackingNumber: 50 },
    has: ['Invoice #: B', 'Items Ordered/Invoiced: 3/2!', 'Gst: $2.00'],
    lacks: /Invoice Date/,
  },
  {
    name: 'an invoice without an order compares nothing, and keeps its date whole',
    stage: { kind: 'INVOICED' },
    summary: invoiced,
    has: ['Items Invoiced: 1', 'Invoice Date: 03/04/2026 09:30 AM'],
    lacks: /Ordered/,
  },
  {
    name: 'a receipt adds its charges to its price',
    stage: { kind: 'RECEIPT', receiptId: 9 },
    summary: received(),
    header,
    form: 'phone',
    has: [
      ...[
        'Closed By: Maximiliane Lindqvis...',
        'Received Items: 1 item',
        'Receipt Images: 1',
        'Discount: -$1.00',
      ],
      ...['Misc Charges (pallet Deposit ...): $0.00', 'Misc Charges: $2.00', 'Total Cost Received: $112.50'],
    ],
    lacks: /Rejection Reason/,
  },
  {
    name: 'a second receipt has its own totals and photographs, and not the header of the first',
    stage: { kind: 'RECEIPT', receiptId: 10 },
    summary: received(),
    header,
    has: ['Total Cost Received: $212.50', 'Receipt Images: 2'],
    lacks: /Receipt Id|Closed By|Receipt Notes/,
  },
  {
    name: 'a receipt in progress keeps only its photographs and free charges',
    stage: { kind: 'RECEIPT', receiptId: 9 },
    summary: received(receipt(9, 1, 100)),
    has: ['Receipt Images: 1', 'Misc Charges (pallet Deposit Fee): $0.00'],
    lacks: /Received|Discount/,
  },
  {
    name: 'a rejected receipt without an order reads from its header',
    stage: { kind: 'RECEIPT', receiptId: 9 },
    row: { trackingNumber: null, receiptId: 9, invoiceIds: 0, orderStatusId: 21 },
    summary: { orderReceiptTotalSummary: { totalReceivedPrice: 100 } },
    header: { ...header, distributorName: 'Market', formattedDeliveryDate: '03/04/2026' },
    has: [
      'Distributor: Market',
      'Delivery Date: 03/04/2026',
      'Total Cost Received: $100.00',
      'Rejection Reason: Warm',
    ],
  },
])('$name', ({ has, lacks, ...given }) => {
  const rows = read(given);
  // Expected lines may come in any order and among others, so the sequence of rows is not tested
  // here.
  expect(rows).toEqual(expect.arrayContaining(has));
  if (lacks) expect(rows.join('\n')).not.toMatch(lacks);
});

test('a rule stands only between two groups', () => {
  const [rule, figure] = [{ kind: 'rule' }, { label: 'Tax', value: '$2.00' }] as const;
  // The first rule has nothing above it and the last nothing below. Of the two in the middle the
  // second stays, as it is the one directly above a figure.
  expect(withRulesBetween([rule, figure, rule, rule, figure, rule])).toEqual([figure, rule, figure]);
});
