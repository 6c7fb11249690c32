/*
 * Runs lists of actions through the inventory reducer and compares the open levels, flags and
 * stored answers with written-out expectations. The level cases share a few rows and step lists,
 * and each begins from the initial state. The reset and sign-out tests both start from the one
 * state `answered`, so they rely on the reducer leaving its input unchanged. The last test uses
 * the real store with a mocked `fetch`, to see what a request sends when it is repeated.
 */
import type { UnknownAction } from '@reduxjs/toolkit';

import type { Account } from '#/api/accounts';
import type { FiscalWeek } from '#/api/inventory';
import { storeItem } from '#/foundation/storage';

import { saveAccounts } from './dashboardActions';
import { inventoryReducer, LocationRow } from './inventory';
import * as inventory from './inventoryActions';
import { saveLoginInfo } from './signInActions';
import { store } from './store';
import * as unused from './unusedActions';

type State = ReturnType<typeof inventoryReducer>;

/**
 * Folds the actions from left to right, so their order matters. Without `from` it begins at what
 * the reducer returns for an undefined state. `reduce` also passes an index and the array, so a
 * reducer that took a third parameter would receive the index here.
 */
const after = (actions: UnknownAction[], from?: State): State =>
  actions.reduce(inventoryReducer, from ?? inventoryReducer(undefined, { type: 'START' }));

/**
 * The defaults are the starting points for the sums in the cases: 2 children become 4 or 1, a
 * target of 10 becomes 13. `more` is spread last, so its values win.
 */
const row = (
  classificationId: number,
  parentId: number | null,
  more: Partial<LocationRow> = {},
): LocationRow => ({
  localID: classificationId,
  classificationId,
  classificationName: `Node ${classificationId}`,
  parentId,
  sequence: 1,
  inventoryStatus: 0,
  itemsCost: 0,
  itemsCount: 0,
  productProgressCurrent: 0,
  productProgressTarget: 10,
  childClassificationCount: 2,
  children: true,
  unitId: 5,
  updatedAt: 0,
  ...more,
});
/**
 * The place is the same for all products, so the cases tell them apart by `productId` alone.
 */
const product = (productId: number) => ({ productId, classificationId: 11 });

// Location 1 holds the areas 11 and 12, area 11 the places 111 and 112.
const areas = [row(11, 1), row(12, 1)];
const places = [row(111, 11), row(112, 11)];
/**
 * Selecting the location fills `selectedLocationObject` and pushes no row, so one level is open
 * afterwards while `selectedClassification` is still empty and the index is 0.
 */
const openLocation = [
  inventory.changeSelectedLocation(row(1, null)),
  unused.setHeirarchy(areas),
  unused.setProductHeirarchy([product(1)]),
  unused.setFullProductHeirarchy([product(1), product(2)]),
];
/**
 * The row has to be added before the index goes up: a step deeper is refused when it would exceed
 * the number of selected rows. With one row, going from 0 to 1 passes.
 */
const openArea = [
  inventory.addSelectedClassification(areas[0]!),
  unused.setHeirarchy(places),
  unused.setProductHeirarchy([product(3)]),
  unused.setFullProductHeirarchy([product(3)]),
  inventory.changeClassificationIndex(true),
];
/**
 * Both are needed: the first lowers only the index, the second drops the last entry of the four
 * lists and leaves the index alone.
 */
const closeArea = [inventory.changeClassificationIndex(false), inventory.removeHeirarchy()];
/**
 * Written out here instead of taken from `./levels`, so a change to the constant there makes these
 * cases fail.
 */
const noLevels = {
  currentIndex: 0,
  heirarchyData: [],
  selectedClassification: [],
  productData: [],
  fullProductData: [],
};
const location = {
  currentIndex: 0,
  heirarchyData: [areas],
  selectedClassification: [],
  productData: [[product(1)]],
  fullProductData: [[product(1), product(2)]],
};
/**
 * Two levels but one selected row: the areas came with the location, and only area 11 was opened
 * by a row.
 */
const area = {
  currentIndex: 1,
  heirarchyData: [areas, places],
  selectedClassification: [areas[0]],
  productData: [[product(1)], [product(3)]],
  fullProductData: [[product(1), product(2)], [product(3)]],
};
/**
 * Stands for the input refs that screens attach. The numbered updates expect them to stay in
 * `productData` and to be stripped from `fullProductData`.
 */
const handles = { refea: {}, refcs: {} };

