import type { CartSummary } from '#/api/cart';
import type { CategoryTreeNode } from '#/api/orderGuides';
import type { ProductFacets } from '#/api/products';

import { anyPrice, filterPanel, namesOf, optionsOf } from './filterPanel';
import { pop, push } from './levels';
import { request, sliceReducer } from './slice';
import { unread } from './unread';

// The cart's summary, the filter of products, and a phone's path through the categories of a guide or catalog.

export type ProductFilterKey =
  'attributes' | 'distributors' | 'statuses' | 'brands' | 'inventory' | 'priceRange';

export const productFilter = filterPanel<ProductFacets, ProductFilterKey>({
  stem: 'GET_FILTER_LIST',
  edits: {
    expand: 'EXPAND_FILTER_CATEGORY',
    select: 'SELECT_FILTER_ITEM',
    clear: 'CLEAR_ALL_FILTERS',
    showMore: 'SHOW_MORE_OR_LESS',
  },
  // The service's row is the option: where both have a field, the row's own wins.
  categories: {
    attributes: {
      id: 1,
      tickByName: true,
      offer: ({ attributes }) =>
        optionsOf(attributes, (row) => ({ id: row.attributeId, imageName: row.attributeImage, ...row })),
    },
    distributors: {
      id: 2,
      offer: ({ distributors }) =>
        optionsOf(distributors, (row) => ({ id: row.distributorId, name: row.distributorName, ...row })),
    },
    statuses: {
      id: 3,
      offer: ({ statuses }) =>
        optionsOf(statuses, (row) => ({
          id: row.productStatusId,
          imageName: row.productStatusImage,
          ...row,
        })),
    },
    brands: { id: 4, offer: ({ brands }) => namesOf(brands) },
    inventory: { id: 5, offer: () => optionsOf(['Inventory Items Only'], (name) => ({ id: 100, name })) },
    priceRange: { id: 6, offer: ({ maxPrice = 0 }) => (maxPrice > 0 ? anyPrice : null) },
  },
});

/** A phone's path through the categories of one order guide or catalog. */
type CategoryStack = {
  currentIndex: number;
  /** First the whole tree, whose only element is the root; then the children of each node that was opened. */
  heirarchyData: CategoryTreeNode[][];
  selectedCategory: CategoryTreeNode[];
};

const fields: { categoryHeirarchy: CategoryStack } = {
  categoryHeirarchy: { currentIndex: 0, heirarchyData: [], selectedCategory: [] },
};

type Fields = typeof fields;
const withStack = ({ categoryHeirarchy }: Fields, change: Partial<CategoryStack>): Fields => ({
  categoryHeirarchy: { ...categoryHeirarchy, ...change },
});

export const orderGuideReducer = sliceReducer({
  requests: {
    ...unread.orderGuides,
    cartSummary: request<CartSummary>('GET_CART_SUMMARY'),
    /** Not read: every list keeps a panel of its own. */
    filters: productFilter.record,
  },
  fields,
  reset: 'RESET_ORDER_GUIDES_STATES',
  ofUnit: ['cartSummary'],
  cases: {
    /** The last one stays: a cart that looks empty for a moment makes people order twice. */
    GET_CART_SUMMARY_ERROR: ({ cartSummary }) => ({
      cartSummary: { ...cartSummary, success: false, error: true },
    }),
    CLEAR_PRODUCT_DETAILS: () => ({ productDetails: { success: false, error: false, response: null } }),
    SET_OG_CATEGORY_HEIRARYCHY: (state: Fields, level: CategoryTreeNode[]) =>
      withStack(state, { heirarchyData: push(state.categoryHeirarchy.heirarchyData, level) }),
    CHANGE_CATEGORY_INDEX: (state: Fields, down: boolean) =>
      withStack(state, { currentIndex: state.categoryHeirarchy.currentIndex + (down ? 1 : -1) }),
    ADD_SELECTED_CATEGORY: (state: Fields, node: CategoryTreeNode) =>
      withStack(state, { selectedCategory: push(state.categoryHeirarchy.selectedCategory, node) }),
    REMOVE_CATEGORY_HEIRARCHY: (state: Fields) =>
      withStack(state, {
        heirarchyData: pop(state.categoryHeirarchy.heirarchyData),
        selectedCategory: pop(state.categoryHeirarchy.selectedCategory),
      }),
  },
});
