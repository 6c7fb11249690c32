import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { FiscalWeek } from '#/api/inventory';
import { useTapCover } from '#/components/layers/TapCover';
import { useSearchText } from '#/components/search/useSearchText';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { colors, widthScale } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { getFiscalLabel } from '#/offline/weekLabel';
import { setInventoryTab } from '#/store/dashboardActions';
import type { LocationRow } from '#/store/inventory';
import { countsByWeek } from '#/store/read';
import { store, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { nameOf } from '../levels/useLevelPath';
import { SortChoice } from '../products/ListHead';
import { ProductRows, useProductRows } from '../products/useProductRows';
import { ClassificationsCardView } from './levels/ClassificationsCardView';
import { ClassificationsTableView } from './levels/ClassificationsTableView';
import { LevelToolbar } from './LevelToolbar';
import { GroupedSearchView } from './products/GroupedSearchView';
import { unlessTyping, useIsTyping } from './products/keypad';
import { LevelTable } from './products/LevelTable';
import { ProductsCardView } from './products/ProductsCardView';
import { shortestSearch, tabletRules } from './products/rules';
import type { Columns } from './products/useColumns';
import { useRowActions } from './products/useRowActions';
import { TabRightHeader } from './TabRightHeader';
import { Tabs } from './Tabs';
import type { OpenLevel } from './useOpenLevel';

type LevelPaneProps = {
  open: OpenLevel;
  columns: Columns;
  week: FiscalWeek | null;
  isGridView: boolean;
  setIsGridView: (isGridView: boolean) => void;
  onLevelMenu: (level: LocationRow) => void;
};

/** The open level, or ALL LOCATIONS. The tab is kept from level to level; search and menus are reset. */
export function LevelPane(props: LevelPaneProps) {
  const levelId = props.open.level?.classificationId ?? null;
  const products = useProductRows(levelId, tabletRules[props.isGridView ? 'cards' : 'table']);
  const { tab, releaseAll } = products;
  useTapCover(levelId);

  const keyboardIsOpen = useIsTyping();
  const release = useEffectEvent(releaseAll);
  useEffect(() => (keyboardIsOpen ? () => release() : undefined), [keyboardIsOpen]);
  // The sync suppresses its toast while the user counts on UNCOUNTED.
  useEffect(() => {
    store.dispatch(setInventoryTab({ tab, keyboardIsOpen }));
    return () => void store.dispatch(setInventoryTab({ tab, keyboardIsOpen: false }));
  }, [tab, keyboardIsOpen]);

  return <Level key={levelId} {...props} products={products} />;
}

function Level({
  open,
  products,
  columns,
  week,
  isGridView,
  setIsGridView,
  onLevelMenu,
}: LevelPaneProps & { products: ProductRows }) {
  const { level, childKind } = open;
  const hasWeeks = useAppSelector(countsByWeek);
  const [isSorting, setIsSorting] = useState(false);
  const [groupedText, setGroupedText] = useState('');
  const [searchesEnded, setSearchesEnded] = useState(0);
  const search = useSearchText(onSearch, { delay: 0, minLength: shortestSearch });
  const items = useRowActions(afterChange);

  function onSearch(text: string) {
    if (text !== '' && text.length < shortestSearch) return;
    const isGrouped = text !== '' && (level === null || open.children.length > 0);
    setGroupedText(isGrouped ? text : '');
    if (isGrouped) setIsGridView(false);
    else products.search(text);
  }
  function endSearch() {
    if (search.text) search.clear();
    setSearchesEnded(searchesEnded + 1);
  }
  function goBack() {
    endSearch();
    open.back();
  }
  function changeView(view: 'gridView' | 'tableView') {
    endSearch();
    products.releaseAll();
    if (view === 'gridView') products.chooseNone();
    setIsGridView(view === 'gridView');
    open.showSubLevels();
  }
  function afterChange(isEmptied: boolean) {
    products.chooseNone();
    if (isEmptied) open.showSubLevels();
  }

  const listsProducts = open.showsProducts && !groupedText;
  const tabs = (
    <View {...leavesFocus}>
      <Tabs
        counts={products.counts}
        selectedTab={products.tab}
        changeTab={unlessTyping(products.selectTab)}
        showSort={!isGridView}
        selectedSortId={products.order}
        showSortModel={() => setIsSorting(true)}
      />
    </View>
  );
  const subLevels = {
    data: open.children,
    kind: childKind,
    onCardPress: open.openChild,
    onMorePress: onLevelMenu,
  };
  const openGroup = ({ classificationId }: ProductRow) => open.jumpTo(classificationId);

  return (
    <View style={styles.pane}>
      <TabRightHeader
        label={level ? nameOf(level) : translate('allLocations')}
        showBack={open.canGoBack}
        onPressBack={goBack}
        isFiscalEnable={hasWeeks}
        fiscalDateValue={week ? getFiscalLabel(week) : ''}
        isGridView={isGridView}
        isDisabled={groupedText !== ''}
        onPressIcon={changeView}
        headerContainer={styles.header}
      />
      <View style={styles.tools}>
        {listsProducts && !isGridView && tabs}
        <View style={styles.toolbar}>
          <LevelToolbar key={searchesEnded} {...{ search, columns, isGridView }} hasColumns={listsProducts} />
        </View>
      </View>
      {groupedText ? (
        <GroupedSearchView
          levelId={level?.classificationId ?? null}
          text={groupedText}
          onOpenGroup={openGroup}
          selectProd={items.openMenu}
        />
      ) : isGridView ? (
        <ProductsCardView
          {...{ tabs, childKind }}
          products={level && products}
          above={open.shown !== 'unassigned' && <ClassificationsCardView {...subLevels} />}
          openSortModal={() => setIsSorting(true)}
          selectProd={items.openMenu}
        />
      ) : listsProducts ? (
        <LevelTable
          products={products}
          columnKeys={columns.keys}
          canDrag={open.shown !== 'unassigned'}
          onProductMove={items.move}
          onProductDelete={items.removeChosen}
        />
      ) : (
        <ClassificationsTableView
          {...subLevels}
          levelId={level?.classificationId ?? null}
          showProducts={open.showOwnItems}
        />
      )}
      {isSorting && (
        <SortChoice order={products.order} sort={products.sort} onClose={() => setIsSorting(false)} />
      )}
      {items.element}
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, backgroundColor: colors.white },
  header: { paddingLeft: widthScale(20) }, // clear of the button on the edge of the locations pane
  tools: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
    paddingHorizontal: widthScale(12),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  toolbar: { flexGrow: 1, flexBasis: 300 },
});
