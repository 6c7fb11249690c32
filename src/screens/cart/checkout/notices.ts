import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import type { Question } from '#/components/layers/Dialog';
import { ask, toast } from '#/foundation/messages';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { takeDoubt } from './checkoutCards';

export const stockCheckWarning = (): Question => ({
  label: translate('Warning'),
  message: translate('DistributorStockCheckNotAvailable'),
  hideNoButton: true,
  yesBtnText: 'Ok',
});

/** The new quantities are on the screen, and need another swipe. */
export const tellOfChange = () => toast.error(a11yLabel('orderHasChanged'));

/** The service forgets a card with its order, so after a failed submission it may well have been placed. */
export function tellOfUnknownCard(sessionId: Id): void {
  if (takeDoubt(sessionId)) tellOfLostOrder();
  else toastFailure();
}

/** A submission has failed, and yet its lines have left the cart. */
export const tellOfLostOrder = () =>
  void ask({
    title: translate('Warning'),
    message: a11yLabel('orderMayBePlaced'),
    buttons: { ok: translate('Ok') },
  });
