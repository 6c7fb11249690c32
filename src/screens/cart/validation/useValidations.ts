import { StackActions, useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { useConfirm } from '#/components/layers/Dialog';
import { useWorkCheck } from '#/components/layers/Overlay';
import { navigation } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useAtom, useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';

import type { Card, CheckoutCards } from '../checkout/checkoutCards';
import { stockCheckWarning, tellOfUnknownCard } from '../checkout/notices';
import { createCorrections, isUnsent, withDrafts } from './corrections';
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
  const isBarred = !isOutdated && answer?.canSubmitOrder === false;

  return {
    ...{ answer, state, corrections, reason, needsApproval },
    orderData: withDrafts(orderData, drafts),
    errorProducts: problemRows(orderData.products, answer, answerFor === 'validation', isChanged),
    drafts,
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
