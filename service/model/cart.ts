import type { CartAddResult, CartItem } from '#/api/products';
import { roundTo } from '#/foundation/money';

import { pictureUrl, sum } from './format';
import { AccountIds, accountsNamed } from './offers';
import type { Product } from './product';
import type { CartLine, Line, Offer, Quantities, Site, Visit } from './site';

// A unit's one cart, and what lines cost.

const keyOf = ({ account, product }: Offer) => `${account.id}/${product.id}`;

export const cartLineOf = ({ cart }: Site, offer: Offer): CartLine | undefined => cart.get(keyOf(offer));

export function cartLines(site: Site, ids?: AccountIds): CartLine[] {
  const named = accountsNamed(site, ids).map(({ id }) => id);
  return [...site.cart.values()].filter(({ account }) => named.includes(account.id));
}

/** Quantities arrive as numbers, as texts or as null. */
type Sent = number | string | null | undefined;
export const quantitiesOf = (cases: Sent, eaches: Sent): Quantities => ({
  cases: Number(cases) || 0,
  eaches: Number(eaches) || 0,
});

/** Nothing goes below 0, and 0 and 0 take the line out. Its note stays as long as the line does. */
export function setInCart(site: Site, offer: Offer, quantities: Quantities): void {
  const [cases, eaches] = [Math.max(0, quantities.cases), Math.max(0, quantities.eaches)];
  const { account, product } = offer;
  const note = cartLineOf(site, offer)?.note ?? null;
  if (cases || eaches) site.cart.set(keyOf(offer), { account, product, cases, eaches, note });
  else site.cart.delete(keyOf(offer));
}

/** On top of what is there; a negative `times` takes out. */
export function addToCart(site: Site, offer: Offer, { cases, eaches }: Quantities, times = 1): void {
  const before = cartLineOf(site, offer) ?? { cases: 0, eaches: 0 };
  setInCart(site, offer, {
    cases: sum([before.cases, cases * times]),
    eaches: sum([before.eaches, eaches * times]),
  });
}

/** Adds what can be ordered, and tells what could not. `validProducts` tells one copy, whatever `times` is. */
export function addOrderable(visit: Visit, lines: readonly (Offer & Quantities)[], times = 1): CartAddResult {
  const validProducts: CartItem[] = [];
  const invalidProductInfos = [];
  for (const { account, product, cases, eaches } of lines) {
    if (!cases && !eaches) continue;
    const refusal = product.id === 0 ? 'This item is in no catalog.' : product.refusal;
    const message = refusal ?? (eaches ? product.eachRefusal : undefined);
    if (message)
      invalidProductInfos.push({
        imageName: product.picture ? pictureUrl(visit, product.picture) : undefined,
        productDescription: product.name,
        sku: product.sku,
        message,
      });
    const taken = { cases, eaches: message ? 0 : eaches };
    if (refusal || (!taken.cases && !taken.eaches)) continue;
    addToCart(visit.site, { account, product }, taken, times);
    validProducts.push({
      productId: product.id,
      accountId: account.id,
      caseQuantity: taken.cases,
      eachQuantity: taken.eaches,
    });
  }
  return { validProducts, invalidProductInfos };
}

/** Of a whole case or each, also where the product has its price by the pound. */
export function priceOf(product: Product, unit: keyof Quantities): number | null {
  const { casePrice, eachPrice, averageWeight, unitsPerCase } = product;
  const listed = unit === 'cases' ? casePrice : eachPrice;
  if (listed === null || !averageWeight) return listed;
  return roundTo(listed * (unit === 'cases' ? averageWeight : averageWeight / unitsPerCase), 6);
}

/** What so many cases or eaches cost, in whole cents. */
export const amountOf = (
  product: Product,
  unit: keyof Quantities,
  quantity: number,
  price?: number | null,
): number => roundTo(roundTo((price ?? priceOf(product, unit) ?? 0) * quantity, 6), 2);

/** Each amount is rounded before they are added, as in the app. */
export const totalOf = (lines: readonly Line[]): number =>
  sum(
    lines.flatMap(({ product, cases, eaches }) => [
      amountOf(product, 'cases', cases),
      amountOf(product, 'eaches', eaches),
    ]),
  );
