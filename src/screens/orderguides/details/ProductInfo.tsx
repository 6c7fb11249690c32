import { ReactNode } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';

import { IconButton } from '#/components/controls/IconButton';
import { picturedCodesOf } from '#/components/products/productCodes';
import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';
import { translate } from '#/texts';

import { latestOrderText, titleOf } from './details';
import { sectionText } from './Section';
import type { Details } from './useProductDetails';

type ProductInfoProps = {
  details: Details;
  /** At the upper right. */
  corner?: ReactNode;
  /** The prices. */
  children: ReactNode;
};

/** The product's names and codes, and its last order. */
export function ProductInfo({ details: { product, detail }, corner, children }: ProductInfoProps) {
  const { categoryName, distributionCenterName } = product;
  const codes = picturedCodesOf(product).filter(({ text }) => text);
  const lastOrdered = latestOrderText(product, detail);
  return (
    <View style={styles.info}>
      <View style={styles.head}>
        <View style={styles.names}>
          {Boolean(categoryName) && <Text style={sectionText.small}>{categoryName}</Text>}
          <Text role="heading" style={styles.title}>
            {titleOf(product)}
          </Text>
          {Boolean(distributionCenterName) && <Text style={sectionText.small}>{distributionCenterName}</Text>}
        </View>
        {corner}
      </View>
      {codes.length > 0 && (
        <View style={styles.codes}>
          {codes.map(({ picture, label, text }) => (
            <View key={picture} style={styles.code}>
              <Image source={images[picture]} aria-label={label} style={styles.icon} />
              <Text style={[sectionText.plain, styles.centred]}>{text}</Text>
            </View>
          ))}
        </View>
      )}
      {lastOrdered !== null && <Text style={sectionText.small}>{lastOrdered}</Text>}
      {children}
    </View>
  );
}

/** Filled while the product is in a list. */
export function Star({ details, onPress }: { details: Details; onPress: () => void }) {
  if (!details.mayManageLists) return null;
  const isListed = details.lists.length > 0;
  return (
    <IconButton
      picture={isListed ? 'FilledStar' : 'Star'}
      name={translate('addToShoppingList')}
      color={isListed ? colors.pink : colors.grayScale3}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  info: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', alignItems: 'flex-start' },
  names: { flex: 1, gap: 4 },
  title: textBold(19),
  codes: {
    flexDirection: 'row',
    gap: 8,
    padding: 10,
    borderRadius: normalize(8),
    backgroundColor: colors.screenBackground,
  },
  code: { flex: 1, alignItems: 'center', gap: 4 },
  icon: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.grayScale3 },
  centred: { textAlign: 'center' },
});
