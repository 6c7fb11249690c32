import { ReactNode } from 'react';
import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton } from '#/components/controls/IconButton';
import { ProductFacts } from '#/components/products/ProductCells';
import { codesOf } from '#/components/products/productCodes';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { marksOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { a11yLabel } from '#/texts/labels';

// Pieces shared by the cart, the checkout and the validation results.

/** What a screen reader calls a control of one product among many. */
export const nameFor = (product: CatalogProduct, action: string) =>
  `${product.productDescription ?? ''}, ${action}`;

type LineFactsProps = {
  product: CatalogProduct;
  hidesMarks?: boolean;
  onPress?: () => void;
  /** Adds three dots at the upper right. */
  onMenu?: () => void;
  children?: ReactNode;
};

export const LineFacts = ({ product, hidesMarks, onPress, onMenu, children }: LineFactsProps) => (
  <View style={styles.besideDots}>
    <View style={look.fill}>
      <ProductFacts
        name={product.productDescription ?? ''}
        source={product.distributionCenterName}
        facts={codesOf(product)}
        marks={hidesMarks ? [] : marksOf(product)}
        onPress={onPress}
      >
        {children}
      </ProductFacts>
    </View>
    {onMenu && (
      <IconButton
        picture="VerticalDots"
        name={nameFor(product, a11yLabel('more'))}
        size={18}
        color={null}
        onPress={onMenu}
        style={styles.dots}
      />
    )}
  </View>
);

type TotalRowProps = { label: string; amount: number | null; style?: StyleProp<ViewStyle> };

export const TotalRow = ({ label, amount, style }: TotalRowProps) => (
  <View style={[look.row, style]}>
    <Text style={[look.bold, look.fill]}>{label}</Text>
    <Text style={look.amount}>{currencyFormat(amount, true)}</Text>
  </View>
);

export const FoldArrow = ({ isOpen }: { isOpen: boolean }) => (
  <DecorativeImage source={isOpen ? images.UpArrow : images.DownArrow} style={styles.arrow} />
);

const text = (fontFamily: string, size: number, color: string = colors.blackShade) => ({
  color,
  fontFamily,
  fontSize: textSize(size),
});

export const look = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ruleAbove: { borderTopWidth: 1, borderTopColor: colors.borderGray },
  ruleBelow: { borderBottomWidth: 1, borderBottomColor: colors.borderGray },
  title: text(FONT_FAMILY.LatoBold, 18),
  amount: text(FONT_FAMILY.LatoBold, 16),
  bold: text(FONT_FAMILY.LatoBold, 14),
  plain: text(FONT_FAMILY.LatoRegular, 14),
  small: text(FONT_FAMILY.LatoRegular, 12, colors.grayScale3),
});

const styles = StyleSheet.create({
  besideDots: { flexDirection: 'row', alignItems: 'flex-start' },
  dots: { marginRight: -12 },
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain', tintColor: colors.grayScale3 },
});
