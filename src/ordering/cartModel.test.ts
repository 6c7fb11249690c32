/*
 * Plays random sequences of edits, waits and failures through the real cart writing code, against
 * a service simulated in `fetch`. `cart` is what that service holds, `entered` what each row may
 * rightly hold, and `list` what the screen last loaded. Steps that take time run on beside the
 * later ones; at the end the clock runs until they have settled, and the three are compared.
 */
import * as fc from 'fast-check';

import { questions, shownToast } from '#/foundation/messages';
import { flushPendingWrites } from '#/session/pendingWrites';
import { leaveScope } from '#/session/signIn/leaveScope';
import { changeUnit } from '#/store/inventoryActions';
import { addUpdateItemsToCart } from '#/store/orderGuideActions';
import { store } from '#/store/store';

import type { CartRow, EditSource } from './cartEdits';
import { cartStamp, editCart, flushCart, flushForLoad, withEdits, writeCart } from './cartWrites';
import { rowKey } from './productRow';

// Someone fills the cart while the service refuses, loses, answers late or never, and a colleague changes it, in random
// order. Once all has settled, each row shows what the cart holds: the last quantity entered, or another one where the
// service has refused that line, or it was given up, and the user was told.

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));
jest.mock('#/session/cart', () => ({ refreshCart: jest.fn() }));
jest.mock('#/store/accounts', () => ({
  getAccountIdsWithUdi: (withHidden: boolean) => (withHidden ? [1, 2, 9] : [1, 2]),
  getUdiAccount: () => 9,
}));

/** Two accounts sell product 1. The service refuses every request that names product 3, and 4 never gets an answer. */
const offers = [
  { productId: 1, accountId: 1, productDescription: 'milk' },
  { productId: 1, accountId: 2, productDescription: 'other milk' },
  { productId: 2, accountId: 1, productDescription: 'eggs' },
  { productId: 3, accountId: 2, productDescription: 'truffles' },
  { productId: 4, accountId: 1, productDescription: 'mozzarella' },
];
const [refusedProduct, silentProduct] = [3, 4];

const sources: EditSource[] = ['line', 'batch', 'listItem', 'orderLine'];
/**
 * The first word decides whether the cart changes, the last what the sender learns. With "taken,
 * lost" the quantity is stored, but the sender sees a network error.
 */
const fates = ['taken', 'late', 'refused', 'taken, refused', 'lost', 'taken, lost', 'never', 'taken, never'];
const row = fc.nat(offers.length - 1);
const cases = fc.integer({ min: 0, max: 9 });

/**
 * The weights add up to 18, so about a third of the steps are edits.
 */
const step = fc.oneof(
  { weight: 6, arbitrary: fc.record({ edits: row, cases, source: fc.constantFrom(...sources) }) },
  { weight: 4, arbitrary: fc.record({ waits: fc.constantFrom(50, 600, 1500, 4000, 30_000) }) },
  { weight: 3, arbitrary: fc.record({ fate: fc.constantFrom(...fates) }) },
  { weight: 1, arbitrary: fc.record({ isOnline: fc.boolean() }) },
  { weight: 1, arbitrary: fc.record({ writes: fc.uniqueArray(row, { minLength: 1 }), cases }) },
  { weight: 2, arbitrary: fc.record({ does: fc.constantFrom('load', 'checkout', 'background') }) },
  { weight: 1, arbitrary: fc.record({ colleagueSets: row, cases }) },
);
type Step = typeof step extends fc.Arbitrary<infer One> ? One : never;

type Sent = { productId: number; accountId: number; caseQuantity: number | string };
type Body = Sent[] | (Sent & { selectedAccountIds?: number[]; cartCaseQuantity: number | string });

let toasts = 0;
let stopListening = () => {};
// This count runs on through all runs, so each entry notes where it stood and only later toasts
// are held against it.
shownToast.subscribe(() => (toasts += 1));
const connect = (payload: boolean) => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload });
const wait = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

