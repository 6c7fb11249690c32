import type { ProductRebate } from '#/api/products';
import { StringConstant } from '#/foundation/codes';
import { currencyText } from '#/foundation/money';
import { asRecord } from '#/store/read';
import { store } from '#/store/store';

import { hasPermission } from './rights';

/** An amount in the user's language and the enterprise's currency; totals are rounded to cents. */
export function currencyFormat(value: number, toCents = false): string {
  const info = asRecord(store.getState().signInReducer.loginInfo, 'username');
  return currencyText(value, info?.languageCode || 'en-US', info?.currencyFormat?.currency || 'USD', toCents);
}

export type Rebate =
  | { value: number; type: typeof StringConstant.monetryRebate }
  | { value: string; type: typeof StringConstant.percentageRebate };
type RebateKind = typeof StringConstant.productRebateCase | typeof StringConstant.productRebateSplit;

/** What comes off a case or an each, for users who may see it. An amount and a percentage together say nothing. */
export function getProductRebate(kind: RebateKind, rebate: ProductRebate | null | undefined): Rebate | null {
  if (!rebate || !hasPermission('SHOW_PRODUCT_REBATES')) return null;
  const [amount, percentage] =
    kind === StringConstant.productRebateCase
      ? [rebate.monetaryRebate, rebate.formattedPercentageRebate]
      : [rebate.monetaryRebateSplit, rebate.formattedPercentageRebateSplit];
  // Nothing off is no rebate: an amount of 0 counts as none.
  if (amount && percentage === '') return { value: amount, type: StringConstant.monetryRebate };
  if (!amount && percentage) return { value: percentage, type: StringConstant.percentageRebate };
  return null;
}
