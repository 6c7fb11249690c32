import type { CheckoutCard, CheckoutValidation, OrderValidationResult } from '#/api/checkout';
import { today } from '#/foundation/day';
import { shownToast } from '#/foundation/messages';
import { touches, TouchedView } from '#/foundation/touch';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { CheckoutCards, hasLostOrder, settled, startVisit } from '../checkout/checkoutCards';
import { Corrections, createCorrections } from './corrections';

jest.mock('#/foundation/storage', () => jest.requireActual('../../../../test/memoryStorage'));
jest.mock('#/session/cart', () => ({ refreshCart: jest.fn() }));

const product = { productId: 10, accountId: 1, casePrice: 10, cartCaseQuantity: 3, errorsData: [] };
const card = {
  sessionId: 'card',
  products: [{ ...product, errorsData: undefined }],
  deliveryMethods: [{ localizedDeliveryMethodName: 'Pickup', allowDateSelectionFlag: true }],
} as unknown as CheckoutCard;

/** It warns above two cases, and answers after 100 ms. `loses` names the calls whose answer does not come back. */
let service: { cases: number; note: string; orders: string[]; day: string; loses: string[]; verdict: object };
let isInFront: boolean;
let isAtWork: boolean;
let visit: CheckoutCards;
let corrections: Corrections;
const host = {
  isInFront: () => isInFront,
  isAtWork: () => isAtWork,
  onUnknownCard: jest.fn(),
  onEmptyCard: jest.fn(),
  onUnchecked: jest.fn(),
};

const wait = (time = 10_000) => jest.advanceTimersByTimeAsync(time);
const state = () => visit.cardOf('card')?.state;
const enter = (caseQuantity: number, isTyped = false) =>
  corrections.changeQuantities(product, { caseQuantity, eachQuantity: null }, isTyped);
const connect = (payload: boolean) => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload });

function answer(call: string, body: Record<'caseQuantity' | 'itemNotes' | 'deliveryDate', string>): object {
  if (call !== 'submitOrder' && service.orders.length > 0) return { sessionIdNotFound: true };
  if (call === 'updateCheckoutItem') service.cases = Number(body.caseQuantity);
  if (call === 'itemNote') service.note = body.itemNotes;
  if (call === 'submitOrder') service.day = body.deliveryDate;
  if (call === 'submitOrder') service.orders.push(`${service.cases} ${service.note}`.trim());
  return call === 'validateCheckoutCard'
    ? { warningCount: Number(service.cases > 2), ...service.verdict }
    : {};
}

beforeEach(async () => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  shownToast.set(null);
  console.debug = () => undefined;
  service = { cases: 3, note: '', orders: [], day: '', loses: [], verdict: {} };
  global.fetch = async (address, options) => {
    const call = /(\w+)\?/.exec(String(address))![1]!;
    const reply = answer(call, JSON.parse(String(options?.body)));
    await new Promise((resolve) => setTimeout(resolve, 100));
    return Response.json(reply, { status: service.loses.includes(call) ? 504 : 200 });
  };
  connect(true);
  isInFront = true;
  isAtWork = false;
  visit = startVisit(7, [card]);
  corrections = createCorrections(visit, 'card', host);
  void visit.validate('card', 'checkout');
  await wait();
});
afterEach(() => jest.useRealTimers());

test('a note, a correction and two swipes at once make one order, with all of them in it', async () => {
  corrections.typeNote(product, ' thin ');
  corrections.leaveNote(product);
  await wait(50);
  enter(2);
  void corrections.swipe();
  void corrections.swipe();
  await wait();
  expect(service.orders).toEqual(['2 thin']);
  expect([state(), corrections.isLoading.get()]).toEqual(['done', false]);
});

test.each([
  { name: 'typed', isTyped: true },
  { name: 'stepped to', isTyped: false },
])(
  'a swipe right after a number was $name orders it, unless it meets a new objection',
  async ({ isTyped }) => {
    const overspent = { orderValidationResultType: 'BUDGET_EXCEEDED' } as OrderValidationResult;
    service.verdict = { orderValidationResults: [overspent] };
    void visit.validate('card', 'checkout');
    await wait();
    service.verdict = { orderValidationResults: [overspent, overspent] };
    enter(5, isTyped);
    void corrections.swipe();
    await wait(1000);
    expect([service.cases, service.orders, state()]).toEqual([5, [], 'failed']);
    enter(6, isTyped);
    await wait(2500);
    void corrections.swipe();
    void corrections.leaveField(product);
    expect(enter(9)).toBe(false);
    await wait();
    expect(service.orders).toEqual(['6']);
  },
);

