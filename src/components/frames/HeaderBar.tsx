import { PropsWithChildren, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import type { StoreBudgetWorkflow } from '#/api/accounts';
import type { CartSummary } from '#/api/cart';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import { useRights } from '#/session/rights';
import { asList, asRecord } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { itemsText } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { navigation } from '../navigation';

/** Without the device's own bar above it, and with texts of the usual size. */
export const HEADER_HEIGHT = TOUCH_TARGET + 8;

type HeaderBarProps = PropsWithChildren<{
  /** Keeps its space when empty, so that the title stays centred; leave it out for a title at the edge. */
  left?: ReactNode;
  /** Moves below the title when the two don't fit beside each other. */
  right: ReactNode;
  /** Shown below another bar, not at the screen's edge. */
  isSecondBar?: boolean;
}>;

/** The bar that all headers are rendered in. */
export function HeaderBar({ left, right, isSecondBar = false, children }: HeaderBarProps) {
  return (
    <SafeAreaView edges={isSecondBar ? [] : ['top']} style={styles.screenEdge}>
      <View style={styles.bar}>
        {left !== undefined && <View style={styles.side}>{left}</View>}
        <View style={[styles.title, left === undefined && styles.longTitle]}>{children}</View>
        <View style={[styles.side, styles.right]}>{right}</View>
      </View>
    </SafeAreaView>
  );
}

export function HeaderTitle({ children, color = colors.blackShade }: { children: string; color?: string }) {
  return (
    <Text role="heading" numberOfLines={2} style={[styles.titleText, { color }]}>
      {children}
    </Text>
  );
}

export type PhoneCartProps = {
  showCart?: boolean;
  /** Called instead of opening the cart. */
  onCartPress?: () => void;
  /** Dot, total and count, while the cart holds something. */
  showCartItems?: boolean;
  /** Overrides the cart figures last received from the service. */
  cartSummary?: CartSummary | null;
};

/** Budget and cart at the right edge of the phone headers, for users who may order. */
export function PhoneCart({
  showCart = false,
  showCartItems = false,
  onCartPress = () => navigation.navigate('ScHome'),
  ...props
}: PhoneCartProps) {
  const may = useRights();
  const budgets = useBudgets();
  const known = useCartSummary();
  if (!showCart || !may('ACCESS_MOBILE_APP_ORDERING_MODULE')) return null;
  return (
    <>
      {budgets.length > 0 && (
        <IconButton
          picture="Budget"
          name={a11yLabel('budget')}
          onPress={() => navigation.navigate('BudgetHeader', { budgetResponse: budgets })}
        />
      )}
      <CartButton summary={showCartItems ? (props.cartSummary ?? known) : null} onPress={onCartPress} />
    </>
  );
}

export function CartButton({ summary, onPress }: { summary: CartSummary | null; onPress?: () => void }) {
  const filled = summary !== null && summary.itemCount > 0;
  const total = filled && currencyFormat(summary.totalPrice, true);
  const count = filled && itemsText(summary.itemCount);
  return (
    <IconButton
      picture="Cart"
      name={[a11yLabel('cart'), total, count].filter(Boolean).join(', ')}
      dot={filled}
      onPress={onPress}
      style={filled && styles.filledCart}
    >
      {filled && (
        <View style={styles.figures}>
          <Text numberOfLines={1} style={styles.total}>
            {total}
          </Text>
          <Text numberOfLines={1} style={styles.count}>
            {count}
          </Text>
        </View>
      )}
    </IconButton>
  );
}

/** The cart as the service last returned it; null until it has. */
export const useCartSummary = (): CartSummary | null =>
  asRecord(
    useAppSelector((state) => state.orderGuideReducer.cartSummary),
    'itemCount',
  );

export const useBudgets = (): StoreBudgetWorkflow[] =>
  asList(useAppSelector((state) => state.dashBoardReducer.budgetHeader));

const styles = StyleSheet.create({
  screenEdge: { backgroundColor: colors.white, borderBottomWidth: 1, borderBottomColor: colors.grayScale1 },
  bar: {
    minHeight: HEADER_HEIGHT,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    paddingHorizontal: normalize(4),
  },
  side: { minWidth: TOUCH_TARGET, maxWidth: '100%', flexDirection: 'row', alignItems: 'center' },
  right: { marginLeft: 'auto', flexWrap: 'wrap', justifyContent: 'flex-end' },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 100 },
  longTitle: { flexBasis: 280 },
  titleText: { flexShrink: 1, textAlign: 'center', fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(16) },
  filledCart: { paddingHorizontal: normalize(8) },
  figures: { flexShrink: 1, marginLeft: normalize(6) },
  total: textBold(12),
  count: textRegular(11, colors.grayScale3),
});
