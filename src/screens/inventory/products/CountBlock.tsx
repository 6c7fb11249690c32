import { ComponentProps, ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Counter } from '#/components/quantities/QuantityField';
import { PriceLine, QuantityRow } from '#/components/products/ProductCells';
import { colors, FONT_FAMILY, textRegular } from '#/foundation/theme';
import type { CountEdit } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';

/** The names of a row's fields for its cases and for its eaches. */
export const countUnits = {
  cs: {
    column: 0,
    unit: 'unitOfMeasure',
    price: 'casePrice',
    isMissing: 'casePriceUnavailable',
    lastClosed: 'lastClosedCaseInvCount',
  },
  ea: {
    column: 1,
    unit: 'splitUnitOfMeasure',
    price: 'eachPrice',
    isMissing: 'eachPriceUnavailable',
    lastClosed: 'lastClosedEachInvCount',
  },
} as const;

export const countName = (row: ProductRow, kind: CountKind) =>
  [row.productDescription, row[countUnits[kind].unit]].filter(Boolean).join(', ');

type CountBlockProps = Omit<
  ComponentProps<typeof Counter>,
  'isInventory' | 'onChangeText' | 'onPressCounter'
> & {
  /** False refuses the edit. */
  onEdit: (edit: CountEdit) => boolean;
  /** Neither buttons nor typing. */
  isLocked?: boolean;
  /** The price and its unit; a null price shows what is missing. */
  price?: { text: string | null; unit?: string | null; missing: string };
  /** What the count is worth. */
  worth?: string;
  /** Beside the field instead of a price, such as what can be moved. */
  beside?: ReactNode;
  /** The price above the field and its worth below, in a column whose width the parent gives. */
  isStacked?: boolean;
};

/** Counts a product in one of its units. */
export function CountBlock(props: CountBlockProps) {
  const { onEdit, isLocked, price, worth, beside, isStacked, ...field } = props;
  const counter = {
    ...field,
    isInventory: true,
    onChangeText: (typed: string) => onEdit({ typed }),
    onPressCounter: onEdit,
  };
  const priceLine = price && <PriceLine price={price.text} unit={price.unit} missing={price.missing} />;
  const note = beside !== undefined && <Text style={styles.text}>{beside}</Text>;
  if (isStacked)
    return (
      <View style={styles.texts}>
        <View style={styles.above}>
          {priceLine}
          {note}
        </View>
        <Counter {...counter} stretches />
        <Text style={[styles.text, styles.below]}>{worth}</Text>
      </View>
    );
  return (
    <QuantityRow
      price={
        <View style={styles.texts}>
          {priceLine}
          {note}
          {worth !== undefined && <Text style={[styles.text, styles.worth]}>{worth}</Text>}
        </View>
      }
      locked={isLocked}
      counter={counter}
    />
  );
}

const styles = StyleSheet.create({
  texts: { gap: 2 },
  text: textRegular(13, colors.grayScale3),
  above: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  below: { textAlign: 'right', fontFamily: FONT_FAMILY.LatoItalic },
  worth: { color: colors.blackShade },
});
