import type { AccountCart, CartItemNote } from '#/api/cart';
import type { CheckoutCard, CheckoutValidation } from '#/api/checkout';
import type { Id } from '#/api/endpoint';
import type { CatalogProduct } from '#/api/products';
import { captureScope } from '#/api/scope';
import { atom } from '#/foundation/atom';
import { today } from '#/foundation/day';
import { queue } from '#/foundation/queue';
import { CartQuantities, ownQuantities, sameQuantities } from '#/ordering/cartEdits';
import { dropOrdered } from '#/ordering/cartWrites';
import { rowKey } from '#/ordering/productRow';
import { refreshCart } from '#/session/cart';
import { logEnterpriseEvent } from '#/session/events';
import { refreshDashboard } from '#/session/dashboard';
import { registerPendingWrites } from '#/session/pendingWrites';
import {
  addItemNotes,
  checkoutItemUpdate,
  orderSubmit,
  validateCheckoutCard,
} from '#/store/shoppingCartActions';
import { store } from '#/store/store';

import { linesOf, summaryOf } from '../cart';
import {
  confirmedBy,
  Entries,
  holdsOthers,
  isClean,
  isComplete,
  notPast,
  objectsAnew,
  openCard,
  OrderData,
  submissionOf,
  validationOf,
  withQuantities,
} from './order';

// The cards of one visit to the checkout, for the checkout and the validation results alike. They live outside React:
// a submission can outlive its screen, and a second swipe can come before the next render.

export type CardState = 'ready' | 'waiting' | 'placed' | 'failed' | 'done';

export type Card = {
  orderData: OrderData;
  state: CardState;
  /** The last validation response, and the screen that requested it. */
  answer: CheckoutValidation | null;
  answerFor: Asker;
  /** Nothing has been sent for the card since its last validation. */
  isAnswerCurrent: boolean;
  /** That answer held other quantities than the screen: nobody has seen them yet. */
  isChanged: boolean;
};

type Asker = Parameters<typeof validationOf>[1];

/** `unknown`: the service no longer knows the card. */
export type Sent = 'accepted' | 'failed' | 'unknown';
/** `changed`: by somebody else, in the quantities. `unchecked`: the distributor's stock check could not be made. */
type Verdict = 'clean' | 'changed' | 'problems' | 'unchecked' | 'failed' | 'unknown';
/** What has become of an order. All but `placed` say why there is none. */
export type Ending = 'placed' | Exclude<Verdict, 'clean'>;

/** In ms: from a released swipe to its request, and how long the placed and failed bars show. */
export const SWIPE_WAIT = 1500;
const OUTCOME_TIME = 2500;

export const isUnderWay = ({ state }: Card) => state !== 'ready' && state !== 'done';
/** The red bar asks for something: it can be entered at once, although the next swipe waits for the bar to go. */
export const takesEntries = (state: CardState | undefined) => state === 'ready' || state === 'failed';

let visit: CheckoutCards | null = null;
/** By card, the lines of a submission that has failed, as long as it may be that only its answer was lost. */
const doubtful = new Map<Id, readonly CatalogProduct[]>();
const requests = new Set<Promise<unknown>>();

export const startVisit = (unitId: Id, cards: readonly CheckoutCard[]) =>
  (visit = createCards(unitId, cards));
export const currentVisit = () => visit;

/** Ends the doubt about a card, for who tells the user. False when there was none. */
export const takeDoubt = (id: Id): boolean => doubtful.delete(id);

/** For a cart that has loaded. True when lines have left it although their submission failed. */
export function hasLostOrder(cart: readonly AccountCart[]): boolean {
  const held = new Set(linesOf(cart).map(rowKey));
  const isLost = [...doubtful.values()].flat().some((line) => !held.has(rowKey(line)));
  doubtful.clear();
  return isLost;
}

/** Waits for the submissions that are due or running, and for changes of a card. */
export const settled = (): Promise<unknown> => Promise.all(requests);

function tracked<Result>(request: Promise<Result>): Promise<Result> {
  requests.add(request);
  void request.then(() => requests.delete(request));
  return request;
}

