import { roundTo } from './money';

/** As rows hold it: a number, what was typed, or nothing. */
export type Quantity = number | string | null | undefined;
export type StepAction = 'add' | 'minus';

/** The largest value that a quantity field of so many characters takes. */
export const createMaxNumber = (characters: number) => '9'.repeat(Math.max(1, characters));

/** The largest quantity that a product takes. */
export const capOf = (row: { maximumQuantityCharacters?: number | null }): number =>
  Number(createMaxNumber(row.maximumQuantityCharacters ?? 1));

/**
 * What a typed text becomes, at every key: only what can be part of a number stays. A comma is a decimal sign, as the
 * keyboard may have another language than device and user; only in a pasted "1,180.00" it can be none.
 */
export function cleanQuantity(typed: string, { max, negative = false, shown = '' }: TextRules = {}): string {
  let text = withoutThousands(typed, shown)
    .replace(/,(?=\d{3}.*\.)/g, '')
    .replaceAll(',', '.')
    .replace(/[^\d.]/g, '');
  text = text.replace(/(\..*?)\.+$/, '$1'); // the dot's key pressed twice
  if (text.startsWith('00')) text = '0';
  text = text.replace(/^0(?=\d)/, '');
  if (Number(max) && Number(text) > Number(max)) text = String(max);
  return negative && typed.includes('-') ? `-${text}` : text;
}

type TextRules = {
  /** A larger number becomes this one; 0 sets no limit. */
  max?: Quantity;
  /** A minus sign anywhere makes the number negative. */
  negative?: boolean;
  /** What the field showed before, where that may be an amount as the app or the service writes it. */
  shown?: string;
};

/** What an edit has left of a shown "$1,180.00" may lack its decimals: "$1,180" is no 1.18. */
function withoutThousands(typed: string, shown: string): string {
  const mark = shown.search(/([.,])(?=.*(?!\1)[.,])/);
  if (mark < 0) return typed;
  const isLeft = typed.startsWith(shown.slice(0, mark + 1)) || typed.endsWith(shown.slice(mark));
  return isLeft ? typed.replaceAll(shown.charAt(mark), '') : typed;
}

/** For a field that holds nothing but a number, or the beginning of one such as ".": any other change is dropped. */
export function typedNumber(typed: string, before: string): string {
  const text = cleanQuantity(typed);
  const isNumber = text !== '' && !Number.isNaN(Number(text));
  return isNumber || text === '.' || typed === '' ? text : before;
}

/** The number that a field shows; a temperature may carry its degree sign. NaN for what is no number yet. */
export const numberOf = (value: Quantity): number => Number(String(value ?? '').replace('°', ''));

/** Whether a typed text can be a quantity up to the cap. An empty one counts as 0, a lone dot is no number. */
export const acceptTyped = (text: string, cap: number): boolean => numberOf(text) <= cap;

/**
 * The quantity after a press of plus or minus; beyond the cap it stays. Minus on null gives null: null is "none", where
 * 0 may be a count.
 */
export function step(value: Quantity, action: StepAction, cap = Infinity): number | null {
  const quantity = numberOf(value) || 0;
  if (action === 'add') return quantity < cap ? addExactly(quantity, 1) : quantity;
  if (quantity > cap) return quantity;
  if (quantity <= 0) return null;
  return quantity < 1 ? 0 : addExactly(quantity, -1);
}

/** The sum without the noise of binary fractions: as many decimals as the two values have. */
export const addExactly = (value: number, change: number): number =>
  roundTo(value + change, Math.max(decimalsOf(value), decimalsOf(change)));

const decimalsOf = (value: number) => String(value).split('.')[1]?.length ?? 0;

type Priced = {
  casePrice?: number | null;
  eachPrice?: number | null;
  catchWeight?: boolean | null;
  /** The weight of a case. */
  averageWeight?: number | null;
  unitsPerCase?: number | null;
  /** Order and receipt lines name the weight of a case here. */
  caseDetail?: { averageWeight?: number | null } | null;
  eachDetail?: { averageWeight?: number | null } | null;
};

/**
 * The price of so many cases ("cs") or eaches ("ea"). What is sold by weight has its price by weight. Null where price
 * or weight is unknown.
 */
export function lineTotal(row: Priced, unit: 'cs' | 'ea', quantity: Quantity): number | null {
  const price = unit === 'cs' ? row.casePrice : row.eachPrice;
  const weight = row.catchWeight ? weightOf(row, unit) : 1;
  if (price === null || price === undefined || weight === null) return null;
  return roundTo(price * weight * (numberOf(quantity) || 0), 6);
}

function weightOf(row: Priced, unit: 'cs' | 'ea'): number | null {
  const ofCase = row.averageWeight || (unit === 'cs' ? row.caseDetail : row.eachDetail)?.averageWeight;
  const parts = unit === 'cs' ? 1 : row.unitsPerCase;
  return ofCase && parts ? ofCase / parts : null;
}
