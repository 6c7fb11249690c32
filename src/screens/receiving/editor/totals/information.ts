import type { ReceiptHeader, ReceiptTotalSummary } from '#/api/receipts';
import { always, Figure, labelled, present, Value } from '#/components/orders/figures';
import { datePart } from '#/foundation/day';
import { roundTo } from '#/foundation/money';
import { TextKey, titled, translate } from '#/texts';

// What the editor shows of the receipt as a whole, as rows of texts.

const compared = (key: TextKey, ordered: Value, received: Value): Figure => ({
  label: `${titled(key)}/${titled('received')}`,
  value: ordered,
  second: received,
  isRed: ordered !== received,
  isBold: true,
});

const chargeTotals = [
  ['shipping', 'formattedTotalShippingAdjustment'],
  ['Tax', 'formattedTotalTaxAdjustment'],
  ['freight', 'formattedTotalFreightAdjustment'],
  ['discount', 'formattedTotalDiscountAdjustment'],
  ['miscellaneous', 'formattedTotalMiscAdjustment'],
] as const;

/** The groups of the information panel; the last one holds the totals. */
export function information(header: ReceiptHeader | null, totals: ReceiptTotalSummary | null): Figure[][] {
  const groups = [
    [
      labelled(translate('PONumber'), header?.purchaseOrderCode),
      always('Distributor', header?.distributorName),
      always('distributionCenter', header?.distributionCenterName),
      always('AccountName', header?.accountName),
      always('Account#', header?.accountNumber),
    ],
    [
      present('OrderedOn', datePart(header?.formattedOrderedDate)),
      present('orderedByColumnName', header?.submittedBy),
      present('submittedOn', datePart(header?.formattedSubmittedDate)),
      present('CreatedOn', datePart(header?.formattedReceiptedDate)),
      present('DeliveryDate', datePart(header?.formattedDeliveryDate)),
    ],
    [
      present('trackingNumberHash', header?.trackingNumber),
      Boolean(header?.invoiceId && !header.trackingNumber) && always('invoiceHash', header?.invoiceNumbers),
      present('Shippedto', header?.shipTo?.name),
      present('DeliveryType', header?.deliveryType),
      present('billTo', header?.billTo?.name),
    ],
    chargeTotals.map(([key, field]) => present(key, totals?.[field], { isRed: key === 'discount' })),
    [
      compared('itemsOrdered', totals?.itemsOrdered, totals?.itemsReceived),
      compared('casesOrdered', totals?.casesOrdered, totals?.casesReceived),
      compared('eachOrdered', totals?.eachesOrdered, totals?.eachesReceived),
      present('totalCostAdditionalCharges', totals?.formattedTotalAllAdjustments, { isBold: true }),
      compared('totalCostOrdered', totals?.formattedTotalOrderPrice, totals?.formattedTotalReceivedPrice),
    ],
  ];
  return groups.map((rows) => rows.filter((row) => row !== false)).filter((rows) => rows.length > 0);
}

/** The tablet's strip above the charges. */
export const chargeFigures = (totals: ReceiptTotalSummary): Figure[] => [
  ...chargeTotals.map(([key, field]) => {
    const isRed = key === 'discount';
    const value = totals[field];
    return { label: translate(key), value: isRed && value ? `-${value}` : value, isRed };
  }),
  labelled(translate('totalAddtlCharges'), totals.formattedTotalAllAdjustments),
];

const getRoundValue = (value: number | null) => (value ? value.toFixed(2) : value);

/** The tablet's bar along the bottom. */
export function totalFigures(totals: ReceiptTotalSummary): Figure[] {
  const figure = (key: TextKey, value: Value, second: Value, isRed: boolean) => ({
    label: `${translate(key)} ${translate('Ordered')}/${translate('received')}`,
    ...{ value, second, isRed },
  });
  const quantities = (key: TextKey, ordered: number | null, received: number | null) =>
    figure(key, getRoundValue(ordered), getRoundValue(received), ordered !== received);
  const costDiffers = roundTo(totals.totalOrderPrice ?? 0, 2) !== roundTo(totals.totalReceivedPrice ?? 0, 2);
  return [
    figure('items', totals.itemsOrdered, totals.itemsReceived, totals.itemsOrdered !== totals.itemsReceived),
    quantities('UnitOfMeasureCS', totals.casesOrdered, totals.casesReceived),
    quantities('UnitOfMeasureEA', totals.eachesOrdered, totals.eachesReceived),
    figure('totalCost', totals.formattedTotalOrderPrice, totals.formattedTotalReceivedPrice, costDiffers),
    {
      label: `${translate('rejectedItems')}/${translate('cost')}`,
      value: totals.itemsRejected,
      second: totals.formattedTotalRejectedAmount,
    },
  ];
}
