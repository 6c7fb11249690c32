/*
 * Shows the order history on phones as a searchable list under status tabs. `useOrderHistory`
 * supplies the rows, the search, the cart actions and the way into an entry, while the selected
 * tab and the scroll offset are held here. Choosing a tab both marks it and hands its filter to
 * the hook; the rows that come back still pass through `rowsOfTab` before they are listed.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { Animated, FlatList, StyleSheet, View } from 'react-native';

import type { OrderHistoryRow } from '#/api/orders';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PillTabs } from '#/components/controls/PillTabs';
import { FieldList } from '#/components/fields/FieldList';
import { MainHeader } from '#/components/frames/MainHeader';
import { Loader } from '#/components/layers/Loader';
import { HomeParams, showHome } from '#/components/navigation';
import { SearchBar } from '#/components/search/SearchField';
import { colors, normalize } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { filterOfTab, keyOfRow, rowsOfTab, statusTabs } from './history';
import { HistoryCard } from './HistoryCard';
import { listEnds } from './listEnds';
import { useOrderHistory } from './useOrderHistory';

/** The unit's earlier orders on phones, under four status tabs. */
export function OrderHistory() {
  // Opened without params it counts as not coming from the dashboard: the header then shows its
  // toggle instead of the way back.
  const fromDashboard = useRoute<RouteProp<HomeParams, 'OrderHistory'>>().params?.fromDashboard ?? false;
  const list = useRef<FlatList<OrderHistoryRow>>(null);
  // The hook decides when to scroll to the top. The ref is read at that moment, and before the
  // list is mounted the call does nothing.
  const history = useOrderHistory(() => list.current?.scrollToOffset({ offset: 0 }));
  const { cart, open } = history;
  // An index into `statusTabs`, used for the highlighted tab and for the rows shown, so the two
  // can't drift apart.
  const [selectedTab, setSelectedTab] = useState(0);
  // Created once by the initializer and kept for the life of the screen. The list writes its
  // offset into it and the search bar reads it, without a render for every scroll event.
  const [scrollYValue] = useState(() => new Animated.Value(0));

  // Both steps sit inside the same `whenOnline`, so the marked tab and the requested filter change
  // together. Pressing the tab already selected never gets here, which spares a needless request.
  const selectTab = whenOnline((index: number) => {
    setSelectedTab(index);
    history.filter({ data: filterOfTab(statusTabs[index]!), isFilter: true });
  });

  return (
    <View style={styles.page}>
      <MainHeader
        headerText={translate('OrderHistory')}
        isUnitUser
        showToggle={!fromDashboard}
        back={fromDashboard}
        onBackPress={() => showHome('DashBoardScreen')}
        showCart
        showCartItems
      />
      <View style={styles.page}>
        <SearchBar search={history.search} hideScan floating={scrollYValue} style={styles.search} />
        <FieldList
          ref={list}
          data={rowsOfTab(history.rows, statusTabs[selectedTab]!)}
          keyExtractor={keyOfRow}
          renderItem={({ item }) => (
            <View style={styles.row}>
              <HistoryCard row={item} isAdded={cart.isAdded(item)} onOpen={open} onReorder={cart.reorder} />
            </View>
          )}
          ListHeaderComponent={
            <View style={styles.tabs}>
              <PillTabs
                tabs={statusTabs.map(({ label }) => ({ text: translate(label).toUpperCase() }))}
                selected={selectedTab}
                onSelect={(index) => index !== selectedTab && selectTab(index)}
              />
            </View>
          }
          onScroll={({ nativeEvent }) => scrollYValue.setValue(nativeEvent.contentOffset.y)}
          scrollEventThrottle={50}
          {...listEnds(history)}
        />
      </View>
      {cart.element}
      {history.busy && <Loader />}
    </View>
  );
}

/**
 * It is the search field's margin on all sides, hence counted twice in the padding of the tabs:
 * with a touch target of 44 and an edge of 12 they start 68 down, just below the field.
 */
const edge = normalize(12);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  search: { margin: edge },
  /** Below the search field, which floats. */
  tabs: { paddingTop: TOUCH_TARGET + 2 * edge, paddingHorizontal: edge },
  row: { paddingTop: edge, paddingHorizontal: edge },
});
