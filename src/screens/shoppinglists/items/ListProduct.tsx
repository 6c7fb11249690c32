/*
 * Draws one product of a shopping list: picture, facts, counters and links. The mode decides what
 * the counters write to: in 'cart' a change goes to editCart, in the two other modes to
 * enterDefaults, which receives the row's default quantities. The quantities in the cart are read
 * here for each row, while everything else comes in as props. The component is memoized, so a row
 * renders again when one of its props or its own cart quantities change, and callers have to pass
 * stable functions.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { IconButton } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { OfferLink } from '#/components/products/CatalogFacts';
import { ProductFacts, ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { picturedCodesOf } from '#/components/products/productCodes';
import { isTablet } from '#/foundation/device';
import { colors, textBold } from '#/foundation/theme';
import type { CartQuantities } from '#/ordering/cartEdits';
import { editCart, useCartQuantities } from '#/ordering/cartWrites';
import {
  canBeOrdered,
  isInCart,
  lastOrderedText,
  marksOf,
  nameFor,
  unitLabel,
  unitsOf,
} from '#/ordering/productRow';
import { whenOnline } from '#/store/online';
import { TextKey, titled, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { ListCounters } from './ListCounters';
import { defaultsOf, ListRow } from './listItems';

/** The same for every row of a list. Each function must stay the same, or all rows render at every digit. */
export type RowContext = {
  askedAt: number;
  /**
   * 'defaults' and 'oneDefault' both edit default quantities. They differ in the tablet's links,
   * where 'oneDefault' has no delete link.
   */
  mode: 'cart' | 'defaults' | 'oneDefault';
  isConnected: boolean;
  mayOrder: boolean;
  mayManage: boolean;
  openDetails: (row: ListRow) => void;
  openOffer: (row: ListRow) => void;
  askToDelete: (row: ListRow) => void;
  /**
   * Gets the new quantities of the row while defaults are edited; editDefaults below starts the
   * editing of one row.
   */
  enterDefaults: (row: ListRow, quantities: CartQuantities) => void;
  editDefaults: (row: ListRow) => void;
  addToCart: (row: ListRow) => void;
  onChange: () => void;
  onFocus: (index: number) => void;
  /** Phones only. */
  openMenu?: (row: ListRow) => void;
};

/**
 * `pending` holds default quantities that were entered but not saved, and is undefined for a row
 * without any.
 */
type ListProductProps = RowContext & { row: ListRow; index: number; pending: CartQuantities | undefined };

export const ListProduct = memo(function ListProduct(props: ListProductProps) {
  const { row, index, pending, askedAt, mode, isConnected, openDetails, enterDefaults, onChange, onFocus } =
    props;
  const inCart = useCartQuantities(row, askedAt);
  const editsCart = mode === 'cart';
  // Ordering and managing are separate rights. A user who may manage but not order sees no
  // counters in 'cart' mode, yet gets them when editing defaults. A product that cannot be ordered
  // still has defaults to edit.
  const hasCounters = editsCart ? props.mayOrder && canBeOrdered(row) : props.mayManage;
  const isBadged = isInCart(inCart);

  // onChange comes first and closes the card of the last added product, whose quantities may no
  // longer be right. The result of the write is returned to the counters.
  function change(quantities: CartQuantities) {
    onChange();
    return editsCart ? editCart('listItem', row, quantities) : enterDefaults(row, quantities);
  }

  // While defaults are edited, unsaved quantities win over saved ones: with 2 cases saved and 3
  // typed, `pending` makes the counter show 3. The badge goes by the cart in every mode.
  return (
    <View style={styles.row}>
      <ProductRow
        picture={
          <ProductPicture
            uri={row.imageName}
            badges={isBadged ? [{ text: titled('INTHECART') }] : undefined}
            onPress={whenOnline(() => (isTablet || editsCart) && openDetails(row))}
          />
        }
        facts={<Facts {...props} />}
        quantities={
          hasCounters && (
            <>
              {isTablet && !editsCart && <Text style={styles.label}>{`${translate('defaultqty2')}:`}</Text>}
              <ListCounters
                {...{ row, index, inCart, isConnected }}
                defaults={editsCart ? null : (pending ?? defaultsOf(row))}
                onChange={change}
                onFocus={() => onFocus(index)}
              />
            </>
          )
        }
      >
        {isTablet ? <TabletLinks {...props} /> : editsCart && <PhoneLinks {...props} />}
      </ProductRow>
    </View>
  );
});

