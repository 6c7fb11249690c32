/*
 * Drives the debounced cart edits against a simulated service and compares what that service
 * receives with what the rows show. A test enters quantities through `set`, moves a fake clock
 * with `wait`, then reads requests back through `sent` and rows through `shown`. The fake `fetch`
 * takes its behaviour from the mutable `service`, so a test can change speed or failures while
 * requests are under way. The queue, timers and line map being tested live at module level and
 * outlast a test, so the setup enters a unit afresh and the teardown drops what is pending.
 */
import { questions, shownToast, withdrawQuestions } from '#/foundation/messages';
import { refreshCart } from '#/session/cart';
import { dropPendingWrites, flushPendingWrites } from '#/session/pendingWrites';
import { leaveScope } from '#/session/signIn/leaveScope';
import { changeUnit } from '#/store/inventoryActions';
import { cartUpdate } from '#/store/orderGuideActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import type { CartRow, EditSource } from './cartEdits';
import { cartStamp, dropEdits, editCart, flushCart, flushForLoad, withEdits, writeCart } from './cartWrites';

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));
jest.mock('#/session/cart', () => ({ refreshCart: jest.fn() }));
// Account 9 plays the one that is never shown. A list item of account 1 therefore goes to [1, 9],
// an order line to [1], and an order line without an account to [1, 2].
jest.mock('#/store/accounts', () => ({
  getAccountIdsWithUdi: (withHidden: boolean) => (withHidden ? [1, 2, 9] : [1, 2]),
  getUdiAccount: () => 9,
}));

/**
 * A `line` request names its total `cartCaseQuantity`, the other kinds `caseQuantity`; `sent`
 * reads whichever is there.
 */
type Line = { productId: number; caseQuantity?: unknown; cartCaseQuantity?: unknown };

const milk: CartRow = { productId: 10, accountId: 1, cartCaseQuantity: 0, productDescription: 'Milk' };
const eggs: CartRow = { productId: 20, accountId: 1, cartCaseQuantity: 0 };
const sources: EditSource[] = ['line', 'batch', 'listItem', 'orderLine'];

let bodies: (Line | Line[])[];
let toasts: string[];
/** When the service was asked in vain. */
let tries: number[];
/**
 * Read anew at each request: `latency` when it starts, `fails` and `refuses` only when its answer
 * is made up.
 */
let service: {
  latency: number;
  fails: boolean;
  /** A product that no request may name. */
  refuses: number | null;
  /** What keeps requests from their answer: a gateway's own page, or nothing at all. */
  silence: 'page' | 'hangs' | null;
  /** The only product that is met with silence; null for all requests. */
  silences: number | null;
  /** The cart as it can be asked for. */
  holds: CartRow[] | null;
  open: number;
  mostOpen: number;
};
/**
 * The load time of the test's rows. Answers settled later have a higher stamp, so they replace the
 * rows' own quantities.
 */
let askedAt: number;

/** Each request as "product=cases". */
const sent = () =>
  bodies.map((body) =>
    [body]
      .flat()
      .map((line) => `${line.productId}=${line.caseQuantity ?? line.cartCaseQuantity}`)
      .join(' '),
  );
/**
 * For `batch` the product id doubles as the place in the list, so milk (10) precedes eggs (20) in
 * whatever order they are edited.
 */
const set = (source: EditSource, row: CartRow, caseQuantity: number | string | null) =>
  editCart(
    source,
    row,
    { caseQuantity, eachQuantity: null },
    source === 'batch' ? { askedAt, place: Number(row.productId) } : undefined,
  );
/**
 * With the default stamp the row counts as loaded before the test's edits; pass `cartStamp()` for
 * a row that was loaded just now.
 */
const shown = (row: CartRow, at = askedAt) => withEdits([row], at)[0]?.cartCaseQuantity;
/**
 * The async variant also lets promises run between timers, which the chain of queue, request and
 * follow-up timer needs.
 */
const wait = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const connect = (payload: boolean) => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload });
function enterUnit(unitId: number) {
  leaveScope();
  store.dispatch(changeUnit({ unitId, unitName: 'Unit', unitCode: 'U' }));
}
const setAtOnce = (cases: number) =>
  writeCart(cartUpdate(7, { accountId: 1, productId: 10, cartCaseQuantity: cases, cartEachQuantity: 0 }), [
    { ...milk, caseQuantity: cases, eachQuantity: 0 },
  ]);