// The index stays between 0 and the number of selected rows. Closing with nothing open would give
// -1 and is ignored, as is a step to 2 with one row selected. Two calls for row 11 raise its child
// count from 2 to 4, and the call with `true` lowers row 12 from 2 to 1. Row 99 is in no level, so
// its totals are dropped, not added. Adding 3 items to place 112 raises the target from 10 to 13
// there and in its parent 11, while 111 and 12 keep theirs.
test.each([
  { name: 'open a location', steps: openLocation, expected: location },
  { name: 'open an area in it', steps: [...openLocation, ...openArea], expected: area },
  { name: 'there and back', steps: [...openLocation, ...openArea, ...closeArea], expected: location },
  { name: 'leave', steps: [...openLocation, inventory.removeHeirarchy()], expected: noLevels },
  { name: 'nothing to close', steps: [...closeArea, ...closeArea], expected: noLevels },
  {
    name: 'clear',
    steps: [...openLocation, ...openArea, inventory.clearClassifcationData()],
    expected: noLevels,
  },
  {
    name: 'no step deeper than what was opened',
    steps: [...openLocation, ...openArea, inventory.changeClassificationIndex(true)],
    expected: area,
  },
  {
    name: 'replace the last level, also where there is none',
    steps: [
      unused.replaceHeirarchyData(places),
      unused.replaceHeirarchyData(areas),
      unused.replaceProductHeirarchyData([product(1)]),
      unused.setFullProductHeirarchy([product(9)], true),
      unused.setFullProductHeirarchy([product(1)], true),
      unused.replaceFullProductHeirarchyData([product(1), product(2)]),
    ],
    expected: location,
  },
  {
    name: 'set a level by its number; a number without a level changes nothing',
    steps: [
      ...openLocation,
      ...openArea,
      unused.updateClassificationData({ index: 0, data: places }),
      unused.updateClassificationData({ index: 2, data: places }),
      unused.updateProductHeirarchyData({ index: 1, data: [{ ...product(4), ...handles }] }),
      unused.updateFullProductHeirarchyData({ index: 1, data: [{ ...product(4), ...handles }] }),
    ],
    expected: {
      ...area,
      heirarchyData: [places, places],
      productData: [[product(1)], [{ ...product(4), ...handles }]],
      fullProductData: [[product(1), product(2)], [product(4)]],
    },
  },
  {
    name: 'children come and go, a name changes',
    steps: [
      ...openLocation,
      ...openArea,
      unused.updateChildCountInStore(11),
      unused.updateChildCountInStore(11),
      unused.updateChildCountInStore(12, true),
      unused.renameHeirarchyData(112, 'Top shelf'),
    ],
    expected: {
      ...area,
      heirarchyData: [
        [row(11, 1, { childClassificationCount: 4 }), row(12, 1, { childClassificationCount: 1 })],
        [places[0], row(112, 11, { classificationName: 'Top shelf' })],
      ],
    },
  },
  {
    name: 'new totals for the rows that the device still has',
    steps: [...openLocation, unused.updateHeirarchyOnDelete([row(12, 1, { itemsCost: 7 }), row(99, 1)])],
    expected: { ...location, heirarchyData: [[areas[0], row(12, 1, { itemsCost: 7 })]] },
  },
  {
    name: 'added items are to be counted in their place and in the area above it',
    steps: [...openLocation, ...openArea, unused.addItemToHeirarchy(3, 112)],
    expected: {
      ...area,
      heirarchyData: [
        [row(11, 1, { productProgressTarget: 13 }), areas[1]],
        [places[0], row(112, 11, { productProgressTarget: 13 })],
      ],
    },
  },
])('levels: $name', ({ steps, expected }) => {
  // Compares the levels only; a case here does not notice a change in another field, such as the
  // selected location.
  expect(after(steps).classificationHeirarchy).toEqual(expected);
});

const week = (fiscalInventoryId: number): FiscalWeek => ({
  fiscalInventoryId,
  weekStartDate: '2026-03-01',
  weekEndDate: '2026-03-07',
  postDate: '2026-03-09',
  periodNumber: 3,
  periodWeekNumber: 1,
  inventoryStatus: 'OPEN',
});

/**
 * Fills requests, flags, week and levels, so that a later action shows both what it clears and
 * what it keeps. Automatic sync is set to false because true is its initial value: only false can
 * prove that it was kept.
 */
