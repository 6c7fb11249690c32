import type { AccountCart, CartLine } from '#/api/cart';
import type { Id } from '#/api/endpoint';
import { asNumbers, CartRow, ownQuantities } from '#/ordering/cartEdits';
import { flushForLoad, withEdits } from '#/ordering/cartWrites';
import { rowKey } from '#/ordering/productRow';
import { getAccountIds } from '#/store/accounts';
import { fetchCartInfo } from '#/store/shoppingCartActions';
import { store } from '#/store/store';

import { counts, linesOf } from './cart';

type Shown = { groups: readonly AccountCart[]; askedAt: number };

/**
 * For a cart that was left open: loads it if somebody has changed or ordered it meanwhile. False when the service has not
 * answered, of which the user hears nothing.
 */
export async function followCart({ groups, askedAt }: Shown, unitId: Id, load: () => unknown) {
  await flushForLoad();
  const answer = await store.dispatch(fetchCartInfo(unitId, getAccountIds().join(',')));
  if (!answer.ok || answer.outdated) return answer.outdated === true;
  const held = linesOf(answer.data.accountCartProductInfo ?? []);
  const shown = withEdits(linesOf(groups), askedAt);
  if (askedAt === 0 || contentOf(held) !== contentOf(shown)) await load();
  return true;
}

type Line = CartRow & Pick<CartLine, 'casePrice' | 'eachPrice'>;

const contentOf = (lines: readonly Line[]) =>
  lines
    .filter(counts)
    .map((line) => {
      const { caseQuantity, eachQuantity } = asNumbers(ownQuantities(line));
      return [rowKey(line), caseQuantity, eachQuantity, line.casePrice, line.eachPrice].join();
    })
    .sort()
    .join();