/**
 * The clock has to move before the promise is awaited: under fake timers the work would otherwise
 * wait forever.
 */
async function settled<Result>(work: Promise<Result>): Promise<Result> {
  await wait(30_000);
  return work;
}

// Subscribed once for the whole run. The callback looks up `toasts` at each call, so it fills the
// fresh array of the current test.
shownToast.subscribe(() => toasts.push(shownToast.get()?.text ?? ''));

beforeEach(() => {
  // Comes before anything that takes a stamp or starts a timer, so that these use the fake clock.
  jest.useFakeTimers();
  jest.mocked(refreshCart).mockClear();
  console.debug = () => undefined;
  [bodies, toasts, tries] = [[], [], []];
  withdrawQuestions();
  service = {
    ...{ latency: 100, fails: false, refuses: null, silence: null, silences: null },
    ...{ holds: [], open: 0, mostOpen: 0 },
  };
  const silence = () => {
    if (service.silence === 'hangs') return new Promise<never>(() => {});
    return new Response('<h1>Gateway timeout</h1>', { status: 504 });
  };
  global.fetch = async (address, options) => {
    // Total silence also covers reading the cart. Such requests go into `tries` and not into
    // `bodies`, so `sent` lists only what reached the service.
    if (service.silence && service.silences === null) {
      tries.push(Date.now());
      return silence();
    }
    // Cart reads are answered without delay and are not recorded; `holds` set to null makes them
    // fail.
    if (String(address).includes('getcartpageinfo'))
      return Response.json(
        { accountCartProductInfo: [{ cartProductInfos: service.holds }] },
        { status: service.holds ? 200 : 500 },
      );
    bodies.push(JSON.parse(String(options?.body)));
    service.mostOpen = Math.max(service.mostOpen, ++service.open);
    await new Promise((resolve) => setTimeout(resolve, service.latency));
    service.open -= 1;
    const names = [bodies.at(-1)!].flat().map(({ productId }) => productId);
    // A single silenced product is still recorded in `bodies`, and cart reads go on working.
    if (service.silence && names.includes(service.silences!)) return silence();
    const status = service.fails || names.includes(service.refuses ?? 0) ? 500 : 200;
    return { status, headers: new Headers(), text: async () => '' } as Response;
  };
  connect(true);
  enterUnit(7);
  // Taken after the unit is entered and before any edit, so it is lower than every stamp the test
  // causes.
  askedAt = cartStamp();
});

afterEach(async () => {
  dropPendingWrites();
  await wait(30_000);
});

test('line: a line leaves a second after its own last edit, with typed text as text', async () => {
  set('line', milk, 1);
  await wait(600);
  set('line', eggs, null);
  await wait(300);
  set('line', milk, '2.5');
  // The second milk edit at 900 ms moves its timer to 1900, while eggs stay due at 1600. At 1599
  // nothing may have left.
  await wait(699);
  expect(sent()).toEqual([]);
  await wait(500);
  expect(bodies).toEqual([
    { accountId: 1, productId: 20, cartCaseQuantity: 0, cartEachQuantity: 0 },
    { accountId: 1, productId: 10, cartCaseQuantity: '2.5', cartEachQuantity: 0 },
  ]);
  // After the eggs are taken, milk is still wanted and untried, so the summary waits for the
  // second request.
  expect(refreshCart).toHaveBeenCalledTimes(1);
  expect(shown({ ...milk, accountId: 2 })).toBe(0);
});

test('batch: one request in the loaded order, without lines that are back at what the cart holds', async () => {
  set('batch', eggs, 2);
  // Batch edits share one timer: milk at 900 ms moves the request for both from 1000 to 1900.
  await wait(900);
  set('batch', milk, '1');
  await wait(1200);
  expect(bodies).toEqual([
    [
      { productId: 10, accountId: 1, caseQuantity: '1', eachQuantity: null },
      { productId: 20, accountId: 1, caseQuantity: 2, eachQuantity: null },
    ],
  ]);
  // Eggs return to the 2 that the first request established as held, so they are settled without a
  // request.
  set('batch', eggs, 3);
  set('batch', eggs, 2);
  set('batch', milk, 0); // the row's own value, but no longer the cart's
  await wait(1200);
  expect(sent().slice(1)).toEqual(['10=0']);
});

