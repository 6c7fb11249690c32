import { Keyboard } from 'react-native';

import type { CartItemNote } from '#/api/cart';
import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { released } from '#/foundation/touch';
import { CartQuantities, ownQuantities } from '#/ordering/cartEdits';
import { isInCart } from '#/ordering/productRow';
import { isOnline, whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { Card, CheckoutCards, Ending, Sent, SWIPE_WAIT, takesEntries } from '../checkout/checkoutCards';
import { tellOfChange } from '../checkout/notices';
import { objectsAnew, OrderData, withQuantities } from '../checkout/order';
import { ErrorProduct, noteResultOf, Reason, reasonSent } from './findings';

type Host = {
  isInFront: () => boolean;
  isAtWork: () => boolean;
  onUnknownCard: () => void;
  onEmptyCard: () => void;
  onUnchecked: () => void;
};

/** What was entered for a product. A saved note stays, for its box to show. */
type Draft = {
  quantities?: CartQuantities;
  note?: CartItemNote;
  /** What the service holds; null once nobody knows, as its answer was lost. */
  savedNote?: string | null;
};

const textOf = ({ itemNotes }: CartItemNote) => itemNotes?.trim() ?? '';

const isNoteUnsent = ({ note, savedNote = '' }: Draft) => note !== undefined && textOf(note) !== savedNote;

/** Whether the service does not know it yet. */
export const isUnsent = (draft: Draft) => draft.quantities !== undefined || isNoteUnsent(draft);

/** The card as a swipe would order it now. */
export const withDrafts = (card: OrderData, drafts: ReadonlyMap<number, Draft>) =>
  [...drafts].reduce(
    (changed, [productId, { quantities }]) =>
      quantities ? withQuantities(changed, productId, quantities) : changed,
    card,
  );

/** In ms, after plus, minus, a reason or a line's menu: another press may follow, there or elsewhere. */
const SECOND_THOUGHT = 3000;

export type Corrections = ReturnType<typeof createCorrections>;

/**
 * What the user enters on the validation results, and how it reaches the order:
 *
 * - While somebody is at work, that is, types, presses plus or minus, or has a menu or dialog open, no loader comes and
 *   nothing is ordered. Only notes are saved, once their box is left.
 * - Once nobody is, all that was entered goes in one run: it is sent, the card is validated, and ordered if the answer is
 *   clean.
 * - Delete does not wait for that, and leaves only a note behind that is still being written.
 * - A swipe and Back don't wait either, and take that note along. Back orders nothing.
 */
export function createCorrections(visit: CheckoutCards, sessionId: Id, host: Host) {
  const drafts = atom<ReadonlyMap<number, Draft>>(new Map());
  /** The product whose note is being written. */
  let writing: number | null = null;
  const reason = atom<Reason>({ approvedReason: null, approvalReason: '' });
  const isLoading = atom(false);
  let running: Promise<boolean> | null = null;
  /** The card as it was at a swipe that waits for a run. */
  let swiped: Card | null = null;
  /** Back has been pressed, and the quantities go out first: nothing may order any more. */
  let isLeaving = false;
  let thinksUntil = 0;

  const think = () => void (thinksUntil = performance.now() + SECOND_THOUGHT);
  const card = () => visit.cardOf(sessionId);
  const hasLeft = () => isLeaving || !host.isInFront();
  /** Nobody is under the loader, although a device leaves the keyboard up there. */
  const isAtWork = () =>
    !isLoading.get() && !hasLeft() && (host.isAtWork() || performance.now() < thinksUntil);
  const isLocked = () => !takesEntries(card()?.state) || isLoading.get() || hasLeft();
  const setDraft = (productId: number, draft: Draft) =>
    drafts.set(new Map(drafts.get()).set(productId, { ...drafts.get().get(productId), ...draft }));
  const hasUnsent = () => [...drafts.get().values()].some(isUnsent);
  const unsentLine = () => [...drafts.get()].find(([, { quantities }]) => quantities);
  const unsentNotes = () =>
    [...drafts.get()].filter(([productId, draft]) => productId !== writing && isNoteUnsent(draft));

  /** One at a time: it takes along whatever is entered until it validates. */
  function startRun(): Promise<boolean> {
    running ??= run().finally(() => {
      running = null;
      isLoading.set(false);
    });
    return running;
  }

  /** False when something could not be sent, or the screen has closed. */
  async function run(): Promise<boolean> {
    const sent = await sendAll();
    if (sent !== 'accepted') {
      if (sent === 'failed' || host.isInFront()) tellOf(sent); // left or not, the user takes it for sent
      return false;
    }
    if (host.isInFront() && card()?.orderData.products.length === 0) {
      host.onEmptyCard();
      return false;
    }
    if (hasLeft()) return true;
    isLoading.set(true);
    const verdict = isOnline() ? await visit.validate(sessionId, 'validation') : 'failed';
    const isAnswered = verdict === 'clean' || verdict === 'problems';
    if (isAnswered && unsentNotes().length > 0) return run(); // on a device the keyboard stays up under the loader
    if (!host.isInFront()) return true;
    // What was still to be sent must not cost the user the swipe.
    const answer = card()?.answer;
    const isKnown = swiped && answer && !objectsAnew(answer, swiped.answer);
    const mayOrder = verdict === 'clean' || (verdict === 'problems' && isKnown);
    if (!mayOrder) {
      if (swiped || verdict === 'changed') visit.validateFail(sessionId);
      tellOf(verdict);
    } else if (!hasUnsent() && (await whenOnline(submit)())) visit.showThanks(sessionId);
    return true;
  }

  /** Quantities wait until nobody is at work. Notes go at any time, as they take no loader. */
  async function sendAll(): Promise<Sent> {
    const failed = new Set<unknown>(); // as they were: one that is written anew is tried again
    for (;;) {
      await released(); // in a browser a press on Back, plus or More begins with leaving a field
      const isResting = !isAtWork();
      const line = isResting && unsentLine();
      const note = unsentNotes().find(([, draft]) => !failed.has(draft.note));
      if (line) {
        const sent = await sendLine(...line);
        if (sent !== 'accepted') return sent;
        failed.clear(); // the service answers again
      } else if (note) {
        if ((await saveNote(...note)) === 'accepted') failed.clear();
        else failed.add(note[1].note);
      } else if (isResting) return unsentNotes().length > 0 ? 'failed' : 'accepted';
      else await pause(100);
    }
  }

  async function sendLine(productId: number, { quantities }: Draft): Promise<Sent> {
    isLoading.set(true);
    const sent = isOnline() ? await visit.updateLine(sessionId, productId, quantities!) : 'failed';
    const isGone = !card()?.orderData.products.some((one) => one.productId === productId);
    setDraft(productId, { quantities: undefined, ...(isGone && { note: undefined }) });
    if (sent === 'failed') for (const id of drafts.get().keys()) setDraft(id, { quantities: undefined });
    return sent;
  }

  async function saveNote(productId: number, { note }: Draft): Promise<Sent> {
    const text = textOf(note!);
    const sent = await visit.saveNote(sessionId, { ...note!, itemNotes: text || null });
    setDraft(productId, { savedNote: sent === 'accepted' ? text : null });
    return sent;
  }

  const toastCause = () => toast.error(translate(isOnline() ? 'somethingWentWrong' : 'offlineMessage'));

  /** Problems are on the screen by now. */
  function tellOf(ending: Exclude<Ending, 'placed'> | Sent) {
    if (ending === 'unknown') host.onUnknownCard();
    else if (ending === 'unchecked') host.onUnchecked();
    else if (ending === 'failed') toastCause();
    else if (ending === 'changed') tellOfChange();
  }

  async function submit(wait?: Promise<void>) {
    const ending = await visit.placeOrder(sessionId, reasonSent(reason.get()), wait);
    if (!ending || ending === 'placed') return ending === 'placed';
    if (ending === 'failed' || !host.isInFront()) toastFailure();
    else tellOf(ending);
    return false;
  }

  return {
    drafts,
    reason,
    /** Products whose note has been asked for. A box that is scrolled into view later must not take the focus. */
    shownNotes: new Set<number>(),
    isLoading,

    setReason(next: Reason) {
      think();
      if (takesEntries(card()?.state)) reason.set(next);
    },

    /** False refuses them. */
    changeQuantities({ productId }: ErrorProduct, quantities: CartQuantities, isTyped: boolean): boolean {
      if (isLocked()) return false;
      if (!isTyped && !isOnline()) {
        toastCause();
        return false;
      }
      setDraft(productId, { quantities });
      if (isTyped) return true;
      if (isInCart(quantities)) think();
      else isLoading.set(true);
      void startRun();
      return true;
    },

    /** Sends the row, changed or not. The loader takes the focus as well, which starts nothing. */
    async leaveField(product: ErrorProduct) {
      await released();
      if (isLocked()) return;
      const { quantities = ownQuantities(product) } = drafts.get().get(product.productId) ?? {};
      setDraft(product.productId, { quantities });
      void startRun();
    },

    typeNote(product: ErrorProduct, itemNotes: string) {
      const { accountId, productId } = product;
      const note = {
        accountId,
        productId,
        itemNotes,
        sessionId: noteResultOf(product)?.sessionId ?? sessionId,
      };
      if (!takesEntries(card()?.state)) return;
      writing = productId;
      setDraft(productId, { note });
    },

    leaveNote({ productId }: ErrorProduct) {
      const isByLoader = isLoading.get() && os === 'web'; // there it takes the focus, and gives it back
      if (!takesEntries(card()?.state) || hasLeft() || isByLoader) return;
      if (writing === productId) writing = null;
      if (hasUnsent() || !card()?.isAnswerCurrent) void startRun();
    },

    closeMenu: think,

    /** Before the screen is left. Waits for quantities only. False when these have failed, or have closed the screen. */
    async flush(): Promise<boolean> {
      writing = null;
      if (!unsentLine()) {
        if (hasUnsent()) void startRun();
        return true;
      }
      isLeaving = true;
      isLoading.set(true);
      const isSent = await startRun();
      isLeaving = false;
      return isSent;
    },

    /** Submits only on an answer that the user has seen and that nothing has outdated. Otherwise it validates first. */
    swipe: whenOnline(async () => {
      const seen = card();
      if (!seen || !visit.hold(sessionId)) return;
      writing = null;
      Keyboard.dismiss(); // left after a stopped swipe, a field would send the order by itself
      if (seen.isAnswerCurrent && !running && !hasUnsent())
        await submit(pause(SWIPE_WAIT).then(() => isLoading.set(true)));
      else {
        swiped = seen;
        isLoading.set(true);
        await startRun();
        swiped = null;
      }
      isLoading.set(false);
      visit.cancel(sessionId);
    }),
  };
}
