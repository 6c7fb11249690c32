import { useRef, useState } from 'react';

import type { ProductListRequest } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { usePagedList } from '#/components/search/usePagedList';
import { cartStamp, flushForLoad } from '#/ordering/cartWrites';
import { viaBarcodeMemory } from '#/ordering/productRequests';
import { searchProduct } from '#/store/dashboardActions';
import { fetchOgProducts } from '#/store/orderGuideActions';
import { asPage } from '#/store/read';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';

import { listedPage } from './listRules';

/**
 * The pages of one result. Later pages are requested with the body of the first, whatever the search box holds by then.
 * A search starts from the page that opened it, which `openingBody` goes on from.
 */
export function useProductPages(openingBody: ProductListRequest, accountId?: number) {
  const run = useRequest();
  const isSearch = openingBody.mappingType === 'FIND_PRODUCT';
  const body = useRef(openingBody);
  const [firstPage] = useState(() => {
    const page = isSearch ? asPage(store.getState().dashBoardReducer.searchedProducts) : null;
    return page && listedPage(page, 0, cartStamp());
  });

  async function load(page: number) {
    const asked = body.current;
    const unitId = unitIdOf();
    if (unitId === null) return null;
    const askedAt = page === 0 ? await flushForLoad() : cartStamp();
    const searchText = isSearch ? await viaBarcodeMemory(asked.searchText ?? '') : undefined;
    if (asked !== body.current) return null;
    const answer = await run(
      'page',
      isSearch ? searchProduct({ ...asked, searchText }, unitId, page) : fetchOgProducts(unitId, asked, page),
    );
    return answer?.ok ? listedPage(answer.data, page, askedAt, accountId) : null;
  }
  const list = usePagedList(load, { firstPage });

  return {
    ...list,
    hasFirstPage: firstPage !== null,
    /** True when the rows of this body have arrived. */
    async reload(next: ProductListRequest) {
      body.current = next;
      const loaded = await list.reload();
      if (loaded === false) toastFailure();
      return loaded === true;
    },
  };
}
