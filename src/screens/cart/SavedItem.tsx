import { StyleSheet, Text, View } from 'react-native';

import type { SavedProduct } from '#/api/cart';
import { Button } from '#/components/controls/Button';
import { IconButton } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { UnitPrice } from '#/components/products/CartCounters';
import { ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { nameFor, unitsOf } from '#/ordering/productRow';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { LineFacts, look } from './pieces';
import type { Cart } from './useCart';

export const SavedHead = ({ cart }: { cart: Cart }) => (
  <View style={[look.row, styles.head]}>
    <View style={look.fill}>
      <Text role="heading" style={look.bold}>
        {isTablet ? translate('savedForLater') : translate('saveForLater').toUpperCase()}
      </Text>
      {isTablet && <Text style={look.small}>{itemsText(cart.saveForLaterList.length)}</Text>}
    </View>
    {isTablet ? (
      <Button {...withPlus} buttonText={translate('ADDALLTOCART')} onButtonPress={cart.onPressAddAllToCart} />
    ) : (
      <TextLink isInline text={translate('ADDALLTOCART')} onPress={cart.onPressAddAllToCart} />
    )}
  </View>
);

const withPlus = { isEmptyButton: true, icon: images.Plus, iconColor: colors.blueShade };

export function SavedItem({ item, cart }: { item: SavedProduct; cart: Cart }) {
  const open = () => cart.openSaved(item);
  const remove = { name: nameFor(item, translate('Delete')), onPress: () => cart.removeSaved(item) };
  const moveText = isTablet ? translate('AddToCart').toUpperCase() : translate('MoveToCart');
  const move = () => cart.moveSaved(item);
  return (
    <View style={isTablet ? styles.card : [styles.row, look.ruleBelow]}>
      <ProductRow
        picture={<ProductPicture uri={item.imageName} size={isTablet ? 56 : 72} onPress={open} />}
        facts={
          <LineFacts product={item} hidesMarks={isTablet} onPress={open}>
            {isTablet &&
              unitsOf(item.pricesNotAvailable ? {} : item).map((unit) => (
                <UnitPrice key={unit} row={item} unit={unit} prices="amounts" />
              ))}
          </LineFacts>
        }
      />
      {isTablet ? (
        <View style={[look.row, styles.buttons]}>
          <IconButton picture="Trash" size={18} {...remove} />
          <Button {...withPlus} buttonText={moveText} name={nameFor(item, moveText)} onButtonPress={move} />
        </View>
      ) : (
        <View style={[look.row, styles.links]}>
          <TextLink text={translate('Delete')} {...remove} />
          <TextLink text={moveText} name={nameFor(item, moveText)} onPress={move} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: {
    marginTop: 20,
    paddingHorizontal: isTablet ? 0 : 16,
    backgroundColor: isTablet ? undefined : colors.grayBlueShed,
  },
  row: { width: '100%', paddingHorizontal: 16 },
  card: {
    width: '48.75%',
    justifyContent: 'space-between',
    marginTop: 12,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  buttons: { flexWrap: 'wrap', justifyContent: 'space-between', paddingBottom: 12 },
  links: { justifyContent: 'space-evenly', marginTop: -8 },
});
