import { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, FONT_FAMILY, heightScale, textSize } from '#/foundation/theme';

import { cardLook, cardWidth } from './Section';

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
    <View style={styles.card}>
      <Pressable role="button" aria-label={name} onPress={onPress} style={styles.content}>
        <View style={styles.head}>
          <Text numberOfLines={2} style={[styles.bold, styles.title]}>
            {title}
          </Text>
          <View style={[styles.dot, { backgroundColor: state.color }]} />
          <Text style={[styles.state, { color: state.color }]}>{state.text}</Text>
        </View>
        <View style={styles.row}>
          <View style={styles.place}>
            <Text numberOfLines={1} style={styles.bold}>
              {place[0]}
            </Text>
            <OrderLine>{place[1]}</OrderLine>
          </View>
          <View style={styles.amount}>
            <Text style={styles.bold}>{total}</Text>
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
}: {
  children: ReactNode;
  color?: string;
}) => (
  <Text numberOfLines={2} style={[styles.line, { color }]}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  card: { ...cardLook, width: cardWidth, padding: 0 },
  content: { padding: cardLook.padding, gap: heightScale(3), flexGrow: 1 },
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
  bold: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14), color: colors.blackShade },
  line: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(12), lineHeight: textSize(17) },
});
