import { StringConstant } from '#/foundation/codes';
import { timeZone } from '#/foundation/device';

import { endpoint, get, Id, idList, Ids, post } from './endpoint';
import type { OrderDetailSummary, OrderHistoryPage, OrderLinesQuery, OrderProductsPage } from './orders';
import type {
  BarCodeMapping,
  CartAddResult,
  CartItem,
  CatalogProduct,
  ProductDetail,
  ProductFacets,
  ProductFilter,
  ProductListRequest,
  ProductPage,
} from './products';
import { longTimeout } from './timeout';

// Order guides, catalogs and their products; then earlier orders.

// Order guides and catalogs

/** A distribution centre as one account sees it, with its order guides or its catalogs. */
export type DistributionCenterEntry = {
  distributionCenterId: number;
  distributionCenterName: string | null;
  accountId: number;
  accountCode: string | null;
  orderGuides?: { orderGuideId: number; orderGuideName: string | null; catalogCategoryId: number }[] | null;
  catalogs?: { catalogName: string | null; catalogCategoryId: number }[] | null;
};

/** One order guide, or a catalog, which has no `orderGuideId`. */
export type CategoryTreeRequest = {
  distributionCenterId: Id;
  accountId: Id;
  orderGuideId?: Id | null;
  treeNodeId: Id;
  orderGuideName: string;
};

export type CategoryTreeNode = {
  treeNodeId: number;
  treeNodeName: string | null;
  hasChildren: boolean | null;
  childNodes: CategoryTreeNode[] | null;
};

export const getOrderGuides = endpoint(
  (unitId: Id, body: { selectedAccountIds: readonly Id[] }, catalog: boolean = false) =>
    post.list<DistributionCenterEntry>(catalog ? 'GET_CATALOG' : 'GET_ORDER_GUIDE', {
      query: { unitId },
      body,
    }),
);

/** The first element is the root. */
export const getOgCategoryTree = endpoint((unitId: Id, body: CategoryTreeRequest, catalog: boolean = false) =>
  post.list<CategoryTreeNode>(catalog ? 'GET_CATALOG_TREE' : 'GET_OG_CATEGORY_TREE', {
    query: { unitId },
    body,
  }),
);

// Products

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

/** Lists that the product is removed from name it by id only. */
export type ShoppingListAssignment = {
  unitId: Id;
  productId: Id;
  addedShoppingListDetails: readonly {
    productListId: Id;
    productId: Id;
    caseQuantity: number;
    eachQuantity: number;
  }[];
  removedShoppingListIds: readonly Id[];
};

export const addItemToShoppingList = endpoint((body: ShoppingListAssignment) =>
  post('ADD_ITEM_TO_SHOPPING_LIST', { body }),
);

// The cart, as product lists change it

export type CartSummary = {
  /** Lines, not pieces. */
  itemCount: number;
  totalPrice: number;
};

/** New quantities, not a difference; 0 and 0 take the line out. A typed quantity is sent as text. */
export type CartLineUpdate = {
  accountId: Id;
  productId: Id;
  cartEachQuantity: number | string;
  cartCaseQuantity: number | string;
};

/** The same for several lines at once; null is a quantity that the line never had. */
type CartBatchEntry = Pick<CartItem, 'productId' | 'accountId'> &
  Record<'caseQuantity' | 'eachQuantity', number | string | null>;

export const getCartSummary = endpoint((accountIds: Ids, unitId: Id) =>
  get.record<CartSummary>('CART_SUMMARY', { selectedAccountIds: idList(accountIds), unitId }),
);

export const addUpdateCart = endpoint((unitId: Id, body: CartLineUpdate) =>
  post('ADD_UPDATE_CART', { at: unitId, body }),
);

export const addUpdateItems = endpoint((unitId: Id, body: readonly CartBatchEntry[]) =>
  post('ADD_UPDATE_ITEMS', { query: { unitId, replaceQuantities: true }, body }),
);

// Substitutes and replacements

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

// Earlier orders

