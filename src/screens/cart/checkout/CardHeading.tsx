import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import { TextKey, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { FoldArrow, look } from '../pieces';
import type { OrderData } from './order';

export function CardHeading({ card }: { card: OrderData }) {
  const [name, code] = [card.accountName ?? '', `#${card.accountCode ?? ''}`];
  return (
    <View style={[styles.heading, isTablet && [styles.onTablet, look.ruleBelow]]}>
      <Text role="heading" style={look.title}>
        {card.distributorName}
      </Text>
      <Text style={look.plain}>{isTablet ? `${name} - ${code}` : name}</Text>
      {!isTablet && <Text style={look.small}>{code}</Text>}
    </View>
  );
}

type SummaryBarProps = {
  title: TextKey;
  totalPrice: number | null;
  items: number;
  /** Without it the bar takes no touch. */
  fold?: { isOpen: boolean; onPress: () => void };
};

/** A card's total and the number of its lines. */
export function SummaryBar({ title, totalPrice, items, fold }: SummaryBarProps) {
  const content = (
    <>
      <DecorativeImage source={images.Cart} style={styles.cart} />
      <Text style={[look.plain, look.fill, fold && styles.link]}>{translate(title)}</Text>
      <View style={styles.figures}>
        <Text style={look.amount}>{currencyFormat(totalPrice, true)}</Text>
        <Text style={look.small}>{itemsInsideLine(items)}</Text>
      </View>
    </>
  );
  if (!fold) return <View style={[look.row, styles.bar]}>{content}</View>;
  return (
    <Pressable
      role="button"
      aria-expanded={fold.isOpen}
      onPress={fold.onPress}
      style={[look.row, styles.bar]}
    >
      {content}
      <FoldArrow isOpen={fold.isOpen} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  heading: { gap: 4 },
  onTablet: { paddingBottom: 12 },
  bar: { padding: 12, borderRadius: normalize(8), backgroundColor: colors.grayBlueShed },
  cart: { width: normalize(20), height: normalize(20), resizeMode: 'contain', tintColor: colors.blackShade },
  link: { color: colors.blueShade },
  figures: { alignItems: 'flex-end' },
});
