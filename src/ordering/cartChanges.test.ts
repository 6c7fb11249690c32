import type { Id } from '#/api/endpoint';
import type { CartItem } from '#/api/products';
import { questions, shownToast, withdrawQuestions } from '#/foundation/messages';
import { leaveScope } from '#/session/signIn/leaveScope';
import { changeUnit } from '#/store/inventoryActions';
import { addSLToCart, deleteItem } from '#/store/shoppingListActions';
import { store } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { addResult, changeCart } from './cartChanges';
import { cartStamp, withEdits } from './cartWrites';

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));
jest.mock('#/session/cart', () => ({ refreshCart: jest.fn() }));
jest.mock('#/store/accounts', () => ({ getAccountIdsWithUdi: () => [1, 9], getUdiAccount: () => 9 }));

const wait = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const lost = () => Promise.reject(new TypeError('Network request failed'));

/** Cases by product. A list of 2 cases of product 10 and 1 of 20 is added, each time on top. */
let cart: Map<Id, number>;
/** What becomes of the next change, and whether the cart can be read after it. */
let service: { fate: 'answered' | 'taken' | 'taken late' | 'lost' | 'refused'; isReadable: boolean };
let isChanged: boolean;
let toasts: string[];

const list: CartItem[] = [
  { productId: 10, accountId: 1, caseQuantity: 2, eachQuantity: 0 },
  { productId: 20, accountId: 1, caseQuantity: 1, eachQuantity: 0 },
];
function change(times: number) {
  for (const { productId, caseQuantity } of list)
    cart.set(productId, Math.max(0, (cart.get(productId) ?? 0) + times * caseQuantity));
}
const held = () => [cart.get(10), cart.get(20)];

shownToast.subscribe(() => toasts.push(shownToast.get()?.text ?? ''));

beforeEach(() => {
  jest.useFakeTimers();
  console.debug = () => undefined;
  withdrawQuestions();
  cart = new Map([[10, 1], [30, 7]]); // prettier-ignore
  [service, isChanged, toasts] = [{ fate: 'answered', isReadable: true }, false, []];
  leaveScope();
  store.dispatch(changeUnit({ unitId: 7, unitName: 'Unit', unitCode: 'U' }));
  store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: true });
  global.fetch = async (address) => {
    if (String(address).includes('getcartpageinfo')) {
      if (isChanged && !service.isReadable) return lost();
      const lines = [...cart].map(([productId, cases]) => ({
        productId,
        accountId: 1,
        cartCaseQuantity: cases,
      }));
      const cartProductInfos = lines.filter(({ cartCaseQuantity }) => cartCaseQuantity > 0);
      return Response.json({ accountCartProductInfo: [{ cartProductInfos }] });
    }
    isChanged = true;
    const times = Number(/MultiplyFactor=(\d+)/.exec(String(address))?.[1] ?? -1);
    if (service.fate === 'refused') return Response.json({ message: 'No' }, { status: 500 });
    if (service.fate === 'taken late') setTimeout(change, 3000, times);
    else if (service.fate !== 'lost') change(times);
    return service.fate === 'answered' ? Response.json(addResult(list)) : lost();
  };
});

async function settled<Result>(work: Promise<Result>): Promise<Result> {
  await wait(60_000);
  return work;
}
const add = (times: number) =>
  settled(changeCart(addSLToCart(7, 5, { selectedAccountIds: [1] }, times), addResult, { times }));

test.each(['answered', 'taken', 'taken late'] as const)(
  'a list goes into the cart once, and out of it, when the request is %s',
  async (fate) => {
    service.fate = fate;
    expect(await add(3)).toMatchObject({ ok: true, data: { validProducts: list } });
    expect(held()).toEqual([7, 3]);
    const removal = changeCart(deleteItem(7, list), () => null, { times: -1 });
    expect(await settled(removal)).toMatchObject({ ok: true });
    expect(held()).toEqual([5, 2]);
    expect([toasts, questions.get()]).toEqual([[], []]);
  },
);

test('rows that had loaded show the whole cart after an add, with what somebody else has put in', async () => {
  const [rows, askedAt] = [list.map(({ productId, accountId }) => ({ productId, accountId })), cartStamp()];
  const adding = addSLToCart(7, 5, { selectedAccountIds: [1] }, 1);
  await settled(changeCart(adding, addResult, { adds: ({ validProducts }) => validProducts }));
  expect(held()).toEqual([3, 1]);
  expect(withEdits(rows, askedAt).map((row) => row.cartCaseQuantity)).toEqual(held());
});

test('nothing goes into the cart of a unit that was left while its cart was read', async () => {
  const answer = global.fetch;
  global.fetch = (...request) => {
    leaveScope();
    return answer(...request);
  };
  expect(await add(1)).toMatchObject({ ok: false, outdated: true });
  expect([held(), toasts]).toEqual([[1, undefined], []]);
});

test.each(['lost', 'refused'] as const)('when it is %s, the user is to try again', async (fate) => {
  service.fate = fate;
  expect(await add(1)).toMatchObject({ ok: false });
  expect(toasts).toEqual([translate('somethingWentWrong')]);
  expect(held()).toEqual([1, undefined]);
});

test('while the cart can not be read, the user is to look into it before the next try', async () => {
  service = { fate: 'taken', isReadable: false };
  expect(await add(1)).toMatchObject({ ok: false });
  expect(toasts).toEqual([]);
  expect(questions.get()).toMatchObject([{ message: a11yLabel('cartMayHaveChanged') }]);
});
