import type { ProductDetail, ShownProduct } from '#/api/products';
import { timeOf } from '#/foundation/day';
import type { Form } from '#/foundation/device';
import { lineTotal } from '#/foundation/quantity';
import type { CartQuantities } from '#/ordering/cartEdits';
import { orderedText, UnitKind, unitLabel } from '#/ordering/productRow';

export const titleOf = (product: ShownProduct) => product.productDescription || product.productName || '';

/** Lines of orders and receipts name their weight by unit. Phones take each unit's own, tablets one for both. */
export function calculateTotal(
  product: ShownProduct,
  unit: UnitKind,
  { caseQuantity, eachQuantity }: CartQuantities,
  form: Form,
): number {
  const { averageWeight, caseDetail, eachDetail } = product;
  const forBoth = averageWeight || caseDetail?.averageWeight || eachDetail?.averageWeight;
  const weighed = form === 'tablet' ? { ...product, averageWeight: forBoth } : product;
  return lineTotal(weighed, unit, unit === 'cs' ? caseQuantity : eachQuantity) ?? 0;
}

/** "2CS, 1EA"; a part that is 0 is left out. */
export const shortQuantities = (product: ShownProduct, cases?: number | null, eaches?: number | null) =>
  [cases && `${cases}${unitLabel(product, 'cs')}`, eaches && `${eaches}${unitLabel(product, 'ea')}`]
    .filter(Boolean)
    .join(', ');

export function latestOrderText(product: ShownProduct, detail: ProductDetail | null): string | null {
  const latest = detail?.orderHistory?.[0];
  if (!latest) return null;
  const { caseQtyOrdered: cases, eachQtyOrdered: eaches, dateTimeCreated } = latest;
  return orderedText(product, { cases, eaches, date: timeOf(dateTimeCreated) });
}
