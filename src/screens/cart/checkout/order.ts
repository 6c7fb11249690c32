import type {
  CheckoutCard,
  CheckoutItemUpdateResult,
  CheckoutValidation,
  SubmitOrderRequest,
  ValidateCheckoutRequest,
} from '#/api/checkout';
import type { Id } from '#/api/endpoint';
import type { CatalogProduct } from '#/api/products';
import { Day, dayOf } from '#/foundation/day';
import { numberOf } from '#/foundation/quantity';
import { sameId } from '#/foundation/sameId';
import type { CartQuantities } from '#/ordering/cartEdits';

import { counts, summaryOf } from '../cart';

// The rules of one checkout card.

/** What the user sets on a card. */
export type Entries = {
  /** A method, by its name. */
  deliveryType: string;
  deliveryDate: Day | null;
  /** The date is one of the card's `deliveryDates`. */
  showCustomPicker: boolean;
  poNumber: string;
  orderNotes: string;
  separateInvoice: boolean;
  stockCheck: boolean;
  bypassBudget: boolean;
};

export type OrderData = CheckoutCard & Entries & { products: CatalogProduct[] };

export const openCard = (card: CheckoutCard, today: Day): OrderData => ({
  ...card,
  ...withMethod(card, card.deliveryMethods?.[0]?.localizedDeliveryMethodName ?? '', today),
  products: card.products ?? [],
  poNumber: '',
  orderNotes: '',
  separateInvoice: false,
  stockCheck: card.defaultRealTimeInventoryOn === true,
  bypassBudget: false,
});

const methodOf = (card: CheckoutCard, name: string) =>
  card.deliveryMethods?.find((method) => method.localizedDeliveryMethodName === name);

export const offeredDays = (card: CheckoutCard): Day[] =>
  (card.deliveryDates ?? []).flatMap((text) => dayOf(text) ?? []);

/** Every choice of a method resets the date, even when it is the same method again. */
export function withMethod(card: CheckoutCard, deliveryType: string, today: Day) {
  const method = methodOf(card, deliveryType);
  const showCustomPicker = !method?.allowDateSelectionFlag;
  const first = showCustomPicker ? offeredDays(card)[0] : today;
  return { deliveryType, showCustomPicker, deliveryDate: (method && first) ?? null };
}

export const isComplete = (card: OrderData) => card.products.length > 0 && card.deliveryDate !== null;

/** The checkout names the account of the first line, the validation results that of the card. */
export const validationOf = (card: OrderData, from: 'checkout' | 'validation'): ValidateCheckoutRequest => ({
  sessionId: card.sessionId,
  accountId: (from === 'checkout' ? card.products[0]?.accountId : null) ?? card.accountId,
  bypassBudgetsForOrder: card.bypassBudget,
  realTimeInventory: card.stockCheck,
  realTimeInventoryWebService: card.realTimeInventoryWebService,
  realTimeInventoryFileFeed: card.realTimeInventoryFileFeed,
});

export const submissionOf = (card: OrderData, unitId: Id, approvalReason?: string): SubmitOrderRequest => ({
  sessionId: card.sessionId,
  accountId: card.accountId,
  unitId,
  deliveryDate: card.deliveryDate?.format('YYYY-MM-DD[T00:00:00]') ?? '',
  purchaseOrderNumber: card.poNumber,
  organizationDeliveryMethodId: methodOf(card, card.deliveryType)?.organizationDeliveryMethodId,
  deliveryMethodName: card.deliveryType,
  specialInstructions: card.orderNotes,
  separateInvoices: card.separateInvoice,
  ...(approvalReason !== undefined && { approvalReason }),
});

export const isClean = (answer: CheckoutValidation) =>
  answer.canSubmitOrder !== false &&
  !answer.needsManagerApproval &&
  !answer.errorCount &&
  !answer.warningCount;

/** A day that could be chosen freely, and has passed since, becomes today. */
export const notPast = ({ deliveryDate, showCustomPicker }: OrderData, today: Day): Partial<Entries> =>
  !showCustomPicker && deliveryDate?.isBefore(today) ? { deliveryDate: today } : {};

const findingsOf = ({ orderValidationResults }: CheckoutValidation) =>
  (orderValidationResults ?? []).flatMap(({ orderValidationResultType, problemProductIds }) =>
    [null, ...(problemProductIds ?? [])].map((id) => `${orderValidationResultType} ${id}`),
  );

/** Whether an answer objects to something that the one before let pass. */
export function objectsAnew(answer: CheckoutValidation, before: CheckoutValidation | null): boolean {
  const known = before ? findingsOf(before) : [];
  const found = findingsOf(answer);
  return (
    answer.canSubmitOrder === false ||
    (answer.needsManagerApproval && !before?.needsManagerApproval) ||
    found.length > known.length || // a second budget, or the like
    found.some((finding) => !known.includes(finding))
  );
}

/** Whether the service would also order what the card does not show. */
export const holdsOthers = ({ checkoutValidationItems }: CheckoutValidation, { products }: OrderData) =>
  (checkoutValidationItems ?? []).some(
    (item) => counts(item) && !products.some(({ productId }) => sameId(productId, item.productId)),
  );

/** The card's lines at the quantities that the service would order. One that the answer does not name is as it was. */
export const confirmedBy = ({ checkoutValidationItems }: CheckoutValidation, { products }: OrderData) =>
  products.map((product): CatalogProduct => {
    const { cartCaseQuantity, cartEachQuantity } =
      checkoutValidationItems?.find(({ productId }) => sameId(productId, product.productId)) ?? product;
    return { ...product, cartCaseQuantity, cartEachQuantity };
  });

/** The card with one product at other quantities; at 0 and 0 it leaves. The total moves by its price until the service has `told`. */
export function withQuantities(
  card: OrderData,
  productId: number,
  next: CartQuantities,
  told?: CheckoutItemUpdateResult['checkoutCardInfo'],
): OrderData {
  const products = card.products.flatMap((product): CatalogProduct[] => {
    if (product.productId !== productId) return [product];
    const [cartCaseQuantity, cartEachQuantity] = [numberOf(next.caseQuantity), numberOf(next.eachQuantity)];
    return [{ ...product, cartCaseQuantity, cartEachQuantity }].filter(counts);
  });
  const [before, after] = [summaryOf(card.products), summaryOf(products)];
  const totalPrice = (card.totalPrice ?? before.totalPrice) + after.totalPrice - before.totalPrice;
  return {
    ...card,
    products,
    totalPrice: told?.totalPrice ?? totalPrice,
    totalLineItems: told?.totalLineItems ?? after.itemCount,
  };
}
