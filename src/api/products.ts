import { endpoint, get, Id, idList, Ids, post } from './endpoint';

// Products as the service lists them, shared by order guides, searches, shopping lists, carts and orders.
// Every field but the two that name a row may be absent or null.

export type CatalogProduct = {
  productId: number;
  /** A search spans several accounts: product and account together name a row. */
  accountId: number;
  distributorOrganizationId?: number | null;
  categoryId?: number | null;
  productDescription?: string | null;
  sku?: string | null;
  packDescription?: string | null;
  brand?: string | null;
  manufacturerName?: string | null;
  categoryName?: string | null;
  distributionCenterName?: string | null;
  imageName?: string | null;
  barCodeSearch?: boolean | null;
  /** In the answer to a search with a `receiptId`. */
  inReceipt?: boolean | null;

  unitOfMeasure?: string | null;
  splitUnitOfMeasure?: string | null;
  unitsPerCase?: number | null;
  catchWeight?: boolean | null;
  averageWeight?: number | null;
  splitMinimum?: number | null;
  casePrice?: number | null;
  eachPrice?: number | null;
  formattedCasePrice?: string | null;
  formattedEachPrice?: string | null;
  pricesNotAvailable?: boolean | null;
  productRebate?: ProductRebate | null;

  cartCaseQuantity?: number | null;
  cartEachQuantity?: number | null;
  showEachCartQuantity?: boolean | null;
  disableCartQuantity?: boolean | null;
  orderable?: boolean | null;
  maximumQuantityCharacters?: number | null;
  catalogOnlyItem?: boolean | null;
  offCatalogItem?: boolean | null;

  /** A UTC date and time, then " +" and an offset. */
  lastOrderedDate?: string | null;
  previousOrderedCaseQuantity?: number | null;
  previousOrderedEachQuantity?: number | null;
  hasSubstitution?: boolean | null;
  replacedOnOrderGuide?: boolean | null;
  catalogProductStatus?: ProductStatus | null;
  orderGuideProductStatus?: ProductStatus | null;
  productAttributeList?: ProductAttribute[] | null;
};

/** A product as any screen holds it: a row of a list, a line of an order or of a receipt. */
export type ShownProduct = Omit<CatalogProduct, 'accountId'> & {
  accountId?: number | null;
  /** The name on a receipt's line. */
  productName?: string | null;
  caseDetail?: { averageWeight?: number | null } | null;
  eachDetail?: { averageWeight?: number | null } | null;
};

/** The rebate on a case; the "split" fields are the rebate on an each. */
export type ProductRebate = {
  monetaryRebate?: number | null;
  monetaryRebateSplit?: number | null;
  formattedPercentageRebate?: string | null;
  formattedPercentageRebateSplit?: string | null;
};

export type ProductStatus = {
  isVisible?: boolean | null;
  productStatusImage?: string | null;
  toolTip?: string | null;
};
export type ProductAttribute = {
  isActive?: boolean | null;
  attributeImage?: string | null;
  toolTip?: string | null;
};

export type ProductPage = {
  content: CatalogProduct[];
  last: boolean;
  totalElements: number;
  /** The page's index, from 0. */
  number: number;
};

/** The filter that a product panel hands to its list. */
export type ProductFilter = {
  distributorIds: Id[];
  attributeIds: Id[];
  brands: string[];
  statusIds: Id[];
  minPrice: number | null;
  maxPrice: number | null;
  inventoryProductsOnly: boolean;
};

/** What a product list, a product search or a filter panel asks for. */
export type ProductListRequest = Partial<ProductFilter> & {
  mappingType?: 'ORDER_GUIDE' | 'FIND_PRODUCT' | 'SHOPPING_LIST' | 'PREVIOUS_ORDER';
  selectedAccountIds?: readonly Id[];
  orderGuideId?: Id | null;
  treeNodeId?: Id;
  productListId?: Id;
  productIds?: readonly Id[];
  searchText?: string;
  findByES?: boolean;
  barCodeSearch?: boolean;
  addSubstitutionFlag?: boolean;
  orderableProductsOnly?: boolean;
  leadDays?: number;
  includeCartDetails?: boolean;
  includeDeletedProducts?: boolean;
  stopFilteringOnPermissions?: boolean;
  classificationId?: Id | null;
  onlyShowPossibleProductsToAdd?: boolean;
  forcedShowOffCatalogProducts?: boolean;
  receiptId?: Id;
};

/** What the filter panel of a product list can offer; a category without options is absent or empty. */
export type ProductFacets = {
  attributes?: { attributeId: Id; name: string; attributeImage?: string }[];
  distributors?: { distributorId: Id; distributorName: string }[];
  statuses?: { productStatusId: Id; name: string; productStatusImage?: string }[];
  brands?: string[];
  maxPrice?: number;
};

