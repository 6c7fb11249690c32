import type { AccountCart, CartLine, CartSummary, SavedProduct } from '#/api/cart';
import { roundTo } from '#/foundation/money';
import { lineTotal } from '#/foundation/quantity';
import { CartRow, ownQuantities } from '#/ordering/cartEdits';
import { isInCart, rowKey } from '#/ordering/productRow';

// What the cart's lines add up to, and how they are listed.

type PricedLine = CartRow & Parameters<typeof lineTotal>[0];

export const counts = (line: CartRow) => isInCart(ownQuantities(line));

export const linesOf = (groups: readonly AccountCart[]) =>
  groups.flatMap((group) => group.cartProductInfos ?? []);

/** Every digit asks for the sum of all lines, of which only one has changed. */
const knownCents = new WeakMap<PricedLine, number>();

function centsOf(line: PricedLine): number {
  const round = (amount: number | null) => Math.round(roundTo(amount ?? 0, 2) * 100);
  const cents =
    knownCents.get(line) ??
    round(lineTotal(line, 'cs', line.cartCaseQuantity)) + round(lineTotal(line, 'ea', line.cartEachQuantity));
  knownCents.set(line, cents);
  return cents;
}

/** Each amount is rounded to cents before they are added. Only lines with a quantity count. */
export const summaryOf = (lines: readonly PricedLine[]): CartSummary => ({
  itemCount: lines.filter(counts).length,
  totalPrice: lines.reduce((cents, line) => cents + centsOf(line), 0) / 100,
});

/** The groups without these lines, and without the groups that are empty then. */
export const withoutLines = (groups: readonly AccountCart[], keys: readonly string[]): AccountCart[] =>
  groups.flatMap((group) => {
    const cartProductInfos = linesOf([group]).filter((line) => !keys.includes(rowKey(line)));
    return cartProductInfos.length > 0 ? [{ ...group, cartProductInfos }] : [];
  });

export type ListEntry = { key: string } & (
  | { kind: 'head'; group: AccountCart; isExpanded: boolean }
  | { kind: 'line'; line: CartLine; takesNotes: boolean }
  | { kind: 'foot'; group: AccountCart }
  | { kind: 'savedHead' }
  | { kind: 'saved'; items: readonly SavedProduct[] }
);

type Layout = { savedColumns: number; closedGroupHasFoot: boolean };

/** Groups, lines and saved items as the rows of one list. */
export function listEntries(
  groups: readonly AccountCart[],
  expanded: readonly number[],
  saved: readonly SavedProduct[],
  { savedColumns, closedGroupHasFoot }: Layout,
): ListEntry[] {
  const entries: ListEntry[] = [];
  for (const group of groups) {
    const isExpanded = expanded.includes(group.accountId);
    entries.push({ kind: 'head', key: `head ${group.accountId}`, group, isExpanded });
    for (const line of isExpanded ? linesOf([group]) : [])
      entries.push({ kind: 'line', key: rowKey(line), line, takesNotes: group.showOrderItemNotes });
    if (isExpanded || closedGroupHasFoot)
      entries.push({ kind: 'foot', key: `foot ${group.accountId}`, group });
  }
  if (saved.length > 0) entries.push({ kind: 'savedHead', key: 'saved' });
  for (let first = 0; first < saved.length; first += savedColumns)
    entries.push({ kind: 'saved', key: `saved ${first}`, items: saved.slice(first, first + savedColumns) });
  return entries;
}
