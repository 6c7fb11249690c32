import { StackActions } from '@react-navigation/native';

import type { ProductListRequest, ProductPage } from '#/api/products';
import { isTablet } from '#/foundation/device';
import { openDb } from '#/offline/db';
import { searchAllProducts } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { flushForLoad } from '#/ordering/cartWrites';
import { receiptAccountIds, searchBody, viaBarcodeMemory } from '#/ordering/productRequests';
import { ensureAccounts, getAccountIds, getUdiAccount } from '#/store/accounts';
import { searchProduct } from '#/store/dashboardActions';
import { unitIdOf } from '#/store/signedIn';
import type { Thunk } from '#/store/store';

import { navigation, ProductListParams, ReceiptMainData } from '../navigation';

// What the searches by text, barcode and voice have in common. Both searches are meant for `useRequest`, which drops an
// answer that comes after its screen has unmounted.

export type SearchHow = { by: 'code' } | { by: 'words'; receipt?: ReceiptMainData };

type CatalogHits = Pick<ProductPage, 'content' | 'totalElements'>;

/** The first page of hits, or 'failed'. The page also stays in `searchedProducts`, where the product list takes it from. */
export const searchCatalog =
  (text: string, how: SearchHow): Thunk<Promise<CatalogHits | 'failed'>> =>
  async (dispatch) => {
    const unitId = unitIdOf();
    if (unitId === null || !(await ensureAccounts())) return 'failed';
    await flushForLoad(); // the results include the cart's quantities
    const answer = await dispatch(searchProduct(await bodyOf(text, how), unitId));
    if (!answer.ok) return 'failed';
    const content = answer.data.content ?? [];
    return { content, totalElements: answer.data.totalElements ?? content.length };
  };

async function bodyOf(text: string, how: SearchHow): Promise<ProductListRequest> {
  if (how.by === 'code')
    return searchBody(getAccountIds(), { searchText: await viaBarcodeMemory(text), barCodeSearch: true });
  if (!how.receipt) return searchBody(getAccountIds(), { searchText: text });
  const accountIds = receiptAccountIds(how.receipt.accountId, getUdiAccount());
  return searchBody(accountIds, { searchText: text, findByES: false });
}

/** The first page of what the text finds on the device. A failed read gives no rows. */
export const searchInventory =
  (text: string): Thunk<Promise<ProductRow[]>> =>
  () =>
    searchAllProducts(openDb(), 1, text);

/** Pushes the list: `navigate` would only change the parameters of a list that is in front. */
export function openResults(params: Omit<ProductListParams, 'data'>): void {
  const list: ProductListParams = { data: 'FROM_SEARCH', ...params };
  navigation.dispatch(StackActions.push(isTablet ? 'TabOgItems' : 'OgItems', list));
}

export const removalRoute = isTablet ? 'TabRemoveInventory' : 'RemoveInventory';

export function openRemoval(data: readonly ProductRow[], searchText: string): void {
  navigation.navigate(removalRoute, { data, searchText });
}

const onDevice = { searchLocalDb: true } as const;
/** The ways to find on the device what is to be removed. */
export const removalSearches = {
  onPressText: () => navigation.navigate('globalSearchTextInv', onDevice),
  onPressMic: () => navigation.navigate('SpeechToText', onDevice),
  onPressScan: () => navigation.navigate('BarcodeScanAndEnter', onDevice),
};
