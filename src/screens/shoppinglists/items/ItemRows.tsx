/*
 * Draws the body of a shopping list in its three forms: the rows to order from or edit, the rows
 * to drag into a new sequence, and the notice for a list without products. The phone and the
 * tablet screen choose between them, and all three work on the same ListItems object. ItemRows
 * bundles that object's actions into one context for the rows and gives each row its own unsaved
 * default quantities beside it. It also decides when the list scrolls by itself.
 */
import { ReactNode, useEffect, useRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { FieldList, scrollToRow } from '#/components/fields/FieldList';
import { FormButtons } from '#/components/fields/FormButtons';
import { LazyDragList } from '#/components/products/LazyDragList';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { colors, heightScale } from '#/foundation/theme';
import { rowKey } from '#/ordering/productRow';
import { translate } from '#/texts';

import type { ListRow } from './listItems';
import { ListProduct, RowContext } from './ListProduct';
import type { ListItems } from './useListItems';

/**
 * In milliseconds, counted from the last change of the search text.
 */
const typingPause = 1000;

type ItemRowsProps = { items: ListItems; openMenu?: RowContext['openMenu'] };

/** The rows that the search lets through. */
export function ItemRows({ items, openMenu }: ItemRowsProps) {
  const { shown, defaults, adds, search } = items;
  const scroller = useRef<FlatList<ListRow>>(null);
  // Stable, because it is part of the context of memoized rows. Entering a field closes the card
  // of the last added product, and on a tablet also scrolls to the row.
  const onFocus = useStableCallback((index: number) => {
    adds.closeBag();
    if (isTablet) scrollToRow(scroller.current, index);
  });

  const searchText = search.text;
  // Starts as the present text, so the first render does not scroll. On a phone each change of the
  // text clears the old timer: with letters typed at 0 and 300 ms, the list goes to the top once,
  // at 1300 ms.
  const scrolledFor = useRef(searchText);
  useEffect(() => {
    if (isTablet || scrolledFor.current === searchText) return;
    scrolledFor.current = searchText;
    const timer = setTimeout(() => scroller.current?.scrollToOffset({ offset: 0 }), typingPause);
    return () => clearTimeout(timer);
  }, [searchText]);

  const editsDefaults = defaults.isOn;
  // Scrolls to the top on entering the editing of defaults, not on leaving it.
  useEffect(() => {
    if (editsDefaults && !isTablet) scroller.current?.scrollToOffset({ offset: 0 });
  }, [editsDefaults]);

  const context: RowContext = {
    askedAt: items.list.askedAt,
    mode: !editsDefaults ? 'cart' : defaults.isSingleUpdating ? 'oneDefault' : 'defaults',
    isConnected: items.isConnected,
    mayOrder: items.mayOrder,
    mayManage: items.mayManage,
    openDetails: items.openDetails,
    openOffer: items.openOffer,
    askToDelete: items.askToDelete,
    enterDefaults: defaults.enter,
    editDefaults: defaults.editOne,
    addToCart: adds.addRow,
    onChange: adds.closeBag,
    onFocus,
    openMenu,
  };
  // Handed to each row on its own and kept out of the context, where every typed digit would
  // change the props of all rows. A row without unsaved edits gets undefined.
  const { pending } = defaults;

  // Reached when a search or filter lets no row through; a list that has no products is met by
  // NoItems.
  if (shown.length === 0) return <EmptyView message={translate('noProductsAvailable')} />;
  // A phone has a button bar below the list unless the user may neither manage nor order. Without
  // that bar the list itself ends at the bottom of the screen and takes the inset.
  return (
    <FieldList
      ref={scroller}
      data={shown}
      keyExtractor={rowKey}
      revealsRows
      insetBottom={isTablet || !(items.mayManage || items.mayOrder)}
      style={styles.fill}
      renderItem={({ item, index }) => (
        <ListProduct
          {...context}
          row={item}
          index={index}
          pending={pending.get(item.productId)?.quantities}
        />
      )}
      ItemSeparatorComponent={Separator}
      contentContainerStyle={isTablet && shown.length > 1 && styles.roomForKeypad}
    />
  );
}

/**
 * Defined outside ItemRows, since a component created during render would be a new type each time
 * and remount all separators.
 */
const Separator = () => <View style={styles.separator} />;

/** All rows, to be dragged into the sequence that DONE stores. */
export const Rearranging = ({ items: { order } }: { items: ListItems }) => (
  <>
    <View style={[styles.fill, styles.dragRoom]}>
      <LazyDragList
        rows={order.rows}
        keyOf={({ productId, accountId }) => `draggable-item-${productId}-${accountId}`}
        pictureOf={({ imageName }) => imageName}
        nameOf={({ productDescription }) => productDescription}
        onReorder={order.move}
      />
    </View>
    <FormButtons isBar atEnd buttons={[{ text: translate('Done').toUpperCase(), onPress: order.finish }]} />
  </>
);

/** Shown for a list without products. `children` is the floating search button. */
export function NoItems({ items, children }: { items: ListItems; children: ReactNode }) {
  // It stays during a reload: its search button may hold a scanner that the user is coming back to.
  if (items.list.busy && !items.list.hasLoaded) return null;
  // Tested before the empty notice, so that a failed load does not pass for a list without
  // products.
  if (items.list.failed) return <LoadFailed onRetry={items.reload} />;
  return (
    <>
      <EmptyView picture="EmptyList" title={translate('noItemsYet!')} message={translate('browseItems')} />
      {items.maySearchCatalog && children}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  dragRoom: { paddingTop: 8 },
  separator: { height: 1, backgroundColor: colors.borderGray },
  roomForKeypad: { paddingBottom: heightScale(220) },
});
