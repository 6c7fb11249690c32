/*
 * Lays out one shopping list on a phone, with all state and actions taken from useListItems. The
 * body is one of three: the notice for an empty list, the rows being rearranged, or the search
 * line with the rows and their buttons. Editing defaults is not a body of its own: it keeps the
 * rows but changes the title, the back button and the buttons, and hides the info and search
 * lines. The row whose menu is open is the one piece of state kept here.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { Pill } from '#/components/controls/Pill';
import { TextLink } from '#/components/controls/TextLink';
import { FormButtons } from '#/components/fields/FormButtons';
import { Header } from '#/components/frames/Header';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { Loader } from '#/components/layers/Loader';
import { navigation } from '#/components/navigation';
import { SearchBarNew } from '#/components/search/SearchField';
import { SearchLauncher } from '#/components/search/SearchLauncher';
import { useStableCallback } from '#/foundation/atom';
import { colors, textBold } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { TextKey, titled, translate } from '#/texts';

import { ItemRows, NoItems, Rearranging } from './ItemRows';
import type { ListRow } from './listItems';
import { ListItems, OpenList, useListItems, useOpenList } from './useListItems';

/** The products of one shopping list on phones. */
export function ShoppingListItems() {
  // The list's id is the key of Items, so opening another list mounts it anew. Otherwise the open
  // menu and the hook's state would carry over from the previous list.
  const open = useOpenList();
  return <Items key={open.data.productListId} open={open} />;
}

function Items({ open }: { open: OpenList }) {
  const items = useListItems(open);
  // `shown` is what the search lets through, while isEmpty speaks of the list. When a search finds
  // nothing, the search line therefore stays, so that the text can be changed, and the buttons go.
  const { list, shown, order, defaults } = items;
  const [menuRow, setMenuRow] = useState<ListRow | null>(null);
  // Stable, because it reaches the memoized rows through their context; a new function at each
  // render would make all of them render.
  const openMenu = useStableCallback(whenOnline((row: ListRow) => setMenuRow(row)));
  // Goes by the number of rows shown: with one row the title speaks of a single default quantity,
  // with two or more of all.
  const modeTitle = translate(shown.length > 1 ? 'updateAllDefaultQuantities' : 'updateDefaultQuantity');

  return (
    <View style={styles.page}>
      <Header
        headerText={defaults.isOn ? modeTitle : items.name}
        showBack
        goBack={defaults.isOn ? defaults.cancel : items.leave}
        showCart={!defaults.isOn}
        showCartItems
      />
      {!defaults.isOn && items.mayManage && <InfoLine items={items} />}
      {items.isEmpty ? (
        <NoItems items={items}>
          <SearchLauncher host="shoppingList" />
        </NoItems>
      ) : order.isRearranging ? (
        <Rearranging items={items} />
      ) : (
        <>
          {!defaults.isOn && <SearchLine items={items} />}
          <ItemRows items={items} openMenu={openMenu} />
          {shown.length > 0 && <Buttons items={items} />}
        </>
      )}
      {menuRow && <RowMenu items={items} row={menuRow} onClose={() => setMenuRow(null)} />}
      {items.element}
      {list.busy && <Loader />}
    </View>
  );
}

/**
 * `forList` and `fromScreen` tell the search screen that it was opened for a list, and from where.
 */
const addItems = () =>
  navigation.navigate('globalSearchText', { forList: true, fromScreen: 'shoppingListItem' });

/**
 * Sorting needs at least two rows and is disabled while a search text is set. The growing gap
 * keeps the link for adding at the right edge, even when the sort link is absent.
 */
const InfoLine = ({ items: { shown, search, order } }: { items: ListItems }) => (
  <View style={[styles.line, styles.infoLine]}>
    {shown.length > 1 && (
      <TextLink
        isInline
        text={order.sortText}
        disabled={search.text !== ''}
        onPress={order.openSort}
        style={styles.sort}
      />
    )}
    <View style={styles.gap} />
    <TextLink isInline text={titled('ADDITEMS')} onPress={addItems} />
  </View>
);

function SearchLine({ items: { shown, search } }: { items: ListItems }) {
  // Runs when the scanner opens and again when it closes, so the list is unfiltered at both
  // moments.
  const clear = () => search.show('');
  return (
    <View style={[styles.line, styles.searchLine]}>
      <Text role="heading" style={styles.heading}>
        {translate('itemList')}
      </Text>
      <Pill>{String(shown.length)}</Pill>
      <SearchBarNew
        search={search}
        autoFocus
        internetCheck
        onScanOpen={clear}
        onScanClose={clear}
        closedStyle={styles.icons}
        openStyle={styles.field}
      />
    </View>
  );
}

function Buttons({ items: { defaults, adds, mayManage, mayOrder } }: { items: ListItems }) {
  if (!mayManage && !mayOrder) return null;
  // While defaults are edited, the buttons end that mode, and saving waits for a change. Otherwise
  // each right brings its own button: a user who may order but not manage gives [false, add all],
  // and the false entry stands for no button.
  const buttons = defaults.isOn
    ? [
        { text: translate('Cancel'), outlined: true, onPress: defaults.cancel },
        { text: translate('update'), disabled: !defaults.isChanged, onPress: defaults.save },
      ]
    : [
        mayManage && { text: translate('editDefaultQtys'), outlined: true, onPress: defaults.editAll },
        mayOrder && { text: translate('AddAllToCart1'), onPress: adds.addAll },
      ];
  return <FormButtons isBar buttons={buttons} />;
}

function RowMenu({ items, row, onClose }: { items: ListItems; row: ListRow; onClose: () => void }) {
  // Binds the action to the row whose menu is open, since the menu calls its entries without a
  // row.
  const entry = (text: TextKey, action: (row: ListRow) => void) => ({
    displayName: translate(text),
    onPressAction: () => action(row),
  });
  const remove = entry('Delete', items.askToDelete);
  // While defaults are being edited, the counters are already there, so deleting is the one entry
  // left.
  const data = items.defaults.isOn ? [remove] : [entry('updateDefaultQty', items.defaults.editOne), remove];
  return <PopUpMenu data={data} textColor="#038487" cancelColor="#2C3A3A" onCancelPress={onClose} />;
}

/**
 * `searchLine` has a minimum height above the touch target, so the line does not shrink when the
 * search field closes.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  infoLine: { backgroundColor: colors.grayBlueShed },
  sort: { flexShrink: 1 },
  gap: { flexGrow: 1 },
  searchLine: { minHeight: TOUCH_TARGET + 10, borderBottomWidth: 1, borderBottomColor: colors.borderGray },
  heading: { flexShrink: 1, ...textBold(16) },
  field: { minWidth: '60%' },
  icons: { flexGrow: 1, marginRight: -14 },
});
