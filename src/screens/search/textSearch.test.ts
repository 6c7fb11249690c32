/*
 * Checks the two halves of a product search: the request that `searchCatalog` sends for a text,
 * and what `modeOf` and `resultParams` make of a route's params. The first half runs the real
 * store against a stubbed `fetch` and compares the bodies. Storage and accounts are mocked, so the
 * account ids in the expected bodies come from the mock below.
 */
import type { TextSearchParams } from '#/components/navigation';
import { searchCatalog, SearchHow } from '#/components/search/productSearch';
import { saveAssignedBarcode } from '#/ordering/barcodes';
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { modeOf, resultParams } from './textSearch';

// Jest lifts these mocks above the imports, so the factory loads its module itself and cannot use
// an imported one.
jest.mock('#/foundation/storage', () => jest.requireActual('../../../test/memoryStorage'));
// Ids 1 and 2 are the accounts of a usual search. For a receipt they give way to its own account 3
// and the 9 from here, which makes `[3, 9]`.
jest.mock('#/store/accounts', () => ({
  ensureAccounts: async () => true,
  getAccountIds: () => [1, 2],
  getUdiAccount: () => 9,
}));

const receipt = { receiptId: 5, accountId: 3 };

beforeAll(async () => {
  console.debug = () => undefined;
  store.dispatch(changeUnit({ unitId: 7, unitName: 'Grill' } as Parameters<typeof changeUnit>[0]));
  // The same text '0777' is sent as 'SKU-1' when searched as a code, and unchanged when searched
  // as words.
  await saveAssignedBarcode('0777', 'SKU-1');
});

test.each<{ name: string; text: string; how: SearchHow; sent: object }>([
  { name: 'words go as entered', text: ' Milk ', how: { by: 'words' }, sent: { searchText: ' Milk ' } },
  {
    name: 'a text is never a remembered code',
    text: '0777',
    how: { by: 'words' },
    sent: { searchText: '0777' },
  },
  { name: 'a code', text: '0123', how: { by: 'code' }, sent: { searchText: '0123', barCodeSearch: true } },
  {
    name: 'a code that was just assigned',
    text: '0777',
    how: { by: 'code' },
    sent: { searchText: 'SKU-1', barCodeSearch: true },
  },
  {
    name: 'for a receipt',
    text: 'milk',
    how: { by: 'words', receipt },
    sent: { searchText: 'milk', selectedAccountIds: [3, 9], findByES: false },
  },
])('the request: $name', async ({ text, how, sent }) => {
  const bodies: unknown[] = [];
  global.fetch = async (_, options) => {
    bodies.push(JSON.parse(String(options?.body)));
    // The nulls are deliberate: the result must still be an empty list and a total of 0.
    return Response.json({ content: null, totalElements: null });
  };
  expect(await store.dispatch(searchCatalog(text, how))).toEqual({ content: [], totalElements: 0 });
  const usual = {
    mappingType: 'FIND_PRODUCT',
    selectedAccountIds: [1, 2],
    findByES: true,
    addSubstitutionFlag: true,
  };
  // One body in the array also proves that a single request was sent. `sent` is spread last, so a
  // case names only what differs from the usual.
  expect(bodies).toEqual([{ ...usual, ...sent }]);
});

/**
 * Carries a barcode as well as the receiving screen, so the case shows that the receipt wins over
 * the assignment.
 */
const forReceipt = { barcode: '77', fromScreen: 'Receving', recevingData: receipt } as const;

test.each<{ name: string; params: TextSearchParams; offers: string; list: object }>([
  { name: 'plain', params: {}, offers: 'showsRecents records scans', list: { fromBarcode: false } },
  {
    name: "a tablet's list",
    params: { forList: true },
    offers: 'showsRecents scans',
    list: { fromBarcode: false },
  },
  {
    name: "a phone's list",
    params: { forList: true, fromScreen: 'shoppingListItem' },
    offers: 'showsRecents scans',
    list: { fromBarcode: false, fromScreen: 'shoppingListItem' },
  },
  {
    name: 'assignment',
    params: { barcode: '77' },
    offers: 'showsRecents',
    list: { fromBarcode: true, barcode: '77' },
  },
  { name: 'receipt', params: forReceipt, offers: '', list: { fromBarcode: true, ...forReceipt } },
])('what a mode offers, and tells the list: $name', ({ params, offers, list }) => {
  // Keeps the names that are on, in the order `modes` declares them; reordering those keys would
  // break the expected strings.
  const offered = Object.entries(modeOf(params)).flatMap(([name, isOn]) => (isOn ? name : []));
  expect(offered.join(' ')).toBe(offers);
  // `toEqual` ignores undefined properties, so the cases leave out params that were not given.
  expect(resultParams(params, 'milk')).toEqual({ searchedText: 'milk', ...list });
});
