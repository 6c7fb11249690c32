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

function Count({ row, index, canEmpty, form, kind, login, edit, enter, leave }: CountProps) {
  const { column, unit, price, isMissing } = countUnits[kind];
  const { unitByWeight, missingByWeight, worth } = words[form];
  const isByWeight = isWeighed(row, login);
  const [value, each] = [row[countColumns[kind]], row[price] ?? 0];
  return (
    <CountBlock
      isStacked={form === 'tablet'}
      name={countName(row, kind)}
      value={value}
      cap={largestCount}
      lowest={canEmpty ? undefined : 0}
      placeholder={isByWeight ? translate('lbs') : undefined}
      position={[index, column]}
      onEdit={(change) => edit(row, kind, change)}
      onEnter={() => enter?.(row, index)}
      onLeave={leave}
      price={{
        text: row[isMissing] ? null : currencyFormat(each, true),
        unit: isByWeight ? unitByWeight(row[unit]) : row[unit],
        missing: isByWeight ? missingByWeight() : translate('NA'),
      }}
      beside={row[isMissing] ? (row[unit] ?? undefined) : undefined} // two missing prices look alike
      worth={worth(currencyFormat(each * (value ?? 0) * weightFactor(row, login), true))}
    />
  );
}
