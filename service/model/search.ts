import type { ProductFacets, ProductFilter } from '#/api/products';

import { pictureUrl } from './format';
import { inventoryOf } from './inventory';
import type { Product } from './product';
import type { Offer, Site, Visit } from './site';

// Finding and filtering products, for every list of them.

/** Whether one of the fields holds the text, in any case. An empty text finds everything. */
export function matchesText(
  text: string | number | null | undefined,
  ...fields: (string | number | null | undefined)[]
) {
  const wanted = String(text ?? '')
    .trim()
    .toLowerCase();
  return (
    !wanted ||
    fields.some((field) =>
      String(field ?? '')
        .toLowerCase()
        .includes(wanted),
    )
  );
}

/** Scanners differ in the zeros that they put in front. */
const withoutZeros = (code: string) => code.trim().replace(/^0+/, '');

/** Whether the whole code is the product's own, or one that the unit has assigned to it. */
export const hasBarcode = ({ barcodes }: Site, { id, barcode }: Product, code: string) =>
  [barcode, ...(barcodes.get(id) ?? [])].some((known) => known && withoutZeros(known) === withoutZeros(code));

export function assignBarcode(site: Site, product: Product, code: string): void {
  if (!hasBarcode(site, product, code))
    site.barcodes.set(product.id, [...(site.barcodes.get(product.id) ?? []), code]);
}

/** By name, brand, numbers or a whole barcode. */
export const matchesProduct = (site: Site, product: Product, text: string | null | undefined) =>
  matchesText(text, product.name, product.brand, product.sku, product.customerNumber) ||
  hasBarcode(site, product, text ?? '');

/** Whether one of the values is wanted. An absent or empty list wants everything. */
export const allows = (wanted: readonly unknown[] | null | undefined, ...present: unknown[]) =>
  !wanted?.length || wanted.some((one) => present.map(String).includes(String(one)));

/** For `offers.filter(...)`. An absent or empty field does not narrow. */
export function passesFilter(site: Site, filter: Partial<ProductFilter>): (offer: Offer) => boolean {
  const { distributorIds, attributeIds, brands, statusIds, minPrice, maxPrice, inventoryProductsOnly } =
    filter;
  const stocked = inventoryProductsOnly
    ? new Set(inventoryOf(site).articles.map(({ productId }) => productId))
    : null;
  return ({ account, product }) =>
    allows(distributorIds, account.distributorId) &&
    allows(attributeIds, ...activeAttributes(product).map(({ id }) => id)) &&
    allows(brands, product.brand) &&
    allows(statusIds, product.status?.id) &&
    (product.casePrice ?? 0) >= (minPrice ?? 0) &&
    (product.casePrice ?? 0) <= (maxPrice ?? Infinity) &&
    (stocked?.has(product.id) ?? true);
}

const activeAttributes = ({ attributes = [] }: Product) => attributes.filter(({ isActive }) => isActive);

/** What the filter panel can offer for these rows. */
export function facetsOf(visit: Visit, offers: readonly Offer[]): ProductFacets {
  const found = offers.map(({ product }) => product);
  const distributors = new Map(offers.map(({ account }) => [account.distributorId, account.name]));
  return {
    distributors: [...distributors].map(([distributorId, distributorName]) => ({
      distributorId,
      distributorName,
    })),
    attributes: [...new Set(found.flatMap(activeAttributes))].map(({ id, name, picture }) => ({
      attributeId: id,
      name,
      attributeImage: pictureUrl(visit, picture),
    })),
    statuses: [...new Set(found.flatMap(({ status }) => status ?? []))].map(({ id, name, picture }) => ({
      productStatusId: id,
      name,
      productStatusImage: pictureUrl(visit, picture),
    })),
    brands: [...new Set(found.flatMap(({ brand }) => brand ?? []))].sort(),
    maxPrice: found.reduce((most, { casePrice }) => Math.max(most, casePrice ?? 0), 0),
  };
}
