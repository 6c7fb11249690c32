import { StackActions, useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { useConfirm } from '#/components/layers/Dialog';
import { useWorkCheck } from '#/components/layers/Overlay';
import { navigation } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useAtom, useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';

import { Card, CheckoutCards, isOpen } from '../checkout/checkoutCards';
import { stockCheckWarning, tellOfUnknownCard } from '../checkout/notices';
import { summaryOf } from '../cart';
import { withQuantities } from '../checkout/order';
import { createCorrections, isUnsent } from './corrections';
import { isReasonGiven, problemRows } from './findings';

export function useValidations(visit: CheckoutCards, opened: Card) {
  const { sessionId } = opened.orderData;
  const { isFocused: isInFront } = useNavigation();
  const { run } = useBusy();
  const confirm = useStableCallback(useConfirm());
  const isAtWork = useWorkCheck();
  const cards = useAtom(visit.cards);

  // A card that has left is still rendered while the screen slides away.
  const [card, setCard] = useState(opened);
  const newest = cards.find(({ orderData }) => orderData.sessionId === sessionId);
  if (newest && newest !== card) setCard(newest);

  function close({ withCheckout }: { withCheckout: boolean }) {
    if (isInFront()) navigation.dispatch(StackActions.pop(withCheckout ? 2 : 1));
  }

  /** The checkout closes too when no card is left. */
  function closeWithoutCard() {
    const isLast = visit.cards.get().length === 1;
    close({ withCheckout: isLast });
    if (!isLast) visit.remove(sessionId);
  }

  const [corrections] = useState(() =>
    createCorrections(visit, sessionId, {
      ...{ isInFront, isAtWork },
      onEmptyCard: closeWithoutCard,
      onUnchecked: () => void confirm(stockCheckWarning()),
      onUnknownCard() {
        tellOfUnknownCard(sessionId);
        close({ withCheckout: true });
      },
    }),
  );
  const reason = useAtom(corrections.reason);
  const drafts = useAtom(corrections.drafts);
  const { orderData, answer, answerFor, isAnswerCurrent, isChanged, state } = card;
  const needsApproval = answer?.needsManagerApproval === true;
  // An outdated validation blocks nothing, nor one that does not know all that was entered: the swipe then requests a new one.
  const isOutdated = !isAnswerCurrent || [...drafts.values()].some(isUnsent);
  const entered = [...drafts].flatMap(([id, { quantities }]) => (quantities ? [{ id, quantities }] : []));
  const lines = entered.reduce((all, one) => withQuantities(all, one.id, one.quantities), orderData.products);
  const isBarred = !isOutdated && answer?.canSubmitOrder === false;

  return {
    ...{ orderData, answer, state, corrections, reason, needsApproval },
    errorProducts: problemRows(orderData.products, answer, answerFor === 'validation', isChanged),
    drafts,
    /** What a swipe would order now; the service's own figures once it has all that was entered. */
    summary:
      entered.length > 0
        ? summaryOf(lines)
        : { totalPrice: orderData.totalPrice, itemCount: orderData.totalLineItems ?? lines.length },
    locked: !isOpen(card),
    isLoading: useAtom(corrections.isLoading),
    isLast: cards.every((other) => other === card),
    canSwipe: !isBarred && (!needsApproval || isReasonGiven(reason, isTablet)),
    goBack: () =>
      run(async () => {
        if (state === 'placed' || state === 'done') closeWithoutCard();
        else if (await corrections.flush()) close({ withCheckout: false });
      }),
  };
}
export type ValidationScreen = ReturnType<typeof useValidations>;
