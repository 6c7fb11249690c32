/*
 * Draws an order's status as a coloured pill with a dot and the status name in capitals. The id
 * picks a colour group from badges, and the name is shown as the service gives it, so a status
 * without a group still reads correctly.
 */
import { StyleSheet, Text, View } from 'react-native';

import type { OrderDetailSummary } from '#/api/orders';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';

type OrderStatus = Pick<OrderDetailSummary, 'orderStatusId' | 'orderStatusName'>;

/**
 * The first group that lists the id wins. No id stands in two groups at present, so their order
 * does not matter.
 */
const badges = {
  processing: { ids: [13, 15, 18, 19, 28], backgroundColor: '#fef8e4', textColor: '#A8480C' },
  confirmed: { ids: [8, 11], backgroundColor: '#ebf5ea', textColor: '#305c28' },
  invoiced: { ids: [10], backgroundColor: '#e3f2fd', textColor: '#0d47a1' },
  rejected: { ids: [12, 17], backgroundColor: '#fcecee', textColor: '#a92d26' },
  grey: { ids: [7, 9, 16, 20, 21, 22, 25, 29], backgroundColor: '#eceff1', textColor: '#263238' },
};

/** A status that is not given counts as sent; null, or an unknown one, has no colours. */
const getColorStatus = (statusId: number | null = 7) =>
  Object.values(badges).find(({ ids }) => ids.some((id) => id === statusId));

export function StatusChip({ status, compact = false }: { status: OrderStatus; compact?: boolean }) {
  // Without a group both colours are undefined: the pill and dot stay unpainted, and the text
  // falls back to blackShade.
  const { backgroundColor, textColor } = getColorStatus(status.orderStatusId) ?? {};
  return (
    <View style={[styles.chip, { backgroundColor }]}>
      <View style={[styles.dot, { backgroundColor: textColor }]} />
      <Text style={[styles.text, compact && styles.compact, { color: textColor ?? colors.blackShade }]}>
        {status.orderStatusName?.toUpperCase()}
      </Text>
    </View>
  );
}

/**
 * compact is applied after text and so replaces its size of 12 with 10.
 */
const styles = StyleSheet.create({
  chip: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: normalize(12),
  },
  dot: { width: normalize(8), height: normalize(8), borderRadius: normalize(4) },
  text: { flexShrink: 1, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(12) },
  compact: { fontSize: textSize(10) },
});