test('all presses of plus are ordered, whatever is done between them', async () => {
  service.verdict = { warningCount: 0 };
  for (const cases of [4, 5, 6]) {
    enter(cases);
    void corrections.leaveField(product);
    touches.cancel(); // by a scroll
    await wait(2000);
  }
  expect(service.orders).toEqual([]);
  await wait();
  expect(service.orders).toEqual(['6']);
});

test.each([
  { name: 'is being saved', isLeft: true, verdict: {}, orders: ['3 thin'] },
  { name: 'keeps the focus', isLeft: false, verdict: {}, orders: ['3 thin'] },
  { name: 'brings a new objection', isLeft: true, verdict: { needsManagerApproval: true }, orders: [] },
])(
  'one swipe over known warnings, while a note $name, orders $orders',
  async ({ isLeft, verdict, orders }) => {
    service.verdict = verdict;
    corrections.typeNote(product, 'thin');
    if (isLeft) corrections.leaveNote(product);
    await wait(50);
    void corrections.swipe();
    await wait();
    expect([service.note, service.orders]).toEqual(['thin', orders]);
    expect([state(), corrections.isLoading.get()]).toEqual([orders.length ? 'done' : 'ready', false]);
  },
);

test('a released swipe outlives its screen, and the cart waits for it', async () => {
  void corrections.swipe();
  isInFront = false;
  visit.cancel('card');
  expect(visit.hold('card')).toBe(false);
  const ordersThen = settled().then(() => [...service.orders]);
  await wait();
  expect([await ordersThen, state()]).toEqual([['3'], 'done']);
});

test('a day that has passed while the checkout was open becomes today', async () => {
  jest.setSystemTime(Date.now() + 86_400_000);
  void corrections.swipe();
  await wait();
  expect(service.day).toBe(`${today().format('YYYY-MM-DD')}T00:00:00`);
});

test('the cart loads again after a card that the service does not know', async () => {
  service.verdict = { sessionIdNotFound: true };
  void visit.validate('card', 'checkout');
  await wait();
  expect(visit.isCartOutdated()).toBe(true);
});

test.each([
  { name: 'a correction', act: () => enter(2) },
  { name: 'a swipe on an older answer', act: () => corrections.swipe() },
])("after $name, a colleague's quantities are ordered once they have been seen", async ({ act }) => {
  service.verdict = { checkoutValidationItems: [{ productId: '10', cartCaseQuantity: 5 }] };
  void act();
  await wait();
  expect([service.orders, visit.cardOf('card')]).toMatchObject([
    [],
    { isChanged: true, state: 'ready', orderData: { totalPrice: 50, products: [{ cartCaseQuantity: 5 }] } },
  ]);
  void corrections.swipe();
  await wait();
  expect(service.orders).toHaveLength(1);
});

test.each([
  { name: 'one of two lines leaves the other as it is', named: { 10: 3 }, held: [3, 3], orders: 1 },
  { name: 'one with fewer cases is seen first', named: { 10: 2 }, held: [2, 3], orders: 0 },
  { name: 'one as gone is seen first', named: { 11: 0 }, held: [3, 0], orders: 0 },
  { name: 'none orders all', named: {}, held: [3, 3], orders: 1 },
])('an answer that names $name', async ({ named, held, orders }) => {
  const products = [10, 11].map((productId) => ({ ...card.products![0]!, productId }));
  visit = startVisit(7, [{ ...card, products }]);
  corrections = createCorrections(visit, 'card', host);
  void visit.validate('card', 'checkout');
  await wait();
  service.verdict = {
    checkoutValidationItems: Object.entries(named).map(([productId, cartCaseQuantity]) => ({
      productId,
      cartCaseQuantity,
    })),
  };
  void corrections.swipe();
  await wait();
  const shown = visit.cardOf('card')?.orderData.products.map((line) => line.cartCaseQuantity);
  expect([shown, service.orders.length]).toEqual([held, orders]);
});

test.each([
  { name: 'a field', typed: '5', held: 5, leaves: true },
  { name: 'an emptied field', typed: '', held: 0, leaves: false },
])('$name is sent before the screen is left, and orders nothing', async ({ typed, held, leaves }) => {
  corrections.changeQuantities(product, { caseQuantity: typed, eachQuantity: null }, true);
  const answered = corrections.flush();
  await wait();
  expect([await answered, service.cases, service.orders]).toEqual([leaves, held, []]);
  expect(host.onEmptyCard).toHaveBeenCalledTimes(leaves ? 0 : 1);
});

