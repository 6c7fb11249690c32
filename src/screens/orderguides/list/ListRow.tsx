/*
 * Draws one product of a list, either to be ordered or to be picked for a barcode. ListRow chooses
 * between the two by the presence of onPick. The order row reads its cart quantities itself and
 * writes changes through editCart, with different rules for tablet and phone. The pick row has no
 * counters and acts as a radio button. Other presses go to the parent through callbacks that
 * receive the row.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { pressedBySpace } from '#/components/controls/spaceBar';
import { CartCounters } from '#/components/products/CartCounters';
import { CatalogFacts, OfferLink } from '#/components/products/CatalogFacts';
import { ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import type { CartQuantities } from '#/ordering/cartEdits';
import { editCart, useCartQuantities } from '#/ordering/cartWrites';
import { canBeOrdered, isInCart, nameFor } from '#/ordering/productRow';
import { titled, translate } from '#/texts';

import type { ListedProduct } from './listRules';

type ListRowProps = {
  row: ListedProduct;
  /**
   * Handed back through onFocus, so that the parent knows which row has the focus.
   */
  index: number;
  /** Given while a barcode is being assigned: the row is there to be picked. */
  onPick?: (row: ListedProduct) => void;
  isPicked: boolean;
  isForShoppingList: boolean;
  isConnected: boolean;
  mayOrder: boolean;
  mayAddToLists: boolean;
  addToLists: (row: ListedProduct) => void;
  openDetails: (row: ListedProduct) => void;
  openOffer: (row: ListedProduct, askedAt: number) => void;
  onFocus?: (index: number) => void;
};

/**
 * memo compares props shallowly, so the parent must pass the same callback objects between renders
 * for it to save work. They take the row or index as an argument, which lets one function serve
 * many rows.
 */
export const ListRow = memo(function ListRow(props: ListRowProps) {
  // Passed again by name because the check narrows the type of props.onPick, not that of the
  // spread.
  return props.onPick ? <RowToPick {...props} onPick={props.onPick} /> : <RowToOrder {...props} />;
});

function RowToOrder({ row, index, isForShoppingList, isConnected, mayOrder, ...props }: ListRowProps) {
  const { mayAddToLists, addToLists, openDetails, openOffer, onFocus } = props;
  const quantities = useCartQuantities(row, row.askedAt);
  const inCart = isInCart(quantities);
  // On a tablet a product that cannot be ordered keeps its counters while it is in the cart, but
  // locked, so the quantity stays visible. On a phone disableCartQuantity alone hides them, and
  // they are not locked. Without mayOrder neither shows any.
  const hasCounters = mayOrder && (isTablet ? canBeOrdered(row) || inCart : !row.disableCartQuantity);
  const change = (next: CartQuantities) =>
    isTablet ? editCart('batch', row, next, row) : editCart('line', row, next);

  const badge = (isTablet ? titled : translate)('INTHECART');
  const addName = nameFor(row, translate('addToShoppingList'));
  // On a shopping list the picture does not react to presses, while the facts still open the
  // details.
  return (
    <View style={styles.row}>
      <ProductRow
        picture={
          <ProductPicture
            uri={row.imageName}
            badges={inCart ? [{ text: badge }] : undefined}
            onPress={isForShoppingList ? undefined : () => openDetails(row)}
          />
        }
        facts={
          <View style={styles.besideStar}>
            <View style={styles.facts}>
              <CatalogFacts row={row} showsCategory={!isTablet} onPress={() => openDetails(row)}>
                <OfferLink row={row} onPress={() => openOffer(row, row.askedAt)} />
                {isForShoppingList && mayAddToLists && (
                  <TextLink
                    isInline
                    text={translate('addToShoppingList')}
                    name={addName}
                    onPress={() => addToLists(row)}
                  />
                )}
              </CatalogFacts>
            </View>
            {mayAddToLists && (
              <IconButton
                picture={isTablet ? 'CalendarPlus' : 'Star'}
                name={addName}
                size={18}
                color={null}
                onPress={() => addToLists(row)}
                style={styles.star}
              />
            )}
          </View>
        }
        quantities={
          <View style={styles.counters}>
            {hasCounters && (
              <CartCounters
                row={row}
                index={index}
                quantities={quantities}
                onChange={change}
                look={isTablet ? 'circle' : 'box'}
                totalLabel={isTablet ? undefined : `*${translate('Total1')}`}
                locked={isTablet && !(canBeOrdered(row) && isConnected)}
                onFocus={() => onFocus?.(index)}
              />
            )}
          </View>
        }
      />
    </View>
  );
}

function RowToPick({
  row,
  isPicked,
  onPick,
  openOffer,
}: ListRowProps & Required<Pick<ListRowProps, 'onPick'>>) {
  // One handler for the row, its key handling and the picture, so they pick alike.
  const pick = () => onPick(row);
  // OfferLink stands outside the Pressable, so opening an offer does not pick the row. In the
  // label, filter(Boolean) drops a missing part: "Milk, North" becomes "Milk" without a centre
  // name.
  return (
    <View style={[styles.row, isPicked && styles.picked]}>
      <Pressable
        role="radio"
        aria-checked={isPicked}
        aria-label={[row.productDescription, row.distributionCenterName].filter(Boolean).join(', ')}
        onPress={pick}
        {...pressedBySpace(pick)}
        style={styles.besideCheck}
      >
        <ProductRow
          picture={<ProductPicture uri={row.imageName} onPress={pick} />}
          facts={<CatalogFacts row={row} showsCategory={!isTablet} />}
        />
        {isPicked && <DecorativeImage source={images.GreenTick} style={styles.check} />}
      </Pressable>
      <OfferLink row={row} onPress={() => openOffer(row, row.askedAt)} />
    </View>
  );
}

/**
 * Used for both the tick and the padding that reserves its room. The padding is there before the
 * row is picked, so the text does not shift when the tick appears.
 */
const check = normalize(24);

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16 },
  besideStar: { flexDirection: 'row', alignItems: 'flex-start' },
  facts: { flex: 1 },
  star: { width: TOUCH_TARGET, marginRight: -12 }, // the picture, not its touch target, ends with the counters
  counters: { gap: 8 },
  picked: { backgroundColor: colors.shallowGreen },
  besideCheck: { paddingRight: check },
  check: { position: 'absolute', right: 0, bottom: 12, width: check, height: check },
});
