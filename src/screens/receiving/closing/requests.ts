import type { ReviewProduct } from '#/api/receipts';
import { toastFailure } from '#/api/toastFailure';
import { reviewReceiptProducts } from '#/store/receivingActions';

import { send } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { locationsOf } from './closing';

/** The lines whose products are kept in several locations; null after a failure, which has been shown. */
export async function readReview(receipt: Receipt): Promise<ReviewProduct[] | null> {
  const { unitId, receiptId } = receipt;
  const query = { unitId, receiptId, selectedAccountIds: receipt.accountIds() };
  const review = await send(receipt, reviewReceiptProducts({ ...query, addClassificationsMapping: true }, 0));
  if (!review) return null;
  const rows = review.data?.content ?? [];
  if (rows.length === 0 && review.data?.totalElements) {
    toastFailure();
    return null;
  }
  // Of a row without locations nothing could be placed; it is posted like a product without a review.
  return rows.filter((row) => locationsOf(row).length > 0);
}
