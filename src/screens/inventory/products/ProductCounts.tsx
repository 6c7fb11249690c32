import { countColumns, isWeighed, kindsShown, largestCount, weightFactor } from '#/offline/counts';
import type { Login } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { currencyFormat } from '#/session/prices';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { CountBlock, countName, countUnits } from './CountBlock';
import type { ProductRows } from './useProductRows';

export type CountingProps = Pick<ProductRows, 'edit'> & {
  row: ProductRow;
  /** The row's number in the order of typing. */
  index: number;
  /** A count can be taken back to "not counted". */
  canEmpty: boolean;
  enter?: (row: ProductRow, index: number) => void;
  leave?: () => void;
};

/** What a card's counter and a table's cell have in common. */
export const countField = (
  { row, index, enter, leave }: Omit<CountingProps, 'edit' | 'canEmpty'>,
  kind: CountKind,
  login: Login,
) => ({
  name: countName(row, kind),
  value: row[countColumns[kind]],
  cap: largestCount,
  placeholder: isWeighed(row, login) ? translate('lbs') : undefined,
  position: [index, countUnits[kind].column] as const,
  onFocus: () => enter?.(row, index),
  onBlur: leave,
});

type ProductCountsProps = CountingProps & { form: keyof typeof words };

/** A product's counters with their prices and values, for those who may take inventory. */
export function ProductCounts(props: ProductCountsProps) {
  const may = useRights();
  const login = useLoginInfo();
  if (!may('TAKE_INVENTORY')) return null;
  return kindsShown(props.row, login).map((kind) => <Count key={kind} {...props} {...{ kind, login }} />);
}

const words = {
  phone: {
    unitByWeight: (unit: string | null) => unit,
    missingByWeight: () => `${translate('NA')} /${translate('weight')}`,
    worth: (amount: string) => amount,
  },
  tablet: {
    unitByWeight: () => translate('weight'),
    missingByWeight: () => translate('NA'),
    worth: (amount: string) => `*${translate('Total1')} ${amount}`,
  },
};

type CountProps = ProductCountsProps & { kind: CountKind; login: Login };

function Count({ canEmpty, form, kind, login, edit, ...counting }: CountProps) {
  const { row } = counting;
  const { unit, price, isMissing } = countUnits[kind];
  const { unitByWeight, missingByWeight, worth } = words[form];
  const isByWeight = isWeighed(row, login);
  const [count, each] = [row[countColumns[kind]] ?? 0, row[price] ?? 0];
  return (
    <CountBlock
      isStacked={form === 'tablet'}
      {...countField(counting, kind, login)}
      minusDisabledOnZero={!canEmpty}
      onEdit={(change) => edit(row, kind, change)}
      price={{
        text: row[isMissing] ? null : currencyFormat(each, true),
        unit: isByWeight ? unitByWeight(row[unit]) : row[unit],
        missing: isByWeight ? missingByWeight() : translate('NA'),
      }}
      beside={row[isMissing] ? (row[unit] ?? undefined) : undefined} // two missing prices look alike
      worth={worth(currencyFormat(each * count * weightFactor(row, login), true))}
    />
  );
}
