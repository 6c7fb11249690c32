import type { CartItemNote } from '#/api/cart';
import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { isTyping } from '#/foundation/platform/fieldFocus';
import { queue } from '#/foundation/queue';
import { released } from '#/foundation/touch';
import { CartQuantities, ownQuantities } from '#/ordering/cartEdits';
import { isOnline, whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { Card, CheckoutCards, Ending, Sent, SWIPE_WAIT } from '../checkout/checkoutCards';
import { tellOfChange } from '../checkout/notices';
import { objectsAnew } from '../checkout/order';
import { ErrorProduct, noteResultOf, Reason, reasonSent } from './findings';

type Host = {
  isInFront: () => boolean;
  onUnknownCard: () => void;
  onEmptyCard: () => void;
  onUnchecked: () => void;
};

type Draft = { quantities?: CartQuantities; note?: CartItemNote };

const textOf = ({ itemNotes }: CartItemNote) => itemNotes?.trim() ?? '';

export type Corrections = ReturnType<typeof createCorrections>;

/**
 * What the user enters on the validation results, and how it reaches the order. Each change is one chain: send,
 * validate, and place the order if the answer is clean. Chains run one after another.
 */
export function createCorrections(visit: CheckoutCards, sessionId: Id, host: Host) {
  /** By product: entered, and not yet accepted by the service. A saved note stays, for its box to show. */
  const drafts = atom<ReadonlyMap<number, Draft>>(new Map());
  /** By product: the note that the service holds. */
  const saved = new Map<number, string>();
  /** The product whose note is being written. It is sent once its box is left, or with a swipe or Back. */
  let writing: number | null = null;
  const reason = atom<Reason>({ approvedReason: null, approvalReason: '' });
  const isLoading = atom(false);
  const inTurn = queue();
  let chains = 0;
  /** Counts the chains that ended in a failure or a warning. Chains queued before such an ending are cancelled. */
  let stops = 0;
  /** Back has been pressed, and the typed quantities go out first: nothing may order any more. */
  let isLeaving = false;

  const state = () => visit.cardOf(sessionId)?.state;
  const hasLeft = () => isLeaving || !host.isInFront();
  const isLocked = () => state() !== 'ready' || isLoading.get() || hasLeft();
  const draftOf = (productId: number) => drafts.get().get(productId);
  const setDraft = (productId: number, draft: Draft) =>
    drafts.set(new Map(drafts.get()).set(productId, { ...draftOf(productId), ...draft }));
  const unsent = (except = writing) =>
    [...drafts.get()].find(
      ([productId, { quantities, note }]) =>
        quantities || (productId !== except && note && textOf(note) !== (saved.get(productId) ?? '')),
    );

  /** In a browser a press on Back or plus begins with a blur, which must not start what the press shall prevent. */
  async function showLoader(): Promise<void> {
    if (!isLoading.get()) await released();
    isLoading.set(true);
  }

  /** A note's chain gives null at a quantity: that may be half typed, and has a chain of its own once it is finished. */
  async function sendDrafts(isForNote = false): Promise<Sent | null> {
    for (let next = unsent(); next && host.isInFront(); next = unsent()) {
      const [productId, { quantities, note }] = next;
      if (quantities && isForNote) return null;
      let sent: Sent = 'failed';
      if (quantities && !isLoading.get()) {
        await showLoader();
        continue; // the press may have changed them
      }
      if (quantities) {
        if (isOnline()) sent = await visit.updateLine(sessionId, productId, quantities);
        const isLeft = visit.cardOf(sessionId)?.orderData.products.some((one) => one.productId === productId);
        setDraft(productId, { quantities: undefined, ...(!isLeft && { note: undefined }) });
      } else if (note) {
        const text = textOf(note);
        sent = await visit.saveNote(sessionId, { ...note, itemNotes: text || null });
        if (sent === 'accepted') saved.set(productId, text);
      }
      if (sent !== 'accepted') return sent;
    }
    return 'accepted';
  }

  /** Whether the card holds other quantities than at a swipe, or its answer a new objection. */
  function hasNews({ orderData, answer }: Card): boolean {
    const now = visit.cardOf(sessionId);
    return now?.orderData.products !== orderData.products || !now.answer || objectsAnew(now.answer, answer);
  }

  async function chain(isForNote: boolean, swiped?: Card): Promise<void> {
    let verdict;
    do {
      verdict = await sendDrafts(isForNote);
      if (verdict === null) return;
      if (verdict !== 'accepted') break;
      if (isForNote && isTyping()) return; // a loader would swallow letters; leaving that field goes on from here
      await showLoader();
      if (hasLeft()) return;
      if (visit.cardOf(sessionId)?.orderData.products.length === 0) return host.onEmptyCard();
      verdict = isOnline() ? await visit.validate(sessionId, 'validation') : ('failed' as const);
      // A note that was still to be saved must not cost the user the swipe.
      if (verdict === 'problems' && swiped && !hasNews(swiped)) verdict = 'clean' as const;
    } while (verdict === 'clean' && unsent()); // on a device the keyboard stays up under the loader

    if (!host.isInFront()) return;
    if (verdict === 'clean') {
      if (unsent(null)) return; // somebody still writes a note
      if (!isLeaving && (await whenOnline(submit)())) visit.showThanks(sessionId);
      return;
    }
    // The note stays in its box, and what was entered after it is still sent.
    if (verdict === 'failed' && isForNote) return toastCause();
    if (verdict !== 'problems') stops += 1;
    if (verdict === 'changed') visit.validateFail(sessionId);
    tellOf(verdict);
  }

  /** Problems are on the screen by now. */
  function tellOf(ending: Exclude<Ending, 'placed'>) {
    if (ending === 'unknown') host.onUnknownCard();
    else if (ending === 'unchecked') host.onUnchecked();
    else if (ending === 'failed') tellOfFailure();
    else if (ending === 'changed') tellOfChange();
  }

  function tellOfFailure() {
    for (const productId of drafts.get().keys()) setDraft(productId, { quantities: undefined });
    toastCause();
  }

  const toastCause = () => toast.error(translate(isOnline() ? 'somethingWentWrong' : 'offlineMessage'));

  async function submit(wait?: Promise<void>) {
    const ending = await visit.placeOrder(sessionId, reasonSent(reason.get()), wait);
    if (!ending || ending === 'placed') return ending === 'placed';
    if (ending === 'failed' || !host.isInFront()) toastFailure();
    else tellOf(ending);
    return false;
  }

  async function startChain(isForNote = false, swiped?: Card): Promise<void> {
    chains += 1;
    const stopsBefore = stops;
    await inTurn(async () => {
      // The chain before may have submitted, or reverted this one's change: the order would then go without it.
      if (stops === stopsBefore && (state() === 'ready' || state() === 'waiting'))
        await chain(isForNote, swiped);
    });
    chains -= 1;
    if (chains === 0) isLoading.set(false);
  }

  return {
    drafts,
    reason,
    /** Products whose note box has been shown. Scrolled back into view, it must not take the focus again. */
    shownNotes: new Set<number>(),
    isLoading,

    setReason(next: Reason) {
      if (state() === 'ready') reason.set(next);
    },

    /** A pressed key or a deletion is sent at once, typed digits when the field is left. False refuses them. */
    changeQuantities({ productId }: ErrorProduct, quantities: CartQuantities, isTyped: boolean): boolean {
      if (isLocked()) return false;
      if (!isTyped && !isOnline()) {
        tellOfFailure();
        return false;
      }
      setDraft(productId, { quantities });
      if (!isTyped) {
        isLoading.set(true);
        void startChain();
      }
      return true;
    },

    /** Sends the row, changed or not. The loader takes the focus as well, which starts nothing. */
    async leaveField(product: ErrorProduct) {
      if (isLocked()) return;
      const [before, stopsBefore] = [visit.cardOf(sessionId), stops];
      await released();
      if (isLocked() || stops !== stopsBefore || visit.cardOf(sessionId)?.orderData !== before?.orderData)
        return;
      setDraft(product.productId, {
        quantities: draftOf(product.productId)?.quantities ?? ownQuantities(product),
      });
      while (isTyping() && !isLocked()) await pause(100); // a loader would swallow what is typed into the next field
      if (!isLocked() && draftOf(product.productId)?.quantities) await startChain();
    },

    /**
     * Before the screen is left: sends what was typed, and waits for quantities. False when these have failed, which the
     * user has been told, or have closed the screen.
     */
    async flush(): Promise<boolean> {
      writing = null;
      const sending = inTurn(sendDrafts);
      if (![...drafts.get().values()].some(({ quantities }) => quantities)) return true;
      const stopsBefore = stops;
      isLeaving = true;
      const sent = await sending;
      isLeaving = false;
      isLoading.set(false);
      if (stops !== stopsBefore) return false;
      if (sent === 'failed') tellOfFailure();
      else if (sent === 'unknown') host.onUnknownCard();
      else if (visit.cardOf(sessionId)?.orderData.products.length === 0) host.onEmptyCard();
      else return true;
      return false;
    },

    typeNote(product: ErrorProduct, itemNotes: string) {
      const { accountId, productId } = product;
      const note = {
        accountId,
        productId,
        itemNotes,
        sessionId: noteResultOf(product)?.sessionId ?? sessionId,
      };
      if (state() !== 'ready') return;
      writing = productId;
      setDraft(productId, { note });
    },

    leaveNote({ productId }: ErrorProduct) {
      const isByLoader = isLoading.get() && os === 'web'; // there it takes the focus, and gives it back
      if (state() !== 'ready' || hasLeft() || isByLoader) return;
      if (writing === productId) writing = null;
      if (unsent() || !visit.cardOf(sessionId)?.isAnswerCurrent) void startChain(true);
    },

    /** Submits only on an answer that the user has seen and that nothing has outdated. Otherwise it validates first. */
    swipe: whenOnline(async () => {
      const card = visit.cardOf(sessionId);
      if (!visit.hold(sessionId)) return;
      writing = null;
      const isSeen = card?.isAnswerCurrent && chains === 0 && !unsent();
      if (isSeen) await submit(pause(SWIPE_WAIT).then(() => isLoading.set(true)));
      else {
        isLoading.set(true);
        await startChain(false, card);
      }
      isLoading.set(false);
      visit.cancel(sessionId);
    }),
  };
}
