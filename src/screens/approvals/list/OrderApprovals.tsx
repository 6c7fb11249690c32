/*
 * Shows the phone's list of pending orders as cards under a search field that floats over them.
 * `usePendingOrders` supplies the rows and the callbacks for opening and deciding, and this screen
 * keeps no order data itself. Its one piece of state is the scroll position, which runs from the
 * list to the search field. `NoOrders` fills the place of the cards when there are none.
 */
import { useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { MainHeader } from '#/components/frames/MainHeader';
import { Loader } from '#/components/layers/Loader';
import { OrderLine } from '#/components/orders/OrderCard';
import {
  deliveryOf,
  ordererOf,
  PendingOrderCard,
  PendingOrderProps,
} from '#/components/orders/PendingOrderCard';
import { SearchBar } from '#/components/search/SearchField';
import { colors, normalize, textBold } from '#/foundation/theme';
import { fill } from '#/foundation/words';
import { labelOf, translate } from '#/texts';

import { NoOrders } from './NoOrders';
import { createdAt } from './timeline';
import { usePendingOrders } from './usePendingOrders';

/** The orders pending the user's decision, on phones. */
export function OrderApprovals() {
  const pending = usePendingOrders();
  // While `rows` is null the heading is left out altogether. An empty array still gets one, with a
  // count of 0, above what `NoOrders` shows.
  const { rows, open, decide } = pending;
  // Created once and then moved with `setValue`, so scrolling reaches the search field without
  // rendering the whole screen again.
  const [scrolled] = useState(() => new Animated.Value(0));
  return (
    <View style={styles.page}>
      <MainHeader headerText={translate('OrderApprovals')} isUnitUser showToggle showCart showCartItems />
      <View style={styles.page}>
        <SearchBar search={pending.search} hideScan floating={scrolled} style={styles.search} />
        <FieldList
          data={rows}
          keyExtractor={({ worktableApproverId }) => String(worktableApproverId)}
          renderItem={({ item }) => <Card order={item} onOpen={open} onDecide={decide} />}
          ListHeaderComponent={
            rows && (
              <Text role="heading" style={styles.title}>
                {fill(translate('PendingOrdersWithCount'), rows.length)}
              </Text>
            )
          }
          ListEmptyComponent={<NoOrders pending={pending} />}
          onScroll={({ nativeEvent }) => scrolled.setValue(nativeEvent.contentOffset.y)}
          scrollEventThrottle={50}
          initialNumToRender={5}
          maxToRenderPerBatch={5}
          contentContainerStyle={styles.list}
        />
      </View>
      {pending.busy && <Loader />}
    </View>
  );
}

function Card(props: PendingOrderProps) {
  const { order } = props;
  const created = createdAt(order);
  // An order without a usable stamp keeps its label with nothing after it. With English texts and
  // locale, half past two on 5 March 2026 reads "Mar 5, 2026 at 2:30 PM".
  const ordered = created ? `${created.format('ll')} ${translate('at')} ${created.format('LT')}` : '';
  return (
    <View style={styles.row}>
      <PendingOrderCard {...props} fullWidth>
        <OrderLine>{`${labelOf('OrderedBy')} ${ordererOf(order)}`}</OrderLine>
        <OrderLine>{`${labelOf('Ordered')} ${ordered}`}</OrderLine>
        <OrderLine color={colors.greenText}>{deliveryOf(order)}</OrderLine>
      </PendingOrderCard>
    </View>
  );
}

/**
 * The search field has this margin above and below, so the list's top padding counts it twice. If
 * `normalize(12)` gives 12, the first content starts 24 below the height of a touch target.
 */
const edge = normalize(12);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  search: { margin: edge },
  row: { paddingTop: edge },
  /** It begins below the search field, which floats. */
  list: { padding: edge, paddingTop: TOUCH_TARGET + 2 * edge },
  title: textBold(16),
});
