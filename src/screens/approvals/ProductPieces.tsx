import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { LineProduct } from '#/api/orders';
import { lineCounterOf, totalOf } from '#/components/orders/TabOrderLine';
import { PriceLine, ProductFacts, QuantityRow } from '#/components/products/ProductCells';
import { codesOf } from '#/components/products/productCodes';
import { isTablet } from '#/foundation/device';
import { numberOf, Quantity } from '#/foundation/quantity';
import { colors, normalize, textBold } from '#/foundation/theme';
import type { ChosenProduct } from '#/ordering/draft';
import { UnitKind, unitLabel, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { hidesEaches } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

// The product pieces shared by the phone's order lines and the replacement screens.

export type Product = Omit<LineProduct, 'previousOrderedCaseQuantity' | 'previousOrderedEachQuantity'>;

export const Facts = ({ product, onMenu }: { product: Product; onMenu?: () => void }) => (
  <ProductFacts name={product.productDescription ?? ''} facts={codesOf(product)} onMenu={onMenu} />
);

/** The units of a product that have a row. What is ordered always has one: nobody may approve it unseen. */
export const shownUnits = (product: ChosenProduct, hidesEach = false): readonly UnitKind[] =>
  numberOf(product.previousOrderedEachQuantity) > 0 ? ['cs', 'ea'] : unitsOf(hidesEach ? {} : product);

/** Without the each where the enterprise hides it. */
export const useShownUnits = (product: ChosenProduct) => shownUnits(product, useAppSelector(hidesEaches));

export const priceOf = (product: Product, unit: UnitKind) =>
  (unit === 'cs' ? product.casePrice : product.eachPrice) ?? 0;

type CountersProps = {
  product: ChosenProduct;
  cases: Quantity;
  eaches: Quantity;
  /** Its place in the list, for Next. */
  row?: number;
  locked: boolean;
  onChange?: (unit: UnitKind, quantity: Quantity) => void;
  onFocus?: () => void;
  onBlur?: () => void;
};

/** Price, counter and total of each unit. */
export function Counters({ cases, eaches, ...props }: CountersProps) {
  const hidesEach = useAppSelector(hidesEaches) && !isTablet;
  return shownUnits(props.product, hidesEach).map((unit) => (
    <UnitCounter key={unit} {...props} unit={unit} value={unit === 'cs' ? cases : eaches} />
  ));
}

type UnitCounterProps = Omit<CountersProps, 'product' | 'cases' | 'eaches'> & {
  product: Product;
  unit: UnitKind;
  value: Quantity;
};

function UnitCounter({ product, unit, value, row, locked, onChange, onFocus, onBlur }: UnitCounterProps) {
  const counter = lineCounterOf(product, unit, row ?? 0);
  const hidesButtons = isTablet && locked;
  // Tablets show a total also where there is no price.
  const total = totalOf(isTablet ? { ...product, pricesNotAvailable: false } : product, unit, value);
  return (
    <QuantityRow
      price={<Price product={product} unit={unit} />}
      counter={{
        ...counter,
        ...{ value, onFocus, onBlur, hideAdd: hidesButtons, hideMinus: hidesButtons },
        position: row === undefined ? undefined : counter.position,
        onChangeText: (text) => onChange?.(unit, text),
        onPressCounter: (_, next) => onChange?.(unit, next ?? 0),
      }}
      locked={locked}
      total={total && isTablet ? { ...total, label: `*${total.label}` } : total}
    />
  );
}

function Price({ product, unit }: { product: Product; unit: UnitKind }) {
  const label = unitLabel(product, unit);
  if (isTablet) {
    const text = unit === 'cs' ? product.formattedCasePrice : product.formattedEachPrice;
    const price = product.pricesNotAvailable ? null : (text ?? null);
    return <PriceLine price={price} unit={label.toLowerCase()} missing={translate('NA')} />;
  }
  // Without a price the unit alone tells the two counters apart.
  if (product.pricesNotAvailable) return <Text style={styles.unit}>{label}</Text>;
  return <PriceLine price={currencyFormat(priceOf(product, unit), true)} unit={label} />;
}

/** The frame around one product in a phone's list. */
export const ProductCard = ({ children }: { children: ReactNode }) => (
  <View style={styles.card}>{children}</View>
);

const styles = StyleSheet.create({
  unit: textBold(13),
  card: {
    marginHorizontal: normalize(12),
    marginBottom: normalize(12),
    paddingHorizontal: normalize(12),
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
});
