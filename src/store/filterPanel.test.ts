/*
 * Checks the four filter panels through their real slice reducers: what a reply offers, how ticks,
 * price ranges and folding change it, and what stays after clearing, failure or sign-out. Every
 * sequence starts from a reducer's initial state and folds its actions in order, so no case sees
 * another's state. The expected values are built by small helpers that mirror a category and an
 * option as a fresh reply makes them. Results are read from the panel's request record, mostly
 * from its response.
 */
import type { UnknownAction } from '@reduxjs/toolkit';

import * as approvals from './orderApprovalActions';
import { orderApprovalReducer } from './orderApprovals';
import * as guides from './orderGuideActions';
import { orderGuideReducer } from './orderGuides';
import * as history from './orderHistoryActions';
import { orderHistoryReducer } from './orderHistory';
import * as receiving from './receivingActions';
import { receivingReducer } from './receiving';
import { resetOrderGuides } from './unusedActions';

// The four panels as their slices hold them, driven by the actions that the panels send.

const panelAfter =
  <State, Field extends keyof State>(
    reducer: (state: State | undefined, action: UnknownAction) => State,
    field: Field,
  ) =>
  (...actions: UnknownAction[]) =>
    actions.reduce(reducer, reducer(undefined, { type: 'START' }))[field];

/**
 * The field is the name of the panel's request record in its slice, so renaming it there must be
 * followed here. Calling an entry without actions gives the initial record.
 */
const panels = {
  product: panelAfter(orderGuideReducer, 'filters'),
  order: panelAfter(orderHistoryReducer, 'orderFilters'),
  approval: panelAfter(orderApprovalReducer, 'filters'),
  receipt: panelAfter(receivingReducer, 'receiptOrderFilter'),
};

/**
 * Both flags are false because a new reply always builds its categories closed and without "show
 * more".
 */
const category = (id: number, key: string, subList: object[]) => ({
  [key]: { id, key, isExpanded: false, isShowMore: false, subList },
});
/**
 * The extra fields are spread last, for options that carry an image, an account id or the
 * service's own row fields.
 */
const option = (id: number, name: string, more: object = {}) => ({ id, name, isSelected: false, ...more });

/**
 * Two attributes share the name Organic under different ids, which is what lets a case prove
 * ticking by name. The positive maxPrice makes the price category appear; with 0 it is left out.
 */
const productsOffered = {
  type: 'GET_FILTER_LIST_SUCCESS',
  payload: {
    attributes: [
      { attributeId: 7, name: 'Organic', attributeImage: 'leaf.png' },
      { attributeId: 8, name: 'Organic' },
      { attributeId: 9, name: 'Vegan' },
    ],
    brands: ['Alto', 'Brio'],
    maxPrice: 80,
  },
};
/**
 * Names without ids are numbered from 1 within their list, so North, Hub and Kim all get id 1. The
 * cases on ticks rely on that clash.
 */
const ordersOffered = {
  type: 'GET_ORDER_FILTERS_SUCCESS',
  payload: { accountNames: ['North', 'South'], dcNames: ['Hub'], orderedBy: ['Kim', 'Lee'] },
};
/**
 * The empty orderedBy list leaves its category out of the reply's result, yet clearing all later
 * brings the key back as null.
 */
const receiptsOffered = {
  type: 'GET_RECEIPT_FILTERS_SUCCESS',
  payload: {
    distributorNames: ['Hub'],
    accountNames: [{ accountName: 'North', accountId: 31 }],
    orderedBy: [],
  },
};

