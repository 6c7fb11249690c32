import type { ReviewProduct } from '#/api/receipts';
import type { InventoryQuantity } from '#/api/receiving';
import { roundTo } from '#/foundation/money';
import { addExactly, numberOf, Quantity } from '#/foundation/quantity';
import { fill } from '#/foundation/words';
import { eachShown } from '#/offline/counts';
import type { Login } from '#/offline/counts';
import type { UnitKind } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import { itemOf, Items, itemsOf, Line, lineKey, priceOf } from '../editor/lines';
import type { Figures } from '../editor/receiptState';

// What a close confirms, what it posts to the inventory, and how the review spreads it over a product's locations.

type Product = Items & Pick<Line, 'productId' | 'classificationIdsMapping' | 'catchWeight' | 'splittable'>;

/** What was received and not rejected. */
function keptQuantity(product: Items, unit: UnitKind): number {
  const item = itemOf(product, unit);
  return addExactly(numberOf(item?.receivedQuantity), -numberOf(item?.rejectedQuantity));
}

/** What was received and not rejected, as the review shows and compares it. */
export const netQuantity = (product: Items, unit: UnitKind) => roundTo(keptQuantity(product, unit), 2);

/** The figures that a close makes final, such as "Milk: 9 CS ($19.50), 5 - 1 EA ($4.75)" where one was rejected. */
export function figuresOf(line: Items & Pick<Line, 'productName'>): string {
  const figures = itemsOf(line).map((item) => {
    const rejected = item.rejectedQuantity ? ` - ${item.rejectedQuantity}` : '';
    const price = item.formattedReceivedPrice ? ` (${item.formattedReceivedPrice})` : '';
    return `${numberOf(item.receivedQuantity)}${rejected} ${item.unitOfMeasure ?? ''}${price}`;
  });
  return `${line.productName ?? ''}: ${figures.join(', ')}`;
}

/** Compares them as numbers: an own new price stands as it was typed until the lines are read again. */
const numbersOf = (line: Line): string =>
  itemsOf(line)
    .flatMap((item) => [item.receivedQuantity, item.rejectedQuantity, roundTo(Number(priceOf(item)), 2)])
    .map(numberOf)
    .join();

/** What no longer is as the user has seen or confirmed it, as it is now. */
export function changesSince(seen: Figures, now: Figures): string[] {
  const before = new Map(seen.lines.map((line) => [lineKey(line), numbersOf(line)]));
  const changed = now.lines.filter((line) => before.get(lineKey(line)) !== numbersOf(line));
  // What lies beyond a page of the service's answer is not deleted.
  const isWhole = now.lines.length >= now.totalElements;
  const keys = new Set(now.lines.map(lineKey));
  return [
    ...changed.map(figuresOf),
    ...seen.lines
      .filter((line) => isWhole && !keys.has(lineKey(line)))
      .map(({ productName }) => fill(translate('hasBeenDeleted'), productName ?? '')),
    ...(seen.charges === null || seen.charges === now.charges
      ? []
      : [`${translate('additionalCharges')}: ${currencyFormat(now.charges, true)}`]),
  ];
}

const timestampOf = (now: Date) => String(Math.round(now.getTime() / 1000 + 1));

/** Each product into its first location, or into Unassigned. */
export const getProductsDataForInventory = (
  products: readonly Product[],
  now: Date,
  postsEaches: (product: Product) => boolean = () => true,
): InventoryQuantity[] =>
  products.map((product) => ({
    productId: product.productId,
    classificationId: product.classificationIdsMapping?.[0] ?? 0,
    caseInventoryCount: keptQuantity(product, 'cs'),
    eachInventoryCount: postsEaches(product) ? keptQuantity(product, 'ea') : 0,
    unixTimestamp: timestampOf(now),
  }));

// The review

/** What is placed, by `countKey`. A typed count stays the text that was typed. */
export type Counts = Readonly<Record<string, Quantity>>;

export const countKey = (row: ReviewProduct, classificationId: number, unit: UnitKind) =>
  `${lineKey(row)}/${classificationId}/${unit}`;

export const locationsOf = (row: ReviewProduct) => row.classifications ?? [];

/** The units that have a counter. */
export const countedUnits = (row: ReviewProduct, login: Login): UnitKind[] =>
  (['cs', 'ea'] as const).filter((unit) => itemOf(row, unit) && (unit === 'cs' || eachShown(row, login)));

const placedTotal = (row: ReviewProduct, unit: UnitKind, counts: Counts) =>
  roundTo(
    locationsOf(row).reduce(
      (sum, { classificationId: id }) => sum + numberOf(counts[countKey(row, id, unit)]),
      0,
    ),
    2,
  );

export const isOverPlaced = (row: ReviewProduct, unit: UnitKind, counts: Counts): boolean =>
  placedTotal(row, unit, counts) > netQuantity(row, unit);

/** Also when there is nothing to place: the other lines must be posted all the same. */
export const isAllPlaced = (rows: readonly ReviewProduct[], counts: Counts, login: Login): boolean =>
  rows.every((row) =>
    countedUnits(row, login).every(
      (unit) => placedTotal(row, unit, counts) === Math.max(0, netQuantity(row, unit)),
    ),
  );

/** What was entered, followed by every product of the receipt for which nothing was entered. */
export function reviewedQuantities(
  { rows, counts, login }: { rows: readonly ReviewProduct[]; counts: Counts; login: Login },
  receiptProducts: readonly Product[],
  now: Date,
): InventoryQuantity[] {
  const entered = rows
    .flatMap((row) =>
      locationsOf(row).map(({ classificationId }) => ({
        productId: row.productId,
        classificationId,
        caseInventoryCount: numberOf(counts[countKey(row, classificationId, 'cs')]),
        eachInventoryCount: numberOf(counts[countKey(row, classificationId, 'ea')]),
        unixTimestamp: timestampOf(now),
      })),
    )
    .filter(({ caseInventoryCount, eachInventoryCount }) => caseInventoryCount > 0 || eachInventoryCount > 0);
  const reviewed = new Set(entered.map(({ productId }) => productId));
  const others = receiptProducts.filter(({ productId }) => !reviewed.has(productId));
  return [...entered, ...getProductsDataForInventory(others, now, (product) => eachShown(product, login))];
}