test('batch: the summary follows a request even when what was edited meanwhile needs none', async () => {
  set('batch', milk, 1);
  // The request left at 1000 and is answered at 1100. The edits in between create a new wanted
  // object, so the answer does not end the line; at 2050 it equals what is held, and only then is
  // the summary refreshed.
  await wait(1050);
  set('batch', milk, 2);
  set('batch', milk, 1);
  await wait(1200);
  expect(sent()).toEqual(['10=1']);
  expect(refreshCart).toHaveBeenCalledTimes(1);
});

test('listItem: the first of a burst goes as it was made, later ones merge and keep their place', async () => {
  set('listItem', milk, 1);
  set('listItem', eggs, 1);
  set('listItem', milk, 2);
  // Eggs wait behind the first item, so 3 replaces 1 in their place and the turns are milk 1, eggs
  // 3, milk 2. They leave at 2000, 3100 and 4200: each answer takes 100 ms and the next pause
  // 1000.
  set('listItem', eggs, '3');
  expect([shown(milk), shown({ ...milk, accountId: 2 })]).toEqual([2, 0]);
  await wait(3050);
  expect(bodies).toEqual([
    { unitId: 7, productId: 10, caseQuantity: 1, eachQuantity: 0, selectedAccountIds: [1, 9] },
  ]);
  await wait(2000);
  expect(sent()).toEqual(['10=1', '20=3', '10=2']);
});

test('orderLine: every edit is sent, each at the answer before', async () => {
  for (const cases of [1, 2, 3]) set('orderLine', milk, cases);
  await wait(499);
  expect(sent()).toEqual([]);
  // The requests leave at 500, 600 and 700 ms, as the pause after an answer is 0.
  await wait(310);
  expect(sent()).toEqual(['10=1', '10=2', '10=3']);
  expect(bodies[0]).toMatchObject({ selectedAccountIds: [1] });

  set('orderLine', { productId: 30 }, 1);
  await wait(600);
  expect(bodies[3]).toMatchObject({ productId: 30, selectedAccountIds: [1, 2] });
});

test.each(sources.flatMap((first) => sources.map((second) => ({ first, second }))))(
  'with slow answers a line ends at the later value: $first, then $second',
  async ({ first, second }) => {
    // Stays below the 10 s for which a request holds up the others; beyond that, a second one
    // could be open at once.
    service.latency = 3000;
    for (const pause of [0, 700, 2500]) {
      set(first, milk, 1);
      set(first, milk, 2);
      await wait(pause);
      // Gives 3, 703 and 2503, so a total left over from an earlier round cannot pass for the
      // expected one.
      set(second, milk, pause + 3);
      await wait(20_000);
      expect(sent().at(-1)).toBe(`10=${pause + 3}`);
      expect(shown(milk)).toBe(pause + 3);
    }
    expect(service.mostOpen).toBe(1);
  },
);

test('of a refused batch the lines go one by one, and only the refused one goes back, said once', async () => {
  service.refuses = 10;
  set('batch', milk, 4);
  set('batch', eggs, 4);
  // The pair is refused at 1100, milk alone at 1200, and eggs are taken at 1300. The toast comes
  // once, after the whole split.
  await wait(1500);
  expect(sent()).toEqual(['10=4 20=4', '10=4', '20=4']);
  expect([shown(milk), shown(eggs)]).toEqual([0, 4]);
  expect(toasts).toEqual([translate('somethingWentWrong')]);
});

test('what fails in a flush is given up, and everything that waited for it learns of that', async () => {
  service.fails = true;
  set('line', milk, 4);
  // All three note the count of refusals when called, not when their turn comes, so the one
  // refusal met by the first flush fails the others too.
  const outcomes = await settled(Promise.all([flushCart(), flushCart(), setAtOnce(9)]));
  expect(outcomes).toMatchObject([false, false, { ok: false }]);
  expect(sent()).toEqual(['10=4']);
  expect(shown(milk)).toBe(0);
  expect(await settled(flushCart())).toBe(true);
});

test('offline an edit is refused; what falls due says so once, and goes when the connection is back', async () => {
  set('line', milk, 1);
  set('batch', eggs, 2);
  connect(false);
  expect(await settled(flushCart())).toBe(false);
  expect(toasts).toEqual([translate('offlineMessage')]);
  expect(set('line', milk, 5)).toBe(false);
  connect(true);
  await wait(500);
  expect(sent()).toEqual(['10=1 20=2']);
});

