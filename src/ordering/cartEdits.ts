import type { Id } from '#/api/endpoint';
import { numberOf, Quantity } from '#/foundation/quantity';

// What a cart quantity is, and where its changes come from. `cartWrites` sends them.

/** Both totals of a line. Typed text stays text: "0." must not become 0 while someone types. */
export type CartQuantities = { caseQuantity: Quantity; eachQuantity: Quantity };

export type CartLineKey = { productId: Id; accountId?: Id | null };

/** Any product row, with the cart's quantities as they were when it was loaded. */
export type CartRow = CartLineKey & { cartCaseQuantity?: Quantity; cartEachQuantity?: Quantity };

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
