import { Loader } from '#/components/layers/Loader';

import type { Receipt } from './receipt';
import { useReceiptState } from './useReceiptState';

/** A route above the editor needs its own: a loader shows only while its screen is in front. */
export function ReceiptLoader({ receipt }: { receipt: Receipt }) {
  return useReceiptState(receipt, (state) => state.loaders > 0) && <Loader />;
}
