import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';

import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { currentLogin } from '#/offline/currentUnit';
import { closeReceipt } from '#/store/receivingActions';
import { useAppSelector } from '#/store/store';

import { operate, sendClose } from '../editor/operations';
import { findReceipt } from '../editor/receipt';
import { Counts, reviewedQuantities } from './closing';

export type Review = ReturnType<typeof useReview>;

/** State and actions of the review, on phone and tablet. Each counter subscribes to `counts` by itself. */
export function useReview() {
  const leave = useGoBack();
  const { receiptId, data: rows } = useRoute<RouteProp<StackParams, 'QuantityReview'>>().params;
  const login = useAppSelector(currentLogin);
  const [receipt] = useState(() => findReceipt(receiptId));
  const [counts] = useState(() => atom<Counts>({}));

  return {
    ...{ receipt, rows, login, counts },

    goBack() {
      receipt?.setClosing(null);
      leave();
    },

    onPressUpdate() {
      const closing = receipt?.state.get().closing;
      if (!receipt || !closing) return;
      const placed = { rows, counts: counts.get(), login };
      const inventoryQuantities = reviewedQuantities(placed, closing.receiptProducts, new Date());
      const text = isTablet ? 'itemAddToInventoryAndReceiptCreated' : 'theorderreceipthasbeenclosed';
      const request = closeReceipt({ ...closing.apiData, inventoryQuantities });
      void operate(receipt, () => sendClose(receipt, request, text));
    },
  };
}
