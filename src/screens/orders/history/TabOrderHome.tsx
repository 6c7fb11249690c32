/*
 * Shows earlier orders on a tablet: a heading with a search and filter bar, the rows on a
 * timeline, and a filter dialog on demand. useOrderHistory holds the search, filter, paging and
 * cart state, while the component itself keeps just whether the dialog is open. timelineOf turns
 * the loaded rows into dated entries, and each is drawn as a card that can open its order or
 * reorder it.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { Timeline } from '#/components/orders/Timeline';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { textBold, widthScale } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { keyOfRow, timelineOf } from './history';
import { TabHistoryCard } from './HistoryCard';
import { listEnds } from './listEnds';
import { OrderFilter } from './OrderFilter';
import { useOrderHistory } from './useOrderHistory';

/** The unit's earlier orders on tablets, on a timeline. */
export function TabOrderHome() {
  const history = useOrderHistory();
  const { cart, open } = history;
  const [showFilterModal, setShowFilterModal] = useState(false);
  const closeFilter = () => setShowFilterModal(false);
  // Opening the dialog goes through whenOnline, and a lost connection closes it. Closing unmounts
  // OrderFilter, so choices that were not applied and live in its own state are gone.
  useConnectionLoss(closeFilter);

  // An entry without a day either shares its second with the one above or has no date, and filled
  // is false for both.
  return (
    <TabletFrame busy={history.busy} onChangeTab={history.dropFilter}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {translate('OrderHistory')}
        </Text>
        <TabToolBar
          showSearchOnly
          isGridView
          showCross
          autoFocus
          search={history.search}
          showFilter
          filterData={history.filterData}
          onPressFilter={whenOnline(() => setShowFilterModal(true))}
        />
      </View>
      <FieldList
        data={timelineOf(history.rows, history.total)}
        keyExtractor={({ row }) => keyOfRow(row)}
        renderItem={({ item: { row, day, time, isLast } }) => (
          <Timeline day={day} time={time} filled={day !== null} isLast={isLast}>
            <TabHistoryCard row={row} isAdded={cart.isAdded(row)} onOpen={open} onReorder={cart.reorder} />
          </Timeline>
        )}
        contentContainerStyle={styles.list}
        {...listEnds(history)}
      />
      {showFilterModal && <OrderFilter appyFilter={history.filter} onPressCross={closeFilter} />}
      {cart.element}
    </TabletFrame>
  );
}

const edge = widthScale(16);

const styles = StyleSheet.create({
  head: { gap: 12, padding: edge, paddingBottom: 12 },
  title: textBold(24),
  list: { paddingHorizontal: edge },
});
