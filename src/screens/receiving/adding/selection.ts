import type { CatalogProduct } from '#/api/products';
import type { AddProductsToReceiptBody } from '#/api/receiving';
import { numberOf, Quantity } from '#/foundation/quantity';

// The products that are to be added to a receipt, with what was received of them.

export type Quantities = { caseReceivedQuantity?: Quantity; eachReceivedQuantity?: Quantity };
export type Selected = CatalogProduct & Quantities;

export const hasEachCounter = (row: CatalogProduct): boolean =>
  Boolean(row.offCatalogItem ? row.splitMinimum : row.showEachCartQuantity);

/** One entry for each product, which keeps its place for as long as one of its quantities is above 0. */
export function modifySelectedList(selection: readonly Selected[], row: Selected): Selected[] {
  const isSame = (entry: Selected) => entry.productId === row.productId;
  const all = selection.some(isSame)
    ? selection.map((entry) => (isSame(entry) ? row : entry))
    : [...selection, row];
  return all.filter(
    (entry) => numberOf(entry.caseReceivedQuantity) > 0 || numberOf(entry.eachReceivedQuantity) > 0,
  );
}

export const productsToAdd = (selection: readonly Selected[]): AddProductsToReceiptBody['products'] =>
  selection.map(({ productId, unitOfMeasure, splitUnitOfMeasure, ...entry }) => ({
    caseQuantity: numberOf(entry.caseReceivedQuantity),
    eachQuantity: numberOf(entry.eachReceivedQuantity),
    splitUnitOfMeasure,
    unitOfMeasure,
    productId,
  }));