// Two kinds of emptiness differ here. A list without rows makes optionsOf return null and the
// category is left out, while a row that yields no option leaves the category standing with an
// empty subList, as with status 99.
test.each([
  {
    name: 'products: empty and missing categories are left out, the inventory option always stands',
    held: panels.product({
      type: 'GET_FILTER_LIST_SUCCESS',
      payload: {
        attributes: [],
        distributors: [{ distributorId: 4, distributorName: 'Hub', code: 'H' }],
        brands: ['Alto', 'Brio'],
        maxPrice: 0,
      },
    }),
    expected: {
      ...category(2, 'distributors', [
        option(4, 'Hub', { distributorId: 4, distributorName: 'Hub', code: 'H' }),
      ]),
      ...category(4, 'brands', [option(1, 'Alto'), option(2, 'Brio')]),
      ...category(5, 'inventory', [option(100, 'Inventory Items Only')]),
    },
  },
  {
    name: "products: the row's own fields win over the added ones",
    held: panels.product({
      type: 'GET_FILTER_LIST_SUCCESS',
      payload: { statuses: [{ productStatusId: 3, name: 'New', productStatusImage: 'a.png', id: 55 }] },
    }),
    expected: {
      ...category(3, 'statuses', [
        option(55, 'New', { imageName: 'a.png', productStatusId: 3, productStatusImage: 'a.png' }),
      ]),
      ...category(5, 'inventory', [option(100, 'Inventory Items Only')]),
    },
  },
  {
    name: 'orders: a category stands although its only status is never offered',
    held: panels.order({
      type: 'GET_ORDER_FILTERS_SUCCESS',
      payload: { orderStatuses: [{ orderStatusId: 99, filterId: 1, filterValue: 'Hidden' }] },
    }),
    expected: category(4, 'orderStatuses', []),
  },
  {
    name: "approvals: accounts by the service's id, submitters by number",
    held: panels.approval({
      type: 'GET_OA_FILTER_SUCCESS',
      payload: { accounts: [{ filterId: 31, filterValue: 'North' }], submittedBy: ['Kim'] },
    }),
    expected: {
      ...category(1, 'accountNames', [option(31, 'North')]),
      ...category(3, 'orderedBy', [option(1, 'Kim')]),
    },
  },
  {
    name: 'receipts: an account keeps its id beside its number',
    held: panels.receipt(receiptsOffered),
    expected: {
      ...category(1, 'accountNames', [option(1, 'North', { accountId: 31 })]),
      ...category(2, 'dcNames', [option(1, 'Hub')]),
    },
  },
])('offers $name', ({ held, expected }) => {
  // The strict comparison also fails on a key that is present but undefined, so a category that is
  // left out must really be absent.
  expect(held).toStrictEqual({ success: true, error: false, response: expected });
});

/**
 * Collects ids only, without their categories, in the order held. The fallback to an empty list
 * covers categories that are null and the price category, which has no subList.
 */
const ticked = (held: { response: unknown }) =>
  Object.values(held.response as Record<string, { subList?: { id: number; isSelected: boolean }[] } | null>)
    .flatMap((shown) => shown?.subList ?? [])
    .filter(({ isSelected }) => isSelected)
    .map(({ id }) => id);

/**
 * The reducer finds the category by key and does not read mainId. The name matters only where the
 * category ticks by name.
 */
const organic = guides.selectFilter({ mainId: 1, key: 'attributes', id: 7, name: 'Organic' });
const alto = guides.selectFilter({ mainId: 4, key: 'brands', id: 1, name: 'Alto' });
const kim = history.selectFilter({ mainId: 3, key: 'orderedBy', id: 1, name: 'Kim' });
const north = history.selectFilter({ mainId: 1, key: 'accountNames', id: 1, name: 'North' });

// Ticking Organic by id 7 flips 7 and 8 in a single pass; 7 matches by id and by name but still
// flips once. Where Kim and North are both ticked and orderedBy is cleared, the remaining 1 is
// North's, although the clearing carries id 6.
test.each([
  {
    name: 'attributes of one name flip together, each once',
    held: panels.product(productsOffered, organic),
    expected: [7, 8],
  },
  {
    name: 'a second tick takes them back',
    held: panels.product(productsOffered, organic, organic),
    expected: [],
  },
  {
    name: 'a number counts within its own category only',
    held: panels.order(ordersOffered, kim),
    expected: [1],
  },
  {
    name: 'clearing one category goes by its key, whatever the id',
    held: panels.order(
      ordersOffered,
      kim,
      north,
      history.clearFilters({ isClearAll: false, id: 6, key: 'orderedBy' }),
    ),
    expected: [1],
  },
  {
    name: 'clearing all takes every tick back',
    held: panels.order(ordersOffered, kim, north, history.clearFilters({ isClearAll: true })),
    expected: [],
  },
  {
    name: 'the next reply starts without ticks',
    held: panels.product(productsOffered, alto, productsOffered),
    expected: [],
  },
  {
    name: 'a reset of the slice keeps them',
    held: panels.product(productsOffered, alto, resetOrderGuides()),
    expected: [1],
  },
])('ticks: $name', ({ held, expected }) => {
  expect(ticked(held)).toEqual(expected);
});

