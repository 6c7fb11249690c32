/*
 * One set of definitions feeds everything here, and its order of keys is that of the chooser and
 * the stored text. `keysIn` reads a stored text into keys, `tableColumns` turns keys into columns
 * with the look of the mode, and the rows then take their content from each column's `cell`.
 * Values that differ between case and each go through `unitLines`.
 */
import { countColumns, kindsShown, weightFactor } from '#/offline/counts';
import type { Login } from '#/offline/counts';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { currencyFormat } from '#/session/prices';
import { TextKey, translate } from '#/texts';

import { countUnits } from '../../products/CountBlock';

// The columns of the products' table: for its head, its rows, the chooser and the stored choice.

/** While inventory is taken, and while products of Unassigned are chosen. */
export type TableMode = 'taking' | 'unassigned';

/**
 * Called once for each kind a product shows; null ends up as an empty line.
 */
type UnitText = (row: ProductRow, kind: CountKind, login: Login, mode: TableMode) => string | number | null;

type Look = { title: TextKey; /** In design units. */ width: number; align?: 'right' };
/**
 * The plain strings need a component of their own, `field` shows a property of the row as it is,
 * and `byUnit` gives one text per kind.
 */
export type Cell =
  'description' | 'counts' | 'attributes' | { field: keyof ProductRow } | { byUnit: UnitText };
/**
 * A mode can change the look only; the content stays the same in both.
 */
type Column = Look & { cell: Cell; inMode?: Partial<Record<TableMode, Partial<Look>>> };

/**
 * A unit marked as missing gets an empty text, not a price of zero. A price that is merely null is
 * shown as zero.
 */
const price: UnitText = (row, kind) =>
  row[countUnits[kind].isMissing] ? '' : currencyFormat(row[countUnits[kind].price] ?? 0);

const total: UnitText = (row, kind, login, mode) => {
  // While inventory is taken the present count is valued, otherwise the last closed one. A count
  // of 3 at 12.50 with a weight factor of 1 gives 37.50; a missing count or price gives zero.
  const count = row[mode === 'taking' ? countColumns[kind] : countUnits[kind].lastClosed];
  return currencyFormat((count ?? 0) * (row[countUnits[kind].price] ?? 0) * weightFactor(row, login));
};

/** In the order of the chooser and of the stored text. */
const columns = {
  sequence: { title: 'Seq', width: 30, cell: { field: 'sequenceNumber' } },
  description: { title: 'itemDescription', width: 330, cell: 'description' },
  invCount: { title: 'InvCount', width: 88, align: 'right', cell: 'counts' },
  lastInvQty: {
    title: 'LastInvQty',
    width: 90,
    align: 'right',
    cell: { byUnit: (row, kind) => row[countUnits[kind].lastClosed] ?? 0 },
    inMode: { unassigned: { title: 'LastInventoryQTY', width: 140 } },
  },
  price: { title: 'Price', width: 80, align: 'right', cell: { byUnit: price } },
  uom: {
    title: 'UOM',
    width: 47,
    cell: { byUnit: (row, kind) => row[countUnits[kind].unit] },
    inMode: { taking: { align: 'right' } },
  },
  brand: { title: 'Brand', width: 60, cell: { field: 'brandName' } },
  totalPrice: { title: 'totalPrice', width: 97, align: 'right', cell: { byUnit: total } },
  packDescription: { title: 'PackType', width: 97, cell: { field: 'packDescription' } },
  distributionCenterName: { title: 'Distributor', width: 155, cell: { field: 'distributionCenterName' } },
  sku: { title: 'DistNumber', width: 75, align: 'right', cell: { field: 'sku' } },
  customerNumber: { title: 'custNumberHash', width: 90, cell: { field: 'accountProductSku' } },
  attributes: { title: 'Attributes', width: 90, cell: 'attributes' },
  gtin: { title: 'GTIN', width: 105, align: 'right', cell: { field: 'gtin' } }, // 14 digits
  manufacturerName: { title: 'MFG', width: 110, cell: { field: 'manufacturerName' } },
} satisfies Record<string, Column>;

export type ColumnKey = keyof typeof columns;
/**
 * `Object.keys` keeps the order in which the entries are written, so moving an entry above also
 * moves it in the chooser, the stored text and the table.
 */
export const columnKeys = Object.keys(columns) as readonly ColumnKey[];

/** In the table the last quantity stands behind the unit. */
const tableOrder = columnKeys.flatMap((key): ColumnKey[] =>
  key === 'lastInvQty' ? [] : key === 'uom' ? [key, 'lastInvQty'] : [key],
);

export type ShownColumn = Look & { key: ColumnKey; cell: Cell };

function columnIn(mode: TableMode, key: ColumnKey): ShownColumn {
  // `inMode` is split off so that it doesn't end up in the result, and is spread last so that it
  // wins: in 'unassigned', `lastInvQty` gets width 140 instead of 90 but keeps its right
  // alignment.
  const { inMode, ...column }: Column = columns[key];
  return { key, ...column, ...inMode?.[mode] };
}

/**
 * The order of `keys` has no effect, as the filter runs over `tableOrder`. Each call makes new
 * objects, so a caller with memoized cells has to keep the result.
 */
export const tableColumns = (keys: readonly ColumnKey[], mode: TableMode, mayCount: boolean): ShownColumn[] =>
  tableOrder
    .filter((key) => keys.includes(key) && (key !== 'invCount' || (mode === 'taking' && mayCount)))
    .map((key) => columnIn(mode, key));

/** The case's line, and the each's where the product has one. */
export const unitLines = (text: UnitText, row: ProductRow, login: Login, mode: TableMode): string[] =>
  kindsShown(row, login).map((kind) => String(text(row, kind, login, mode) ?? ''));

/**
 * Uses the basic titles, without those of a mode.
 */
export const chooserItems = (keys: readonly ColumnKey[]) =>
  columnKeys.map((key) => ({ key, text: translate(columns[key].title), checked: keys.includes(key) }));

/**
 * Brings the keys into a fixed order and drops repeats: price, sequence, price becomes
 * "sequence,price".
 */
export const storedText = (keys: readonly ColumnKey[]): string =>
  columnKeys.filter((key) => keys.includes(key)).join(',');

/** Every column where the text names none. */
export function keysIn(text: string | null | undefined): readonly ColumnKey[] {
  // Parts must match a key exactly, as nothing is trimmed. Null and undefined give no parts, and
  // so end in the fallback below.
  const parts = text?.split(',') ?? [];
  const keys = columnKeys.filter((key) => parts.includes(key));
  return keys.length ? keys : columnKeys;
}
