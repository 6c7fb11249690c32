import type { ReceiptAdjustment } from '#/api/receipts';
import type { AdditionalCharge, ReceiptKey } from '#/api/receiving';
import { roundTo } from '#/foundation/money';
import { numberOf } from '#/foundation/quantity';
import type { TextKey } from '#/texts';

// The additional charges of a receipt: four fixed rows, and free ones that the user names.

const FREE = 4;
const DISCOUNT = 3;
const leastFreeRows = 4;

/** The service knows them by their English names, in every language. */
const fixedCharges = [
  { typeId: 5, name: 'Shipping', label: 'shipping' },
  { typeId: 1, name: 'Tax', label: 'Tax' },
  { typeId: 2, name: 'Freight', label: 'freight' },
  { typeId: DISCOUNT, name: 'Discount', label: 'discount' },
] as const;

export type ChargeRow = {
  key: string;
  typeId: number;
  /** The row of a free charge, from 1; 0 for the fixed ones. */
  sequenceNumber: number;
  /** Of a fixed charge. */
  label?: TextKey;
  name: string;
  amount: string;
};
export type ChargeTexts = Partial<Pick<ChargeRow, 'name' | 'amount'>>;
/** What the user has typed, by the key of the row. */
export type TypedCharges = Readonly<Record<string, ChargeTexts>>;
export type ChargeChange = Omit<AdditionalCharge, keyof ReceiptKey>;

export const chargeKey = (typeId: number, sequenceNumber: number) => `charge ${typeId} ${sequenceNumber}`;

const amountOf = (charge: ReceiptAdjustment | undefined) => String(charge?.receiptAdjustmentAmount || '');

/** The rows of the form: the stored charges, with what was typed in their place. */
export function chargeRows(stored: readonly ReceiptAdjustment[], typed: TypedCharges): ChargeRow[] {
  const fixed = fixedCharges.map((row) => {
    const charge = stored.findLast(({ receiptAdjustmentTypeId }) => receiptAdjustmentTypeId === row.typeId);
    return { ...row, sequenceNumber: 0, amount: amountOf(charge) };
  });
  const free = freeCharges(stored).map((charge, index) => ({
    typeId: FREE,
    sequenceNumber: index + 1,
    name: charge?.receiptAdjustmentDescription ?? '',
    amount: amountOf(charge),
  }));
  return [...fixed, ...free].map((row) => {
    const key = chargeKey(row.typeId, row.sequenceNumber);
    return { ...row, key, ...typed[key] };
  });
}

/** Each in the row of its number; one without a row of its own takes the next that is free. */
function freeCharges(stored: readonly ReceiptAdjustment[]): (ReceiptAdjustment | undefined)[] {
  const rows: (ReceiptAdjustment | undefined)[] = [];
  const unplaced: ReceiptAdjustment[] = [];
  for (const charge of stored) {
    if (charge.receiptAdjustmentTypeId !== FREE) continue;
    const index = (charge.sequenceNumber ?? 0) - 1;
    if (index < 0 || rows[index]) unplaced.push(charge);
    else rows[index] = charge;
  }
  for (let index = 0; unplaced.length > 0; index++) rows[index] ??= unplaced.shift();
  return Array.from({ length: Math.max(leastFreeRows, rows.length) }, (_, index) => rows[index]);
}

/** A name alone is no charge. */
export const getCounts = (rows: readonly ChargeRow[]): number => rows.filter(({ amount }) => amount).length;

export const chargesTotal = (rows: readonly ChargeRow[]): number =>
  roundTo(
    rows.reduce(
      (sum, { typeId, amount }) => sum + (numberOf(amount) || 0) * (typeId === DISCOUNT ? -1 : 1),
      0,
    ),
    2,
  );

export const chargeChange = ({ typeId, sequenceNumber, name, amount }: ChargeRow): ChargeChange => ({
  receiptAdjustmentTypeId: typeId,
  receiptAdjustmentDescription: name.trim(),
  receiptAdjustmentAmount: amount === '.' ? '' : amount, // the beginning of ".5"
  sequenceNumber,
});
