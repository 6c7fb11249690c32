import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { translate } from '#/texts';

import type { History } from './useOrderHistory';

/** The empty state and the footer of the phone's and the tablet's list. */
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
