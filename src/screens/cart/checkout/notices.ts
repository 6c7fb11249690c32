import type { Question } from '#/components/layers/Dialog';
import { ask, toast } from '#/foundation/messages';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import type { Card } from './checkoutCards';

export const stockCheckWarning = (): Question => ({
  label: translate('Warning'),
  message: translate('DistributorStockCheckNotAvailable'),
  hideNoButton: true,
  yesBtnText: 'Ok',
});

/** The service forgets a card with its order, so after a failed submission it may well have been placed. */
export function tellOfUnknownCard(card: Card | undefined): void {
  if (!card?.mayBePlaced) return toast.error(translate('somethingWentWrong'));
  void ask({
    title: translate('Warning'),
    message: a11yLabel('orderMayBePlaced'),
    buttons: { ok: translate('Ok') },
  });
}