test('a clean answer orders nothing for someone who has left', async () => {
  enter(2);
  await wait(150);
  isInFront = false;
  await wait();
  expect([service.orders, state()]).toEqual([[], 'ready']);
});

test('an update whose answer was lost is taken back, at the service too', async () => {
  service.loses = ['updateCheckoutItem'];
  enter(2);
  await wait();
  expect(shownToast.get()?.text).toBe(translate('somethingWentWrong'));
  expect(corrections.drafts.get().get(10)?.quantities).toBeUndefined();
  service.loses = [];
  void corrections.swipe();
  await wait();
  expect(service.orders).toEqual(['3']);
});

test.each([
  { name: 'a key', act: () => enter(1), time: 3300 },
  { name: 'a swipe', act: () => enter(1, true) && corrections.swipe(), time: 175 },
])('$name whose update fails behind a note does not order the old quantity', async ({ act, time }) => {
  service = { ...service, loses: ['updateCheckoutItem'], verdict: { warningCount: 0 } };
  corrections.typeNote(product, 'thin');
  corrections.leaveNote(product);
  await wait(50);
  void act();
  await wait(time);
  service.loses = [];
  await wait();
  expect([service.orders, state(), corrections.isLoading.get()]).toEqual([[], 'ready', false]);
  expect(shownToast.get()?.text).toBe(translate('somethingWentWrong'));
});

test.each<{ name: string; verdict: Partial<CheckoutValidation>; isOrderable?: boolean }>([
  { name: 'a bar', verdict: { canSubmitOrder: false } },
  { name: 'a stock that can no longer be checked', verdict: { distributorStockCheckFailed: true } },
  { name: 'the need of an approval', verdict: { needsManagerApproval: true }, isOrderable: true },
  {
    name: 'a warning',
    verdict: { orderValidationResults: [{ orderValidationResultType: 'LIMITED' } as OrderValidationResult] },
    isOrderable: true,
  },
])('a swipe stops at $name that came after the last answer', async ({ verdict, isOrderable }) => {
  service.verdict = verdict;
  void corrections.swipe();
  await wait();
  expect([service.orders, state(), shownToast.get()]).toEqual([[], 'ready', null]);
  if (!isOrderable) return;
  expect(visit.cardOf('card')?.answer).toMatchObject(verdict);
  void corrections.swipe();
  await wait();
  expect(service.orders).toEqual(['3']);
});

const goBack = () => corrections.flush().then((isSent) => (isInFront = !isSent));

test.each([
  { name: 'quantity orders nothing while Back', act: goBack, held: [2, ''] },
  { name: 'quantity orders nothing while plus', act: () => enter(3), held: [3, ''] },
  { name: 'note orders nothing while Back', note: 'thin', act: goBack, held: [3, 'thin'] },
])('a typed $name is slowly pressed, or after it', async ({ note, act, held }) => {
  const place = { x: 0, y: 0 };
  if (note) service.verdict = { warningCount: 0 };
  if (note) corrections.typeNote(product, note);
  else enter(2, true);
  touches.begin(place, { getBoundingClientRect: () => ({}) } as TouchedView);
  if (note) corrections.leaveNote(product);
  else void corrections.leaveField(product);
  await wait(1000);
  touches.end(place);
  void act();
  await wait();
  expect([service.cases, service.note, service.orders]).toEqual([...held, []]);
});

test.each([
  { name: 'is saved', loses: [] },
  { name: 'fails to be saved', loses: ['itemNote'] },
])(
  'a number that is typed while a note $name is ordered as a whole, once its field is left',
  async (note) => {
    service = { ...service, loses: note.loses, verdict: { warningCount: 0 } };
    corrections.typeNote(product, 'thin');
    corrections.leaveNote(product);
    await wait(50);
    isAtWork = true;
    enter(1, true);
    await wait();
    expect([service.note, service.orders]).toEqual(['thin', []]);
    service.loses = [];
    expect(enter(12, true)).toBe(true);
    void corrections.leaveField(product);
    await wait();
    expect(service.orders).toEqual([]); // somebody types into the next field, or has opened a menu
    isAtWork = false;
    await wait();
    expect(service.orders).toEqual(['12 thin']);
  },
);