async function run(steps: readonly Step[]) {
  jest.clearAllTimers();
  leaveScope();
  store.dispatch(changeUnit({ unitId: 7, unitName: 'Unit', unitCode: 'U' }));
  connect(true);
  const cart = new Map(offers.map((offer) => [rowKey(offer), 0]));
  /** What the cart may hold once nothing is under way; `toasts` counts those before the entry. */
  const entered = new Map(
    offers.map((offer) => [rowKey(offer), { may: [0], isRefused: false, isNamed: false, toasts }]),
  );
  stopListening();
  // The question lists its products after a colon: "…: milk, eggs" marks both rows as named.
  // Descriptions therefore must not contain ", " or ": ". Only the silent product, or a line that
  // a colleague has changed, may be named.
  stopListening = questions.subscribe(() => {
    const names = questions.get().at(-1)?.message?.split(': ')[1]?.split(', ') ?? [];
    for (const offer of offers.filter(({ productDescription }) => names.includes(productDescription))) {
      entered.get(rowKey(offer))!.isNamed = true;
      if (offer.productId !== silentProduct && !colleagues.has(rowKey(offer))) wronglyNamed.push(offer);
    }
  });
  /** Totals that are on their way beside the edits. */
  const written: { key: string; quantity: number }[] = [];
  const colleagues = new Map<string, number[]>();
  const wronglyNamed: CartRow[] = [];
  let fate = 'taken';

  const rowsNow = () =>
    offers.map((offer): CartRow => ({ ...offer, cartCaseQuantity: cart.get(rowKey(offer)) }));
  let list = { rows: rowsNow(), askedAt: cartStamp() };
  const shown = () => withEdits(list.rows, list.askedAt).map((one) => Number(one.cartCaseQuantity));

  global.fetch = async (address, options) => {
    // The fate is fixed when the request starts; later steps change it only for later requests.
    const now = fate;
    const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
    // A late request reaches the cart after 15 seconds, so one sent up to 14 seconds after it can
    // be stored first and then be overwritten.
    await pause(now === 'late' ? 15_000 : 100);
    if (String(address).includes('getcartpageinfo')) {
      if (now !== 'taken') throw new TypeError('Network request failed');
      return Response.json({ accountCartProductInfo: [{ cartProductInfos: rowsNow() }] });
    }
    const body: Body = JSON.parse(String(options?.body));
    const lines = [body].flat().flatMap((line) => {
      // Requests differ in shape: the quantity may be under either name, and one line may stand
      // for several accounts.
      const quantity = Number(line.caseQuantity ?? ('cartCaseQuantity' in line && line.cartCaseQuantity));
      const accountIds = ('selectedAccountIds' in line && line.selectedAccountIds) || [line.accountId];
      return accountIds.map((accountId) => ({ key: rowKey({ ...line, accountId }), quantity }));
    });
    const names = [body].flat().map(({ productId }) => productId);
    // A request that names the silent product changes nothing, not even for the other products in
    // it.
    if (names.includes(silentProduct)) return new Response('<h1>Gateway timeout</h1>', { status: 504 });
    const isRefused = names.includes(refusedProduct);
    if (!isRefused && !/^(refused|lost|never)/.test(now))
      for (const { key, quantity } of lines) if (cart.has(key)) cart.set(key, quantity);
    if (now.endsWith('never')) return new Promise(() => {});
    // The connection is looked at after the cart has changed, so going offline during the pause
    // loses the answer but not the quantity.
    if (now.endsWith('lost') || !store.getState().main.isConnected)
      throw new TypeError('Network request failed');
    if (!isRefused && !now.endsWith('refused')) return Response.json({});
    // Only a request for a single line excuses its row, and only if it carried a quantity that is
    // still allowed. A refused older quantity says nothing about a newer entry.
    const entry = [body].flat().length === 1 && entered.get(lines[0]!.key);
    if (entry && entry.may.includes(lines[0]!.quantity)) entry.isRefused = true;
    return Response.json({ message: 'No' }, { status: 500 });
  };

  async function load() {
    const askedAt = await flushForLoad();
    list = { rows: rowsNow(), askedAt };
  }

  async function checkOut() {
    // An edit during the flush replaces the row's entry by a new object. Comparing with this copy
    // skips such rows, which the checkout need not have covered.
    const entries = [...entered];
    if (!(await flushCart())) return;
    for (const [key, entry] of entries)
      if (entered.get(key) === entry && !entry.isRefused && !entry.isNamed)
        expect(entry.may).toContain(cart.get(key));
  }

  async function writeTotals(indexes: readonly number[], caseQuantity: number) {
    const totals = indexes.map((index) => ({ ...offers[index]!, caseQuantity, eachQuantity: 0 }));
    const lines = totals.map((total) => ({ key: rowKey(total), quantity: caseQuantity }));
    const entries = lines.map(({ key }) => entered.get(key)!);
    // Allowed before the request is sent, since its outcome is open: the old or the new quantity
    // may end up in the cart.
    entries.forEach((entry) => entry.may.push(caseQuantity));
    written.push(...lines);
    const { ok } = await writeCart(addUpdateItemsToCart(7, totals), totals);
    lines.forEach((line, index) => {
      written.splice(written.indexOf(line), 1);
      // Success leaves just this total, unless the row was edited meanwhile; then the newer entry
      // stands.
      if (ok && entered.get(line.key) === entries[index]) entries[index]!.may = [caseQuantity];
    });
  }

  const under: Promise<unknown>[] = [];
  for (const one of steps) {
    if ('edits' in one) {
      const edited = list.rows[one.edits]!;
      const loaded = one.source === 'batch' ? { askedAt: list.askedAt, place: one.edits } : undefined;
      const isTaken = editCart(one.source, edited, { caseQuantity: one.cases, eachQuantity: 0 }, loaded);
      const key = rowKey(edited);
      // Totals still under way may be stored after this edit, so they stay allowed: with 5 on its
      // way and 2 entered, the row may end with 2 or 5.
      const others = written.filter((line) => line.key === key).map(({ quantity }) => quantity);
      // Tablets send nothing that is back at what was loaded.
      if (one.source === 'batch') others.push(...(colleagues.get(key) ?? []));
      if (isTaken)
        entered.set(key, { may: [one.cases, ...others], isRefused: false, isNamed: false, toasts });
    } else if ('colleagueSets' in one) {
      const key = rowKey(offers[one.colleagueSets]!);
      cart.set(key, one.cases);
      entered.get(key)!.may.push(one.cases);
      // Remembered for the whole run, because later tablet edits and questions about this line
      // depend on it.
      colleagues.set(key, [...(colleagues.get(key) ?? []), one.cases]);
    } else if ('waits' in one) await wait(one.waits);
    else if ('fate' in one) fate = one.fate;
    else if ('isOnline' in one) connect(one.isOnline);
    else if ('writes' in one) under.push(writeTotals(one.writes, one.cases));
    else under.push({ load, checkout: checkOut, background: flushPendingWrites }[one.does]!());
  }
  fate = 'taken';
  connect(true);
  // Ten simulated minutes with a working service. Requests that never get an answer must have been
  // given up by then, or the next line would wait forever.
  await wait(600_000);
  await Promise.all(under);
  // The first round accepts either result; the second must report that everything was sent. The
  // clock has to move between starting a flush and awaiting it, as its timers are simulated.
  for (const isComplete of [undefined, true]) {
    const flushed = flushCart();
    await wait(60_000);
    expect(isComplete ?? (await flushed)).toBe(await flushed);
  }
  // The device can't know a colleague's quantity until it loads the cart again.
  if (steps.some((one) => 'colleagueSets' in one)) await load();

  expect(wronglyNamed).toEqual([]);
  const held = offers.map((offer) => cart.get(rowKey(offer)));
  expect(shown()).toEqual(held);
  offers.forEach((offer, index) => {
    const { may, isRefused, isNamed, toasts: toldBefore } = entered.get(rowKey(offer))!;
    // A refusal excuses a differing quantity only if a toast followed the entry. If the count was
    // 4 at the entry and is still 4, the cart must hold an allowed quantity.
    if (!isNamed && (!isRefused || toasts === toldBefore)) expect(may).toContain(held[index]);
  });
}

/** A request that takes so long that the service gets to it after newer ones: too rare to leave it to chance. */
const isLate: Step[] = [{ edits: 0, cases: 1, source: 'line' }, { fate: 'late' }, { waits: 1500 }];
/**
 * In the second example the total of 5 is written 13.5 seconds after the edit, while the late
 * request is still within its 15 seconds.
 */
const examples: [Step[]][] = [
  [[...isLate, { edits: 0, cases: 2, source: 'line' }, { fate: 'taken' }]],
  [
    [
      ...isLate,
      { fate: 'taken' },
      { waits: 4000 },
      { waits: 4000 },
      { waits: 4000 },
      { writes: [0], cases: 5 },
    ],
  ],
];

test('whatever becomes of the requests, the rows end with what the cart holds, and only refused or silent lines are given up', async () => {
  jest.useFakeTimers();
  console.debug = () => undefined;
  // The seed is fixed by default, so a failure comes back on the next run; RUNS and SEED widen the
  // search.
  await fc.assert(fc.asyncProperty(fc.array(step, { maxLength: 25 }), run), {
    numRuns: Number(process.env.RUNS ?? 300),
    seed: Number(process.env.SEED ?? 1),
    examples,
  });
});
