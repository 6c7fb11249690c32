import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { OrderValidationResult } from '#/api/checkout';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TextLink } from '#/components/controls/TextLink';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { AddItemNote } from '#/components/products/AddItemNote';
import { counterOf, UnitPrice } from '#/components/products/CartCounters';
import { ProductPicture, ProductRow, QuantityRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { lineTotal, numberOf } from '#/foundation/quantity';
import { colors, normalize } from '#/foundation/theme';
import { CartQuantities, ownQuantities } from '#/ordering/cartEdits';
import { nameFor, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { useIsOnline } from '#/store/online';
import { translate } from '#/texts';

import { LineFacts, look } from '../pieces';
import type { Corrections } from './corrections';
import { ErrorProduct, kindOf, noteResultOf, resultLines } from './findings';

type ProblemProductProps = {
  product: ErrorProduct;
  /** Entered, and not yet accepted by the service. */
  quantities?: CartQuantities;
  note?: string | null;
  locked: boolean;
  canDelete: boolean;
  corrections: Corrections;
};

export const ProblemProduct = memo(function ProblemProduct(props: ProblemProductProps) {
  const { product, locked, canDelete, corrections } = props;
  const [popUpVisible, setPopUpVisible] = useState(false);
  const hasMenu = !isTablet && canDelete && !locked;
  const remove = () => corrections.changeQuantities(product, { caseQuantity: 0, eachQuantity: 0 }, false);
  return (
    <View style={look.ruleBelow}>
      <ProductRow
        picture={<ProductPicture uri={product.imageName} size={72} />}
        facts={
          <LineFacts product={product} hidesMarks onMenu={hasMenu ? () => setPopUpVisible(true) : undefined}>
            {isTablet && (
              <TextLink
                isInline
                text={translate('Delete')}
                name={nameFor(product, translate('Delete'))}
                disabled={!canDelete || locked}
                onPress={remove}
              />
            )}
          </LineFacts>
        }
        quantities={<Counters {...props} />}
      >
        {noteResultOf(product) && <NoteBox {...props} />}
        {product.errorsData.map((result, index) => (
          <ResultLine key={index} result={result} product={product} />
        ))}
      </ProductRow>
      {popUpVisible && (
        <PopUpMenu
          data={[{ displayName: translate('Delete'), onPressAction: remove }]}
          onCancelPress={() => {
            setPopUpVisible(false);
            corrections.closeMenu();
          }}
        />
      )}
    </View>
  );
});

function NoteBox({ product, note, locked, corrections }: ProblemProductProps) {
  const { shownNotes } = corrections;
  return (
    <AddItemNote
      status
      autoFocus={!shownNotes.has(product.productId)}
      isItemNoteText
      data={note}
      editable={!locked}
      onChangeText={(text) => corrections.typeNote(product, text)}
      onChangeItemNote={() => corrections.leaveNote(product)}
    />
  );
}

function Counters({
  product,
  quantities = ownQuantities(product),
  locked,
  corrections,
}: ProblemProductProps) {
  const isOffline = !useIsOnline() && isTablet;
  const [first] = product.errorsData;
  const hasPrices = !product.pricesNotAvailable;
  const onChange = (next: CartQuantities, isTyped: boolean) =>
    corrections.changeQuantities(product, next, isTyped);
  return unitsOf(product).map((unit) => {
    const counter = counterOf({ row: product, quantities, onChange }, unit);
    const quantity = numberOf(counter.value);
    const text = currencyFormat(lineTotal(product, unit, quantity) ?? 0, true);
    return (
      <QuantityRow
        key={unit}
        price={hasPrices ? <UnitPrice row={product} unit={unit} prices="amounts" /> : undefined}
        counter={{
          ...counter,
          mark: first && kindOf(first),
          showTrash: isTablet ? quantity < 2 : quantity <= 1,
          onBlur: () => void corrections.leaveField(product),
        }}
        locked={locked || isOffline}
        total={hasPrices ? { label: `*${translate('Total1')}`, text } : undefined}
      />
    );
  });
}

export function ResultLine({ result, product }: { result: OrderValidationResult; product?: ErrorProduct }) {
  const kind = kindOf(result);
  return (
    <View style={[look.row, styles.result, styles[kind]]}>
      <DecorativeImage
        source={kind === 'warning' ? images.TriangleError : images.CircleError}
        style={[styles.mark, { tintColor: colors[kind] }]}
      />
      <View style={styles.lines}>
        {resultLines(result, product).map((line) => (
          <Text key={line} style={look.plain}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  result: { padding: 12, borderWidth: 1, borderRadius: normalize(8) },
  warning: { borderColor: colors.warning, backgroundColor: `${colors.warning}1A` },
  error: { borderColor: colors.error, backgroundColor: `${colors.error}14` },
  mark: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  lines: { flex: 1, gap: 4 },
});
