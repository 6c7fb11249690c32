import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type { InventoryProduct, OffCatalogItemBody } from '#/api/inventory';

import { presentWeek } from './fiscalWeeks';
import { pictureUrl, sum } from './format';
import {
  Article,
  articleOf,
  Counts,
  demoInventory,
  Inventory,
  keyOf,
  Level,
  notCounted,
  placed,
} from './inventoryData';
import { productOf } from './offers';
import type { Product } from './product';
import { attributesOf } from './rows';
import type { Quantities, Site, Visit } from './site';

// A unit's inventory and its off-catalog items, for every area that reads them or adds to them.

export const inventoryOf = (site: Site): Inventory =>
  (site.inventory ??= demoInventory(site.unit, site.ownProducts));

/** The counts of a fiscal week; without one, of the present week. */
export function weekOf({ weeks }: Inventory, week?: unknown): Map<string, Counts> {
  const id = String(week || presentWeek());
  const counts = weeks.get(id) ?? new Map<string, Counts>();
  weeks.set(id, counts);
  return counts;
}

/** 0 is Unassigned. Refuses an unknown one with 400. */
export function levelOf({ levels }: Inventory, id: unknown): Level {
  const level = levels.find((one) => String(one.id) === String(id));
  if (!level) throw new HTTPException(400, { message: `There is no location ${id}` });
  return level;
}

/** The levels that hold each product, by its id, with their paths. Unassigned is no level. */
export function levelsByProduct(site: Site): Map<number, { id: number; path: string }[]> {
  const found = new Map<number, { id: number; path: string }[]>();
  for (const { productId, classificationId: id, classificationNameHierarchy: path } of inventoryOf(site)
    .articles)
    if (path !== null) found.set(productId, [...(found.get(productId) ?? []), { id, path }]);
  return found;
}

/** The product's row in a level. Where it is missing it is made, at the level's end. */
export function stock(site: Site, product: Product, levelId: Id): Article {
  const inventory = inventoryOf(site);
  const level = levelOf(inventory, levelId);
  const there = inventory.articles.filter(({ classificationId }) => classificationId === level.id);
  const known = there.find(({ productId }) => productId === product.id);
  if (known) return known;
  const last = Math.max(0, ...there.map(({ sequenceNumber }) => sequenceNumber ?? 0));
  const article = { ...articleOf(site.unit, product), ...placed(inventory, level, last + 1), ...notCounted };
  inventory.articles.push(article);
  return article;
}

/** On top of what is counted there in that week. Nothing, as of what was rejected, counts nothing. */
export function addToCounts(
  site: Site,
  product: Product,
  levelId: Id,
  { cases, eaches }: Quantities,
  week?: unknown,
): void {
  if (!cases && !eaches) return;
  const key = keyOf(stock(site, product, levelId));
  const counts = weekOf(inventoryOf(site), week);
  const before = counts.get(key) ?? notCounted;
  counts.set(key, {
    caseInventoryCount: sum([before.caseInventoryCount ?? 0, cases]),
    eachInventoryCount: sum([before.eachInventoryCount ?? 0, eaches]),
  });
}

/** A row as the app downloads it. */
export function inventoryRowOf(
  visit: Visit,
  { accountId: _accountId, ...article }: Article,
  counts: Counts = notCounted,
): InventoryProduct {
  const product = productOf(visit.site, article.productId);
  return {
    ...article,
    ...counts,
    imageUrl: product.picture && pictureUrl(visit, product.picture),
    productAttributeList: product.attributes ? attributesOf(visit, product) : null,
    approvedBarCodes: visit.site.barcodes.get(product.id)?.join(',') ?? null,
  };
}

export const hasCustomerNumber = ({ ownProducts }: Site, number: string) =>
  ownProducts.some(({ customerNumber }) => customerNumber?.toLowerCase() === number.trim().toLowerCase());

/** An off-catalog item, which stands in no level yet. Refuses a customer number that the unit has already. */
export function addOwnProduct(site: Site, item: OffCatalogItemBody): Product {
  if (hasCustomerNumber(site, item.customSKU))
    throw new HTTPException(400, { message: `An item has the customer number ${item.customSKU} already` });
  const product: Product = {
    id: 900_001 + site.ownProducts.length,
    sku: item.sku,
    customerNumber: item.customSKU.trim(),
    name: item.productDescription,
    brand: item.brandName || null,
    maker: item.manufacturerName || null,
    categoryId: 0,
    pack: item.packDescription,
    size: '',
    caseUnit: item.unitOfMeasure,
    eachUnit: item.splitUnitOfMeasure || undefined,
    unitsPerCase: Number(item.unitsPerCase) || 1,
    splittable: Boolean(item.splitMinimum),
    casePrice: Number(item.casePrice),
    eachPrice: Number(item.eachPrice) || null,
    averageWeight: (item.catchWeight && Number(item.averageWeight)) || null,
    barcode: item.upc || item.gtin || null,
    picture: null,
    place: null,
    range: 'own',
    isPlain: false,
  };
  site.ownProducts.push(product);
  return product;
}
