import type { Id } from '#/api/endpoint';
import type { CartItem } from '#/api/products';
import { addExactly, numberOf, Quantity } from '#/foundation/quantity';

import { rowKey } from './productRow';

// What a cart quantity is, and where its changes come from. `cartWrites` sends them.

/** Both totals of a line. Typed text stays text: "0." must not become 0 while someone types. */
export type CartQuantities = { caseQuantity: Quantity; eachQuantity: Quantity };

export type CartLineKey = { productId: Id; accountId?: Id | null };

/** Any product row, with the cart's quantities as they were when it was loaded. */
export type CartRow = CartLineKey & {
  cartCaseQuantity?: Quantity;
  cartEachQuantity?: Quantity;
  productDescription?: string | null;
};

/**
 * Where an edit comes from, which decides how it is sent. `line`: phone product list and cart. `batch`: tablet product
 * list. The others: list items and order lines.
 */
export type EditSource = 'line' | 'batch' | 'listItem' | 'orderLine';

export const ownQuantities = (row: CartRow): CartQuantities => ({
  caseQuantity: row.cartCaseQuantity,
  eachQuantity: row.cartEachQuantity,
});

export const asNumbers = ({ caseQuantity, eachQuantity }: CartQuantities) => ({
  caseQuantity: numberOf(caseQuantity) || 0,
  eachQuantity: numberOf(eachQuantity) || 0,
});

export const sameQuantities = (one: CartQuantities, other: CartQuantities) =>
  numberOf(one.caseQuantity) === numberOf(other.caseQuantity) &&
  numberOf(one.eachQuantity) === numberOf(other.eachQuantity);

/** What the cart holds of these rows once `added` has come on top. Rows that nothing was added to are left out. */
export const totalsAfterAdd = (rows: readonly CartRow[], added: readonly CartItem[] | null) =>
  rows.flatMap((row) => {
    const more = (added ?? []).filter((item) => rowKey(item) === rowKey(row));
    if (more.length === 0) return [];
    const { productId, accountId } = row;
    return { productId, accountId, ...[ownQuantities(row), ...more].map(asNumbers).reduce(plus) };
  });

type Sums = ReturnType<typeof asNumbers>;

const plus = (one: Sums, other: Sums): Sums => ({
  caseQuantity: addExactly(one.caseQuantity, other.caseQuantity),
  eachQuantity: addExactly(one.eachQuantity, other.eachQuantity),
});