export type OrderHistoryFilter = {
  accountNames: readonly string[];
  dcNames: readonly string[];
  orderedBy: readonly string[];
  orderStatusIds: readonly Id[];
};

/** What the filter panel of the order history can offer. */
export type OrderFacets = {
  accountNames?: string[];
  dcNames?: string[];
  orderedBy?: string[];
  orderStatuses?: { orderStatusId: number; filterId: Id; filterValue: string }[];
};

/** The unit is sent in the body. */
const previousOrders = (path: 'ORDER_HISTORY_WITH_FILTER' | 'ORDER_INVOICE', orderTimeLineMonths: number) =>
  endpoint(
    (
      unitId: Id,
      accountIds?: Ids,
      searchText: string | null = null,
      filters: OrderHistoryFilter | null = null,
      page: number = 0,
    ) =>
      post.record<OrderHistoryPage>(path, {
        query: { page, size: 50 },
        body: {
          searchText,
          timezone: timeZone,
          selectedAccountIds: idList(accountIds),
          filters,
          unitId,
          orderTimeLineMonths,
        },
      }),
  );

export const getOrderHistory = previousOrders('ORDER_HISTORY_WITH_FILTER', 13);
export const getOrderInvoice = previousOrders('ORDER_INVOICE', -13);

export const getOrderFilters = endpoint((unitId: Id, accountIds: Ids) =>
  get.record<OrderFacets>('ORDER_FILTER', { unitId, selectedAccountIds: idList(accountIds) }),
);

// A single earlier order

export type OrderProductsQuery = Partial<ProductFilter> & {
  /** The row's tracking number. */
  orderId: Id | null;
  selectedAccountIds: readonly Id[];
  searchText: string;
  /** All of the row's; null when one of several is chosen. */
  invoiceIds: Id | null;
  invoiceId: Id | null;
  unitId: Id;
  receiptId?: Id | null;
  /** None for the order as it was placed. */
  mode?: 'CONFIRMATION' | 'INVOICED' | 'RECEIPT';
};

export const getOrderHistoryDetails = endpoint((unitId: Id, body: OrderLinesQuery) =>
  post.record<OrderProductsPage>('ORDER_HISTORY_DETAILS', { query: { unitId }, body }),
);

export const getOrderProducts = endpoint(
  (unitId: Id, page: number = 0, body: OrderProductsQuery | Record<string, never> = {}) =>
    post.record<OrderProductsPage>('GET_INVOICED_ORDER_HISTORY', {
      query: { unitId, page, size: 500 },
      body,
    }),
);

export const orderDetailSummary = endpoint((unitId: Id, id: Id = 0, byInvoice: boolean = false) =>
  get.record<OrderDetailSummary>(
    'ORDER_HISTORY_DETAILS_SUMMARY',
    byInvoice ? { unitId, invoiceIds: id } : { unitId, orderId: id },
  ),
);

export const addPreviousOrder = endpoint(
  (unitId: Id, body: { orderId: Id; selectedAccountIds: readonly Id[] }) =>
    post.record<CartAddResult>('ADD_PREVIOUS_ORDER_TO_CART', { query: { unitId }, body }),
);

export const addPreviousOrderItems = endpoint((unitId: Id, body: readonly CartItem[]) =>
  post('ADD_PREVIOUS_ORDER_PRODUCTS_TO_CART', { query: { unitId }, body }),
);

export type RejectionImageKind =
  typeof StringConstant.itemRejectedImage | typeof StringConstant.rejectedAllImage;

/** Answers with the picture's bytes as base64 text. */
export const getRejectionImagesApi = endpoint(
  (unitId: Id, imageId: Id, receiptId: Id | null | undefined, kind: RejectionImageKind) =>
    get<string>(
      kind === StringConstant.rejectedAllImage ? 'RECEIPT_ITEMS_REJECT' : 'RECEIPT_REJECT_IMAGE',
      {
        unitId,
        imageId,
        receiptId: receiptId ?? 0,
      },
      { timeout: longTimeout },
    ),
);
