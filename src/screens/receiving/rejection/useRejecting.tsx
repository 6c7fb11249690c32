/*
 * Prepares and opens a rejection for a receipt in the editor. `open` first saves pending changes,
 * then fetches the reasons, and only then shows the rejection, so a failure at either step leaves
 * the editor as it was. Both devices get the same params, but on tablets the caller must render
 * `element` for the panel to appear.
 */
import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { ReceiptRejectionParams, RejectionMode } from '#/components/navigation';
import { isTablet } from '#/foundation/device';
import { pause } from '#/foundation/pause';
import { fetchRejectReasons } from '#/store/receivingActions';

import { Line, lineKey } from '../editor/lines';
import { operate, send } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { ReceiptRejection } from './ReceiptRejection';

/** Opens a rejection from the editor: a route on phones, a panel in `element` on tablets. */
export function useRejecting(receipt: Receipt) {
  const navigation = useNavigation();
  const [shown, setShown] = useState<ReceiptRejectionParams | null>(null);

  const open = (from: RejectionMode, line?: Line) =>
    operate(receipt, async () => {
      // A quantity that arrived later would overwrite the one of the rejection.
      const [isSaved] = await Promise.all([receipt.flush(), pause(100)]);
      if (!isSaved) return;
      const reasons = await send(receipt, fetchRejectReasons(receipt.unitId));
      if (!reasons) return;
      // The line is looked up again after the flush, because the one passed in may be older than
      // what the receipt now holds. If it is no longer found, the passed one serves.
      const itemData = line && (receipt.findLine(lineKey(line)) ?? line);
      const params = { receiptId: receipt.receiptId, from, itemData, reasonsToShow: reasons.data ?? [] };
      if (isTablet) setShown(params);
      else navigation.navigate('receiptRejection', params);
    });

  const element = shown && <ReceiptRejection {...shown} receipt={receipt} cross={() => setShown(null)} />;
  return { open, element };
}
