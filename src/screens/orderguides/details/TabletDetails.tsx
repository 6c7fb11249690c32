import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { Card } from '#/components/controls/Card';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { BackTitle, Breadcrumb } from '#/components/frames/Breadcrumb';
import { TabletFrame } from '#/components/frames/TabletFrame';
import type { ProductDetailsParams } from '#/components/navigation';
import { counterOf } from '#/components/products/CartCounters';
import { PriceLine, QuantityRow } from '#/components/products/ProductCells';
import { numberOf } from '#/foundation/quantity';
import { colors, screenHeight, screenWidth, textBold, textRegular, widthScale } from '#/foundation/theme';
import { UnitKind, unitLabel, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import { returnToLevel } from '../home/currentWalk';
import { Carousel } from './Carousel';
import { calculateTotal } from './details';
import { ProductInfo, Star } from './ProductInfo';
import { ProductSections } from './ProductSections';
import type { Details } from './useProductDetails';

const carouselWidth = Math.max(screenWidth, screenHeight) * 0.4;

export function TabletDetails({ details, params }: { details: Details; params: ProductDetailsParams }) {
  const { product, detail } = details;
  const { headerData, fromCart } = params;
  return (
    <TabletFrame busy={details.busy} onCartPress={details.openCart}>
      <View style={styles.page}>
        <View style={styles.head}>
          {(fromCart || !headerData) && <BackTitle onBack={details.back} />}
          {headerData && (
            <Breadcrumb
              entries={headerData}
              onPress={(index) => (index === headerData.length - 2 ? details.back() : returnToLevel(index))}
            />
          )}
        </View>
        {detail && (
          <Card mainViewStyle={styles.card}>
            <Carousel
              urls={detail.imageUrls}
              isInCart={details.isAddedToCart}
              width={carouselWidth}
              edge={carouselWidth * 0.7}
            />
            <FieldScrollView insetBottom={false} style={styles.fill}>
              <ProductInfo details={details} corner={<Star details={details} onPress={details.addToLists} />}>
                {unitsOf(product).map((unit) => (
                  <UnitCounter key={unit} details={details} unit={unit} />
                ))}
              </ProductInfo>
              <ProductSections details={details} />
            </FieldScrollView>
          </Card>
        )}
      </View>
      <CartBar details={details} />
    </TabletFrame>
  );
}

function UnitCounter({ details, unit }: { details: Details; unit: UnitKind }) {
  const { product, quantities, setQuantities, locked } = details;
  const counter = counterOf({ row: product, quantities, onChange: setQuantities }, unit);
  const price = (unit === 'cs' ? product.casePrice : product.eachPrice) ?? 0;
  const total = currencyFormat(calculateTotal(product, unit, quantities, 'tablet'), true);
  const isPriced = !product.pricesNotAvailable;
  return (
    <QuantityRow
      price={
        <PriceLine
          price={isPriced ? currencyFormat(price) : null}
          unit={unitLabel(product, unit).toLowerCase()}
          missing={translate('PriceUnavailable')}
        />
      }
      counter={{ ...counter, showTrash: (numberOf(counter.value) || 0) <= 1 }}
      locked={locked}
      total={isPriced ? { label: `*${translate('Total1')}`, text: total } : undefined}
    />
  );
}

function CartBar({ details }: { details: Details }) {
  const { product, quantities, isAddedToCart, locked } = details;
  const { bottom } = useSafeAreaInsets();
  const total =
    calculateTotal(product, 'cs', quantities, 'tablet') + calculateTotal(product, 'ea', quantities, 'tablet');
  if (total <= 0 || product.pricesNotAvailable) return null;
  return (
    <View style={[styles.bar, { paddingBottom: bottom + 12 }]}>
      <Text style={styles.label}>
        {`${translate('TOTAL')} : `}
        <Text style={styles.total}>{currencyFormat(total, true)}</Text>
      </Text>
      <View style={styles.divider} />
      <Button
        buttonText={translate(isAddedToCart ? 'UpdateCart' : 'AddToCart').toUpperCase()}
        disabled={locked}
        onButtonPress={details.saveToCart}
        filledButtonStyle={styles.button}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 8, paddingHorizontal: widthScale(16), paddingTop: 8, paddingBottom: 16 },
  head: { flexDirection: 'row' },
  card: { flex: 1, flexDirection: 'row', padding: 0, overflow: 'hidden' },
  fill: { flex: 1 },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 20,
    paddingTop: 12,
    paddingHorizontal: widthScale(16),
    borderTopWidth: 1,
    borderTopColor: colors.borderGray,
    backgroundColor: colors.white,
  },
  label: textRegular(14, colors.grayScale3),
  total: textBold(20),
  divider: { width: 1, alignSelf: 'stretch', backgroundColor: colors.borderGray },
  button: { minWidth: widthScale(180) },
});
