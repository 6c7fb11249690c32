import { useState } from 'react';
import { Keyboard, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { AcknowledgeAnnouncement } from '#/components/bulletins/AcknowledgeAnnouncement';
import { AboveKeyboard } from '#/components/fields/AboveKeyboard';
import { Counter } from '#/components/quantities/QuantityField';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { useTapCover } from '#/components/layers/TapCover';
import { counterOf, UnitPrice } from '#/components/products/CartCounters';
import { colors, normalize, screenWidth } from '#/foundation/theme';
import { isInCart, UnitKind, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { Carousel } from './Carousel';
import { calculateTotal } from './details';
import { ProductInfo, Star } from './ProductInfo';
import { ProductSections } from './ProductSections';
import { sectionText } from './Section';
import type { Details } from './useProductDetails';

export function PhoneDetails({ details }: { details: Details }) {
  const { product, detail, isAddedToCart } = details;
  const pricedUnits = product.pricesNotAvailable ? (['cs'] as const) : unitsOf(product);
  return (
    <AboveKeyboard style={styles.page}>
      <Header showBack goBack={details.back} showCart showCartItems onCartPress={details.openCart} />
      <ScrollView style={styles.fill} keyboardShouldPersistTaps="handled">
        <Carousel
          urls={detail?.imageUrls}
          isInCart={isAddedToCart}
          width={screenWidth}
          edge={screenWidth * 0.55}
        />
        <ProductInfo details={details}>
          <View style={styles.prices}>
            {pricedUnits.map((unit) => (
              <Price key={unit} details={details} unit={unit} />
            ))}
          </View>
        </ProductInfo>
        <ProductSections details={details} />
      </ScrollView>
      <QuantityPanel details={details} />
      <AcknowledgeAnnouncement />
      {details.busy && <Loader />}
    </AboveKeyboard>
  );
}

const Price = ({ details, unit }: { details: Details; unit: UnitKind }) => (
  <UnitPrice row={details.product} unit={unit} prices="amounts" missing={translate('PriceUnavailable')} />
);

function QuantityPanel({ details }: { details: Details }) {
  const { product, quantities, isAddedToCart, locked } = details;
  const { bottom } = useSafeAreaInsets();
  const [isOpen, setOpen] = useState(false);
  useTapCover(isOpen);
  const [toOpen, toSend] = isAddedToCart
    ? (['UpdateQuantity', 'UpdateCart'] as const)
    : (['SelectQuantity', 'AddToCart'] as const);

  const closeAnd = (action: () => void) =>
    whenOnline(() => {
      Keyboard.dismiss();
      setOpen(false);
      action();
    });

  return (
    <View style={[styles.panel, { paddingBottom: bottom + 12 }]}>
      <Pressable
        role="button"
        aria-label={a11yLabel('expand')}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.handle}
      >
        <View style={styles.line} />
      </Pressable>
      {isOpen && (
        <View style={styles.units}>
          {unitsOf(product).map((unit) => (
            <View key={unit} style={styles.unit}>
              <Counter
                {...counterOf({ row: product, quantities, onChange: details.setQuantities }, unit)}
                counterDisabled={locked}
                isEditable={!locked}
              />
              <Price details={details} unit={unit} />
              {!product.pricesNotAvailable && (
                <Text style={sectionText.plain}>
                  {`${translate('TOTAL')} ${currencyFormat(calculateTotal(product, unit, quantities, 'phone'), true)}`}
                </Text>
              )}
            </View>
          ))}
        </View>
      )}
      <View style={styles.buttons}>
        <Star details={details} onPress={closeAnd(details.addToLists)} />
        <Button
          buttonText={translate(isOpen ? toSend : toOpen).toUpperCase()}
          disabled={locked || (isOpen && !isInCart(quantities))}
          onButtonPress={isOpen ? closeAnd(details.saveToCart) : whenOnline(() => setOpen(true))}
          filledButtonStyle={styles.fill}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  fill: { flex: 1 },
  prices: { gap: 4 },
  panel: {
    paddingHorizontal: 12,
    borderTopLeftRadius: normalize(16),
    borderTopRightRadius: normalize(16),
    backgroundColor: colors.white,
    boxShadow: '0 -2px 10px rgba(0, 0, 0, 0.15)',
  },
  handle: { height: TOUCH_TARGET - 4, alignItems: 'center', justifyContent: 'center' },
  line: { width: normalize(40), height: 4, borderRadius: 2, backgroundColor: colors.grayScale2 },
  units: { flexDirection: 'row', justifyContent: 'center', gap: 8, paddingBottom: 16 },
  unit: { flex: 1, alignItems: 'center', gap: 6 },
  buttons: { flexDirection: 'row', gap: 8 },
});
