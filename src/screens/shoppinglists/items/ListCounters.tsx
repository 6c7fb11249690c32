import { counterOf } from '#/components/products/CartCounters';
import { PriceLine, QuantityRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { lineTotal } from '#/foundation/quantity';
import type { CartQuantities } from '#/ordering/cartEdits';
import { rebateText, UnitKind, unitLabel, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import type { ListRow } from './listItems';

type ListCountersProps = {
  row: ListRow;
  index: number;
  inCart: CartQuantities;
  /** The default quantities, given while the counters edit them instead of the cart's quantities. */
  defaults: CartQuantities | null;
  isConnected: boolean;
  onChange: (quantities: CartQuantities) => unknown;
  onFocus: () => void;
};

/** Price, counter and total of a list row's cases, and of its eaches where it has some. */
export function ListCounters(props: ListCountersProps) {
  const mode = props.defaults ? 'defaults' : 'cart'; // a field must not carry its text from one into the other
  return unitsOf(props.row).map((unit) => <UnitCounter key={`${mode} ${unit}`} {...props} unit={unit} />);
}

function UnitCounter({
  row,
  index,
  unit,
  inCart,
  defaults,
  ...props
}: ListCountersProps & { unit: UnitKind }) {
  const counter = counterOf(
    { row, quantities: defaults ?? inCart, onChange: props.onChange },
    unit,
    isTablet,
  );
  const position = [index, unit === 'cs' ? 0 : 1] as const;
  // A phone's defaults have no cap, can be typed offline, and the return key goes nowhere from them.
  const isFree = defaults !== null && !isTablet;
  const step: typeof counter.onPressCounter = (action, next) =>
    whenOnline(() => counter.onPressCounter(action, next) !== false)() ?? false;

  const hasTotal = !row.pricesNotAvailable && !(isTablet && defaults);
  const total = hasTotal
    ? lineTotal(row, unit, unit === 'cs' ? inCart.caseQuantity : inCart.eachQuantity)
    : null;
  const label = `${isTablet ? '' : '*'}${translate('Total1')}`;
  return (
    <QuantityRow
      price={<Price row={row} unit={unit} />}
      circle={{
        ...counter,
        ...(isFree ? { cap: Infinity, onPressCounter: step } : { position }),
        isInventory: isTablet,
        stopOnZero: true,
        onFocus: props.onFocus,
      }}
      locked={!isFree && !props.isConnected}
      total={total === null ? undefined : { label, text: currencyFormat(total, true) }}
    />
  );
}

function Price({ row, unit }: { row: ListRow; unit: UnitKind }) {
  const [text, amount] =
    unit === 'cs' ? [row.formattedCasePrice, row.casePrice] : [row.formattedEachPrice, row.eachPrice];
  const price = isTablet ? text : currencyFormat(amount, true);
  return (
    <PriceLine
      price={(!row.pricesNotAvailable && price) || null}
      unit={unitLabel(row, unit)}
      missing={translate('NA')}
      rebate={isTablet || !row.pricesNotAvailable ? rebateText(row, unit) : null}
    />
  );
}
