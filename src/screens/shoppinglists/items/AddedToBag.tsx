/*
 * Shows a card with the product that was just added, its quantities and the total, and offers the
 * way to the cart. The row and the total come in ready made from the bag of useListAdds, so
 * nothing is added up here. The card keeps no state of its own: the cross and the checkout button
 * both call onClose, and the owner of the bag then takes the card away.
 */
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { IconButton } from '#/components/controls/IconButton';
import { navigation } from '#/components/navigation';
import { ProductFacts, ProductPicture } from '#/components/products/ProductCells';
import { codesOf } from '#/components/products/productCodes';
import { colors, normalize, textBold, textSize, widthScale } from '#/foundation/theme';
import { unitLabel, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import type { Bag } from './useListAdds';

/** The row that has just gone into the cart. It floats over the list, which stays usable. */
export function AddedToBag({ row, total, onClose }: Bag & { onClose: () => void }) {
  // One text for each unit the row is sold in, with an empty or zero quantity left out by the
  // empty array that flatMap drops. With the labels CS and EA, 2 cases and 3 eaches are shown as
  // "2 CS 3 EA", and 2 cases and 0 eaches as "2 CS".
  const quantities = unitsOf(row).flatMap((unit) => {
    const quantity = unit === 'cs' ? row.shoppingListCaseQuantity : row.shoppingListEachQuantity;
    return quantity ? `${quantity} ${unitLabel(row, unit)}` : [];
  });
  // The bag is closed before leaving, so that the card is not still floating over the list when
  // the user comes back.
  function checkOut() {
    onClose();
    navigation.navigate('TabScHome');
  }

  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={[styles.bold, styles.fill]}>
          {translate('AddedToBagMessage')}
        </Text>
        <IconButton picture="Cross" name={a11yLabel('close')} size={14} onPress={onClose} />
      </View>
      <View style={styles.product}>
        <ProductPicture uri={row.imageName} size={50} />
        <View style={styles.fill}>
          <ProductFacts
            source={row.distributionCenterName}
            name={row.productDescription ?? ''}
            facts={[...codesOf(row), { label: translate('Qty'), text: quantities.join(' ') }]}
          />
        </View>
      </View>
      <View style={styles.foot}>
        <View style={styles.total}>
          <Text style={styles.bold}>{`${translate('TOTAL')} :`}</Text>
          <Text style={styles.bold}>{currencyFormat(total, true)}</Text>
        </View>
        <Button buttonText={translate('Checkout').toUpperCase()} onButtonPress={checkOut} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    top: 4,
    right: widthScale(16),
    width: textSize(265),
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.3)',
  },
  fill: { flex: 1 },
  head: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16 },
  bold: textBold(14),
  product: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  foot: { gap: 12, padding: 16, borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  total: { flexDirection: 'row', justifyContent: 'space-between' },
});