registerPendingWrites({
  flush: settled,
  drop() {
    visit = null;
    doubtful.clear();
    requests.clear(); // the next user's cart waits for none of them
  },
});

export type CheckoutCards = ReturnType<typeof createCards>;

function createCards(unitId: Id, loaded: readonly CheckoutCard[]) {
  const cards = atom<readonly Card[]>(
    loaded.map((card) => ({
      orderData: openCard(card, today()),
      state: 'ready',
      answer: null,
      answerFor: 'checkout',
      isAnswerCurrent: false,
      isChanged: false,
    })),
  );
  const isCurrent = captureScope();
  const inTurn = queue();
  /** Cards whose submission is due or running, or has succeeded. */
  const submitted = new Set<Id>();
  /** Products whose update has failed: the service may hold other quantities than the card shows. */
  const unsure = new Map<Id, Set<number>>();
  let isCartOutdated = false;

  const cardOf = (id: Id) => cards.get().find(({ orderData }) => orderData.sessionId === id);

  function change(id: Id, changes: Partial<Card>, data?: Partial<OrderData>) {
    const card = cardOf(id);
    if (!card) return;
    const changed = { ...card, ...changes, ...(data && { orderData: { ...card.orderData, ...data } }) };
    cards.set(cards.get().map((other) => (other === card ? changed : other)));
  }

  function showOutcome(id: Id, state: 'placed' | 'failed') {
    change(id, { state });
    setTimeout(() => {
      if (cardOf(id)?.state === state) change(id, { state: state === 'placed' ? 'done' : 'ready' });
    }, OUTCOME_TIME);
  }

  async function sendLine(id: Id, productId: number, quantities: CartQuantities): Promise<Sent> {
    if (!isCurrent()) return 'failed';
    change(id, { isAnswerCurrent: false });
    const body = {
      productId,
      eachQuantity: quantities.eachQuantity || 0,
      caseQuantity: quantities.caseQuantity || 0,
    };
    const answer = await store.dispatch(checkoutItemUpdate(unitId, id, body));
    isCartOutdated = true;
    if (answer.ok && answer.data.sessionIdNotFound) return 'unknown';
    if (!answer.ok) {
      unsure.set(id, new Set(unsure.get(id)).add(productId));
      return 'failed';
    }
    doubtful.delete(id);
    unsure.get(id)?.delete(productId);
    const card = cardOf(id)?.orderData;
    if (card) change(id, {}, withQuantities(card, productId, quantities, answer.data.checkoutCardInfo));
    void refreshCart();
    return 'accepted';
  }

  async function validate(id: Id, from: Asker): Promise<Verdict> {
    for (const product of cardOf(id)?.orderData.products ?? []) {
      if (!unsure.get(id)?.has(product.productId)) continue;
      const sent = await sendLine(id, product.productId, ownQuantities(product));
      if (sent !== 'accepted') return sent;
    }
    const card = cardOf(id)?.orderData;
    if (!card || !isCurrent()) return 'failed';
    change(id, { isAnswerCurrent: false });
    const outcome = await store.dispatch(validateCheckoutCard(unitId, validationOf(card, from)));
    if (!outcome.ok) return 'failed';
    const answer = outcome.data;
    isCartOutdated = true;
    if (answer.sessionIdNotFound) return 'unknown';
    doubtful.delete(id); // with its order, the service would have forgotten the card
    if (holdsOthers(answer, card)) return 'unknown';
    if (answer.distributorStockCheckFailed) return 'unchecked';
    const products = confirmedBy(answer, card);
    const isChanged = !products.every((line, index) =>
      sameQuantities(ownQuantities(line), ownQuantities(card.products[index]!)),
    );
    const { itemCount, totalPrice } = summaryOf(products);
    change(
      id,
      { answer, answerFor: from, isAnswerCurrent: true, isChanged },
      isChanged ? { products, totalPrice, totalLineItems: itemCount } : {},
    );
    if (isChanged) return 'changed';
    return isClean(answer) ? 'clean' : 'problems';
  }

  /** After the wait, and only if nothing stands against the order that was not there before. */
  async function confirmed(id: Id, wait: Promise<void>): Promise<Verdict> {
    const before = cardOf(id)?.answer ?? null;
    await wait;
    const verdict = await inTurn(() => validate(id, 'validation'));
    const answer = cardOf(id)?.answer;
    return verdict === 'problems' && answer && !objectsAnew(answer, before) ? 'clean' : verdict;
  }

  async function submit(card: OrderData, reason: string | undefined, wait?: Promise<void>): Promise<Ending> {
    const id = card.sessionId;
    const verdict = wait ? await confirmed(id, wait) : 'clean';
    if (!isCurrent()) return 'failed';
    if (verdict !== 'clean') {
      submitted.delete(id);
      showOutcome(id, 'failed');
      return verdict;
    }
    const submission = orderSubmit(unitId, submissionOf(card, unitId, reason));
    const { ok: isPlaced, outdated } = await store.dispatch(submission);
    const ending = isPlaced ? 'placed' : 'failed';
    if (outdated) return ending;
    if (isPlaced) {
      logEnterpriseEvent('Order_Placed');
      void refreshDashboard('approvals'); // it may wait for this very user
      doubtful.delete(id);
      dropOrdered(card.products);
    } else {
      submitted.delete(id);
      doubtful.set(id, card.products);
    }
    change(id, { isAnswerCurrent: false });
    showOutcome(id, ending);
    void refreshCart();
    return ending;
  }

  return {
    cards,
    cardOf,
    /** Whether the cart has to load again. */
    isCartOutdated: () => isCartOutdated,

    /** Does nothing from the release of a swipe until its end. */
    changeValue(id: Id, entries: Partial<Entries>) {
      if (takesEntries(cardOf(id)?.state)) change(id, {}, entries);
    },

    /** For a released swipe. False while this card or another is being submitted. */
    hold(id: Id): boolean {
      if (cardOf(id)?.state !== 'ready' || cards.get().some(isUnderWay)) return false;
      change(id, { state: 'waiting' });
      return true;
    },
    /** Cancels a swipe that has led to no submission. */
    cancel(id: Id) {
      if (cardOf(id)?.state === 'waiting' && !submitted.has(id)) change(id, { state: 'ready' });
    },
    validateFail: (id: Id) => showOutcome(id, 'failed'),
    /** Skips the wait while the "placed" bar shows. */
    showThanks(id: Id) {
      if (cardOf(id)?.state === 'placed') change(id, { state: 'done' });
    },
    remove: (id: Id) => cards.set(cards.get().filter(({ orderData }) => orderData.sessionId !== id)),

    updateLine: (id: Id, productId: number, quantities: CartQuantities) =>
      tracked(inTurn(() => sendLine(id, productId, quantities))),

    saveNote: (id: Id, note: CartItemNote) =>
      inTurn(async (): Promise<Sent> => {
        change(id, { isAnswerCurrent: false });
        return isCurrent() && (await store.dispatch(addItemNotes(unitId, note))).ok ? 'accepted' : 'failed';
      }),

    /** First sets the lines of failed updates back to what the card shows. */
    validate: (id: Id, from: Asker) => inTurn(() => validate(id, from)),

    /**
     * The only way to place an order. It sends the card as it stands now, and only with an up-to-date validation. That can
     * be minutes old at a swipe, which passes its `wait`: then the order is validated once more. Null when nothing is sent,
     * as while the card's submission runs or after it has succeeded.
     */
    placeOrder(id: Id, reason?: string, wait?: Promise<void>): Promise<Ending> | null {
      const card = cardOf(id);
      if (!card?.isAnswerCurrent || !isComplete(card.orderData) || submitted.has(id)) return null;
      submitted.add(id);
      isCartOutdated = true;
      const orderData = { ...card.orderData, ...notPast(card.orderData, today()) };
      change(id, { state: 'waiting' }, orderData);
      return tracked(submit(orderData, reason, wait));
    },
  };
}
