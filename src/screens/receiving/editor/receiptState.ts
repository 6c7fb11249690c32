import type { FiscalWeek } from '#/api/inventory';
import type { ReceiptHeader, ReceiptTotalSummary } from '#/api/receipts';
import type { CloseReceiptBody } from '#/api/receiving';
import type { UnitKind } from '#/ordering/productRow';

import type { TypedCharges } from './charges';
import type { Line } from './lines';
import type { Save } from './saves';

// What the editor shows of its receipt.

/** What a close makes final: the lines, and the total of the additional charges, as far as they were read. */
export type Figures = { lines: readonly Line[]; totalElements: number; charges: number | null };

/** The lines that are requested. A scanned product takes the text's place, which is then only shown. */
export type Query = { text: string; productId?: number; sortId: number };

/** The fields of a line that are saved when they are left. */
export type TypedField = UnitKind | 'temperature';
type TypedTexts = Partial<Record<TypedField, string>>;

export type ReceiptState = {
  /** Changes when a receipt without an order is edited. */
  accountId: number;
  query: Query;
  lines: readonly Line[];
  /** Of the lines, in their order. It changes with a reload only, so that an edit renders its own card alone. */
  keys: readonly string[];
  totalElements: number;
  /** How the last request for lines ended. */
  status: 'pending' | 'loaded' | 'failed';
  /** The text in the focused field, by line. */
  typed: Readonly<Record<string, TypedTexts>>;
  header: ReceiptHeader | null;
  totals: ReceiptTotalSummary | null;
  typedCharges: TypedCharges;
  /** null where they failed to load, or the enterprise has no fiscal periods. */
  weeks: FiscalWeek[] | null;
  tab: 'items' | 'charges';
  /** The close that was confirmed last, with its figures: for the review, and to fill the dialog again. */
  closing: { apiData: CloseReceiptBody; figures: Figures } | null;
  /** How many pending operations keep the loader up. */
  loaders: number;
};

export const firstState = (accountId: number, typedCharges: TypedCharges): ReceiptState => ({
  accountId,
  query: { text: '', sortId: 1 },
  lines: [],
  keys: [],
  totalElements: 0,
  status: 'pending',
  typed: {},
  header: null,
  totals: null,
  typedCharges,
  weeks: null,
  tab: 'items',
  closing: null,
  loaders: 0,
});

/** The fields of the charges among some saves. */
export const chargesIn = (unsaved: Map<string, Save>): TypedCharges =>
  Object.fromEntries(
    [...unsaved].flatMap(([key, save]) =>
      'charge' in save
        ? [
            [
              key,
              { name: save.charge.receiptAdjustmentDescription, amount: save.charge.receiptAdjustmentAmount },
            ],
          ]
        : [],
    ),
  );
