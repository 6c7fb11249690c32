import type { Id } from '#/api/endpoint';
import type { CatalogProduct, ProductFilter, ProductListRequest, ProductPage } from '#/api/products';
import type { ProductListParams } from '#/components/navigation';
import { StringConstant } from '#/foundation/codes';
import type { Form } from '#/foundation/device';
import { inSortOrder } from '#/ordering/lineList';
import { nodeBody, receiptAccountIds, searchBody } from '#/ordering/productRequests';
import { rowKey } from '#/ordering/productRow';

/** A row, with when it was requested and its place in the service's order. */
export type ListedProduct = CatalogProduct & { askedAt: number; place: number };

type Query = {
  /** What the search box holds. */
  text: string;
  /** That text was scanned, or typed as a barcode. */
  isScanned: boolean;
  filterData: ProductFilter | null;
  isAssigning: boolean;
};

type Accounts = { chosen: readonly Id[]; hiddenId: Id | undefined };

/** The body of all pages of one result. */
export function listBody(
  params: ProductListParams,
  form: Form,
  { text, isScanned, filterData, isAssigning }: Query,
  { chosen, hiddenId }: Accounts,
): ProductListRequest {
  const { data, searchedText = '', fromScreen, fromBarcode = false, recevingData } = params;
  if (data !== 'FROM_SEARCH')
    return nodeBody(data, {
      filterData,
      searchText: text,
      barCodeSearch: form === 'phone' ? isScanned : undefined,
    });
  const isForReceipt = fromScreen === StringConstant.Receiving;
  return searchBody(isForReceipt ? receiptAccountIds(recevingData?.accountId, hiddenId) : chosen, {
    filterData,
    searchText: form === 'phone' ? text : text || searchedText,
    barCodeSearch: fromBarcode && !isAssigning,
  });
}

/** More than any page holds. */
const placesOnPage = 1000;

/** `accountId`: the account that the rows' cart edits go to, where that is not each row's own. */
export const listedPage = (page: ProductPage, index: number, askedAt: number, accountId?: number) => ({
  ...page,
  content: page.content?.map((row, place): ListedProduct => ({
    ...row,
    accountId: accountId ?? row.accountId,
    askedAt,
    place: index * placesOnPage + place,
  })),
});

/** In the order with this id of `SortPopUp`. A product that two pages hold shows once. */
export function shownRows(rows: readonly ListedProduct[], sortId: number): readonly ListedProduct[] {
  const seen = new Set<string>();
  const once = rows.filter((row) => !seen.has(rowKey(row)) && seen.add(rowKey(row)));
  return inSortOrder(once, sortId);
}
