import { useSyncExternalStore } from 'react';

import type { Receipt } from './receipt';
import type { ReceiptState } from './receiptState';

/** One part of the open receipt. `select` must give the same value while that part is unchanged. */
export const useReceiptState = <Part>({ state }: Receipt, select: (state: ReceiptState) => Part): Part =>
  useSyncExternalStore(state.subscribe, () => select(state.get()));