const answered = after([
  inventory.changeUnit({ unitId: 5, unitName: 'North', unitCode: 'N5' }),
  { type: 'GET_UNITS_SUCCESS', payload: { unitList: { content: [], last: true } } },
  { type: 'GET_PRODUCTS_SUCCESS', payload: { content: [], last: true, number: 0 } },
  { type: 'GET_INVENTORY_SUMMARY_ERROR', payload: { message: 'no' } },
  { type: 'CLOSE_INVENTORY_SUCCESS', payload: { kept: false } },
  inventory.updateFiscalData(week(3)),
  inventory.isInvModuleOpened(true),
  inventory.isInventoryOpenedFromDrawer(true),
  inventory.toggleInvAutoSyncEnableState(false),
  ...openLocation,
]);

test('a reset lowers the flags and keeps what was answered', () => {
  // The payload is dropped: closing keeps two flags and no response.
  expect(answered.inventoryClosed).toEqual({ success: true, error: false });

  const reset = after([unused.resetInventory()], answered);
  // Flags go down but responses stay, even the message of the failed summary. `inventoryClosed` is
  // a plain field, not a request record, which is why the slice names it under `onReset`.
  expect(reset).toEqual({
    ...answered,
    units: { ...answered.units, success: false },
    products: { success: false, error: false, response: { content: [], last: true, number: 0 } },
    inventorySummary: { success: false, error: false, response: { message: 'no' } },
    inventoryClosed: { success: false, error: false },
  });
  // A second reset changes nothing more.
  expect(after([unused.resetInventory()], reset)).toEqual(reset);
});

test('a sign-out forgets the unit, not what was opened nor the choice of automatic sync', () => {
  // The action type is matched as an exact string, and it has a zero in `0N`. What the slice does
  // not list under `onSignOut`, such as the products and the open levels, comes through the spread
  // unchanged.
  expect(after([{ type: 'CLEAR_STATES_0N_LOGOUT' }], answered)).toEqual({
    ...answered,
    selectedUnit: null,
    units: { success: false, error: false, response: [] },
    inventorySummary: { success: false, error: false, response: null },
    fiscalData: null,
    isInventoryModuleOpened: false,
    inventoryOpenedFromDrawer: false,
  });
  // The spread above would match either value, so the false is checked by itself.
  expect(answered.autoSyncEnabled).toBe(false);
});

test('an upload that orders a reset is told apart from counts', () => {
  const counts = [{ productId: 1, classificationId: 2, caseInventoryCount: 3, eachInventoryCount: null }];
  // Builds the success action by hand, with `extra` beside the payload, and returns what the slice
  // stored.
  const uploaded = (payload: unknown, extra: string | null) =>
    after([{ type: 'UPDATE_PRODUCTS_SUCCESS', payload, extra }]).productsUpdate.response;
  expect(uploaded(counts, null)).toEqual(counts);
  // The marker comes from `extra` and is stored in capitals, so code that looks for it has to
  // compare with that form.
  expect(uploaded('', 'Reset_Content')).toBe('RESET_CONTENT');
});

test('a request repeats with the accounts and the week that it began with', async () => {
  // Account 3 is selected but not displayed and is sent all the same; account 2 is displayed but
  // not selected and is left out. That gives the ids 1 and 3.
  const account = (accountId: number, selected: boolean, displayAccount: boolean) =>
    ({ accountId, selected, displayAccount }) as Account;
  const login = { username: 'ana', organizationRuleset: { useInventoryFiscalPeriod: true } };
  // This is the module's one store, which keeps what is dispatched here; a test added below would
  // start with this login, these accounts and the last week set.
  store.dispatch(saveLoginInfo(login as Parameters<typeof saveLoginInfo>[0]));
  store.dispatch(saveAccounts([account(1, true, true), account(2, false, true), account(3, true, false)]));
  store.dispatch(inventory.updateFiscalData(week(3)));
  await storeItem('accessToken', 'old');
  jest.spyOn(console, 'debug').mockImplementation();

  const sent: string[] = [];
  // The first recorded call gets a 401, which leads to the token request and then to the repeat,
  // answered with 200. The token request returns early and is not recorded.
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    if (String(url).includes('auth/token')) {
      // Moves the store to week 4 between the two sends; a repeat that read the state again would
      // carry 4 instead of 3.
      store.dispatch(inventory.updateFiscalData(week(4)));
      return new Response('{"token":"new"}');
    }
    sent.push(`${String(url).split('?')[1]} ${String(init?.body)}`);
    return new Response('{}', { status: sent.length === 1 ? 401 : 200 });
  });
  await store.dispatch(inventory.fetchProducts(5));

  // The action got neither page nor size, so 0 and 2000 are defaults filled in further down.
  const call = 'unitId=5&page=0&size=2000&fiscalInventoryId=3&classificationId= {"selectedAccountIds":[1,3]}';
  expect(sent).toEqual([call, call]);
});
