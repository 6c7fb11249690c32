import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';

import { useConfirm } from '#/components/layers/Dialog';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { closeReceipt } from '#/store/receivingActions';
import { useLoginInfo } from '#/store/signedIn';

import { operate, sendClose } from '../editor/operations';
import { findReceipt } from '../editor/receipt';
import { changesSince, Counts, isAllPlaced, reviewedQuantities } from './closing';
import { confirmFigures } from './figures';
import { readReview } from './requests';

export type Review = ReturnType<typeof useReview>;

/** State and actions of the review, on phone and tablet. Each counter subscribes to `counts` by itself. */
export function useReview() {
  const leave = useGoBack();
  const { receiptId, data } = useRoute<RouteProp<StackParams, 'QuantityReview'>>().params;
  const login = useLoginInfo();
  const [receipt] = useState(() => findReceipt(receiptId));
  const [rows, setRows] = useState(data);
  const [counts] = useState(() => atom<Counts>({}));
  const confirm = useConfirm();

  function goBack() {
    receipt?.setClosing(null);
    leave();
  }

  return {
    ...{ receipt, rows, login, counts, goBack },

    async onPressUpdate() {
      const closing = receipt?.state.get().closing;
      const figures = closing && (await confirmFigures(receipt, closing.figures, confirm));
      if (!figures) return;
      await operate(receipt, async () => {
        const isChanged = changesSince(closing.figures, figures).length > 0;
        const current = isChanged ? await readReview(receipt) : rows;
        if (!current) return;
        receipt.setClosing({ ...closing, figures });
        setRows(current);
        // What has changed must be placed anew.
        if (isChanged && !isAllPlaced(current, counts.get(), login)) return;
        const placed = { rows: current, counts: counts.get(), login };
        const inventoryQuantities = reviewedQuantities(placed, figures.lines, new Date());
        const text = isTablet ? 'itemAddToInventoryAndReceiptCreated' : 'theorderreceipthasbeenclosed';
        await sendClose(receipt, closeReceipt({ ...closing.apiData, inventoryQuantities }), text);
      });
    },
  };
}
