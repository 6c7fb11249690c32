import type { ShownProduct } from '#/api/products';
import { capOf, lineTotal, Quantity, StepAction } from '#/foundation/quantity';
import type { CartQuantities } from '#/ordering/cartEdits';
import { rebateText, UnitKind, unitLabel, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import { PriceLine, QuantityRow } from './ProductCells';

type Counted = {
  row: ShownProduct;
  quantities: CartQuantities;
  /** Given both totals. False refuses them. */
  onChange: (quantities: CartQuantities, isTyped: boolean) => unknown;
};

type CartCountersProps = Counted & {
  /** `box`: 0 is an empty field. `circle`: 0 shows. */
  look: 'box' | 'circle';
  /** `service`: its price texts, and the rebates. `amounts`: the prices through `currencyFormat`. */
  prices?: 'service' | 'amounts';
  totalLabel?: string;
  locked?: boolean;
  /** The row's index in its list, for Next and the keypad. */
  index?: number;
  onFocus?: () => void;
};

/** Price, counter and total of a product's cases, and of its eaches where it has some. */
export function CartCounters(props: CartCountersProps) {
  return unitsOf(props.row).map((unit) => <UnitCounter key={unit} {...props} unit={unit} />);
}

function UnitCounter({
  unit,
  look,
  prices = 'service',
  index,
  ...props
}: CartCountersProps & { unit: UnitKind }) {
  const { row, totalLabel = translate('Total1') } = props;
  const counter = {
    ...counterOf(props, unit, look === 'circle'),
    position: index === undefined ? undefined : ([index, unit === 'cs' ? 0 : 1] as const),
    onFocus: props.onFocus,
  };
  return (
    <QuantityRow
      price={<UnitPrice row={row} unit={unit} prices={prices} />}
      counter={look === 'box' ? counter : undefined}
      circle={look === 'circle' ? { ...counter, isInventory: true, stopOnZero: true } : undefined}
      locked={props.locked}
      total={{ label: totalLabel, text: currencyFormat(lineTotal(row, unit, counter.value) ?? 0, true) }}
    />
  );
}

type UnitPriceProps = { row: ShownProduct; unit: UnitKind; prices: 'service' | 'amounts'; missing?: string };

export function UnitPrice({ row, unit, prices, missing = translate('NA') }: UnitPriceProps) {
  const [text, amount] =
    unit === 'cs' ? [row.formattedCasePrice, row.casePrice] : [row.formattedEachPrice, row.eachPrice];
  const price = prices === 'service' ? (text ?? null) : currencyFormat(amount ?? 0);
  return (
    <PriceLine
      price={row.pricesNotAvailable ? null : price}
      unit={unitLabel(row, unit)}
      missing={missing}
      rebate={prices === 'service' ? rebateText(row, unit) : null}
    />
  );
}

/** What a `Counter` or a `CounterCircle` needs for one unit of a product. */
export function counterOf({ row, quantities, onChange }: Counted, unit: UnitKind, showsZero = false) {
  const field = unit === 'cs' ? 'caseQuantity' : 'eachQuantity';
  const change = (quantity: Quantity, isTyped: boolean) =>
    onChange({ ...quantities, [field]: quantity }, isTyped);
  return {
    name: [row.productDescription ?? row.productName, unitLabel(row, unit)].filter(Boolean).join(', '),
    value: quantities[field] ?? (showsZero ? 0 : null),
    cap: capOf(row),
    onChangeText: (text: string) => change(showsZero && (text === '' || text === '0') ? 0 : text, true),
    onPressCounter: (_: StepAction, next: number | null) => change(next, false),
  };
}
