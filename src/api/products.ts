import type { Id } from './endpoint';

// Products as the service lists them, shared by order guides, searches, shopping lists, carts and orders.
// Every field but the two that name a row may be absent.

export type CatalogProduct = {
  productId: number;
  /** A search spans several accounts: product and account together name a row. */
  accountId: number;
  distributorOrganizationId?: number;
  categoryId?: number;
  productDescription?: string;
  sku?: string;
  packDescription?: string;
  brand?: string;
  manufacturerName?: string;
  categoryName?: string;
  distributionCenterName?: string;
  imageName?: string;
  barCodeSearch?: boolean;
  /** In the answer to a search with a `receiptId`. */
  inReceipt?: boolean;

  unitOfMeasure?: string;
  splitUnitOfMeasure?: string;
  unitsPerCase?: number;
  catchWeight?: boolean;
  averageWeight?: number;
  splitMinimum?: number;
  casePrice?: number;
  eachPrice?: number;
  formattedCasePrice?: string | null;
  formattedEachPrice?: string | null;
  pricesNotAvailable?: boolean;
  productRebate?: ProductRebate;

  cartCaseQuantity?: number | null;
  cartEachQuantity?: number | null;
  showEachCartQuantity?: boolean;
  disableCartQuantity?: boolean;
  orderable?: boolean;
  maximumQuantityCharacters?: number;
  catalogOnlyItem?: boolean;
  offCatalogItem?: boolean;

  /** A UTC date and time, then " +" and an offset. */
  lastOrderedDate?: string;
  previousOrderedCaseQuantity?: number;
  previousOrderedEachQuantity?: number;
  hasSubstitution?: boolean;
  replacedOnOrderGuide?: boolean;
  catalogProductStatus?: ProductStatus;
  orderGuideProductStatus?: ProductStatus;
  productAttributeList?: ProductAttribute[];
};

/** A product as any screen holds it: a row of a list, a line of an order or of a receipt. */
export type ShownProduct = { [Field in keyof CatalogProduct]?: CatalogProduct[Field] | null } & {
  productId: number;
  /** The name on a receipt's line. */
  productName?: string | null;
  caseDetail?: { averageWeight?: number | null } | null;
  eachDetail?: { averageWeight?: number | null } | null;
};

/** Off the price of a case, and "split" off that of an each. */
export type ProductRebate = {
  monetaryRebate?: number | null;
  monetaryRebateSplit?: number | null;
  formattedPercentageRebate?: string | null;
  formattedPercentageRebateSplit?: string | null;
};

export type ProductStatus = { isVisible?: boolean; productStatusImage?: string; toolTip?: string };
export type ProductAttribute = { isActive?: boolean; attributeImage?: string; toolTip?: string };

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
  cartQuantity?: { cartCaseQuantity: number; cartEachQuantity: number };
  extendedProductShoppingList?: ProductInList[];
  /** The latest order comes first. */
  orderHistory?: ProductInOrder[];
  distributorProvidedData?: { nameValues?: NameValue[] };
  supplierProvidedData?: { nameValues?: NameValue[] };
  disclaimer?: string;
  nutritionalInfo?: { nutritionalFactsTitle?: string; nutritionalTable?: NutritionalTable[] };
  ingredientsInfo?: {
    allergenInfo?: { headerName: string; values?: NameValue[] };
    dietType?: { headerName: string; value: string };
    ingredients?: { headerName: string; value: string };
    preparationInfo?: { headerName: string; values?: { value: string }[] };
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
  name: string;
  totalRows: number;
  defaultCaseQty?: number;
  defaultEachQty?: number;
  productId: number;
};

export type ProductInOrder = {
  dateTimeCreated: string;
  dateTimeCreatedFormatted: string;
  caseQtyOrdered: number;
  eachQtyOrdered: number;
  totalProductPriceFormatted: string;
  orderStatusName: string;
};

/** What adding a list or an earlier order to the cart came to. */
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
