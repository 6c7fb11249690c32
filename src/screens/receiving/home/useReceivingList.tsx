/*
 * Holds the state of the receiving list and the actions on it, for the phone and tablet screens
 * alike. Tab, applied search text and filter together form the query; an action changes one of
 * them and then calls `reload`, which raises a counter that an effect turns into a request for the
 * first page. The answer supplies both the rows and the counts of the tabs. A tap on a row either
 * opens its existing receipt or first has one created, and both paths end in `openEditor`.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import type { ReceiptListRow } from '#/api/receipts';
import type { ReceiptFilters, ReceiptListQuery } from '#/api/receiving';
import { succeeded, toastFailure } from '#/api/toastFailure';
import { useFilterPanel } from '#/components/filters/FilterPanel';
import type { CreateReceiptParams } from '#/components/navigation';
import { usePagedList } from '#/components/search/usePagedList';
import { useSearchText } from '#/components/search/useSearchText';
import { useBusy } from '#/components/useBusy';
import { useWhenInFront } from '#/components/useGoBack';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { refreshCart } from '#/session/cart';
import { useRights } from '#/session/rights';
import { getAccountIds } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { asList } from '#/store/read';
import { clearFilters, fetchReceivingData, startCreatingReceipt } from '#/store/receivingActions';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { useRequest } from '#/store/useRequest';

import { CreateReceiptWithourOrder } from '../CreateReceiptWithoutOrder';
import { continuesReceipt, ReceiptTab, receiptTabs } from './rows';

/**
 * Derived from the hook, so a field added to its return value reaches the components without a
 * second declaration.
 */
export type ReceivingList = ReturnType<typeof useReceivingList>;

/**
 * State and actions of the phone's and the tablet's receiving home. `element` is the form for a receipt without an
 * order.
 */
export function useReceivingList() {
  const navigation = useNavigation();
  const run = useRequest();
  const may = useRights();
  const hasAccounts = useAppSelector((state) => asList(state.dashBoardReducer.accounts).length > 0);
  const unitId = useUnitId();
  const whenInFront = useWhenInFront();
  const filter = useFilterPanel<ReceiptFilters>(clearFilters);
  const [tab, setTab] = useState<ReceiptTab>(receiptTabs[0]);
  const [searchText, setSearchText] = useState('');
  const [reloads, setReloads] = useState(0);
  const [counts, setCounts] = useState({ inProgress: 0, notStarted: 0 });
  const starting = useBusy();
  const [isFormOpen, setFormOpen] = useState(false);

  const list = usePagedList<ReceiptListRow>(
    async (page) => {
      // Built anew for each page from the current state. `statuses` is null on the first tab,
      // which sets no status, and `filters` is left out entirely until a filter has been applied.
      const query: ReceiptListQuery = {
        selectedAccountIds: getAccountIds(),
        searchText,
        statuses: tab.status,
        ...(filter.wasApplied && { filters: filter.filterData }),
        returnInvoicesWithoutOrder: true,
        excludeClosedReceipts: false,
      };
      const ask = whenOnline(() => run('list', fetchReceivingData(unitId, page, query)));
      const answer = succeeded(await ask());
      // Without an answer the counts keep their last values, so the tabs don't fall back to 0
      // after a failed request.
      if (!answer) return null;
      setCounts({
        inProgress: answer.data.inProgressCount ?? 0,
        notStarted: answer.data.notStartedCount ?? 0,
      });
      return answer.data;
    },
    { pageSize: 20 },
  );

  // Every change of the query is followed by `reload`: the request goes out with the render that holds the change.
  const reload = () => setReloads((count) => count + 1);
  // An effect event reads the state of the latest render without being a dependency, so a request
  // starts on mount and when `reloads` or `hasAccounts` changes, not on other renders. Without
  // accounts nothing is asked; once they arrive, `hasAccounts` turns true and the first page is
  // loaded.
  const loadFirstPage = useEffectEvent(() => void (hasAccounts && list.reload()));
  useEffect(() => loadFirstPage(), [reloads, hasAccounts]);

  const search = useSearchText(
    (text) => {
      // Set together with the reload counter, so that one render holds both and the request
      // carries the new text.
      setSearchText(text);
      reload();
    },
    { delay: 1500 },
  );

  useEffect(() => void refreshCart(), []);
  useOnReconnect(() => {
    reload();
    void refreshCart();
  });
  useOnReturn((from) => {
    if (isTablet) void refreshCart();
    // Phones ask again after two screens only, and otherwise keep the list as it was; tablets ask
    // again on each return.
    if (isTablet || from === 'CreateReceipt' || from === 'ScHome') reload();
  });
  useOnAccountsChanged(() => {
    // The filter can name account ids of the earlier selection, so it goes before the list is
    // asked for again.
    filter.forget();
    reload();
  });

  const openEditor = (params: CreateReceiptParams) =>
    navigation.navigate(isTablet ? 'TabCreateReceipt' : 'CreateReceipt', params);

  async function start(row: ReceiptListRow) {
    const body = {
      orderId: row.orderId ?? null,
      unitId,
      invoiceId: row.invoiceId ?? null,
    };
    const answer = await run('start', startCreatingReceipt(body));
    if (!answer) return;
    // The id of the new receipt must be a number other than zero: "57" opens the editor with
    // receipt 57, while null, 0 or a text that is no number ends in the failure message.
    if (answer.ok && Number(answer.data))
      return openEditor({ receiptMainData: { ...row, receiptId: Number(answer.data) } });
    toastFailure();
    reload(); // it may have been started all the same
  }
  // A row of status 1 that lacks its `receiptId` can't be opened directly and takes the path of
  // `start`. The callback is kept stable for the memoized rows.
  const onButtonPress = useStableCallback(
    whenOnline((row: ReceiptListRow) =>
      starting.run(async () =>
        continuesReceipt(row) && row.receiptId != null
          ? openEditor({ receiptMainData: { ...row, receiptId: row.receiptId } })
          : start(row),
      ),
    ),
  );

  return {
    ...{ list, tab, counts, search, reload, onButtonPress },
    busy: starting.busy || list.loading,
    isSearched: searchText !== '',
    /** Only then does an empty list mean that there is nothing to receive. */
    isAnswered: list.loaded || !hasAccounts,
    mayManage: may('MANAGE_RECEIPTS'),
    openForm: () => setFormOpen(true),
    filterData: filter.filterData,

    appyFilter(applied: Parameters<typeof filter.appyFilter>[0]) {
      // The filter is stored first, for the request that `reload` sets off reads it.
      filter.appyFilter(applied);
      reload();
    },

    /** For a tap on the side rail's entry of the screen that is open. */
    dropFilter: () =>
      whenInFront(() => {
        filter.forget();
        if (filter.filterData) reload();
      })(),

    selectTab(selected: ReceiptTab) {
      setTab(selected);
      // Empties the list so that rows of the previous tab don't stand under the new one while its
      // request runs.
      list.clear();
      reload();
    },

    element: isFormOpen && (
      <CreateReceiptWithourOrder
        onPressCross={() => setFormOpen(false)}
        onFailed={reload}
        onCreateSuccess={(receiptMainData) => {
          // Closed before leaving, or the form would still be open when the user comes back to
          // this screen.
          setFormOpen(false);
          openEditor({ receiptMainData, isNewlyCreated: true });
        }}
      />
    ),
  };
}
