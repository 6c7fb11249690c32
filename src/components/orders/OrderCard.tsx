import { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, heightScale, normalize, textBold, textSize } from '#/foundation/theme';

import { DecorativeImage } from '../controls/DecorativeImage';
import { cardPadding, dashBoardStyles } from './dashBoardStyles';

type OrderCardProps = {
  /** What a screen reader calls a card that can be pressed. */
  name?: string;
  title: string | null;
  /** With a `background` it is a chip; otherwise a dot stands before it, in `dot` or the text's colour. */
  state: { text: string; color: string; background?: string; dot?: string };
  /** On the left, and right of them what the order costs and holds. */
  place: readonly [bold: string | null, plain: string | null | undefined];
  total: string | null;
  items: string;
  /** Without it the card is no button. */
  onPress?: () => void;
  /** Further lines. */
  children: ReactNode;
  /** Below the lines, outside what opens the order. */
  buttons?: ReactNode;
  /** One button, right of the further lines. */
  action?: ReactNode;
  /** As wide as its list, instead of a card in a sideways strip. */
  fullWidth?: boolean;
};

/** An order on the dashboard or in a list: placed, waiting for approval, or to be received. */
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
  action,
  fullWidth = false,
}: OrderCardProps) {
  const Content = onPress ? Pressable : View;
  return (
    <View style={[dashBoardStyles.horizontalItem, !fullWidth && dashBoardStyles.wideItem, styles.card]}>
      <Content
        {...(onPress && ({ role: 'button', 'aria-label': name, onPress } as const))}
        style={[styles.content, Boolean(action) && styles.aboveFoot]}
      >
        <View style={styles.head}>
          <Text numberOfLines={fullWidth ? 1 : 2} style={[dashBoardStyles.detailRowTitle, styles.title]}>
            {title}
          </Text>
          {!state.background && <View style={[styles.dot, { backgroundColor: state.dot ?? state.color }]} />}
          <Text
            style={[
              styles.state,
              { color: state.color },
              state.background ? [styles.chip, { backgroundColor: state.background }] : null,
            ]}
          >
            {state.text}
          </Text>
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
        {!action && children}
      </Content>
      {Boolean(action) && (
        <View style={styles.foot}>
          {/* Buttons must not be nested, so these lines are no button; a tap on them still opens the order. */}
          <Pressable accessible={false} tabIndex={-1} onPress={onPress} style={styles.footLines}>
            {children}
          </Pressable>
          {action}
        </View>
      )}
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
  <OrderLine color={colors.greenText}>
    {delivery}
    <Text style={styles.ordered}>{`  |  ${ordered}`}</Text>
  </OrderLine>
);

/** The first character of each word, in capitals; an accented letter ends a word. */
export const getIntials = (text: string, fallback: string) =>
  text.match(/\b\w/g)?.join('').toUpperCase() ?? fallback;

type OrderSourceProps = {
  /** In a round badge before the rest. */
  initials?: string;
  name?: string | null;
  /** Beside each other, below the name. */
  facts: readonly { picture: ImageName; text: string; color?: string }[];
};

/** The last lines of a tablet's card: where the order goes or comes from, when, and by whom. */
export const OrderSource = ({ initials, name, facts }: OrderSourceProps) => (
  <View style={styles.source}>
    {Boolean(initials) && (
      <View aria-hidden style={styles.badge}>
        <Text style={styles.initials}>{initials}</Text>
      </View>
    )}
    <View style={styles.place}>
      {Boolean(name) && <Text style={dashBoardStyles.detailRowTitle}>{name}</Text>}
      <View style={styles.facts}>
        {facts.map(({ picture, text, color = colors.grayScale3 }, index) => (
          <View key={picture} style={styles.fact}>
            {index > 0 && <Text style={[styles.line, styles.divider]}>|</Text>}
            <DecorativeImage source={images[picture]} style={[styles.icon, { tintColor: color }]} />
            <Text style={[styles.line, styles.factText, { color }]}>{text}</Text>
          </View>
        ))}
      </View>
    </View>
  </View>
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
  aboveFoot: { paddingBottom: 4 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    paddingHorizontal: cardPadding,
    paddingBottom: cardPadding,
  },
  footLines: { flexGrow: 1, flexShrink: 1, flexBasis: textSize(130), gap: heightScale(3) },
  title: { flex: 1 },
  chip: {
    maxWidth: '48%',
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: normalize(4),
    overflow: 'hidden',
  },
  source: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    minWidth: normalize(36),
    minHeight: normalize(36),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: normalize(18),
    backgroundColor: colors.themeSecondary,
  },
  initials: textBold(13),
  facts: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 2 },
  fact: { flexDirection: 'row', alignItems: 'center', flexShrink: 1 },
  divider: { marginHorizontal: 8, color: colors.grayScale3 },
  factText: { flexShrink: 1 },
  icon: { width: normalize(14), height: normalize(14), marginRight: 5, resizeMode: 'contain' },
  dot: { width: 8, height: 8, borderRadius: 4 },
  state: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(11) },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  place: { flex: 1 },
  amount: { alignItems: 'flex-end' },
  ordered: { color: colors.grey },
  line: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(12), lineHeight: textSize(17) },
});
