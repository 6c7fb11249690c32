import { ActivityIndicator, StyleSheet } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { colors } from '#/foundation/theme';
import { translate } from '#/texts';

import type { History } from './useOrderHistory';

/** What the lists of both forms show without rows, and do at their end. */
export const listEnds = ({ busy, failed, answered, loadingMore, reload, more }: History) => ({
  ListEmptyComponent: busy ? null : failed ? (
    <LoadFailed onRetry={reload} />
  ) : answered ? (
    <EmptyView message={translate('noOrderHistory')} />
  ) : null,
  // The spinner keeps its room: a list whose length changes at its end would ask for a failed page again and again.
  ListFooterComponent: (
    <ActivityIndicator aria-hidden animating={loadingMore} color={colors.grey} style={styles.spinner} />
  ),
  onEndReached: more,
  onEndReachedThreshold: 0.5,
  initialNumToRender: 6,
  maxToRenderPerBatch: 5,
});

const styles = StyleSheet.create({ spinner: { marginVertical: 12 } });
