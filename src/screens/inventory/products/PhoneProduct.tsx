import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { ProductCard } from './ProductCard';
import { CountingProps, ProductCounts } from './ProductCounts';
import { lastClosed, ProductInfo } from './ProductInfo';

type PhoneProductProps = CountingProps & {
  onMore?: (row: ProductRow) => void;
  /** Selects or deselects the product. */
  onToggle?: (row: ProductRow) => void;
  isChosen?: boolean;
};

/** A product as phones list and count it. Only its own count, or another place in the list, re-renders it. */
export const PhoneProduct = memo(function PhoneProduct(props: PhoneProductProps) {
  const { row, onMore, onToggle, isChosen = false } = props;
  const login = useLoginInfo();
  const info = (
    <ProductInfo row={row} notes={[lastClosed(row, login, true)]} onMenu={onMore && (() => onMore(row))} />
  );
  return (
    <ProductCard isChosen={isChosen}>
      {onToggle ? (
        <Pressable
          role="checkbox"
          aria-checked={isChosen}
          aria-label={row.productDescription ?? ''}
          onPress={() => onToggle(row)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          {info}
          {isChosen && <DecorativeImage source={images.GreenTick} style={styles.check} />}
        </Pressable>
      ) : (
        info
      )}
      <View style={styles.counts}>
        <Text style={styles.label}>{`${translate('NewQty')}:`}</Text>
        <ProductCounts {...props} form="phone" />
      </View>
    </ProductCard>
  );
});

const styles = StyleSheet.create({
  pressed: { opacity: 0.6 },
  check: { position: 'absolute', right: 0, bottom: 8, width: normalize(24), height: normalize(24) },
  counts: { gap: 8, paddingBottom: 12 },
  label: textBold(12, colors.grayScale3),
});
