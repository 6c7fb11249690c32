/*
 * Shows products as a grid of cards, built as one vertical list whose items are lines of cards,
 * below a header with the sub-levels, the heading and the tabs. The rows and the functions to
 * edit, enter, leave and load all come from `products`; with null only the sub-levels remain.
 * Because the list counts lines and the rest counts products, an index is divided by `cardsInLine`
 * for scrolling and put together again from line and place when the cards are drawn.
 */
import { memo, ReactNode, useRef } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { TextLink } from '#/components/controls/TextLink';
import { FieldList } from '#/components/fields/FieldList';
import { useStableCallback } from '#/foundation/atom';
import { colors, normalize, widthScale } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import type { LevelKind } from '../../levels/useLevelPath';
import { sortText } from '../../products/ListHead';
import { CountingProps, ProductCounts } from '../../products/ProductCounts';
import { lastClosed, ProductInfo } from '../../products/ProductInfo';
import type { ProductRows } from '../../products/useProductRows';
import { MoreButton } from '../MoreButton';
import { cardsInLine, shared } from '../styles';
import { PagesForKeypad, revealFocused } from './keypad';

type ProductsCardViewProps = {
  /** null with ALL LOCATIONS, which has none of its own. */
  products: ProductRows | null;
  /** The cards of the sub-levels. */
  above: ReactNode;
  /**
   * Drawn in the list's header, and only where there are products.
   */
  tabs: ReactNode;
  /**
   * Affects only the wording of the heading.
   */
  childKind: LevelKind;
  openSortModal: () => void;
  /** Opens the product's menu. */
  selectProd: (row: ProductRow) => void;
};

/** The grid as one list: the sub-levels, the heading with the tabs, and the products, three to a line. */
export function ProductsCardView({ products, ...props }: ProductsCardViewProps) {
  const list = useRef<FlatList<readonly ProductRow[]>>(null);
  const rows = products?.rows ?? [];
  // Rounded up to keep a last line that is not full: with three cards to a line, 7 rows make lines
  // of 3, 3 and 1. No rows make no lines, which brings up the list's empty component.
  const lines = Array.from({ length: Math.ceil(rows.length / cardsInLine) }, (_, line) =>
    rows.slice(line * cardsInLine, (line + 1) * cardsInLine),
  );

  // The counters are at the foot of a card, which can be higher than the room above the keypad.
  const scrollTo = (row: number, animated = false) =>
    list.current?.scrollToIndex({ index: Math.floor(row / cardsInLine), viewPosition: 1, animated });
  const enter = useStableCallback((row: ProductRow, index: number) => {
    products?.enter(row);
    scrollTo(index, true);
  });
  // The prop may be a new function at every render; the memoized cards need one that stays the
  // same.
  const selectProd = useStableCallback(props.selectProd);
  // Called by the end of the list and by `PagesForKeypad`, so the check for further pages stands
  // here, once for both.
  const loadMore = () => products?.hasMore && products.more();
  // Undefined only without `products`. The check before each card satisfies the type, as there are
  // no rows to draw then.
  const edit = products?.edit;
  const leave = products?.leave;
  // Without `products` the comparison is with undefined and gives false.
  const canEmpty = products?.tab === 2;

  const inside = translate(props.childKind === 'place' ? 'Places' : 'Areas');
  const heading = `${translate('ItemsNotAssignedto')} ${inside}`.toLocaleUpperCase();
  return (
    <>
      <FieldList
        ref={list}
        data={lines}
        keyExtractor={(_, line) => String(line)}
        contentKey={(cards) => cards.map(({ productId }) => productId).join()}
        renderItem={({ item: cards, index: line }) => (
          <View style={shared.cardLine}>
            {cards.map(
              (row, place) =>
                edit && (
                  <Card
                    key={row.productId}
                    index={line * cardsInLine + place}
                    {...{ row, canEmpty, edit, enter, leave, selectProd }}
                  />
                ),
            )}
          </View>
        )}
        ListHeaderComponent={
          <>
            {props.above}
            {products && (
              <View style={styles.head}>
                <View style={styles.headLine}>
                  <Text role="heading" style={shared.heading}>{`${heading} (${products.total})`}</Text>
                  <TextLink text={sortText(products.order)} onPress={props.openSortModal} />
                </View>
                {props.tabs}
              </View>
            )}
          </>
        }
        ListEmptyComponent={
          products?.counts ? <Text style={shared.empty}>{translate('NoProductToDisplay')}</Text> : null
        }
        initialNumToRender={1}
        onEndReached={loadMore}
        onEndReachedThreshold={1}
        onLayout={revealFocused}
        bounces={false}
        showsVerticalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.content}
      />
      {products && <PagesForKeypad total={products.total} loaded={rows.length} {...{ loadMore, scrollTo }} />}
    </>
  );
}

type CardProps = CountingProps & Pick<ProductsCardViewProps, 'selectProd'>;

/**
 * Memoized: it renders again when one of its props changes or one of its own hooks asks for it, so
 * the grid passes it stable handlers.
 */
const Card = memo(function Card({ selectProd, ...counting }: CardProps) {
  const { row } = counting;
  const may = useRights();
  const login = useLoginInfo();
  // The second note ends in a colon because it is the caption of the counters that follow below.
  const notes = [lastClosed(row, login, true), `${translate('NewQty')}:`];
  return (
    <View style={shared.cardPlace}>
      <View style={[shared.card, styles.card]}>
        <View style={styles.top}>
          <PlainPicture picture="DraggableDots" edge={normalize(14)} />
        </View>
        <ProductInfo row={row} size={56} notes={notes} />
        <View style={styles.counts}>
          <ProductCounts {...counting} form="tablet" />
        </View>
      </View>
      {may('MANAGE_INVENTORY_LIST') && (
        <MoreButton of={row.productDescription} onPress={() => selectProd(row)} style={shared.cardMenu} />
      )}
    </View>
  );
});

/**
 * In `counts`, the automatic top margin takes up the spare height of a card, which pushes the
 * counters to its foot whatever the length of the text above.
 */
const styles = StyleSheet.create({
  list: { backgroundColor: colors.tabBackground },
  content: { paddingBottom: 20 },
  head: { paddingTop: 8, paddingBottom: 6, paddingHorizontal: widthScale(16) },
  headLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  card: { paddingHorizontal: 12, paddingBottom: 10 },
  top: { height: TOUCH_TARGET - 18, justifyContent: 'flex-end' },
  counts: { marginTop: 'auto', gap: 2 },
});