/**
 * The menu button needs both an openMenu, which tablets do not pass, and the right to manage.
 */
function Facts({ row, mode, mayManage, openDetails, openMenu }: ListProductProps) {
  const open = () => openDetails(row);
  const lastOrdered = lastOrderedText(row, isTablet ? { commaBetween: true } : { dateAlone: true });
  return (
    <ProductFacts
      name={row.productDescription ?? ''}
      source={row.distributionCenterName}
      facts={picturedCodesOf(row)}
      marks={marksOf(row)}
      notes={[defaultsText(row, mode === 'cart'), ...(lastOrdered ? [lastOrdered] : [])]}
      onPress={isTablet ? open : whenOnline(open)}
      onMenu={openMenu && mayManage ? () => openMenu(row) : undefined}
    />
  );
}

/** The saved defaults: "Default Qty : 2 CS, 1 EA" on phones, "Default Qty: 2CS, 1EA" on tablets. */
function defaultsText(row: ListRow, editsCart: boolean): string {
  // A quantity that is missing counts as 0, so 2 cases and no eaches read "2 CS, 0 EA" on a phone.
  // These are the saved defaults; what is being typed shows in the counters.
  const blank = isTablet ? '' : ' ';
  const { caseQuantity, eachQuantity } = defaultsOf(row);
  const units = unitsOf(row).map(
    (unit) => `${(unit === 'cs' ? caseQuantity : eachQuantity) ?? 0}${blank}${unitLabel(row, unit)}`,
  );
  return `${translate(isTablet || editsCart ? 'defaultqty2' : 'qtyOrderd')}${blank}: ${units.join(', ')}`;
}

/**
 * Shown in 'cart' mode. The name given to the trash button includes the product, so that a screen
 * reader can tell the rows' buttons apart.
 */
const PhoneLinks = ({ row, mayManage, askToDelete, openOffer }: ListProductProps) => (
  <View style={styles.links}>
    {mayManage && (
      <IconButton
        picture="Trash"
        name={nameFor(row, a11yLabel('delete'))}
        size={20}
        color={null}
        onPress={() => askToDelete(row)}
        style={styles.trash}
      />
    )}
    <OfferLink row={row} onPress={() => openOffer(row)} />
  </View>
);

function TabletLinks({ row, mode, mayManage, mayOrder, ...props }: ListProductProps) {
  // The visible text is the same on all rows; the spoken name adds the product.
  const link = (text: TextKey, action: (row: ListRow) => void) => (
    <TextLink
      isInline
      text={translate(text)}
      name={nameFor(row, translate(text))}
      onPress={() => action(row)}
    />
  );
  // The test that decides the cart badge is applied to the saved defaults here, so a row without
  // default quantities has no link to add them. In 'oneDefault' mode a user with both rights is
  // left with that link and the offer.
  return (
    <View style={styles.links}>
      {mayManage && mode !== 'oneDefault' && link('Delete', props.askToDelete)}
      {mayOrder && isInCart(defaultsOf(row)) && link('addDefaultQtyToCart', props.addToCart)}
      {mayManage && mode === 'cart' && link('updateDefaultQuantity', props.editDefaults)}
      <OfferLink row={row} onPress={() => props.openOffer(row)} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16 },
  trash: { marginLeft: -12 }, // its picture, not its touch target, lines up with the row's edge
  label: { textAlign: 'right', ...textBold(13, colors.grayScale3) },
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: isTablet ? 32 : 12, marginVertical: -8 },
});
