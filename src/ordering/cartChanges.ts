import type { CartLine } from '#/api/cart';
import type { Outcome } from '#/api/pipeline';
import type { CartAddResult, CartItem } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { ask } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { addExactly } from '#/foundation/quantity';
import { getAccountIdsWithUdi } from '#/store/accounts';
import type { Thunk } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { asNumbers, ownQuantities, totalsAfterAdd } from './cartEdits';
import { linesOfPage, readCart, writeCart } from './cartWrites';
import { rowKey } from './productRow';

// What changes the cart by a difference: a list or a past order on top of it, or out of it again. Sent twice it would count
// twice, so after a missing answer the cart itself tells whether it has arrived.

/** In ms. A request without an answer may still be at work when the cart is first looked at. */
const LOOKS = [0, 5000];

type Options<Reply> = {
  /** How many copies of the lines go in; negative where they come out. */
  times?: number;
  /** What has gone in, for the rows on the screen: they show their new totals without a reload. */
  adds?: (reply: Reply) => readonly CartItem[] | null;
  /** Sees the cart right before the change. With false nothing is sent, and it has told the user why. */
  check?: (held: readonly CartLine[]) => boolean;
};

/** `replyOf` makes up for a lost answer, from the lines of one copy. The user is told of a failure. */
export async function changeCart<Reply>(
  action: Thunk<Promise<Outcome<Reply>>>,
  replyOf: (lines: CartItem[]) => Reply,
  { times = 1, adds = () => null, check = () => true }: Options<Reply> = {},
): Promise<Outcome<Reply>> {
  let isUnknown = false;
  let held: readonly CartLine[] = [];
  const answer = await writeCart<Reply>(
    async (dispatch) => {
      const before = await readCart(getAccountIdsWithUdi(true));
      if (!before?.ok || before.outdated)
        return { ok: false, data: null, reset: false, ...(before?.outdated && { outdated: true }) };
      held = linesOfPage(before.data);
      if (!check(held)) return { ok: false, data: null, reset: false, outdated: true };
      const answer = await dispatch(action);
      if (answer.ok || answer.outdated || !(answer.data instanceof Error)) return answer;
      const lines = await linesSince(held, times);
      isUnknown = lines === null;
      return lines?.length ? { ok: true, data: replyOf(lines), reset: false } : answer;
    },
    (reply) => totalsAfter(held, adds(reply) ?? []),
  );
  if (answer.ok || answer.outdated) return answer;
  if (isUnknown)
    void ask({
      title: translate('Warning'),
      message: a11yLabel('cartMayHaveChanged'),
      buttons: { ok: translate('Ok') },
    });
  else toastFailure();
  return answer;
}

/** On top of the cart as it was read: the rows on the screen may lack what somebody else has put in. */
function totalsAfter(held: readonly CartLine[], added: readonly CartItem[]) {
  const isNew = (item: CartItem) => !held.some((line) => rowKey(line) === rowKey(item));
  return totalsAfterAdd([...held, ...added.filter(isNew)], added);
}

export const addResult = (validProducts: CartItem[]): CartAddResult => ({
  validProducts,
  invalidProductInfos: null,
});

/** What has come into the cart, or gone out of it, by one copy; null when the cart can't be read. */
async function linesSince(before: readonly CartLine[], times: number): Promise<CartItem[] | null> {
  let lines: CartItem[] | null = null;
  for (const wait of LOOKS) {
    await pause(wait);
    const now = await readCart(getAccountIdsWithUdi(true));
    lines = now?.ok ? difference(before, linesOfPage(now.data), times) : null;
    if (lines?.length) break;
  }
  return lines;
}

function difference(before: readonly CartLine[], now: readonly CartLine[], times: number): CartItem[] {
  const held = (lines: readonly CartLine[], key: string) =>
    asNumbers(ownQuantities(lines.find((line) => rowKey(line) === key) ?? { productId: 0 }));
  const all = new Map([...before, ...now].map((line) => [rowKey(line), line]));
  return [...all].flatMap(([key, { productId, accountId }]) => {
    const [old, current] = [held(before, key), held(now, key)];
    const copy = (unit: keyof typeof old) => Math.max(0, addExactly(current[unit], -old[unit]) / times);
    const [caseQuantity, eachQuantity] = [copy('caseQuantity'), copy('eachQuantity')];
    return caseQuantity || eachQuantity ? [{ productId, accountId, caseQuantity, eachQuantity }] : [];
  });
}