test.each([
  { name: 'after', pause: 10_000 },
  { name: 'under', pause: 50 },
])(
  "a note whose box keeps the focus at a key goes as a whole, once it is left $name the key's loader",
  async ({ pause }) => {
    corrections.typeNote(product, 'Two');
    enter(2);
    await wait(pause);
    expect(service.orders).toEqual([]);
    corrections.typeNote(product, 'Two racks');
    corrections.leaveNote(product);
    await wait();
    expect(service.orders).toEqual(['2 Two racks']);
  },
);

test('Back orders nothing, although the note before it has settled the last problem', async () => {
  corrections.typeNote(product, 'thin');
  corrections.leaveNote(product);
  await wait(50);
  enter(2, true);
  void goBack();
  expect(corrections.isLoading.get()).toBe(true); // or the press seems to have missed
  await wait();
  expect([service.cases, service.note, service.orders]).toEqual([2, 'thin', []]);
});

test('Back takes a note along whose box keeps the focus', async () => {
  corrections.typeNote(product, 'thin');
  void goBack();
  await wait();
  expect([isInFront, service.note, service.orders]).toEqual([false, 'thin', []]);
});

test('what is typed after a Back that has failed goes out with the next one', async () => {
  service.loses = ['updateCheckoutItem'];
  enter(5, true);
  void goBack();
  await wait();
  expect([service.cases, isInFront]).toEqual([5, true]);
  service.loses = [];
  enter(2, true);
  void goBack();
  await wait();
  expect([service.cases, isInFront]).toEqual([2, false]);
});

test("a guest network's page in answer to the submission is not thanked for", async () => {
  global.fetch = async () => new Response('<!DOCTYPE html><html>Guest network</html>');
  void corrections.swipe();
  await wait(2000);
  expect(state()).toBe('failed');
});

test('a submission whose answer was lost is neither thanked for nor sent again', async () => {
  service.loses = ['submitOrder'];
  enter(2);
  await wait(4000);
  expect(state()).toBe('failed');
  await wait();
  void corrections.swipe();
  await wait();
  expect(service.orders).toEqual(['2']);
  expect(host.onUnknownCard).toHaveBeenCalledTimes(1);
  expect([hasLostOrder([]), hasLostOrder([])]).toEqual([true, false]);
});

test.each([
  { name: 'an update', act: () => visit.updateLine('card', 10, { caseQuantity: 0, eachQuantity: 0 }) },
  { name: 'a validation', act: () => visit.validate('card', 'validation') },
])('a refused order is in doubt no longer once $name still finds its card', async ({ act }) => {
  service.loses = ['submitOrder'];
  void corrections.swipe();
  await wait();
  service.orders = [];
  void act();
  await wait();
  expect(hasLostOrder([])).toBe(false);
});

test('a note that could not be saved stops the order, and goes with the next swipe', async () => {
  service.loses = ['itemNote'];
  corrections.typeNote(product, 'thin');
  corrections.leaveNote(product);
  enter(2);
  await wait();
  expect(service.orders).toEqual([]);
  service = { ...service, loses: [], note: '' };
  void corrections.swipe();
  await wait();
  expect(service.orders).toEqual(['2 thin']);
});

test('a saved note that is cleared is not ordered', async () => {
  for (const text of ['meant for the lamb', '']) {
    corrections.typeNote(product, text);
    corrections.leaveNote(product);
    await wait();
  }
  expect(service.note).toBeNull();
});

test.each([
  { name: 'an emptied card', cases: 0, verdict: {}, told: host.onEmptyCard },
  {
    name: 'an unchecked stock',
    cases: 2,
    verdict: { distributorStockCheckFailed: true },
    told: host.onUnchecked,
  },
  {
    name: 'a line that the card does not show',
    cases: 2,
    verdict: { checkoutValidationItems: [{ productId: 11, cartCaseQuantity: 1 }] },
    told: host.onUnknownCard,
  },
])('$name is not ordered', async ({ cases, verdict, told }) => {
  service.verdict = verdict;
  enter(cases);
  await wait();
  expect([service.orders, corrections.isLoading.get()]).toEqual([[], false]);
  expect(told).toHaveBeenCalledTimes(1);
});

test('offline, a key is refused and typed digits go back when the field is left', async () => {
  connect(false);
  expect([enter(2), enter(1, true)]).toEqual([false, true]);
  void corrections.leaveField(product);
  await wait();
  expect(shownToast.get()?.text).toBe(translate('offlineMessage'));
  expect([service.cases, corrections.drafts.get().get(10)?.quantities]).toEqual([3, undefined]);
});
