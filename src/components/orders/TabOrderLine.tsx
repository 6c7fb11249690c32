import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { LineProduct } from '#/api/orders';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { capOf, lineTotal, Quantity } from '#/foundation/quantity';
import { marksOf, nameFor, rebateText, UnitKind, unitLabel } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import {
  Badge,
  PriceLine,
  ProductFacts,
  ProductPicture,
  ProductRow,
  QuantityRow,
} from '../products/ProductCells';
import { picturedCodesOf } from '../products/productCodes';

type TabOrderLineProps = {
  /** Picture, name and facts are read from it. */
  line: LineProduct;
  badges?: readonly Badge[];
  /** A tap on picture and name. */
  onOpen?: () => void;
  /** Number, pack and brand one under the other. */
  stackFacts?: boolean;
  quantityLine?: string;
  quantityColor?: string;
  underPicture?: ReactNode;
  underFacts?: ReactNode;
  underRow?: ReactNode;
  /** A `TabOrderUnit` for each unit. */
  children: ReactNode;
};

/** A line of an order on tablets: picture, facts, and the prices and counters of its units. */
export function TabOrderLine({ line, badges, onOpen, quantityLine, ...props }: TabOrderLineProps) {
  const { stackFacts, quantityColor = colors.greyBlack, underPicture, underFacts } = props;
  return (
    <View style={styles.line}>
      <ProductRow
        picture={
          <View>
            <ProductPicture uri={line.imageName} size={100} badges={badges} onPress={onOpen} />
            {underPicture}
          </View>
        }
        facts={
          <ProductFacts
            name={line.productDescription ?? ''}
            source={line.distributionCenterName}
            facts={picturedCodesOf(line)}
            stacked={stackFacts}
            marks={marksOf(line)}
            onPress={onOpen}
          >
            {Boolean(quantityLine) && (
              <Text style={[styles.quantities, { color: quantityColor }]}>{quantityLine}</Text>
            )}
            {underFacts}
          </ProductFacts>
        }
        quantities={props.children}
      >
        {props.underRow}
      </ProductRow>
    </View>
  );
}

type TabOrderUnitProps = {
  line: LineProduct;
  unit: UnitKind;
  /** The line's place on the screen, for the keypad. */
  row: number;
  value: Quantity;
  /** Typed text or a stepped number, within the line's cap. False refuses it. */
  onChange?: (value: Quantity) => unknown;
  locked: boolean;
  /** Where it is not the line's formatted price; null shows "N/A". */
  price?: string | null;
  hideTotal?: boolean;
  showTrash?: boolean;
  mark?: 'warning';
};

/** Price, rebate, counter and total of the cases or the eaches of a line. */
export function TabOrderUnit({ line, unit, row, value, onChange, locked, ...props }: TabOrderUnitProps) {
  const ownPrice = (unit === 'cs' ? line.formattedCasePrice : line.formattedEachPrice) || null;
  const price = props.price === undefined ? ownPrice : props.price;
  const label = unitLabel(line, unit).toLowerCase();
  const lowerCaseUnits = { ...line, unitOfMeasure: label, splitUnitOfMeasure: label };
  return (
    <QuantityRow
      price={
        <PriceLine
          price={price}
          unit={label}
          missing={translate('NA')}
          rebate={price === null ? null : rebateText(lowerCaseUnits, unit)}
        />
      }
      circle={{
        ...lineCounterOf(line, unit, row),
        value: value ?? 0,
        isInventory: true,
        stopOnZero: true,
        showTrash: props.showTrash,
        mark: props.mark,
        onChangeText: (text) => onChange?.(text),
        onPressCounter: (_, next) => onChange?.(next ?? 0),
      }}
      locked={locked}
      total={props.hideTotal ? undefined : totalOf(line, unit, value)}
    />
  );
}

/** The props of the counter for a line's cases or eaches, on phone and tablet. */
export const lineCounterOf = (line: LineProduct, unit: UnitKind, row: number) => ({
  name: nameFor(line, unitLabel(line, unit) || unit),
  cap: capOf(line),
  position: [row, unit === 'cs' ? 0 : 1] as const,
});

/** A missing price counts as 0; a catch weight that is unknown gives no total. */
export function totalOf(line: LineProduct, unit: UnitKind, quantity: Quantity) {
  const priced = { ...line, casePrice: line.casePrice ?? 0, eachPrice: line.eachPrice ?? 0 };
  const amount = line.pricesNotAvailable ? null : lineTotal(priced, unit, quantity);
  return amount === null ? undefined : { label: translate('Total1'), text: currencyFormat(amount, true) };
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: normalize(16), borderBottomWidth: 1, borderBottomColor: colors.rule },
  quantities: { marginVertical: 4, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(13) },
});
