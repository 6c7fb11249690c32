/*
 * Loads a unit's past orders page by page and hands the screens one object with the rows, the
 * search and filter state, and the actions on them. A search, a filter choice, a reconnect or a
 * change of accounts leads to ask, which stores the parameters in the query ref and then reloads
 * the list; fetchPage reads them back for every page. Cart work is left to useReorders, whose busy
 * flag is merged with the list's.
 */
import { useEffect, useEffectEvent, useRef } from 'react';

import type { OrderHistoryFilter, OrderHistoryRow } from '#/api/orders';
import { succeeded } from '#/api/toastFailure';
import { useFilterPanel } from '#/components/filters/FilterPanel';
import { navigation } from '#/components/navigation';
import { usePagedList } from '#/components/search/usePagedList';
import { useSearchText } from '#/components/search/useSearchText';
import { useWhenInFront } from '#/components/useGoBack';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { form, isTablet } from '#/foundation/device';
import { refreshCart } from '#/session/cart';
import { getAccountIds, ofAccounts } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { clearFilters, fetchOrderInvoice } from '#/store/orderHistoryActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';

import { withoutRepeats } from './history';
import { useReorders } from './useReorders';

const forms = {
  phone: { details: 'OrderDetails', clearedText: '', orderAdded: 'orderAddedToCart' },
  tablet: { details: 'TabOrderDetails', clearedText: null, orderAdded: 'orderAddedToShoppingCart' },
} as const;

const noOrders = { content: [], totalElements: 0, first: true, number: 0 };

/** What the rows shown were requested with. Every further page repeats it. */
type Query = { text: string | null; filter: OrderHistoryFilter | null; idsAsTexts?: boolean };

export type History = ReturnType<typeof useOrderHistory>;

/** The earlier orders of the chosen accounts, page by page. `onSearch` is called when a search is sent. */
export function useOrderHistory(onSearch?: () => void) {
  const run = useRequest();
  const unitId = useUnitId();
  const { filterData, appyFilter, forget } = useFilterPanel<OrderHistoryFilter>(clearFilters);
  const query = useRef<Query>({ text: null, filter: null });
  const whenInFront = useWhenInFront();
  const cart = useReorders(unitId, forms[form].orderAdded);

  async function fetchPage(page: number) {
    const { text, filter, idsAsTexts } = query.current;
    const request = () => {
      // Phones send the account ids as one comma-separated text. Tablets send the array, but only
      // for a first page that no search asked for.
      const ids = !isTablet || idsAsTexts || page > 0 ? getAccountIds().join(',') : getAccountIds();
      return fetchOrderInvoice(unitId, ids, page > 0 ? (text ?? '') : text, filter, page);
    };
    return succeeded(await run('page', ofAccounts(request, noOrders)))?.data;
  }
  const list = usePagedList(fetchPage, { pageSize: 50 });

  function ask(next: Query) {
    // Must come before the reload, because fetchPage reads the ref. A state value would still be
    // the old one at that moment.
    query.current = next;
    void list.reload();
  }

  const search = useSearchText(
    (text, source) =>
      whenOnline(() => {
        onSearch?.();
        ask({
          text: source === 'cleared' ? forms[form].clearedText : text,
          filter: filterData,
          idsAsTexts: true,
        });
      })(),
    { delay: 2000, needsConnection: 'search' },
  );

  /** With the text that is shown, so a search that is still pending is not needed any more. */
  function reload(filter = filterData) {
    search.show(search.text);
    ask({ text: search.text, filter });
  }

  function start() {
    void refreshCart();
    // An empty search text is sent as null here, unlike in reload, which passes it on as it is.
    ask({ text: search.text || null, filter: filterData });
  }
  // As an effect event it can be called from an effect with no dependencies, which runs on mount
  // alone and still sees current values.
  const open = useEffectEvent(() => whenOnline(start)());
  useEffect(() => open(), []);
  useOnReconnect(start);
  useOnReturn((from) => {
    if (from === 'OrderDetails') search.setText(search.text);
    if (from === 'TabOrderDetails') reload();
  });
  useOnAccountsChanged(() =>
    whenOnline(() => {
      search.show('');
      forget();
      list.clear();
      // The nulls are explicit because filterData in this closure still holds the old choice after
      // forget.
      ask({ text: null, filter: null });
      void refreshCart();
    })(),
  );

  return {
    ...{ search, filterData, cart },
    rows: withoutRepeats(list.rows),
    total: list.total,
    busy: list.loading || cart.busy,
    failed: list.failed,
    /** Only then does an empty list mean that there are no orders. */
    answered: list.loaded,
    loadingMore: list.loadingMore,
    reload: () => whenOnline(reload)(),
    // Counts the loaded rows, repeats included. If 100 of 100 are loaded and one is a repeat, 99
    // are shown, and comparing those would go on asking for pages.
    more: () => list.rows.length < list.total && void whenOnline(list.more)(),
    filter(choice: Parameters<typeof appyFilter>[0]) {
      appyFilter(choice);
      // The new choice is passed along because filterData changes with the next render at the
      // earliest. Null means no filter and, unlike undefined, does not bring back the default.
      reload(choice.isFilter ? choice.data : null);
    },
    /** For a tap on the side rail's entry of the screen that is open. */
    dropFilter: () =>
      whenInFront(() => {
        forget();
        // filterData is still this render's value after forget, so it tells whether a filter was
        // set. Without one the list is left alone.
        if (filterData) reload(null);
      })(),
    open: useStableCallback((data: OrderHistoryRow) =>
      whenOnline(() => navigation.navigate(forms[form].details, { data }))(),
    ),
  };
}
