import { ReactElement, useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';

import type { AccountCart } from '#/api/cart';
import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { colors, normalize } from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { linesOf, listEntries, ListEntry } from './cart';
import { CartLine, LineAction } from './CartLine';
import { useGroupSummary } from './CartTotals';
import { FoldArrow, look, TotalRow } from './pieces';
import { SavedHead, SavedItem } from './SavedItem';
import type { Cart } from './useCart';

const NOTE_HEIGHT = 130; // the box is not laid out yet when its row is scrolled to

const layout = { savedColumns: isTablet ? 2 : 1, closedGroupHasFoot: isTablet };

/** The account groups with their lines, and the saved items, on phone and tablet. */
export function CartList({ cart, header }: { cart: Cart; header?: ReactElement }) {
  const { page, notes, changeQuantities, focusLine, deleteLine, saveForLater } = cart;
  const entries = listEntries(cart.cartList, cart.expanded, cart.saveForLaterList, layout);
  const list = useRef<FlatList<ListEntry>>(null);
  const revealNote = useStableCallback((index: number) =>
    list.current?.scrollToIndex({ index, viewPosition: 0.4, viewOffset: -NOTE_HEIGHT, animated: false }),
  );
  const [menu, openMenu] = useState<readonly LineAction[] | null>(null);

  // A load folds a phone's groups, whose headers would otherwise stay scrolled out of view.
  const showHeads = useEffectEvent(() => {
    if (!isTablet && cart.expanded.length === 0) list.current?.scrollToOffset({ offset: 0, animated: false });
  });
  useEffect(() => showHeads(), [page.askedAt]);

  function renderItem({ item, index }: { item: ListEntry; index: number }) {
    switch (item.kind) {
      case 'head':
        return <GroupHead group={item.group} isExpanded={item.isExpanded} onPress={cart.expandItem} />;
      case 'line':
        return (
          <View style={[styles.inGroup, look.ruleBelow]}>
            <CartLine
              {...{ line: item.line, takesNotes: item.takesNotes, askedAt: page.askedAt, index, notes }}
              {...{ revealNote, openMenu, changeQuantities, focusLine, deleteLine, saveForLater }}
            />
          </View>
        );
      case 'foot':
        return <GroupFoot accountId={item.group.accountId} />;
      case 'savedHead':
        return <SavedHead cart={cart} />;
      case 'saved':
        return (
          <View style={styles.saved}>
            {item.items.map((saved) => (
              <SavedItem key={saved.savedItemId} item={saved} cart={cart} />
            ))}
          </View>
        );
    }
  }

  const failure = cart.failed && !cart.isLoading ? <LoadFailed onRetry={cart.reload} /> : null;
  const emptyText = cart.isLoading ? '' : translate(isTablet ? 'noItemsInCart' : 'noProductsAvailable');
  return (
    <>
      <FieldList
        ref={list}
        data={entries}
        keyExtractor={({ key }) => key}
        renderItem={renderItem}
        revealsRows
        initialNumToRender={4}
        style={look.fill}
        contentContainerStyle={styles.content}
        ListHeaderComponent={header}
        ListEmptyComponent={failure ? null : <EmptyView message={emptyText} />}
        ListFooterComponent={cart.cartList.length === 0 ? failure : null}
      />
      {menu && <PopUpMenu data={menu} onCancelPress={() => openMenu(null)} />}
    </>
  );
}

type GroupHeadProps = { group: AccountCart; isExpanded: boolean; onPress: (group: AccountCart) => void };

function GroupHead({ group, isExpanded, onPress }: GroupHeadProps) {
  const account = isTablet ? (group.accountName ?? '') : translate('account').toUpperCase();
  const title = `${account} #: ${group.accountCode ?? ''}`;
  const count = itemsText(linesOf([group]).length);
  return (
    <Pressable
      role="button"
      aria-expanded={isExpanded}
      onPress={() => onPress(group)}
      style={[look.row, styles.head]}
    >
      <View style={styles.titles}>
        {isTablet && <Text style={look.amount}>{group.distributorName}</Text>}
        <Text style={isTablet ? look.small : look.bold}>{title}</Text>
        {!isTablet && <CountAndTotal count={count} accountId={group.accountId} />}
      </View>
      {isTablet && <Text style={look.plain}>{count}</Text>}
      <FoldArrow isOpen={isExpanded} />
    </Pressable>
  );
}

function CountAndTotal({ count, accountId }: { count: string; accountId: number }) {
  const { totalPrice } = useGroupSummary(accountId);
  return <Text style={look.small}>{`${count}   |   ${currencyFormat(totalPrice, true)}`}</Text>;
}

function GroupFoot({ accountId }: { accountId: number }) {
  const { totalPrice } = useGroupSummary(accountId);
  const label = isTablet ? `${translate('TOTAL')} :` : `${translate('Total1')}:`;
  return <TotalRow label={label} amount={totalPrice} style={[styles.inGroup, look.ruleBelow, styles.foot]} />;
}

const radius = isTablet ? normalize(8) : 0;
const sides = {
  borderLeftWidth: isTablet ? 1 : 0,
  borderRightWidth: isTablet ? 1 : 0,
  borderColor: colors.borderGray,
};

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: 200 },
  head: {
    ...sides,
    minHeight: TOUCH_TARGET,
    marginTop: 12,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderTopLeftRadius: radius,
    borderTopRightRadius: radius,
    backgroundColor: colors.grayBlueShed,
  },
  titles: { flex: 1, gap: 4 },
  inGroup: { ...sides, paddingHorizontal: 16, backgroundColor: colors.white },
  foot: { paddingVertical: 14, borderBottomLeftRadius: radius, borderBottomRightRadius: radius },
  saved: { flexDirection: 'row', justifyContent: 'space-between' },
});
