/*
 * Lays out one shopping list on a tablet, with a title bar above a panel that holds the tool bar
 * and the rows. State and actions come from useListItems; the title bar, the mode button and the
 * body all read the same object, so a switch of mode shows in all of them at once. Rearranging and
 * the empty notice take the place of the panel's usual content. The card for a product just added
 * floats over the page while adds.bag is set.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { Pill } from '#/components/controls/Pill';
import { TextLink } from '#/components/controls/TextLink';
import { BackTitle } from '#/components/frames/Breadcrumb';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { PopOver } from '#/components/layers/PopOver';
import { navigation } from '#/components/navigation';
import { BottomFloatingButton } from '#/components/search/BottomFloatingButton';
import { SearchProps, useSearch } from '#/components/search/SearchField';
import { colors, normalize, textSize, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { AddedToBag } from './AddedToBag';
import { ItemRows, NoItems, Rearranging } from './ItemRows';
import { ListItems, OpenList, useListItems, useOpenList } from './useListItems';

/** The products of one shopping list on tablets. */
export function TabSlItems() {
  // Keyed by the list's id, so another list starts with fresh state and no search text or mode
  // left from the one before.
  const open = useOpenList();
  return <Items key={open.data.productListId} open={open} />;
}

function Items({ open }: { open: OpenList }) {
  const items = useListItems(open);
  const { list, search, filter, order, defaults, adds } = items;
  // Shared by the tool bar and the floating button of an empty list, so both work on the same
  // search text. Closing the scanner clears that text.
  const searching = { search, internetCheck: true, onScanClose: () => search.show('') };

  // A change of account leaves the list. Rearranging is tested before emptiness, and the tool bar
  // is hidden while a single default is edited, because searching or sorting could move that row
  // out of sight.
  return (
    <TabletFrame keypad busy={list.busy} onAccountChange={items.leave}>
      <View style={styles.page}>
        <TitleBar items={items} />
        {order.isRearranging ? (
          <View style={styles.panel}>
            <Rearranging items={items} />
          </View>
        ) : items.isEmpty ? (
          <NoItems items={items}>
            <SearchButton {...searching} />
          </NoItems>
        ) : (
          <View style={styles.panel}>
            {!defaults.isSingleUpdating && (
              <TabToolBar
                {...searching}
                showNewView
                showMic
                showScanner
                showFilter
                filterData={filter.filterData}
                onPressFilter={filter.open}
                showSortBy
                sortByText={order.sortText}
                onPressSortBy={order.openSort}
              />
            )}
            <ItemRows items={items} />
          </View>
        )}
        {adds.bag && <AddedToBag {...adds.bag} onClose={adds.closeBag} />}
      </View>
      {items.element}
    </TabletFrame>
  );
}

function TitleBar({ items }: { items: ListItems }) {
  const { defaults, order } = items;
  // Back first ends the mode the user is in: it cancels the editing of defaults or the
  // rearranging, and leaves the list when neither is on.
  const back = defaults.isOn ? defaults.cancel : order.isRearranging ? order.cancel : items.leave;
  // The pill counts the rows the search lets through, while the mode button depends on all rows of
  // the list. With 12 products and a search that finds none, the pill shows 0 and the button
  // stays.
  return (
    <View style={styles.titleBar}>
      <View style={styles.title}>
        <BackTitle title={items.name} onBack={back} />
        <Pill>{String(items.shown.length)}</Pill>
      </View>
      {defaults.isOn && (
        <Button
          buttonText={translate('update')}
          disabled={!defaults.isChanged}
          onButtonPress={defaults.save}
          filledButtonStyle={styles.update}
          filledbuttonText={styles.buttonText}
        />
      )}
      {items.list.rows.length > 0 && <ModeButton items={items} />}
    </View>
  );
}

/** Its main part names the mode, and adds the whole list; the arrow offers the other mode. */
function ModeButton({ items: { defaults, adds, mayOrder, mayManage } }: { items: ListItems }) {
  // The pop-over is placed by this view. On Android a view that serves layout alone can be dropped
  // from the native tree, and collapsable={false} keeps it there to be measured.
  const anchor = useRef<View>(null);
  const [isOpen, setOpen] = useState(false);
  const addText = translate('addAllDefaultQtyToCart');
  const editText = translate('editDefaultQuantities');
  // The pop-over closes before the mode changes. Leaving the editing this way cancels it, as the
  // back button does; saving is done with the update button in the title bar.
  function switchMode() {
    setOpen(false);
    if (defaults.isOn) defaults.cancel();
    else defaults.editAll();
  }

  // While defaults are edited, the main part is a mere label and stays disabled, since its press
  // would add the whole list to the cart. The arrow depends on the right to manage, so a user who
  // may only order can still press the main part.
  return (
    <View ref={anchor} collapsable={false} style={styles.split}>
      <Button
        buttonText={defaults.isOn ? editText : addText}
        disabled={defaults.isOn || !mayOrder}
        onButtonPress={adds.addAll}
        filledButtonStyle={styles.main}
        filledbuttonText={styles.buttonText}
      />
      <IconButton
        picture={isOpen ? 'UpArrow' : 'DownArrow'}
        name={a11yLabel('more')}
        size={14}
        color={isOpen ? colors.blueShade : colors.white}
        disabled={!mayManage}
        onPress={() => setOpen(true)}
        style={[styles.arrow, isOpen && styles.openArrow]}
      />
      {isOpen && (
        <PopOver
          name={a11yLabel('more')}
          anchor={anchor}
          width={textSize(280)}
          onClose={() => setOpen(false)}
        >
          <TextLink text={defaults.isOn ? addText : editText} onPress={switchMode} />
        </PopOver>
      )}
    </View>
  );
}

/** Typing searches the catalog. What is spoken or scanned becomes the list's own search text. */
function SearchButton(props: SearchProps) {
  // The hook supplies the microphone and scanner actions together with the overlays they open, so
  // the overlays have to be rendered beside the button. Either action may be absent, and its press
  // then does nothing.
  const { field, overlays } = useSearch(props);
  return (
    <>
      <BottomFloatingButton
        onPressText={() => navigation.navigate('globalSearchText', { forList: true })}
        onPressMic={() => field.onPressMic?.()}
        onPressScan={() => field.onPressScan?.()}
      />
      {overlays}
    </>
  );
}

/**
 * Used for the outer corners of both the panel and the arrow button.
 */
const radius = normalize(8);

/**
 * `main` has square corners on its right and `arrow` rounded ones, so that with a gap of 1 the two
 * read as one split button. The panel clips its content, which would otherwise cover its rounded
 * top corners.
 */
const styles = StyleSheet.create({
  page: { flex: 1, gap: 8, paddingHorizontal: widthScale(16), paddingTop: 8 },
  titleBar: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
  },
  title: { flexGrow: 1, flexDirection: 'row', alignItems: 'center' },
  update: { minWidth: 120 },
  buttonText: { fontSize: textSize(14) },
  split: { flexDirection: 'row', gap: 1 },
  main: { borderTopRightRadius: 0, borderBottomRightRadius: 0 },
  arrow: {
    borderTopRightRadius: radius,
    borderBottomRightRadius: radius,
    backgroundColor: colors.buttonBgColor,
  },
  openArrow: { backgroundColor: colors.highlight },
  panel: {
    flex: 1,
    paddingTop: 4,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: colors.borderGray,
    borderTopLeftRadius: radius,
    borderTopRightRadius: radius,
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
});
