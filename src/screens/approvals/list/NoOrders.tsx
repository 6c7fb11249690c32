import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { translate } from '#/texts';

import type { PendingOrders } from './usePendingOrders';

/** Shown instead of the cards. Only a successful response may say that no orders are pending. */
export function NoOrders({ pending: { rows, busy, failed, reload } }: { pending: PendingOrders }) {
  if (busy) return null;
  if (failed) return <LoadFailed onRetry={reload} />;
  return rows && <EmptyView message={translate('noPendingOrders')} />;
}
