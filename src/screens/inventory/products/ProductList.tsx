import { ReactElement, ReactNode, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { EmptyView } from '#/components/controls/EmptyView';
import { FieldList } from '#/components/fields/FieldList';
import type { ProductRow } from '#/offline/schema';
import { translate } from '#/texts';

import { PhoneProduct } from './PhoneProduct';
import type { ProductRows } from './useProductRows';

type ProductListProps = {
  products: ProductRows;
  /** Where fewer are shown than the list holds. */
  rows?: readonly ProductRow[];
  onMore?: (row: ProductRow) => void;
  onToggle?: (row: ProductRow) => void;
  /** Renders the search box, given the scroll offset that moves it. */
  search: (offset: Animated.Value) => ReactNode;
  header: ReactElement;
  footer?: ReactElement;
  /** Pages come as the list is scrolled. */
  pagesByScrolling: boolean;
  hasEmptyText?: boolean;
};

/** The products of a phone screen in one list, whatever else stands above them: only rows in view are rendered. */
export function ProductList({ products, ...props }: ProductListProps) {
  const { chosen, tab, edit, enter, leave } = products;
  const { onMore, onToggle, hasEmptyText = true } = props;
  const rows = props.rows ?? products.rows;
  const [offset] = useState(() => new Animated.Value(0));

  return (
    <View style={styles.page}>
      {props.search(offset)}
      <FieldList
        revealsRows
        data={rows}
        keyExtractor={({ productId }) => String(productId)}
        renderItem={({ item, index }) => (
          <PhoneProduct
            row={item}
            index={index}
            canEmpty={tab === 2}
            isChosen={chosen.has(item.productId)}
            {...{ edit, enter, leave, onMore, onToggle }}
          />
        )}
        ListHeaderComponent={<View style={styles.header}>{props.header}</View>}
        ListFooterComponent={props.footer}
        ListEmptyComponent={hasEmptyText ? NoProducts : null}
        onScroll={({ nativeEvent }) => offset.setValue(nativeEvent.contentOffset.y)}
        scrollEventThrottle={50}
        onEndReached={() => props.pagesByScrolling && products.hasMore && products.more()}
        onEndReachedThreshold={0.5}
      />
    </View>
  );
}

export const NoProducts = () => <EmptyView message={translate('noProductsAvailable')} />;

const styles = StyleSheet.create({
  page: { flex: 1 },
  /** Room for the search box. */
  header: { paddingTop: TOUCH_TARGET + 18 },
});
