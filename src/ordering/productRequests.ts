/*
 * Builds request bodies for listing products, for the facets of such a list and for substitute
 * options. The list bodies are assembled by spreading, so the order of the spreads decides which
 * value wins. `facetBody` instead starts from common fields and lets the kind of source add to or
 * replace them. `viaBarcodeMemory` works one step earlier, on the text itself, and is the one
 * function here that waits for a lookup.
 */
import type { Id } from '#/api/endpoint';
import type { CategoryTreeRequest } from '#/api/orderGuides';
import type {
  CatalogProduct,
  ProductFilter,
  ProductListRequest,
  SubstituteOptionsRequest,
} from '#/api/products';

import { getAssignedBarcodeProduct } from './barcodes';
import { offerOf } from './productRow';

// The bodies that ask for products. A field that is undefined is not sent.

/** A category of an order guide or a catalog, whose products can be listed. */
export type ProductNode = CategoryTreeRequest & { treeNodeName?: string; selectedAccountIds: readonly Id[] };

type Narrowing = { searchText?: string; filterData?: ProductFilter | null; barCodeSearch?: boolean };

/**
 * `filterData` is taken out so that its fields land at the top level of the body rather than
 * nested; null adds nothing. Filter fields override those of the node, the search fields override
 * both, and the substitution flag comes last so that neither can change it.
 */
export const nodeBody = (
  node: ProductNode,
  { filterData, ...search }: Narrowing = {},
): ProductListRequest => ({
  mappingType: 'ORDER_GUIDE',
  selectedAccountIds: node.selectedAccountIds,
  orderGuideId: node.orderGuideId,
  treeNodeId: node.treeNodeId,
  ...filterData,
  ...search,
  addSubstitutionFlag: true,
});

/**
 * `findByES` is a default only: it stands before the spreads, so a caller's false wins, and so
 * does an explicit undefined.
 */
export const searchBody = (
  selectedAccountIds: readonly Id[],
  { filterData, ...search }: Narrowing & { searchText: string; findByES?: boolean },
): ProductListRequest => ({
  mappingType: 'FIND_PRODUCT',
  selectedAccountIds,
  findByES: true,
  ...filterData,
  ...search,
  addSubstitutionFlag: true,
});

/** The accounts of a search for a receipt: its own, then the hidden one. */
export const receiptAccountIds = (accountId: Id | null | undefined, hiddenId: Id | undefined): Id[] =>
  hiddenId === undefined ? [accountId ?? 0] : [accountId ?? 0, hiddenId];

/** The list whose facets a filter offers. */
export type FacetSource = { searchText: string } & (
  | { kind: 'search' }
  | { kind: 'node'; node: ProductNode; fromCatalog?: boolean }
  | { kind: 'shoppingList'; productListId: Id }
  | { kind: 'order'; productIds: readonly Id[]; accountId: Id }
  | { kind: 'replacement'; accountId: Id; leadDays?: number | null }
);

type Accounts = { chosen: readonly Id[]; withHidden: readonly Id[] };

export function facetBody(source: FacetSource, { chosen, withHidden }: Accounts): ProductListRequest {
  // The accounts here are a default, which the cases that need others override after the spread.
  const body = { selectedAccountIds: chosen, searchText: source.searchText, barCodeSearch: false };
  // There is no default branch, so a kind added to `FacetSource` without a case fails to
  // type-check.
  switch (source.kind) {
    case 'search':
      return { ...body, mappingType: 'FIND_PRODUCT' };
    // A catalog node drops its guide id even when it has one. The accounts are the chosen ones,
    // not those stored on the node as in `nodeBody`.
    case 'node':
      return {
        ...body,
        mappingType: 'ORDER_GUIDE',
        treeNodeId: source.node.treeNodeId,
        orderGuideId: source.fromCatalog ? undefined : source.node.orderGuideId,
      };
    // The one source whose facets also cover the hidden account.
    case 'shoppingList':
      return {
        ...body,
        mappingType: 'SHOPPING_LIST',
        productListId: source.productListId,
        selectedAccountIds: withHidden,
      };
    case 'order':
      return {
        ...body,
        mappingType: 'PREVIOUS_ORDER',
        productIds: source.productIds,
        selectedAccountIds: [source.accountId],
        includeDeletedProducts: true,
        stopFilteringOnPermissions: true,
      };
    // A null `leadDays` becomes undefined and is left out, while 0 is a real value and is sent;
    // `||` would lose it.
    case 'replacement':
      return {
        ...body,
        mappingType: 'FIND_PRODUCT',
        orderableProductsOnly: true,
        selectedAccountIds: [source.accountId],
        leadDays: source.leadDays ?? undefined,
      };
  }
}

type OfferedProduct = Pick<
  CatalogProduct,
  'productId' | 'categoryId' | 'replacedOnOrderGuide' | 'hasSubstitution'
>;

/**
 * `offerOf` puts a replacement first, so a row with both flags sends `replacedOnOrderGuide` true
 * and `showSubstitutions` false.
 */
export const optionsBody = (row: OfferedProduct, accountIds: readonly Id[]): SubstituteOptionsRequest => ({
  categoryId: row.categoryId ?? undefined,
  includeCartDetails: true,
  productId: row.productId,
  replacedOnOrderGuide: Boolean(row.replacedOnOrderGuide),
  searchText: null,
  selectedAccountIds: accountIds,
  showSubstitutions: offerOf(row) === 'substitute',
});

/** The text to send: for a barcode that was assigned a moment ago, its product's SKU. */
export async function viaBarcodeMemory(text: string): Promise<string> {
  const { productId: sku } = await getAssignedBarcodeProduct(text);
  // Null means no product is remembered for this text, which then goes out unchanged.
  return sku === null ? text : String(sku);
}
