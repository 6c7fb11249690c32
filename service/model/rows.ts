/*
 * Turns a product, as one account sells it, into the row and the details that the app receives.
 * `rowOf` joins four sources: the product's own fields, its line in the cart, its latest order and
 * the addresses of its pictures. The latest orders come from a map that `lastOrdersOf` builds on
 * the first row of a visit and shares with the later ones. `factsOf` stands apart: it needs the
 * product alone, and leaves out whatever is not known.
 */
import type { CatalogProduct, ProductDetail } from '#/api/products';

import { cartLineOf, priceOf } from './cart';
import { categoryNameOf } from './catalog';
import { isoText, money, pictureUrl } from './format';
import { newestFirst } from './orders';
import type { Product } from './product';
import type { Offer, Order, OrderLine, Quantities, Visit } from './site';

// Products as the app is told of them.

export const unitNameOf = ({ caseUnit = 'CS', eachUnit = 'EA' }: Product, unit: keyof Quantities) =>
  unit === 'cases' ? caseUnit : eachUnit;

/**
 * Inactive attributes stay in the list with their flag, whereas the filters in `search.ts` skip
 * them. A product without attributes gives an empty list.
 */
export const attributesOf = (visit: Pick<Visit, 'origin'>, { attributes = [] }: Product) =>
  attributes.map(({ name, picture, isActive }) => ({
    isActive,
    toolTip: name,
    attributeImage: pictureUrl(visit, picture),
  }));

/** With what the cart holds of it now, and its last order. Every kind of row begins with this. */
export function rowOf(visit: Visit, offer: Offer): CatalogProduct {
  const { account, product } = offer;
  const { casePrice, eachPrice, status } = product;
  const inCart = cartLineOf(visit.site, offer);
  // Account and product together make the key, so the same product bought through another account
  // does not count here.
  const last = lastOrdersOf(visit).get(`${account.id}/${product.id}`);
  const isOwn = product.range === 'own';
  // A missing price stays null instead of being formatted as an amount.
  const priceText = (unit: keyof Quantities) => {
    const price = priceOf(product, unit);
    return price === null ? null : money(visit, price);
  };
  // A null `casePrice` is left out of the JSON and sets `pricesNotAvailable`, even where an each
  // price exists. `orderable` needs three things: no refusal, a range other than 'own', and an id
  // other than 0, which stands for a product that no catalog holds. Without an earlier order
  // `last` is undefined, and spreading it adds no fields.
  return {
    productId: product.id,
    accountId: account.id,
    distributorOrganizationId: account.distributorId,
    distributionCenterName: account.center,
    categoryId: product.categoryId,
    categoryName: categoryNameOf(product),
    productDescription: product.name,
    sku: product.sku,
    packDescription: product.pack,
    brand: product.brand ?? undefined,
    manufacturerName: product.maker ?? undefined,
    imageName: product.picture ? pictureUrl(visit, product.picture) : undefined,

    unitOfMeasure: unitNameOf(product, 'cases'),
    splitUnitOfMeasure: unitNameOf(product, 'eaches'),
    unitsPerCase: product.unitsPerCase,
    catchWeight: product.averageWeight !== null,
    averageWeight: product.averageWeight ?? undefined,
    splitMinimum: Number(product.splittable),
    casePrice: casePrice ?? undefined,
    eachPrice: eachPrice ?? undefined,
    formattedCasePrice: priceText('cases'),
    formattedEachPrice: priceText('eaches'),
    pricesNotAvailable: casePrice === null,
    productRebate: product.rebate,

    cartCaseQuantity: inCart?.cases ?? 0,
    cartEachQuantity: inCart?.eaches ?? 0,
    showEachCartQuantity: product.splittable,
    disableCartQuantity: product.locked ?? false,
    orderable: !product.refusal && !isOwn && product.id !== 0,
    maximumQuantityCharacters: product.digits ?? 3,
    catalogOnlyItem: false,
    offCatalogItem: isOwn,

    ...(last && {
      lastOrderedDate: `${isoText(last.order.createdAt).replace('T', ' ')} +00:00`,
      previousOrderedCaseQuantity: last.line.cases,
      previousOrderedEachQuantity: last.line.eaches,
    }),
    hasSubstitution: product.substitutes !== undefined,
    replacedOnOrderGuide: product.replacedBy !== undefined,
    catalogProductStatus: status && {
      isVisible: true,
      toolTip: status.name,
      productStatusImage: pictureUrl(visit, status.picture),
    },
    productAttributeList: attributesOf(visit, product),
  };
}

type LastOrders = Map<string, { order: Order; line: OrderLine }>;
/** Looked up once a request: a page of 500 rows would otherwise search 1,000 orders for each. */
const lastOrders = new WeakMap<Visit, LastOrders>();

/**
 * Walks from the oldest order to the newest, so that a later `set` replaces an earlier one: with
 * the same product sent on the 1st and the 5th, the 5th remains. Orders still waiting, denied or
 * cancelled do not count.
 */
function lastOrdersOf(visit: Visit): LastOrders {
  const known = lastOrders.get(visit);
  if (known) return known;
  const found: LastOrders = new Map();
  for (const order of newestFirst(visit.site.orders).reverse())
    if (order.stage === 'sent' || order.stage === 'confirmed')
      for (const line of order.lines) found.set(`${order.account.id}/${line.product.id}`, { order, line });
  // The map is not refreshed afterwards, so an order sent later in the same visit does not show in
  // it.
  lastOrders.set(visit, found);
  return found;
}

/** What the details page tells of the product itself. */
export function factsOf(product: Product): ProductDetail {
  // An empty object, not null, tells that there are no details.
  if (product.withoutDetails || product.range === 'own') return {};
  const { nutrition, barcode, maker, pack, sku } = product;
  // Drops null and empty values, so the page gets no name without a value.
  const named = (values: Record<string, string | null>) =>
    Object.entries(values).flatMap(([name, value]) => (value ? [{ name, value }] : []));
  // The leading zero brings a 13-digit barcode to the 14 digits of a GTIN. A null barcode stays
  // null, and `named` drops it.
  return {
    distributorProvidedData: { nameValues: named({ 'Item number': sku, Pack: pack }) },
    supplierProvidedData: { nameValues: named({ Manufacturer: maker, GTIN: barcode && `0${barcode}` }) },
    ...(nutrition && {
      disclaimer: 'The supplier provides this information. Check the label before you rely on it.',
      nutritionalInfo: {
        nutritionalFactsTitle: 'Nutrition Facts',
        nutritionalTable: [
          {
            servingSize: nutrition.serving,
            amountTableTitle: 'Amount per serving',
            percentDailyValueTableTitle: '% Daily Value',
            nutritionalTableInfos: nutrition.values.map(([label, value1, value2]) => ({
              label,
              value1,
              value2,
            })),
          },
        ],
      },
      ingredientsInfo: {
        ingredients: { headerName: 'Ingredients', value: nutrition.ingredients },
        allergenInfo: {
          headerName: 'Allergens',
          values: nutrition.allergens.map((name) => ({ name, value: 'Contains' })),
        },
        dietType: nutrition.diet ? { headerName: 'Diet', value: nutrition.diet } : undefined,
        preparationInfo: nutrition.preparation && {
          headerName: 'Preparation',
          values: nutrition.preparation.map((value) => ({ value })),
        },
      },
    }),
  };
}
