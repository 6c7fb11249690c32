import { createContext, ReactNode, useContext, useEffect } from 'react';

import type { CartSummary } from '#/api/cart';
import { useWithEdits } from '#/ordering/cartWrites';
import { rowKey } from '#/ordering/productRow';

import { counts, linesOf, summaryOf } from './cart';
import type { Cart } from './useCart';

type Totals = { summary: CartSummary; byAccount: ReadonlyMap<number, CartSummary> };

const nothing: CartSummary = { itemCount: 0, totalPrice: 0 };
const TotalsContext = createContext<Totals>({ summary: nothing, byAccount: new Map() });

/** Adds the cart up once for each edit. Of its children, only those that show a total render again. */
export function CartTotals({ cart, children }: { cart: Cart; children: ReactNode }) {
  const { page, emptied, updateCartList } = cart;
  const loaded = linesOf(page.groups);
  const lines = useWithEdits(loaded, page.askedAt);

  // The update that emptied a line has failed and was discarded.
  const hasLineBack =
    emptied.length > 0 && lines.some((line) => counts(line) && emptied.includes(rowKey(line)));
  useEffect(() => {
    if (hasLineBack) updateCartList();
  }, [hasLineBack, updateCartList]);

  const isEdited = lines.some((line, index) => line !== loaded[index]);
  const totals = {
    summary: isEdited || !page.summary ? summaryOf(lines) : page.summary,
    byAccount: new Map(
      page.groups.map(({ accountId }) => [
        accountId,
        summaryOf(lines.filter((line) => line.accountId === accountId)),
      ]),
    ),
  };
  return <TotalsContext value={totals}>{children}</TotalsContext>;
}

export const useSummary = () => useContext(TotalsContext).summary;

export const useGroupSummary = (accountId: number) =>
  useContext(TotalsContext).byAccount.get(accountId) ?? nothing;
