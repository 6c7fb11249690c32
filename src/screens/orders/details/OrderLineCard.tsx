/*
 * Lays out one line for the phone list: picture, facts and quantities, then either received
 * figures or counters that edit the cart. The stage kind decides which parts appear. At stages
 * other than a receipt, each counter reads its value from inCart and writes through setQuantity,
 * both supplied by useCartLine, so the card holds no copy of the quantities.
 */
import { StyleSheet, Text, View } from 'react-native';

import { TextLink } from '#/components/controls/TextLink';
import { openProductDetails } from '#/components/navigation';
import { lineCounterOf, totalOf } from '#/components/orders/TabOrderLine';
import { AddItemNote } from '#/components/products/AddItemNote';
import {
  PriceLine,
  ProductFacts,
  ProductPicture,
  ProductRow,
  QuantityRow,
} from '#/components/products/ProductCells';
import { codesOf } from '#/components/products/productCodes';
import type { Quantity } from '#/foundation/quantity';
import { colors, normalize, textBold } from '#/foundation/theme';
import { canBeOrdered, marksOf, UnitKind, unitLabel } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { hidesEaches } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { ImagesLink } from './ImagesLink';
import { badgesOf, orderedColor, quantityLine } from './lines';
import { ReceivedDetails } from './ReceivedDetails';
import { offersReorder } from './stages';
import { LineProps, useCartLine } from './useCartLine';

/** A line of an order on phones. */
export function OrderLineCard(props: LineProps) {
  const { line, row, kind, orderedAt, onReorder, onImages } = props;
  const { inCart, setQuantity, locked } = useCartLine(props);
  const hidesEach = useAppSelector(hidesEaches);
  const name = line.productDescription ?? '';
  // For product id 0 neither the picture nor the name gets a press handler.
  const open = line.productId === 0 ? undefined : () => openProductDetails({ data: line });
  // An empty string drops the whole text element, so a stage without quantities leaves no blank
  // row.
  const quantities = quantityLine(line, kind, 'phone', orderedAt);
  // Shared by both counters, which add their own unit and value after the spread. The cs counter
  // is drawn at each stage but the receipt; the ea counter also needs showEachCartQuantity on the
  // line and hidesEach off in the store.
  const unit = { line, row, locked, setQuantity };
  // The reorder link needs a stage that offers it and a line that can be ordered. Its accessible
  // name begins with the product, because the visible words are the same on each card.
  return (
    <View style={styles.card}>
      <ProductRow
        picture={<ProductPicture uri={line.imageName} badges={badgesOf(line, kind, inCart)} onPress={open} />}
        facts={
          <ProductFacts name={name} facts={codesOf(line)} marks={marksOf(line)} onPress={open}>
            {kind === 'RECEIPT' && line.receiptItemRejectionImages && (
              <ImagesLink of={name} images={line.receiptItemRejectionImages} onPress={onImages} />
            )}
          </ProductFacts>
        }
      >
        {quantities !== '' && (
          <Text style={[styles.quantities, kind === 'ORDER' && styles.ordered]}>{quantities}</Text>
        )}
        {Boolean(line.previousOrderItemNote) && <AddItemNote data={line.previousOrderItemNote} disable />}
        {kind === 'RECEIPT' ? (
          <ReceivedDetails line={line} />
        ) : (
          <>
            <Unit {...unit} unit="cs" value={inCart.caseQuantity} />
            {line.showEachCartQuantity && !hidesEach && (
              <Unit {...unit} unit="ea" value={inCart.eachQuantity} />
            )}
          </>
        )}
        {offersReorder(kind) && canBeOrdered(line) && (
          <TextLink
            text={translate('ReOrder')}
            name={`${name}, ${translate('ReOrder')}`}
            onPress={() => onReorder(line)}
            style={styles.reorder}
          />
        )}
      </ProductRow>
    </View>
  );
}

type UnitProps = Pick<LineProps, 'line' | 'row'> & {
  unit: UnitKind;
  value: Quantity;
  locked: boolean;
  setQuantity: (unit: UnitKind, quantity: Quantity) => boolean;
};

/**
 * One counter with its price and total. The unit selects the price, the label, the counter
 * settings and the total, so it must be the unit that value was read for.
 */
function Unit({ line, row, unit, value, locked, setQuantity }: UnitProps) {
  // The flag pricesNotAvailable overrides whatever prices the line carries. A numeric price of 0
  // is treated like null further down, so only the unit label appears and no zero amount.
  const price = line.pricesNotAvailable ? null : unit === 'cs' ? line.casePrice : line.eachPrice;
  return (
    <QuantityRow
      price={
        // Without a price the unit alone tells the two counters apart.
        price ? (
          <PriceLine price={currencyFormat(price, true)} unit={unitLabel(line, unit)} />
        ) : (
          <Text style={styles.quantities}>{unitLabel(line, unit)}</Text>
        )
      }
      circle={{
        ...lineCounterOf(line, unit, row),
        value,
        stopOnZero: true,
        // Typed text and counter steps take the same path into the cart. Both handlers return the
        // boolean of setQuantity to the counter; a body in braces without a return would lose it.
        onChangeText: (text) => setQuantity(unit, text),
        onPressCounter: (_, next) => setQuantity(unit, next),
      }}
      locked={locked}
      total={totalOf(line, unit, value)}
    />
  );
}

/**
 * Cards lack a top border so that stacked neighbours share a single line instead of a double one.
 * The negative right margin of the reorder link offsets the padding of the card, so change these
 * two together.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: normalize(12),
    paddingHorizontal: normalize(12),
    borderWidth: 1,
    borderTopWidth: 0,
    borderColor: colors.rule,
    backgroundColor: colors.white,
  },
  quantities: textBold(13, colors.black),
  ordered: { color: orderedColor },
  reorder: { alignSelf: 'flex-end', marginVertical: -8, marginRight: -normalize(12) },
});
