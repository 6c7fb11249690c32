/*
 * Lays out the tablet's receiving screen inside the tablet frame, with title, tabs, tool bar and
 * rows fed by one `home` object from `useReceivingList`. The sole state of its own is whether the
 * filter panel is open. The panel is mounted while open, gets the status of the selected tab, and
 * passes the applied filter to `home.appyFilter`, which asks for the list again.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { textBold, widthScale } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { OrderFilter } from './OrderFilter';
import { ReceivingRows, ReceivingTabs } from './ReceivingRows';
import { useReceivingList } from './useReceivingList';

/** What is to be received, on tablets. */
export function TabReceivingHome() {
  // One call serves the whole screen: a second call in a child would have its own tab, search and
  // list. The frame's `busy` includes `loadingMore`, because the rows show no footer spinner on
  // tablets.
  const home = useReceivingList();
  // Opening goes through `whenOnline`, and `onPressCross` is what sets it back to false here.
  const [showFilterModal, setShowFilterModal] = useState(false);
  return (
    <TabletFrame acknowledge={false} busy={home.busy || home.list.loadingMore} onChangeTab={home.dropFilter}>
      <View style={styles.page}>
        <View style={styles.titleRow}>
          <Text role="heading" style={styles.title}>
            {translate('receiving')}
          </Text>
          {home.mayManage && (
            <IconButton picture="AddReceipt" name={translate('createReceipt')} onPress={home.openForm} />
          )}
        </View>
        <ReceivingTabs home={home} />
        <TabToolBar
          search={home.search}
          onSubmitEditing={undefined}
          autoFocus
          showCross
          showSearchOnly
          isGridView
          showFilter
          filterData={home.filterData}
          onPressFilter={whenOnline(() => setShowFilterModal(true))}
        />
        <ReceivingRows home={home} />
      </View>
      {showFilterModal && (
        <OrderFilter
          status={home.tab.status}
          appyFilter={home.appyFilter}
          onPressCross={() => setShowFilterModal(false)}
        />
      )}
      {home.element}
    </TabletFrame>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 8, paddingTop: 8, paddingHorizontal: widthScale(16) },
  titleRow: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  title: textBold(24),
});
