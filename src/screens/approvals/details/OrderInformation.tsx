/*
 * Renders the summary box of a submitted order: a pressable title row with the order number and
 * pending state, and below it groups of labelled values. The title row needs just the order id, so
 * it can stand before info has arrived. The groups are built from info on render and appear once
 * it is there and the box is open. Whether it is open is state of this component alone.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { PreviousOrderInfo } from '#/api/approvals';
import type { Id } from '#/api/endpoint';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { pendingState } from '#/components/orders/PendingOrderCard';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { labelOf, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

/**
 * A null value leaves its label in place with nothing beside it.
 */
type Row = readonly [label: string, value: Id | null];

/**
 * The order of groups matters: the last one is drawn as the totals, with a rule above it, so a
 * group added after it would take that style over. Labels serve as React keys and must differ
 * within a group. The tracking label gets ' #' put before its first colon, so 'Number:' would
 * become 'Number #:'; a label without a colon stays as it is.
 */
const groupsOf = (info: PreviousOrderInfo): readonly (readonly Row[])[] => [
  [
    [labelOf('DistributionName'), info.distributorName],
    [labelOf('DCName'), info.distributionCenterName],
    [labelOf('AccountName'), info.accountName],
    [labelOf('Account#'), info.accountCode],
  ],
  [
    [labelOf('OrderedOn'), info.formattedDatetimeCreated],
    [labelOf('DeliveryDate'), info.formattedDeliveryDate],
    [labelOf('OrderedBy'), info.submittedByName],
    [labelOf('Shippedto'), info.shipToName],
    [labelOf('DeliveryType'), info.deliveryMethodCode],
    [labelOf('TrackingNumber').replace(':', ' #:'), info.id],
  ],
  [
    [labelOf('Quantity'), itemsInsideLine(info.itemCount)],
    [labelOf('OrderTotal'), info.formattedTotalPrice],
  ],
];

/** The order as it was submitted, below a row that collapses it. */
export function OrderInformation({ orderId, info }: { orderId: Id; info: PreviousOrderInfo | null }) {
  // Starts open, so the details appear without a press as soon as info is set.
  const [showOrderDetails, setShowOrderDetails] = useState(true);
  // Text and both colors of the state come from the same source as on the pending order card, so
  // the two places agree.
  const pending = pendingState();
  // The row can be toggled while info is still null; then just the arrow and aria-expanded change.
  // The groups can use their index as key because their number and order are fixed. With three
  // groups, index 2 equals all.length - 1 and gets the totals style.
  return (
    <View style={styles.box}>
      <Pressable
        role="button"
        aria-expanded={showOrderDetails}
        onPress={() => setShowOrderDetails(!showOrderDetails)}
        style={styles.head}
      >
        <View style={styles.titles}>
          <Text style={styles.title}>{translate('OrderInformation').toUpperCase()}</Text>
          <Text style={styles.label}>{`${translate('order')} #${orderId}`}</Text>
        </View>
        <View style={[styles.dot, { backgroundColor: pending.dot }]} />
        <Text style={[styles.state, { color: pending.color }]}>{pending.text}</Text>
        <DecorativeImage source={images[showOrderDetails ? 'UpArrow' : 'DownArrow']} style={styles.arrow} />
      </Pressable>
      {showOrderDetails &&
        info &&
        groupsOf(info).map((rows, group, all) => (
          <View key={group} style={[styles.group, group === all.length - 1 && styles.totals]}>
            {rows.map(([label, value]) => (
              <View key={label} style={styles.row}>
                <Text style={styles.label}>{label}</Text>
                <Text style={styles.value}>{value}</Text>
              </View>
            ))}
          </View>
        ))}
    </View>
  );
}

/**
 * One scaled distance for the title row's padding and the groups' side margins, which keeps their
 * edges in line.
 */
const edge = normalize(12);

const styles = StyleSheet.create({
  box: {
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6, padding: edge },
  titles: { flex: 1, gap: 2 },
  title: textBold(13),
  dot: { width: 8, height: 8, borderRadius: 4 },
  state: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(11) },
  arrow: { width: edge, height: edge, marginLeft: 6, resizeMode: 'contain', tintColor: colors.blackShade },
  group: { gap: 4, marginHorizontal: edge, paddingBottom: edge },
  totals: { paddingTop: edge, borderTopWidth: 1, borderTopColor: colors.rule },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: edge },
  label: textRegular(12, colors.grayScale3),
  value: { flex: 1, textAlign: 'right', ...textBold(12) },
});
