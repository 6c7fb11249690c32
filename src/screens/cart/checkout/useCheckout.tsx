import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { useConfirm } from '#/components/layers/Dialog';
import { usePortal } from '#/components/layers/Overlay';
import { navigation } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { atom, useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { pause } from '#/foundation/pause';
import { released } from '#/foundation/touch';
import { getAccountIds } from '#/store/accounts';
import { isOnline, whenOnline } from '#/store/online';
import { fetchCheckoutInfo } from '#/store/shoppingCartActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';

import { Card, CheckoutCards, isUnderWay, settled, startVisit, SWIPE_WAIT } from './checkoutCards';
import { ConfirmValidations } from './ConfirmValidations';
import { stockCheckWarning, tellOfChange, tellOfUnknownCard } from './notices';
import type { Entries } from './order';

const noCards = atom<readonly Card[]>([]);

export function useCheckout() {
  const goBack = useGoBack();
  const { isFocused: isInFront } = useNavigation();
  const run = useRequest();
  const unitId = useUnitId();
  const confirm = useConfirm();
  const draw = usePortal();
  const [visit, setVisit] = useState<CheckoutCards | null>(null);
  const [isLoading, setLoading] = useState(isOnline);
  const cards = useAtom(visit?.cards ?? noCards);

  const load = whenOnline(async () => {
    setLoading(true);
    await settled();
    const answer = await run('cards', fetchCheckoutInfo(unitId, getAccountIds().join(',')));
    if (!answer) return;
    setLoading(false);
    if (answer.ok) setVisit(startVisit(unitId, answer.data));
    else toastFailure();
  });
  const mount = useEffectEvent(load);
  useEffect(() => void mount(), []);

  const confirmSpecialOrder = () =>
    new Promise<boolean>((resolve) => {
      const answer = (isConfirmed: boolean) => {
        draw(null);
        resolve(isConfirmed);
      };
      draw(<ConfirmValidations onPressSubmit={() => answer(true)} onPressCross={() => answer(false)} />);
    });

  /** Runs from the release of the swipe until the submission ends. */
  async function send(cards: CheckoutCards, sessionId: Id): Promise<unknown> {
    await pause(SWIPE_WAIT);
    await released(); // it may be a press on Back, which the loader would swallow
    if (!isInFront()) return;
    setLoading(true);
    let verdict = await cards.validate(sessionId, 'checkout');
    const isSpecialOrder = cards.cardOf(sessionId)?.orderData.orderHasSOOItem;
    if (isInFront() && isSpecialOrder && (verdict === 'clean' || verdict === 'problems')) {
      setLoading(false);
      if (!(await confirmSpecialOrder())) return;
      if (verdict === 'clean') {
        setLoading(true);
        // While the question was open, somebody else may have changed the cart.
        const newest = await whenOnline(cards.validate)(sessionId, 'checkout');
        setLoading(false); // the user may go on while the order is being sent
        if (!newest) return;
        if (newest === 'failed') toastFailure();
        verdict = newest;
      }
    }
    if (!isInFront()) return;
    if (verdict === 'changed') tellOfChange();
    if (verdict === 'failed' || verdict === 'changed') return cards.validateFail(sessionId);
    if (verdict === 'unchecked') return void confirm(stockCheckWarning());
    if (verdict === 'unknown') {
      tellOfUnknownCard(sessionId);
      return goBack();
    }
    if (verdict === 'problems')
      return navigation.navigate(isTablet ? 'TabValidations' : 'Validations', { sessionId });
    const ending = await whenOnline(cards.placeOrder)(sessionId);
    // A user who has left the screen can't see the red bar, so a toast reports the failure.
    if (ending === 'failed' && !isInFront()) toastFailure();
  }

  return {
    cards,
    isLoading,
    failed: visit === null && !isLoading,
    isOneUnderWay: cards.some(isUnderWay),
    load,
    goBack,
    changeValue: (sessionId: Id, entries: Partial<Entries>) => visit?.changeValue(sessionId, entries),
    onSwipe: whenOnline(async (sessionId: Id) => {
      if (!visit?.hold(sessionId)) return;
      await send(visit, sessionId);
      visit.cancel(sessionId);
      setLoading(false);
    }),
    onSuccessButtonPress(sessionId: Id) {
      if (visit?.cards.get().length === 1 && visit.cardOf(sessionId)) goBack();
      else visit?.remove(sessionId);
    },
  };
}
export type CheckoutScreen = ReturnType<typeof useCheckout>;