test('an edit that a lost connection catches on its way is not given up', async () => {
  service.fails = true;
  set('line', milk, 1);
  const flushed = flushCart();
  // The answer comes at 100 ms, after the connection is lost. A failure that arrives offline
  // counts as no answer, so the line stays wanted.
  await wait(50);
  connect(false);
  expect(await settled(flushed)).toBe(false);
  service.fails = false;
  connect(true);
  await wait(500);
  expect(sent()).toEqual(['10=1', '10=1']);
  expect(toasts).toEqual([translate('offlineMessage')]);
});

test('a write goes between the edits before and after it, and its totals show in rows loaded earlier', async () => {
  set('listItem', milk, 1);
  await settled(setAtOnce(5));
  expect(shown(milk)).toBe(5);
  // This row is loaded after the write, so its own 8 is newer than the 5 known from the answer.
  expect(shown({ ...milk, cartCaseQuantity: 8 }, cartStamp())).toBe(8);

  const written = setAtOnce(6);
  // Milk 7 is entered while 6 is under way. The answer records 6 as held but leaves 7 wanted.
  await wait(50);
  set('line', milk, 7);
  await settled(written);
  expect(sent()).toEqual(['10=1', '10=5', '10=6', '10=7']);
  expect(shown(milk)).toBe(7);
});

const notUpdated = (names: string) => `${translate('ShoppingCartHasNotBeenUpdated')}: ${names}`;
const questioned = () => questions.get().map(({ message }) => message);

test.each(['page', 'hangs'] as const)(
  'a product without an answer (%s) keeps no other out; the checkout gives it up by name, and then opens',
  async (silence) => {
    Object.assign(service, { silence, silences: 10 });
    set('batch', milk, 3);
    set('batch', eggs, 2);
    // When it hangs, the pair leaves at 1 s and is left after 10 s; milk alone then gets 4 s, so
    // eggs go at about 15 s.
    await wait(21_500);
    expect(sent()).toContain('20=2');
    set('line', { productId: 30, accountId: 1 }, 1);
    await wait(11_500);
    expect(sent()).toContain('30=1');
    expect([shown(milk), questioned()]).toEqual([3, []]);

    const flushed = flushCart();
    await wait(70_000);
    expect(await flushed).toBe(false);
    expect([shown(milk), questioned()]).toEqual([0, [notUpdated('Milk')]]);
    expect(await settled(flushCart())).toBe(true);
  },
);

test('the checkout gives up nothing that the service takes within a minute, nor waits that long for each line', async () => {
  service.latency = 15_000;
  set('line', milk, 3);
  const taken = flushCart();
  // The first request is left after 10 s, and the line is sent again with more patience; that
  // answer comes at 25 s.
  await wait(30_000);
  expect([await taken, questioned()]).toEqual([true, []]);

  service.latency = 600_000;
  for (const productId of [1, 2, 3, 4, 5]) set('line', { productId, accountId: 1 }, 1);
  const silent = flushCart();
  // The lines share one deadline. Once the first has used it up, the other four get 4 s each.
  await wait(90_000);
  expect([await silent, questioned()]).toEqual([false, [notUpdated('1, 2, 3, 4, 5')]]);
});

test.each(['page', 'hangs'] as const)(
  'a service that answers nothing (%s) is asked ever more rarely, and gets everything once it is back',
  async (silence) => {
    service.silence = silence;
    set('batch', milk, 3);
    set('batch', eggs, 2);
    const flushed = flushCart();
    // A hanging request costs 10 s and the cart read after it 20 s, so the flush ends at 30 s.
    // Nothing is given up without a readable cart.
    await wait(31_000);
    expect(await flushed).toBe(false);
    await wait(600_000);
    // The pauses are 5, 10, 20 and 40 s, then 60 s each, with one cart read per round.
    expect(tries.length).toBeLessThan(20);
    service.silence = null;
    await wait(130_000);
    expect(sent().join(' ').split(' ').sort()).toEqual(['10=3', '20=2']);
    expect(questioned()).toEqual([]);
  },
);

test('what waited for the connection leaves alone what a colleague has changed meanwhile', async () => {
  set('line', { ...milk, cartCaseQuantity: 4 }, 5);
  set('line', eggs, 2);
  set('line', { productId: 30, accountId: 1, cartCaseQuantity: 1 }, 2);
  connect(false);
  // Longer than the 10 s after which an unexpected cart quantity counts as somebody else's change.
  // Milk showed 4 and the cart now has none, so it is lost; the others match what their rows
  // showed.
  await wait(20_000);
  service.holds = [{ productId: 30, accountId: 1, cartCaseQuantity: 1 }]; // the milk has been ordered
  connect(true);
  await wait(500);
  expect(sent()).toEqual(['20=2 30=2']);
  expect([shown(milk), questioned()]).toEqual([0, [notUpdated('Milk')]]);
});

