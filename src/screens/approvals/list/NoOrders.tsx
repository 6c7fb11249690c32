import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { translate } from '#/texts';

import type { PendingOrders } from './usePendingOrders';

/** Stands in the place of the cards. Only an answer may say that nothing waits. */
export function NoOrders({ pending: { rows, busy, failed, reload } }: { pending: PendingOrders }) {
  if (busy) return null;
  if (failed) return <LoadFailed onRetry={reload} />;
  return rows && <EmptyView message={translate('noPendingOrders')} />;
}
