import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { ProductPicture } from '#/components/products/ProductCells';
import { colors, normalize, textBold } from '#/foundation/theme';
import { UnitKind, unitLabel } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import { look } from '../pieces';

const quantityOf = (product: CatalogProduct, unit: UnitKind) =>
  (unit === 'cs' ? product.cartCaseQuantity : product.cartEachQuantity) ?? 0;

/** A row for the cases of each line, and one for its eaches. */
export const OrderLines = memo(function OrderLines({ products }: { products: readonly CatalogProduct[] }) {
  return products.flatMap((product) =>
    (['cs', 'ea'] as const)
      .filter((unit) => quantityOf(product, unit) > 0)
      .map((unit) => <OrderLine key={`${product.productId}_${unit}`} product={product} unit={unit} />),
  );
});

function OrderLine({ product, unit }: { product: CatalogProduct; unit: UnitKind }) {
  const quantity = quantityOf(product, unit);
  const price = currencyFormat(unit === 'cs' ? product.casePrice : product.eachPrice) || translate('NA');
  return (
    <View style={[look.row, styles.line]}>
      <View>
        <ProductPicture uri={product.imageName} size={56} />
        <View style={[styles.badge, quantity > 99 && styles.largeBadge]}>
          <Text style={styles.quantity}>{quantity}</Text>
        </View>
      </View>
      <View style={styles.about}>
        <Text style={look.small}>{product.distributionCenterName}</Text>
        <Text style={look.bold}>{product.productDescription}</Text>
      </View>
      <View style={styles.price}>
        <Text style={look.bold}>{price}</Text>
        <Text style={look.small}>{`(${unitLabel(product, unit)})`}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { paddingTop: 12, paddingBottom: 4 },
  badge: {
    position: 'absolute',
    top: -8,
    right: -8,
    minWidth: normalize(20),
    minHeight: normalize(20),
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 3,
    borderRadius: normalize(20),
    backgroundColor: colors.blackShade,
  },
  largeBadge: { minWidth: normalize(25), minHeight: normalize(25) },
  quantity: textBold(11, colors.white),
  about: { flex: 1, gap: 2, marginLeft: 4 },
  price: { alignItems: 'flex-end', gap: 2 },
});
