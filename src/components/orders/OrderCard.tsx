import { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, FONT_FAMILY, heightScale, textSize } from '#/foundation/theme';

import { cardPadding, dashBoardStyles } from './dashBoardStyles';

type OrderCardProps = {
  /** What a screen reader calls the card. */
  name: string;
  title: string;
  state: { text: string; color: string };
  /** On the left, and right of them what the order costs and holds. */
  place: readonly [bold: string, plain: string | undefined];
  total: string;
  items: string;
  onPress: () => void;
  /** Further lines. */
  children: ReactNode;
  /** Below the lines, outside what opens the order. */
  buttons?: ReactNode;
};

/** An order on the home, placed or waiting for approval. */
export function OrderCard({
  name,
  title,
  state,
  place,
  total,
  items,
  onPress,
  children,
  buttons,
}: OrderCardProps) {
  return (
    <View style={[dashBoardStyles.horizontalItem, dashBoardStyles.wideItem, styles.card]}>
      <Pressable role="button" aria-label={name} onPress={onPress} style={styles.content}>
        <View style={styles.head}>
          <Text numberOfLines={2} style={[dashBoardStyles.detailRowTitle, styles.title]}>
            {title}
          </Text>
          <View style={[styles.dot, { backgroundColor: state.color }]} />
          <Text style={[styles.state, { color: state.color }]}>{state.text}</Text>
        </View>
        <View style={styles.row}>
          <View style={styles.place}>
            <Text numberOfLines={1} style={dashBoardStyles.detailRowTitle}>
              {place[0]}
            </Text>
            <OrderLine>{place[1]}</OrderLine>
          </View>
          <View style={styles.amount}>
            <Text style={dashBoardStyles.detailRowTitle}>{total}</Text>
            <OrderLine>{items}</OrderLine>
          </View>
        </View>
        {children}
      </Pressable>
      {buttons}
    </View>
  );
}

export const OrderLine = ({
  children,
  color = colors.grayScale3,
  lines = 1,
}: {
  children: ReactNode;
  color?: string;
  lines?: number;
}) => (
  <Text numberOfLines={lines} style={[styles.line, { color }]}>
    {children}
  </Text>
);

/** When it arrives and when it was ordered, beside each other. */
export const OrderDates = ({ delivery, ordered }: { delivery: string; ordered: string }) => (
  <OrderLine color={colors.green}>
    {delivery}
    <Text style={styles.ordered}>{`  |  ${ordered}`}</Text>
  </OrderLine>
);

const styles = StyleSheet.create({
  card: { padding: 0 },
  content: { padding: cardPadding, gap: heightScale(3), flexGrow: 1 },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingBottom: heightScale(8),
    marginBottom: heightScale(6),
    borderBottomWidth: 1,
    borderColor: colors.borderGray,
  },
  title: { flex: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  state: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(11) },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  place: { flex: 1 },
  amount: { alignItems: 'flex-end' },
  ordered: { color: colors.grey },
  line: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(12), lineHeight: textSize(17) },
});
