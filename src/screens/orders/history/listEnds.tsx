import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { translate } from '#/texts';

import type { History } from './useOrderHistory';

/** What the lists of both forms show without rows, and do at their end. */
export const listEnds = ({ busy, failed, answered, loadingMore, reload, more }: History) => ({
  ListEmptyComponent: busy ? null : failed ? (
    <LoadFailed onRetry={reload} />
  ) : answered ? (
    <EmptyView message={translate('noOrderHistory')} />
  ) : null,
  ListFooterComponent: <ListSpinner animating={loadingMore} />,
  onEndReached: more,
  onEndReachedThreshold: 0.5,
  initialNumToRender: 6,
  maxToRenderPerBatch: 5,
});