/** One product in full. */
export type ProductDetail = Partial<CatalogProduct> & {
  imageUrls?: (string | null)[];
  cartQuantity?: { cartCaseQuantity: number; cartEachQuantity: number } | null;
  extendedProductShoppingList?: ProductInList[] | null;
  /** The latest order comes first. */
  orderHistory?: ProductInOrder[] | null;
  distributorProvidedData?: { nameValues?: NameValue[] } | null;
  supplierProvidedData?: { nameValues?: NameValue[] } | null;
  disclaimer?: string | null;
  nutritionalInfo?: { nutritionalFactsTitle?: string; nutritionalTable?: NutritionalTable[] } | null;
  ingredientsInfo?: {
    allergenInfo?: { headerName: string; values?: NameValue[] } | null;
    dietType?: { headerName: string; value: string } | null;
    ingredients?: { headerName: string; value: string } | null;
    preparationInfo?: { headerName: string; values?: { value: string }[] } | null;
  };
};

type NameValue = { name: string; value: string };
type NutritionalTable = {
  servingSize?: string;
  amountTableTitle?: string;
  percentDailyValueTableTitle?: string;
  nutritionalTableInfos?: { label: string; value1: string; value2: string }[];
};

export type ProductInList = {
  /** The shopping list's id. */
  templateId: Id;
  name: string | null;
  totalRows: number | null;
  defaultCaseQty?: number;
  defaultEachQty?: number;
  productId: number;
};

export type ProductInOrder = {
  dateTimeCreated: string | null;
  dateTimeCreatedFormatted: string | null;
  caseQtyOrdered: number | null;
  eachQtyOrdered: number | null;
  totalProductPriceFormatted: string | null;
  orderStatusName: string | null;
};

/** The result of adding a list or an earlier order to the cart. */
export type CartAddResult = {
  validProducts: CartItem[] | null;
  invalidProductInfos: RefusedProduct[] | null;
};

export type RefusedProduct = {
  imageName?: string | null;
  productDescription: string | null;
  sku: string | null;
  message: string | null;
};

export type CartItem = { productId: Id; accountId: Id; caseQuantity: number; eachQuantity: number };

/** A barcode that the unit gives to a product. */
export type BarCodeMapping = { unitId: Id; distributorOrganizationId: Id; sku: string; barCode: string };

export const productSearch = endpoint((body: ProductListRequest, unitId: Id, page: number = 0) =>
  post.record<ProductPage>('GET_PRODUCTS_PAGED', { query: { unitId, page, size: 10 }, body }),
);

export const getOgProducts = endpoint((unitId: Id, body: ProductListRequest, page: number = 0) =>
  post.record<ProductPage>('GET_PRODUCTS_PAGED', { query: { unitId, page, size: 30 }, body }),
);

export const getFilters = endpoint((unitId: Id, body: ProductListRequest) =>
  post.record<ProductFacets>('GET_FILTERS', { query: { unitId }, body }),
);

export const getProductDetails = endpoint((unitId: Id, productId: Id, accountId: Id, accountIds: Ids) =>
  get.record<ProductDetail>('GET_PRODUCT_DETAILS', {
    unitId,
    productId,
    accountId,
    selectedAccountIds: idList(accountIds),
  }),
);

export const addBarcode = endpoint((body: BarCodeMapping) => post('ADD_BARCODE', { body }));

export type SubstituteOptionsRequest = {
  categoryId: Id | undefined;
  includeCartDetails: true;
  productId: Id;
  replacedOnOrderGuide: boolean;
  searchText: null;
  selectedAccountIds: readonly Id[];
  showSubstitutions: boolean;
};

type ProductInCart = Pick<CatalogProduct, 'productId' | 'catalogOnlyItem' | 'accountId'> &
  Partial<Record<'cartEachQuantity' | 'cartCaseQuantity', number | string | null>>;
export type SubstitutionRequest = {
  sourceProduct: ProductInCart;
  substituteProducts: readonly ProductInCart[];
  unitId: Id;
};

export const getSubstituteReplaceOptions = endpoint(
  (replace: boolean = false, body: SubstituteOptionsRequest, page: number = 0) =>
    post.record<ProductPage>(replace ? 'REPLACEMENT_OPTIONS' : 'SUBSTITUTION_OPTIONS', {
      query: { page, size: 100 },
      body,
    }),
);

export const itemSubstituteReplace = endpoint((body: SubstitutionRequest) =>
  post('SUBSTITUTE_PRODUCTS', { body }),
);
