/*
 * Loads the orders that wait for the user and keeps them current for the phone's and the tablet's
 * list. Searches, filters, reconnecting, changed accounts, returning from another screen and
 * finished decisions all end in `load`, which replaces the rows held by `useLoad`. `reload` keeps
 * the search text and takes a filter, while `loadAll` asks without either. The table `forms`
 * settles which of these triggers apply to a form and where an order opens.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

import type { PendingOrder, PendingOrderFilters, PendingOrderQuery } from '#/api/approvals';
import { useFilterPanel } from '#/components/filters/FilterPanel';
import { navigation, RouteName } from '#/components/navigation';
import { decisionsUnderWay, lastDecision, useOrderDecision } from '#/components/orders/useOrderDecision';
import { useSearchText } from '#/components/search/useSearchText';
import { useLoad } from '#/components/useLoad';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useAtom, useStableCallback } from '#/foundation/atom';
import { Form, form } from '#/foundation/device';
import { refreshCart } from '#/session/cart';
import { whenOnline } from '#/store/online';
import { clearFilters, fetchPendingOrders } from '#/store/orderApprovalActions';
import { asList } from '#/store/read';
import { store, useAppSelector } from '#/store/store';

type Rules = {
  needsAccounts: boolean;
  searchTestsConnection: boolean;
  reloadsAfter: readonly RouteName[];
  open: (data: PendingOrder) => void;
};

const forms: Record<Form, Rules> = {
  phone: {
    needsAccounts: false,
    searchTestsConnection: true,
    reloadsAfter: ['OaDetails', 'ScHome'],
    open: (data) => navigation.navigate('OaDetails', { data }),
  },
  tablet: {
    needsAccounts: true,
    searchTestsConnection: false,
    reloadsAfter: [],
    open: (data) => navigation.navigate('TabOrderDetails', { data, fromOrderApproval: true }),
  },
};

export type PendingOrders = ReturnType<typeof usePendingOrders>;

/**
 * The orders pending the user's decision. It keeps the rows of its own requests: the store's also hold the dashboard's.
 */
export function usePendingOrders() {
  const rules = forms[form];
  const screen = useNavigation();
  const decide = useOrderDecision();
  const isDeciding = useAtom(decisionsUnderWay).length > 0;
  // The tablet asks for nothing until its accounts are in the store. The phone has no such
  // condition, so this is true there from the start.
  const mayAsk = useAppSelector(
    (state) => !rules.needsAccounts || asList(state.dashBoardReducer.accounts).length > 0,
  );
  const { filterData, appyFilter } = useFilterPanel<PendingOrderFilters>(clearFilters);
  const orders = useLoad<readonly PendingOrder[]>(mayAsk);
  const load = (body: PendingOrderQuery, withLoader?: boolean) =>
    orders.load(fetchPendingOrders(body), withLoader);

  // Clearing the field sends an empty query, without the filter. Any other search is joined with
  // the filter in force.
  const search = useSearchText(
    (searchText, source) => load(source === 'cleared' ? {} : { searchText, ...filterData }),
    { delay: 2000, needsConnection: rules.searchTestsConnection && 'search' },
  );

  // A null filter spreads to nothing, which leaves the search text alone in the query.
  const reload = whenOnline((filter: PendingOrderFilters | null) => {
    search.show(search.text); // cancels a pending search for the same text
    void refreshCart();
    void load({ searchText: search.text, ...filter });
  });

  function loadAll() {
    void refreshCart();
    void load({});
  }
  const start = whenOnline(() => mayAsk && loadAll());
  const startNow = useEffectEvent(() => void start());
  // Runs again when `mayAsk` turns true, which is how the tablet's first request starts once the
  // accounts arrive.
  useEffect(() => startNow(), [mayAsk]);
  useOnReconnect(start);
  useOnReturn((from) => rules.reloadsAfter.includes(from) && reload(filterData));
  useOnAccountsChanged(() => {
    search.show('');
    // The rows belong to the former accounts, so they go at once and are not shown while the new
    // ones load.
    orders.change(null);
    loadAll();
  });

  const followDecision = useEffectEvent(() => {
    const last = lastDecision.get();
    // The decided order leaves the list before the service is asked again: of the rows 7, 8 and 9,
    // accepting 8 leaves 7 and 9. A decision that was not accepted removes nothing, but still
    // leads to the reload below.
    if (last?.isAccepted)
      orders.change(
        (now) => now && now.filter((row) => row.worktableApproverId !== last.worktableApproverId),
      );
    // If a detail screen is still open above, the list reloads on return.
    if (screen.isFocused() || rules.reloadsAfter.length === 0) reload(filterData);
  });
  useEffect(() => lastDecision.subscribe(() => followDecision()), []);

  return {
    ...{ search, filterData, failed: orders.isStale },
    /** Null until the service has answered. After a failure, an empty list does not mean that no orders are pending. */
    rows: orders.isStale && !orders.data?.length ? null : (orders.data ?? (mayAsk ? null : [])),
    busy: orders.loading || isDeciding,
    reload: () => reload(filterData),
    filter(choice: Parameters<typeof appyFilter>[0]) {
      appyFilter(choice);
      // The choice is passed on directly, because `filterData` in this closure is still the one
      // from before.
      reload(choice.isFilter ? choice.data : null);
    },
    /** After a tap on the side rail. For another home's item this screen is about to be left. */
    refresh() {
      if (store.getState().dashBoardReducer.selectedTabState !== 'OrderApprovals') return;
      store.dispatch(clearFilters({ collapseAndClear: true }));
      // The false turns off the loader for this request, so a tap on the rail refreshes quietly.
      void whenOnline(load)({}, false);
    },
    open: useStableCallback(whenOnline(rules.open)),
    decide: useStableCallback(decide),
  };
}
