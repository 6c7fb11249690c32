import type { ProductRebate } from '#/api/products';
import { StringConstant } from '#/foundation/codes';
import { hasPermission } from '#/session/rights';

export type Rebate =
  | { value: number; type: typeof StringConstant.monetryRebate }
  | { value: string; type: typeof StringConstant.percentageRebate };
type RebateKind = typeof StringConstant.productRebateCase | typeof StringConstant.productRebateSplit;

/**
 * What comes off a case or an each, for users who may see it. An amount and a percentage together count as no rebate.
 */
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
