import type { Id } from '#/api/endpoint';
import type { DefaultQuantities, ItemPlace, ShoppingListProduct } from '#/api/lists';
import type { Form } from '#/foundation/device';
import { lineTotal } from '#/foundation/quantity';
import { asNumbers, CartQuantities, sameQuantities } from '#/ordering/cartEdits';
import { canBeOrdered, isInCart, rowKey, unitsOf } from '#/ordering/productRow';

// The rules of one list's items. A list holds a product once, and shows it in a row for each account that sells it.

export type ListRow = ShoppingListProduct;

export const defaultsOf = (row: ListRow): CartQuantities => ({
  caseQuantity: row.shoppingListCaseQuantity,
  eachQuantity: row.shoppingListEachQuantity,
});

/** The first row of each product. */
export function productsOf(rows: readonly ListRow[]): ListRow[] {
  const seen = new Set<number>();
  return rows.filter(({ productId }) => !seen.has(productId) && seen.add(productId));
}

/**
 * The sequence numbers for the rows' current order; null where nothing has moved. The rows of a part of the list share
 * the numbers that they hold already, since hidden products hold the others.
 */
export function sequenceBody(
  rows: readonly ListRow[],
  productListId: Id,
  isPartial: boolean,
): ItemPlace[] | null {
  const products = productsOf(rows);
  const held = products.map(({ sequence }) => sequence);
  const places = isPartial ? [...held].sort((one, other) => one - other) : held.map((_, index) => index + 1);
  if (places.every((place, index) => place === held[index])) return null;
  return products.map(({ productId }, index) => ({ productId, sequence: places[index]!, productListId }));
}

/** The rows in the order of these keys; new ones last. */
export function inOrderOf(rows: readonly ListRow[], keys: readonly string[]): ListRow[] {
  const places = new Map(keys.map((key, index) => [key, index]));
  const placeOf = (row: ListRow) => places.get(rowKey(row)) ?? keys.length;
  return [...rows].sort((one, other) => placeOf(one) - placeOf(other));
}

export const withSequence = (rows: readonly ListRow[], saved: readonly ItemPlace[]) =>
  rows.map((row) => ({
    ...row,
    sequence: saved.find(({ productId }) => productId === row.productId)?.sequence ?? row.sequence,
  }));

/** Edited defaults by product. Each keeps its row, for the time that a filter hides it. */
export type PendingDefaults = ReadonlyMap<number, { row: ListRow; quantities: CartQuantities }>;

/** On phones a typed text is a change even where it reads as the saved number. */
function isChanged(row: ListRow, entered: CartQuantities, form: Form): boolean {
  const saved = defaultsOf(row);
  if (form === 'tablet') return !sameQuantities(entered, saved);
  return entered.caseQuantity !== saved.caseQuantity || entered.eachQuantity !== saved.eachQuantity;
}

function enteredDefaults(rows: readonly ListRow[], pending: PendingDefaults, form: Form) {
  return productsOf([...rows, ...[...pending.values()].map(({ row }) => row)]).map((row) => {
    const quantities = pending.get(row.productId)?.quantities ?? defaultsOf(row);
    return { row, quantities, changed: isChanged(row, quantities, form) };
  });
}

export const isDefaultQtyUpdated = (rows: readonly ListRow[], pending: PendingDefaults, form: Form) =>
  pending.size > 0 && enteredDefaults(rows, pending, form).some(({ changed }) => changed);

/** The changed products; tablets also send every other one that has a default above 0. */
export const defaultsBody = (
  rows: readonly ListRow[],
  pending: PendingDefaults,
  form: Form,
  productListId: Id,
): DefaultQuantities[] =>
  enteredDefaults(rows, pending, form)
    .filter(({ changed, quantities }) => changed || (form === 'tablet' && isInCart(quantities)))
    .map(({ row, quantities }) => ({ productId: row.productId, productListId, ...asNumbers(quantities) }));

export const withDefaults = (rows: readonly ListRow[], saved: readonly DefaultQuantities[]) =>
  rows.map((row) => {
    const sent = saved.find(({ productId }) => productId === row.productId);
    return sent
      ? { ...row, shoppingListCaseQuantity: sent.caseQuantity, shoppingListEachQuantity: sent.eachQuantity }
      : row;
  });

/** The price of a row's defaults, as `AddedToBag` shows it: nothing for a row that had been added before. */
export function calculateTotal(row: ListRow, isAlreadyAdded: boolean): number {
  if (isAlreadyAdded || !canBeOrdered(row)) return 0;
  const { caseQuantity, eachQuantity } = defaultsOf(row);
  return unitsOf(row).reduce(
    (total, unit) => total + (lineTotal(row, unit, unit === 'cs' ? caseQuantity : eachQuantity) ?? 0),
    0,
  );
}