test('an answer for the last unit takes no list item of the next one out of its turn', async () => {
  service.latency = 5000;
  set('listItem', milk, 1);
  await wait(2100);
  enterUnit(8);
  // Eggs are entered at 6100 and due at 8100; the old answer comes at 7000. `sendNext` stops there
  // because its scope is over, before it touches the turns.
  await wait(4000);
  set('listItem', eggs, 2); // the answer comes before it is due
  await wait(2100);
  expect(sent()).toEqual(['10=1', '20=2']);
});

test('a dropped line is not sent, and the same product of another account still is', async () => {
  set('line', eggs, 1);
  set('listItem', milk, 2);
  set('listItem', { ...milk, accountId: 2 }, 2);
  dropEdits([milk, eggs]);
  await wait(5000);
  expect(bodies).toMatchObject([{ productId: 10, selectedAccountIds: [2, 9] }]);
});

test('a row follows the cart after a lost answer, and its next quantity is always sent', async () => {
  service.fails = true;
  service.holds = [{ ...milk, cartCaseQuantity: 1 }];
  expect(await settled(setAtOnce(1))).toMatchObject({ ok: false });
  expect(shown(milk)).toBe(1);

  service.fails = false;
  service.holds = null; // nor can the cart be asked
  await settled(setAtOnce(1));
  service.fails = true;
  await settled(setAtOnce(2));
  service.fails = false;
  // The last confirmed quantity is 1 as well, but the failed 2 left the line in doubt, and a
  // doubtful line is not skipped.
  set('batch', milk, 1);
  await wait(1200);
  expect(sent()).toEqual(['10=1', '10=1', '10=2', '10=1']);
});

test('a load waits 10 s at most for what is never answered, which stays over the loaded rows', async () => {
  service.latency = 600_000;
  set('line', milk, 1);
  await wait(1100);
  set('line', eggs, 2);
  const loaded = jest.fn();
  void flushForLoad().then(loaded);
  // The load starts at 1100, behind milk's request from 1000, and its own 10 s end at 11,100.
  await wait(9999);
  expect(loaded).not.toHaveBeenCalled();
  await wait(1);
  expect(loaded).toHaveBeenCalled();
  expect([milk, eggs].map((row) => shown(row, cartStamp()))).toEqual([1, 2]);
  void flushForLoad().then(loaded); // nor does the next one wait anew
  await wait(1);
  expect(loaded).toHaveBeenCalledTimes(2);
});

test('a sign-out gets quick edits through a slow service, and tells of what it leaves behind', async () => {
  service.latency = 3000;
  for (const productId of [1, 2, 3, 4, 5]) set('line', { productId, accountId: 1 }, 1);
  await wait(1100);
  void flushPendingWrites();
  await wait(10_000);
  leaveScope();
  // The first timer to fire finds the other four still running, so product 1 leaves alone and the
  // rest gather behind it.
  expect(sent()).toEqual(['1=1', '2=1 3=1 4=1 5=1']);
  expect(toasts).toEqual([]);

  set('line', milk, 1);
  leaveScope();
  expect(toasts).toEqual([translate('somethingWentWrong')]);
});

test('what waits behind a hanging request does not go out as the next user, who need not wait for it', async () => {
  service.latency = 50_000;
  set('line', milk, 1);
  await wait(1100);
  const written = setAtOnce(5);
  leaveScope();
  service.latency = 100;
  set('line', eggs, 2);
  await wait(1200);
  expect(sent()).toEqual(['10=1', '20=2']);
  // Two rounds of 30 s outlast the old request's 50 s. The queued write is then reported as
  // outdated without having been sent.
  expect(await settled(settled(written))).toMatchObject({ ok: false, outdated: true });
  expect(sent()).toHaveLength(2);
});

test('a sign-out sends what waits, and nothing of one unit shows or leaves in the next', async () => {
  set('listItem', milk, 2);
  void flushPendingWrites();
  await wait(200);
  set('line', eggs, 1);
  enterUnit(8);
  await wait(5000);
  expect(sent()).toEqual(['10=2']);
  // Changing the unit empties the line map, so even milk's confirmed 2 is gone and the rows show
  // their own 0.
  expect([shown(milk), shown(eggs)]).toEqual([0, 0]);
});
