import type { CheckoutValidation, OrderValidationResult } from '#/api/checkout';
import type { CatalogProduct } from '#/api/products';
import { dayOf } from '#/foundation/day';
import { sameId } from '#/foundation/sameId';
import { unitLabel } from '#/ordering/productRow';
import { translate } from '#/texts';

// What a validation answer means for the screen.

export type ErrorProduct = CatalogProduct & { errorsData: readonly OrderValidationResult[] };

export const orderResults = (answer: CheckoutValidation | null) =>
  (answer?.orderValidationResults ?? []).filter(({ problemProductIds }) => !problemProductIds?.length);

/**
 * The card's products that a result names; all of them where one is about the whole order, or where quantities have
 * changed that nobody has seen. An answer that follows a correction (`isRebuilt`) lists only what it holds quantities for.
 */
export function problemRows(
  products: readonly CatalogProduct[],
  answer: CheckoutValidation | null,
  isRebuilt: boolean,
  isChanged = false,
): ErrorProduct[] {
  const listsAll = isChanged || orderResults(answer).length > 0;
  const held = isRebuilt ? answer?.checkoutValidationItems : null;
  return products.flatMap((product) => {
    const errorsData = (answer?.orderValidationResults ?? []).flatMap((result) =>
      (result.problemProductIds ?? []).filter((id) => sameId(id, product.productId)).map(() => result),
    );
    const isHeld = held?.some(({ productId }) => sameId(productId, product.productId)) ?? true;
    return isHeld && (listsAll || errorsData.length > 0) ? [{ ...product, errorsData }] : [];
  });
}

export const kindOf = (result: OrderValidationResult) =>
  result.orderValidationMessageType === 'WARNING' ? 'warning' : 'error';

/** The result that asks for a note on the product, if the note can be written here. */
export function noteResultOf({ errorsData }: ErrorProduct): OrderValidationResult | null {
  const first = errorsData.find(
    (result) => result.orderValidationResultType === 'ITEM_NOTES_VALIDATION_FOR_CATCH_WEIGHT_ITEM',
  );
  return first?.resolvable ? first : null;
}

/** The result's message; under a product of which too few are in stock, the distributor's stock now and later. */
export function resultLines(result: OrderValidationResult, product?: CatalogProduct): string[] {
  const stock = result.qohProducts?.find(({ productSku }) => productSku === product?.sku);
  if (!product || !stock || result.orderValidationResultType !== 'INSUFFICIENT_QUANTITY_ON_HAND_WEB')
    return [result.message ?? ''];

  const amount = (cases?: number | null, eaches?: number | null) =>
    `${cases ?? 0} ${unitLabel(product, 'cs')}${(eaches ?? 0) > 0 ? `, ${eaches} ${unitLabel(product, 'ea')}` : ''}`;
  const now = amount(stock.distributorInventoryCaseQuantity, stock.distributorInventoryEachQuantity);
  const later = amount(
    stock.distributorInventoryFutureCaseQuantity,
    stock.distributorInventoryFutureEachQuantity,
  );
  const day = dayOf(stock.distributorInventoryFutureCaseDate);
  return [
    `${translate('CurrentDistInvCount')} - ${now}`,
    `${translate('FutureDistInvCount')} - ${later}${day ? ` ${translate('on')} ${day.format('ll')}` : ''}`,
  ];
}

/** The picked reason, and what was typed for "Other". */
export type Reason = { approvedReason: string | null; approvalReason: string };

export const offeredReasons = (answer: CheckoutValidation | null) =>
  (answer?.workflowApprovalReasons ?? [])
    .filter(({ approvalReasonId }) => approvalReasonId !== 0)
    .map(({ approvalReason }) => approvalReason);

export const isOther = ({ approvedReason }: Reason) => approvedReason?.toLowerCase() === 'other';

export const reasonSent = (reason: Reason) =>
  isOther(reason) && reason.approvalReason !== '' ? reason.approvalReason : (reason.approvedReason ?? '');

/** Where "Other" needs a text, only that spelling does. */
export const isReasonGiven = ({ approvedReason, approvalReason }: Reason, otherNeedsText: boolean) =>
  approvedReason !== null && !(otherNeedsText && approvedReason === 'Other' && approvalReason === '');
