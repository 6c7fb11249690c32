/*
 * Decides from the route's params what a text search offers and what the product list is told
 * about its origin; both are pure functions of the params.
 */
import type { ProductListParams, TextSearchParams } from '#/components/navigation';
import { StringConstant } from '#/foundation/codes';

const modes = {
  plain: { showsRecents: true, records: true, scans: true },
  forList: { showsRecents: true, records: false, scans: true },
  assignment: { showsRecents: true, records: false, scans: false },
  forReceipt: { showsRecents: false, records: false, scans: false },
  inventory: { showsRecents: false, records: false, scans: true },
} as const;

/**
 * The order of the tests matters, as params can fit several modes. A receipt that also has a
 * barcode gets `forReceipt`, and a barcode together with `forList` gets `assignment`.
 */
export function modeOf({ searchLocalDb, barcode, fromScreen, forList }: TextSearchParams) {
  if (searchLocalDb) return modes.inventory;
  if (fromScreen === StringConstant.Receiving) return modes.forReceipt;
  if (barcode !== undefined) return modes.assignment;
  return forList || fromScreen === StringConstant.shoppingListItem ? modes.forList : modes.plain;
}

/** What the product list is told beside its first page. */
export const resultParams = (
  { fromScreen, recevingData, barcode }: TextSearchParams,
  searchedText: string,
): Omit<ProductListParams, 'data'> => ({
  searchedText,
  fromScreen,
  recevingData,
  barcode,
  fromBarcode: barcode !== undefined,
});
