import type { UpsyncRow } from '#/api/inventory';
import type { LoginInfo } from '#/api/signIn';
import { addExactly, createMaxNumber } from '#/foundation/quantity';

import type { ProductRow } from './schema';

// What a count means. null is "not counted" and 0 is "none there": they are different counts.

/** The enterprise's settings that affect counting. */
export type Login = Pick<LoginInfo, 'hideEachOnMasterInventory' | 'takeCatchWeightInventoryByWeight'> | null;

export type Counts = Pick<ProductRow, 'caseInventoryCount' | 'eachInventoryCount'>;
type Weighed = Pick<ProductRow, 'catchWeight' | 'averageWeight'>;
type Priced = Pick<ProductRow, 'casePrice' | 'eachPrice'>;

/** Cases and eaches. */
export const countColumns = { cs: 'caseInventoryCount', ea: 'eachInventoryCount' } as const;

export const isCounted = (row: Partial<Counts>): boolean =>
  (row.caseInventoryCount ?? row.eachInventoryCount ?? null) !== null;

/** Is the product counted in eaches too? It may be a receipt's line as well. */
export const eachShown = (
  row: Partial<Record<'catchWeight' | 'splittable', boolean | number | null>>,
  login: Login,
): boolean => Boolean(row.splittable) || !(login?.hideEachOnMasterInventory || row.catchWeight);

export const kindsShown = (row: Pick<ProductRow, 'catchWeight' | 'splittable'>, login: Login) =>
  eachShown(row, login) ? (['cs', 'ea'] as const) : (['cs'] as const);

/** Its counts are weights. */
export const isWeighed = (row: Pick<ProductRow, 'catchWeight'>, login: Login): boolean =>
  Boolean(row.catchWeight && login?.takeCatchWeightInventoryByWeight);

/** Do the quantities use up the whole counts? "Not counted" is treated as 0. */
export const takesAll = (quantities: Counts, counts: Counts): boolean =>
  Object.values(countColumns).every((column) => (quantities[column] ?? 0) >= (counts[column] ?? 0));

/** What a count is multiplied by for its value: a catch-weight product is priced by weight. */
export const weightFactor = (row: Weighed, login: Login): number =>
  !row.catchWeight || login?.takeCatchWeightInventoryByWeight ? 1 : Number(row.averageWeight) || 0;

export const rowValue = (row: Counts & Weighed & Priced, login: Login): number =>
  ((row.eachInventoryCount ?? 0) * (row.eachPrice ?? 0) +
    (row.caseInventoryCount ?? 0) * (row.casePrice ?? 0)) *
  weightFactor(row, login);

/** The service knows no "not counted": such a count is uploaded as 0, and so does one whose counter is hidden. */
export const toUpload = (row: ProductRow, login: Login): UpsyncRow => ({
  productId: row.productId,
  classificationId: row.classificationId,
  caseInventoryCount: row.caseInventoryCount ?? 0,
  eachInventoryCount: eachShown(row, login) ? (row.eachInventoryCount ?? 0) : 0,
  unixTimestamp: row.unixTimeStamp ?? 0,
  sequence: row.sequenceNumber,
});

export const largestCount = Number(createMaxNumber(6));

/** null for an empty text; undefined when it is no count, or too large a one. */
export function parseCount(text: string, cap = largestCount): number | null | undefined {
  if (text.trim() === '') return null;
  const count = /^\s*(\d+\.?\d*|\.\d+)\s*$/.test(text) ? Number(text) : NaN;
  return count <= cap ? count : undefined;
}

/** What minus and an emptied field give. On some screens a product can be reset to "not counted". */
const surfaces = {
  phone: { minusAt0: 0, minusBelow1: 0, minusAt1: 0, emptied: 0 },
  phoneUncounted: { minusAt0: null, minusBelow1: 0, minusAt1: 0, emptied: null },
  groupedSearch: { minusAt0: null, minusBelow1: 0, minusAt1: 0, emptied: null },
  tabletCards: { minusAt0: 0, minusBelow1: 0, minusAt1: 0, emptied: null },
  tabletCardsUncounted: { minusAt0: null, minusBelow1: null, minusAt1: null, emptied: null },
  /** Has no buttons. */
  tabletTable: { minusAt0: 0, minusBelow1: 0, minusAt1: 0, emptied: null },
} as const;

export type Surface = keyof typeof surfaces;
export type CountEdit = 'add' | 'minus' | { typed: string };

/** The count after an edit; undefined when it is refused and nothing changes. A typed count can still be text. */
export function nextCount(
  shown: number | string | null | undefined,
  edit: CountEdit,
  surface: Surface,
): number | null | undefined {
  const rules = surfaces[surface];
  if (typeof edit === 'object') {
    const typed = parseCount(edit.typed);
    return typed === null ? rules.emptied : typed;
  }
  const count = Number(shown ?? 0);
  if (Number.isNaN(count)) return undefined;
  if (edit === 'add') return count < largestCount ? addExactly(count, 1) : undefined;
  if (count > largestCount) return undefined;
  if (count <= 0) return rules.minusAt0;
  if (count < 1) return rules.minusBelow1;
  return count === 1 ? rules.minusAt1 : addExactly(count, -1);
}
