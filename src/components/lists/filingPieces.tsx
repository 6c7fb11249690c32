import { ReactNode } from 'react';
import { Pressable, StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import type { ShoppingListInfo } from '#/api/lists';
import { images } from '#/foundation/images';
import { lineTotal } from '#/foundation/quantity';
import { colors, normalize, textBold } from '#/foundation/theme';
import type { UnitKind } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { DecorativeImage } from '../controls/DecorativeImage';
import { pressedBySpace } from '../controls/spaceBar';
import { counterOf } from '../products/CartCounters';
import { nameOf } from './lists';
import type { Filing } from './useFiling';

// The pieces that the phone's and the tablet's add-to-list dialogs share.

export const stepTitle = ({ step }: Filing) =>
  translate(step === 'quantity' ? 'Step1SelectQuantity' : 'Step2SelectShoppingList');

/** The counter of one unit, and its total where price and weight are known. */
export function quantityOf({ product, quantities, setQuantities }: Filing, unit: UnitKind) {
  const counter = counterOf({ row: product, quantities, onChange: setQuantities }, unit);
  const total = product.pricesNotAvailable ? null : lineTotal(product, unit, counter.value);
  return { counter, total: total === null ? null : currencyFormat(total, true) };
}

export function StepIndicator({ filing }: { filing: Filing }) {
  const isSecond = filing.step === 'lists';
  return (
    <View aria-hidden style={styles.steps}>
      <StepNumber text="1" isReached />
      {isSecond ? (
        <View style={[styles.line, styles.reached]} />
      ) : (
        <DecorativeImage source={images.DottedLine} style={styles.line} />
      )}
      <StepNumber text="2" isReached={isSecond} />
    </View>
  );
}

const StepNumber = ({ text, isReached }: { text: string; isReached: boolean }) => (
  <View style={[styles.circle, isReached && styles.reached]}>
    <Text style={[styles.number, isReached && styles.reachedNumber]}>{text}</Text>
  </View>
);

type ListChoiceProps = {
  filing: Filing;
  list: ShoppingListInfo;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
};

export function ListChoice({ filing, list, style, children }: ListChoiceProps) {
  const toggle = () => filing.toggle(list);
  return (
    <Pressable
      role="checkbox"
      aria-label={`${nameOf(list)}, ${itemsText(list.templateItemCount ?? 0)}`}
      aria-checked={filing.isChosen(list)}
      onPress={toggle}
      {...pressedBySpace(toggle)}
      style={style}
    >
      {children}
    </Pressable>
  );
}

const edge = normalize(28);

const styles = StyleSheet.create({
  steps: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  circle: {
    minWidth: edge,
    minHeight: edge,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.grayScale2,
    borderRadius: edge,
  },
  reached: { borderColor: colors.seaGreen, backgroundColor: colors.seaGreen },
  number: textBold(14, colors.grayScale3),
  reachedNumber: { color: colors.white },
  line: { width: normalize(80), height: 2 },
});