// Expanding stores the range sent with the action, here 0 to 1000, and choosing then overwrites it
// with 250 to 600.
test('a price range is kept as chosen, and cleared to the whole range in an open category', () => {
  const closed = { id: 6, key: 'priceRange' as const, isExpanded: false, isShowMore: false };
  const open = guides.expandFilterCatagory({ ...closed, minPrice: 0, maxPrice: 1000 });
  const chosen = guides.selectFilter({ mainId: 6, key: 'priceRange', minPrice: 250, maxPrice: 600 });
  const range = { ...closed, isExpanded: true };

  expect(panels.product(productsOffered, open, chosen).response).toMatchObject({
    priceRange: { ...range, minPrice: 250, maxPrice: 600 },
  });
  // Clearing by key and clearing all must agree. Both go back to the fixed range of 0 to 1000, not
  // to the 80 that the service gave as its highest price, and both leave the category open.
  for (const clearing of [{ isClearAll: false, id: 6, key: 'priceRange' as const }, { isClearAll: true }])
    expect(
      panels.product(productsOffered, open, chosen, guides.clearFilters(clearing)).response,
    ).toMatchObject({
      priceRange: { ...range, minPrice: 0, maxPrice: 1000 },
    });
});

// The sent flags are stale on purpose. With "show more" stored as true, the first toggle turns the
// stored false into open and keeps it; the second closes and sets it to false. Everything but the
// flags comes from the action, which is why the stored Hub option gives way to the empty subList.
test('opening and closing go by the stored flags; only closing ends "show more"', () => {
  const stale = { id: 2, key: 'dcNames' as const, isExpanded: true, isShowMore: false, subList: [] };
  const toggle = history.expandFilterCatagory(stale);
  const more = history.showMoreOrLess({ id: 77, key: 'dcNames' });
  const shown = (...actions: UnknownAction[]) => panels.order(ordersOffered, more, ...actions).response;

  expect(shown(toggle)).toMatchObject({ dcNames: { isExpanded: true, isShowMore: true, subList: [] } });
  expect(shown(toggle, toggle)).toMatchObject({ dcNames: { isExpanded: false, isShowMore: false } });
});

/**
 * The initial set, also restored by collapsing and clearing: every category is present as null,
 * even orderStatuses, which no receipt reply fills.
 */
const noOrders = { accountNames: null, dcNames: null, orderedBy: null, orderStatuses: null };
const noProducts = {
  attributes: null,
  distributors: null,
  statuses: null,
  brands: null,
  inventory: null,
  priceRange: null,
};
/**
 * The payload takes the place of the categories in the record's response, so each category then
 * reads as missing.
 */
const failed = (type: string) => ({ type, payload: { message: 'No' } });

// After a failure, an edit finds no category and returns the held error body untouched, whereas
// clearing all builds a new set of nulls and so replaces that body.
test.each([
  { name: 'at first', held: panels.product(), expected: noProducts },
  {
    name: 'collapsed and cleared',
    held: panels.order(ordersOffered, history.clearFilters({ collapseAndClear: true })),
    expected: noOrders,
  },
  {
    name: 'cleared after a failure: no category appears, the price range neither',
    held: panels.product(failed('GET_FILTER_LIST_ERROR'), guides.clearFilters({ isClearAll: true })),
    expected: noProducts,
  },
  {
    name: 'ticked after a failure: the error stays what it is',
    held: panels.approval(
      failed('GET_OA_FILTER_ERROR'),
      approvals.selectFilter({ mainId: 1, key: 'accountNames', id: 31, name: 'North' }),
    ),
    expected: { message: 'No' },
  },
  {
    name: 'receipts cleared: the statuses that no reply fills are dropped',
    held: panels.receipt(receiptsOffered, receiving.clearFilters({ isClearAll: true })),
    expected: {
      ...category(1, 'accountNames', [option(1, 'North', { accountId: 31 })]),
      ...category(2, 'dcNames', [option(1, 'Hub')]),
      orderedBy: null,
    },
  },
  {
    name: 'receipts collapsed and cleared: they come back as null',
    held: panels.receipt(receiptsOffered, receiving.clearFilters({ collapseAndClear: true })),
    expected: noOrders,
  },
  {
    name: 'signed out',
    held: panels.order(ordersOffered, kim, { type: 'CLEAR_STATES_0N_LOGOUT' }),
    expected: noOrders,
  },
])('holds, $name', ({ held, expected }) => {
  // Strictness matters here, since a category held as null and one whose key is missing are
  // different outcomes.
  expect(held.response).toStrictEqual(expected);
});
