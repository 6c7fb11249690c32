import type { ComponentProps } from 'react';
import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { ProductFacts } from '#/components/products/ProductCells';
import { codesOf } from '#/components/products/productCodes';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { marksOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';

// Pieces shared by the cart, the checkout and the validation results.

type LineFactsProps = Pick<ComponentProps<typeof ProductFacts>, 'onPress' | 'onMenu' | 'children'> & {
  product: CatalogProduct;
  hidesMarks?: boolean;
};

export const LineFacts = ({ product, hidesMarks, ...props }: LineFactsProps) => (
  <ProductFacts
    name={product.productDescription ?? ''}
    source={product.distributionCenterName}
    facts={codesOf(product)}
    marks={hidesMarks ? [] : marksOf(product)}
    {...props}
  />
);

type TotalRowProps = { label: string; amount: number | null; style?: StyleProp<ViewStyle> };

export const TotalRow = ({ label, amount, style }: TotalRowProps) => (
  <View style={[look.row, styles.total, style]}>
    <Text style={[look.bold, look.fill, styles.whole]}>{label}</Text>
    <Text style={[look.amount, styles.whole]}>{currencyFormat(amount, true)}</Text>
  </View>
);

export const FoldArrow = ({ isOpen }: { isOpen: boolean }) => (
  <DecorativeImage source={isOpen ? images.UpArrow : images.DownArrow} style={styles.arrow} />
);

export const look = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ruleAbove: { borderTopWidth: 1, borderTopColor: colors.borderGray },
  ruleBelow: { borderBottomWidth: 1, borderBottomColor: colors.borderGray },
  title: textBold(18),
  amount: textBold(16),
  bold: textBold(14),
  plain: textRegular(14),
  small: textRegular(12, colors.grayScale3),
});

const styles = StyleSheet.create({
  total: { flexWrap: 'wrap', justifyContent: 'flex-end', rowGap: 0 }, // a narrow window has no room for both
  whole: { maxWidth: '100%' }, // "$19,632.00" without its beginning would pass for another amount
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain', tintColor: colors.grayScale3 },
});
