import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import type { RefusedProduct } from '#/api/products';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, textSize, widthScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { DecorativeImage } from '../controls/DecorativeImage';
import { ToastMessage } from '../layers/Banner';
import { BottomSheet } from '../layers/BottomSheet';
import { Dialog } from '../layers/Dialog';

type RefusedProps = { invalidProductInfos: readonly RefusedProduct[]; onPressNo: () => void };

type Refusal = { products: readonly RefusedProduct[]; onClosed?: () => void };

const bannerTime = 3000;

/**
 * Returns `show(products, onClosed)`, which lists what the cart refused, and an element to render. Once the user has
 * closed the list, a banner sums it up; `textKey` ends its sentence. `close()` removes both without calling back.
 */
export function useRefusedProducts(
  textKey: TextKey = isTablet ? 'ProductsNotAddedtoCartAlertMsg' : 'ProductsNotAddedtoCartPopupMsg',
) {
  const [{ products, onClosed }, setRefusal] = useState<Refusal>({ products: [] });
  const [shown, setShown] = useState<'list' | 'banner' | null>(null);
  useEffect(() => {
    if (shown !== 'banner') return;
    const timer = setTimeout(() => setShown(null), bannerTime);
    return () => clearTimeout(timer);
  }, [shown]);

  function closeList() {
    setShown('banner');
    onClosed?.();
  }
  const List = isTablet ? ProductsNotAddedAlert : ProductsNotAddedPopup;
  return {
    show(refused: readonly RefusedProduct[], afterwards?: () => void) {
      setRefusal({ products: refused, onClosed: afterwards });
      setShown('list');
    },
    close: () => setShown(null),
    element: (
      <>
        {shown === 'list' && (
          <List invalidProductInfos={products} onPressNo={closeList} onPressYes={closeList} />
        )}
        {shown === 'banner' && (
          <ToastMessage
            type={2}
            top={68}
            message={`${itemsText(products.length)} ${translate(textKey)}`}
            styles={isTablet && styles.banner}
            shouldShowCross
            onCrossPress={() => setShown(null)}
          />
        )}
      </>
    ),
  };
}

/** The phone's sheet; it has no button. */
export const ProductsNotAddedPopup = ({ invalidProductInfos, onPressNo }: RefusedProps) => (
  <BottomSheet title={titleOf(invalidProductInfos)} height={0.8} swipe onClose={onPressNo}>
    <Products products={invalidProductInfos} />
  </BottomSheet>
);

/** The tablet's dialog. */
export const ProductsNotAddedAlert = (props: RefusedProps & { onPressYes: () => void }) => (
  <Dialog
    title={titleOf(props.invalidProductInfos)}
    width={552}
    height={0.8}
    onClose={props.onPressNo}
    buttons={[{ text: translate('Ok').toUpperCase(), onPress: props.onPressYes }]}
  >
    <Products products={props.invalidProductInfos} />
  </Dialog>
);

const titleOf = ({ length }: readonly RefusedProduct[]) =>
  `${translate(length > 1 ? 'products' : 'product')} ${translate('notAddedToCart')}`;

function Products({ products }: { products: readonly RefusedProduct[] }) {
  const things = translate(products.length > 1 ? 'items' : 'item');
  return (
    <FlatList
      data={products}
      tabIndex={0} // nothing in it can be pressed, but the keyboard must be able to scroll it
      keyExtractor={(_, index) => String(index)}
      alwaysBounceVertical={false}
      ListHeaderComponent={
        <Text style={styles.intro}>
          {`${translate('theFollowing')} ${things} ${translate('ProductsNotAddedtoCartMsg')}`}
        </Text>
      }
      renderItem={({ item: { imageName, productDescription, sku, message } }) => (
        <View style={styles.product}>
          <View style={styles.head}>
            <View style={styles.ground}>
              {!!imageName && <DecorativeImage source={{ uri: imageName }} style={styles.picture} />}
            </View>
            <View style={styles.names}>
              <Text numberOfLines={2} style={styles.description}>
                {productDescription}
              </Text>
              <Text style={styles.sku}>{sku}</Text>
            </View>
          </View>
          <View style={styles.reason}>
            <View style={styles.bar} />
            <DecorativeImage source={images.CircleError} style={styles.icon} />
            <Text style={styles.message}>{message}</Text>
          </View>
        </View>
      )}
    />
  );
}

const edge = widthScale(isTablet ? 24 : 16);

const styles = StyleSheet.create({
  banner: { width: normalize(808), maxWidth: '90%' },
  intro: { paddingHorizontal: edge, paddingVertical: 12, ...textRegular(14), lineHeight: textSize(24) },
  product: {
    gap: 12,
    paddingVertical: 12,
    paddingRight: edge,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  ground: {
    width: normalize(64),
    height: normalize(64),
    alignItems: 'center',
    justifyContent: 'center',
    borderTopRightRadius: normalize(32),
    borderBottomRightRadius: normalize(32),
    backgroundColor: 'rgba(242,214,196,0.24)',
  },
  picture: {
    width: normalize(48),
    height: normalize(48),
    borderRadius: normalize(24),
    resizeMode: 'contain',
  },
  names: { flex: 1, gap: 2 },
  description: textBold(14),
  sku: textBold(12, colors.grey),
  reason: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingLeft: edge },
  bar: { width: 4, minHeight: 32, alignSelf: 'stretch', borderRadius: 2, backgroundColor: colors.error },
  icon: { width: normalize(17), height: normalize(17), resizeMode: 'contain', tintColor: colors.error },
  message: { flex: 1, ...textRegular(12, colors.black) },
});
