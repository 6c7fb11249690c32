/*
 * Shows a dialog that lists products as radio options, each marked as being in the receipt or not,
 * with one more option for none of them. The choice is held as a position in `data` and is turned
 * back into a product, or null, when Done is pressed.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { RadioGroup } from '#/components/controls/RadioGroup';
import { Dialog, dialogTexts } from '#/components/layers/Dialog';
import { colors } from '#/foundation/theme';
import { translate } from '#/texts';

type MultipleItemsFoundProps = {
  data: readonly CatalogProduct[];
  /** null: none of them is the right one. */
  onDone: (product: CatalogProduct | null) => void;
  /**
   * Runs for the cross and for Cancel alike, and leaves `onDone` uncalled.
   */
  onPressCross: () => void;
};

/** The choice among the products that share a barcode. */
export function MultipleItemsFound({ data, onDone, onPressCross }: MultipleItemsFoundProps) {
  // The first product has position 0, so a missing choice has to be tested against null and not by
  // truthiness.
  const [chosen, setChosen] = useState<number | null>(null);
  const products = data.map(({ productDescription, inReceipt }, index) => ({
    value: index,
    label: (
      <>
        <Text style={dialogTexts.bold}>{productDescription}</Text>
        {' - '}
        <Text style={inReceipt ? styles.inReceipt : styles.notInReceipt}>
          {`(${translate(inReceipt ? 'inReceipt' : 'notInReceipt')})`}
        </Text>
      </>
    ),
  }));
  const buttons = [
    { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
    {
      text: translate('Done').toUpperCase(),
      disabled: chosen === null,
      // The last option has the value `data.length`. With 3 products, 0 to 2 pick a product, while
      // 3 finds nothing in `data` and is reported as null.
      onPress: () => chosen !== null && onDone(data[chosen] ?? null),
    },
  ];
  return (
    <Dialog title={translate('multipleItemsRetuned')} onClose={onPressCross} buttons={buttons} width={400}>
      <Text style={dialogTexts.message}>{translate('barcodeAsssignedToMultipleItemsMsg')}</Text>
      <RadioGroup
        isColumn
        options={[...products, { value: data.length, label: translate('noneOftheseItemAreCorrect') }]}
        selected={chosen}
        onSelect={setChosen}
      />
    </Dialog>
  );
}

const styles = StyleSheet.create({
  inReceipt: { color: colors.seaGreen },
  notInReceipt: { color: colors.errorText },
});
