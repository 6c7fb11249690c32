import { useRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { FieldList, scrollToRow } from '#/components/fields/FieldList';
import { useKeypadRows } from '#/components/quantities/useKeypadRows';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';
import { rowKey } from '#/ordering/productRow';
import { useIsOnline, whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { ListRow } from './ListRow';
import type { ListedProduct } from './listRules';
import type { ProductList } from './useProductList';

type ProductRowsProps = {
  list: ProductList;
  /** Phones: the search of a shopping list, whose rows offer to be added to it. */
  isForShoppingList?: boolean;
};

/** The rows of both lists, page by page. */
export function ProductRows({ list, isForShoppingList = false }: ProductRowsProps) {
  const { rows, pages, mayOrder, mayAddToLists, addToLists, openDetails, openOffer } = list;
  const { isAssigning, picked, pick } = list.assignment;
  const isConnected = useIsOnline();
  const scroller = useRef<FlatList<ListedProduct>>(null);
  const reveal = useStableCallback((index: number) => scrollToRow(scroller.current, index));
  const pickedKey = picked && rowKey(picked);
  const more = useStableCallback(() => void (isTablet ? pages.more() : whenOnline(pages.more)()));
  // Next waits for the next page: otherwise the digits that follow would go to the first product.
  const hasMore = pages.rows.length < pages.total;
  useKeypadRows({
    count: rows.length + (hasMore ? 1 : 0),
    reveal: (index) => (index < rows.length ? reveal(index) : pages.more()),
  });

  if (rows.length === 0 && pages.loading) return <View style={styles.fill} />;
  if (rows.length === 0 && pages.failed) return <LoadFailed onRetry={list.reload} />;
  if (rows.length === 0)
    return <EmptyView message={pages.loaded || !isConnected ? translate('noProductsAvailable') : ''} />;
  return (
    <FieldList
      key={`${pages.rows[0]?.askedAt} ${list.sortId}`} // a new result or order starts at the top
      ref={scroller}
      data={rows}
      keyExtractor={rowKey}
      insetBottom={!picked}
      style={styles.fill}
      renderItem={({ item, index }) => (
        <ListRow
          row={item}
          index={index}
          isPicked={rowKey(item) === pickedKey}
          onPick={isAssigning ? pick : undefined}
          onFocus={isTablet ? reveal : undefined}
          {...{ isForShoppingList, isConnected, mayOrder, mayAddToLists, addToLists, openDetails, openOffer }}
        />
      )}
      ItemSeparatorComponent={Separator}
      ListFooterComponent={
        // The same height with and without the spinner: a list that grows fires `onEndReached` again.
        <View style={styles.footer}>
          <ListSpinner animating={pages.loadingMore} />
        </View>
      }
      onEndReached={more}
      onEndReachedThreshold={0.2}
    />
  );
}

const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  separator: { height: 1, backgroundColor: colors.borderGray },
  footer: { height: isTablet ? 120 : 72, alignItems: 'center', justifyContent: 'center' },
});
