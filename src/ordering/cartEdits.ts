import type { Id } from '#/api/endpoint';
import { numberOf, Quantity } from '#/foundation/quantity';

// What a changed cart quantity is, and how edits relate to rows and to each other. `cartWrites` sends them.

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

export type CartEdit = {
  source: EditSource;
  unitId: Id;
  productId: Id;
  accountIds: readonly Id[];
  /** It shows in every row of the product, whatever the row's account. */
  inEveryRow: boolean;
  quantities: CartQuantities;
  state: 'waiting' | 'sending' | 'failed' | 'accepted';
  acceptedAt: number;
  /** Its position among the pending edits with the same `source`. */
  place: number;
  /** The first of several quick edits is sent as it was made. */
  isFirst?: boolean;
  /** What the cart held before the edit, where that is known. */
  held?: () => CartQuantities;
};

const same = (one: Id | null | undefined, other: Id | null | undefined) => String(one) === String(other);

export const hasAccount = (edit: CartEdit, accountId: Id | null | undefined) =>
  edit.accountIds.some((id) => same(id, accountId));

export const showsIn = (edit: CartEdit, row: CartLineKey) =>
  same(edit.productId, row.productId) && (edit.inEveryRow || hasAccount(edit, row.accountId));

/** They name the same product and share an account, so their order matters. */
export const meet = (one: CartEdit, other: CartEdit) =>
  same(one.productId, other.productId) && one.accountIds.some((id) => hasAccount(other, id));

/** Wherever the older edit would show, the newer one does. */
export const hides = (newer: CartEdit, older: CartEdit) =>
  same(newer.productId, older.productId) &&
  (newer.inEveryRow || (!older.inEveryRow && older.accountIds.every((id) => hasAccount(newer, id))));

/** The same edit without these rows' accounts. */
export function withoutRows(edit: CartEdit, rows: readonly CartLineKey[]): CartEdit {
  const named = rows.filter((row) => showsIn(edit, row));
  if (named.length === 0) return edit;
  const accountIds = edit.accountIds.filter((id) =>
    named.every(({ accountId }) => accountId != null && !same(accountId, id)),
  );
  return { ...edit, accountIds, inEveryRow: false };
}

/** The newest edit that a row loaded at `askedAt` does not include yet. */
export const newestEdit = (edits: readonly CartEdit[], row: CartLineKey, askedAt: number) =>
  edits.findLast((edit) => showsIn(edit, row) && (edit.state !== 'accepted' || edit.acceptedAt >= askedAt));

export const ownQuantities = (row: CartRow): CartQuantities => ({
  caseQuantity: row.cartCaseQuantity,
  eachQuantity: row.cartEachQuantity,
});

export const sameQuantities = (one: CartQuantities, other: CartQuantities) =>
  numberOf(one.caseQuantity) === numberOf(other.caseQuantity) &&
  numberOf(one.eachQuantity) === numberOf(other.eachQuantity);
