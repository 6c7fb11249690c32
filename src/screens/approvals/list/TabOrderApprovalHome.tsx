/*
 * Shows the tablet's pending orders along a timeline, with a search bar above and a filter panel
 * that opens on top. `usePendingOrders` holds the rows, and `sortOrderData` turns them into
 * timeline rows with day and time at each render. A choice in the panel goes back through
 * `pending.filter`, which loads the list again. Only whether the panel is open is state of this
 * screen.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { getIntials, OrderSource } from '#/components/orders/OrderCard';
import {
  accountOf,
  deliveryOf,
  ordererOf,
  PendingOrderCard,
  PendingOrderProps,
} from '#/components/orders/PendingOrderCard';
import { Timeline } from '#/components/orders/Timeline';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { colors, textBold, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { NoOrders } from './NoOrders';
import { OaFilter } from './OaFilter';
import { sortOrderData } from './timeline';
import { usePendingOrders } from './usePendingOrders';

/** The orders pending the user's decision, on the tablet's timeline. */
export function TabOrderApprovalHome() {
  const pending = usePendingOrders();
  // `rows` may be null, which the list below gets as an empty array. `NoOrders` still receives the
  // whole of `pending`, and so can tell an unanswered or failed request from a real absence of
  // orders.
  const { rows, open, decide } = pending;
  const [showFilterModal, setShowFilterModal] = useState(false);
  const closeFilter = () => setShowFilterModal(false);
  // The same function serves the panel's cross, so a lost connection closes the panel just as the
  // user would.
  useConnectionLoss(closeFilter);

  // Day and dot of a timeline entry go together: `filled` is true just for the rows that carry a
  // day, which are the first of each date. The panel is mounted only while it is open.
  return (
    <TabletFrame busy={pending.busy} onChangeTab={pending.refresh}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {translate('OrderApprovals')}
        </Text>
        <TabToolBar
          search={pending.search}
          showSearchOnly
          isGridView
          showCross
          autoFocus
          showFilter
          filterData={pending.filterData}
          onPressFilter={() => setShowFilterModal(true)}
        />
      </View>
      <FieldList
        data={sortOrderData(rows ?? [])}
        keyExtractor={({ order }) => String(order.worktableApproverId)}
        renderItem={({ item: { order, day, time, isLast } }) => (
          <Timeline day={day} time={time} filled={day !== null} isLast={isLast}>
            <Card order={order} onOpen={open} onDecide={decide} />
          </Timeline>
        )}
        ListEmptyComponent={<NoOrders pending={pending} />}
        initialNumToRender={4}
        maxToRenderPerBatch={4}
        contentContainerStyle={styles.list}
      />
      {showFilterModal && <OaFilter appyFilter={pending.filter} onPressCross={closeFilter} />}
    </TabletFrame>
  );
}

/**
 * The initials come from the translated label, not from the account's name, so they are the same
 * on each card and mark the kind of entry. The name beside them is the one that differs.
 */
const Card = (props: PendingOrderProps) => (
  <PendingOrderCard {...props} fullWidth>
    <OrderSource
      initials={getIntials(translate('AccountName'), 'AN')}
      name={accountOf(props.order)}
      facts={[
        { picture: 'Truck', text: deliveryOf(props.order), color: colors.greenText },
        { picture: 'UserIcon', text: `${translate('OrderedBy')} ${ordererOf(props.order)}` },
      ]}
    />
  </PendingOrderCard>
);

const edge = widthScale(16);

const styles = StyleSheet.create({
  head: { gap: 12, padding: edge, paddingBottom: 12 },
  title: textBold(24),
  list: { paddingHorizontal: edge },
});
