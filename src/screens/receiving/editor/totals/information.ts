import type { ReceiptHeader, ReceiptTotalSummary } from '#/api/receipts';
import { datePart } from '#/foundation/day';
import { roundTo } from '#/foundation/money';
import { TextKey, titled, translate } from '#/texts';

// What the editor shows of the receipt as a whole, as rows of texts.

type Value = string | number | null | undefined;

export type Figure = {
  label: string;
  value: string;
  /** What was received, after a slash. */
  second?: string;
  /** The last of the values is red: a discount, or a difference from the order. */
  isRed?: boolean;
  isBold?: boolean;
};

const text = (value: Value) => String(value ?? '');

const always = (key: TextKey, value: Value): Figure[] => [{ label: titled(key), value: text(value) }];
const ifPresent = (key: TextKey, value: Value, look?: Partial<Figure>): Figure[] =>
  value ? [{ label: titled(key), value: text(value), ...look }] : [];
const compared = (key: TextKey, ordered: Value, received: Value): Figure[] => [
  {
    label: `${titled(key)}/${titled('received')}`,
    value: text(ordered),
    second: text(received),
    isRed: ordered !== received,
    isBold: true,
  },
];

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
      [{ label: translate('PONumber'), value: text(header?.purchaseOrderCode) }],
      always('Distributor', header?.distributorName),
      always('distributionCenter', header?.distributionCenterName),
      always('AccountName', header?.accountName),
      always('Account#', header?.accountNumber),
    ],
    [
      ifPresent('OrderedOn', datePart(header?.formattedOrderedDate)),
      ifPresent('orderedByColumnName', header?.submittedBy),
      ifPresent('submittedOn', datePart(header?.formattedSubmittedDate)),
      ifPresent('CreatedOn', datePart(header?.formattedReceiptedDate)),
      ifPresent('DeliveryDate', datePart(header?.formattedDeliveryDate)),
    ],
    [
      ifPresent('trackingNumberHash', header?.trackingNumber),
      header?.invoiceId && !header.trackingNumber ? always('invoiceHash', header.invoiceNumbers) : [],
      ifPresent('Shippedto', header?.shipTo?.name),
      ifPresent('DeliveryType', header?.deliveryType),
      ifPresent('billTo', header?.billTo?.name),
    ],
    chargeTotals.map(([key, field]) => ifPresent(key, totals?.[field], { isRed: key === 'discount' })),
    [
      compared('itemsOrdered', totals?.itemsOrdered, totals?.itemsReceived),
      compared('casesOrdered', totals?.casesOrdered, totals?.casesReceived),
      compared('eachOrdered', totals?.eachesOrdered, totals?.eachesReceived),
      ifPresent('totalCostAdditionalCharges', totals?.formattedTotalAllAdjustments, { isBold: true }),
      compared('totalCostOrdered', totals?.formattedTotalOrderPrice, totals?.formattedTotalReceivedPrice),
    ],
  ];
  return groups.map((rows) => rows.flat()).filter((rows) => rows.length > 0);
}

/** The tablet's strip above the charges. */
export const chargeFigures = (totals: ReceiptTotalSummary): Figure[] => [
  ...chargeTotals.map(([key, field]) => {
    const isRed = key === 'discount';
    const value = text(totals[field]);
    return { label: translate(key), value: isRed && value ? `-${value}` : value, isRed };
  }),
  { label: translate('totalAddtlCharges'), value: text(totals.formattedTotalAllAdjustments), isBold: true },
];

const getRoundValue = (value: number | null): string => (value ? value.toFixed(2) : text(value));

/** The tablet's bar along the bottom. */
export function totalFigures(totals: ReceiptTotalSummary): Figure[] {
  const figure = (key: TextKey, value: Value, second: Value, isRed: boolean) => ({
    label: `${translate(key)} ${translate('Ordered')}/${translate('received')}`,
    value: text(value),
    second: text(second),
    isRed,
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
      value: text(totals.itemsRejected),
      second: text(totals.formattedTotalRejectedAmount),
    },
  ];
}
