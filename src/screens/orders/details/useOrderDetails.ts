/*
 * Loads one order history entry and drives everything its details screen shows. The summary comes
 * first, because the stages are derived from it; then the lines of the stage in view are fetched,
 * or left empty where the stage has none to load. A change of tab, a new filter, a reconnect after
 * a failure, a return from another route and a reorder all lead back into the same load functions.
 * They share one request key, one status and the ref of the applied filter, so the order of resets
 * and requests matters.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { OrderDetailSummary, OrderProduct } from '#/api/orders';
import type { CartItem, ProductFilter } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { useProductFilter } from '#/components/filters/useProductFilter';
import { navigation, OrderDetailsParams, RouteName } from '#/components/navigation';
import { useRefusedProducts } from '#/components/products/RefusedProducts';
import { useSearchText } from '#/components/search/useSearchText';
import { useBusy } from '#/components/useBusy';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { form, isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { changeCart } from '#/ordering/cartChanges';
import { totalsAfterAdd } from '#/ordering/cartEdits';
import { flushForLoad, withEdits } from '#/ordering/cartWrites';
import { refreshCart } from '#/session/cart';
import { getAccountIds } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import {
  addPreviousOrderItemsToCart,
  addPreviousOrderToCart,
  fetchOrderProducts,
  fetchOrderSummary,
} from '#/store/orderHistoryActions';
import { fetchReceiptHeader, fetchReceiptSummary } from '#/store/receivingActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { summaryRows, SummarySource } from '../summaries/summaryRows';
import {
  firstStage,
  hasOrder,
  isReceiptInProgress,
  isReceiptWithoutOrder,
  linesBody,
  reorderedItem,
  sameStage,
  Stage,
  stagesOf,
} from './stages';

/**
 * Texts, editor route and hidden filters differ by device form. The literals are kept by `as
 * const`, so the route names stay exact for `navigate`.
 */
const forms = {
  phone: {
    itemAdded: 'itemAddedToCart',
    orderAdded: 'orderAddedToCart',
    editor: 'CreateReceipt',
    hiddenFilters: ['inventory', 'distributors'],
  },
  tablet: {
    itemAdded: 'itemAddedToShoppingCart',
    orderAdded: 'orderAddedToShoppingCart',
    editor: 'TabCreateReceipt',
    hiddenFilters: ['inventory', 'priceRange'],
  },
} as const;

/** These routes can't change anything that the order shows. */
const readOnlyRoutes: readonly RouteName[] = ['viewImages', 'Filter', 'BudgetHeader'];

/** Two lines may name the same product, so the key is the place in the service's answer. */
export type Line = OrderProduct & { key: string };

/**
 * One shared object: setting it while it is already in place changes nothing for React.
 */
const noLines: { lines: readonly Line[]; askedAt: number } = { lines: [], askedAt: 0 };

export type Details = ReturnType<typeof useOrderDetails>;

/** One entry of the order history: its summary, the stage in view with its lines, and the ways into the cart. */
export function useOrderDetails() {
  // The row is what the route was opened with. Reloads renew the summary but never the row, which
  // may therefore be older than the summary.
  const { data: row, fromHome } = useRoute<RouteProp<{ details: OrderDetailsParams }>>().params;
  const run = useRequest();
  const unitId = useUnitId();
  const [summary, setSummary] = useState<OrderDetailSummary | null>(null);
  const [header, setHeader] = useState<SummarySource['header']>(null);
  // A receipt without an order has its stage from the row alone, and `load` relies on that. Other
  // rows have no stage until the summary arrives.
  const [stage, setStage] = useState(() =>
    isReceiptWithoutOrder(row) ? firstStage(stagesOf(row, null, form)) : null,
  );
  // Lines and their stamp sit in one state, so cart edits are never compared with the stamp of
  // another answer.
  const [{ lines, askedAt }, setLines] = useState(noLines);
  const [status, setStatus] = useState<'busy' | 'loaded' | 'failed'>('busy');
  const refused = useRefusedProducts('ProductsNotAddedtoCartAlertMsg');
  const search = useSearchText();
  const filter = useProductFilter({
    kind: 'order',
    searchText: search.text,
    productIds: lines.map(({ productId }) => productId),
    accountId: row.accountId,
    hidden: forms[form].hiddenFilters,
  });
  /** The filter of the newest request: a change of stage drops it without a second load. */
  const applied = useRef<ProductFilter | null>(null);
  const reordering = useBusy();

  function fail() {
    setStatus('failed');
    toastFailure();
  }

  // `applied` is cleared before the reset: once the filter's data is back to null, `follow` finds
  // the two equal and starts no load of its own.
  function enter(next: Stage | null) {
    applied.current = null;
    filter.reset();
    setStage(next);
    setLines(noLines);
  }

  // Summary and lines share one key, so only the newest of either counts.
  async function loadLines(next: Stage) {
    // The header has its own key and isn't awaited, so a slow or failed one holds up neither the
    // lines nor the status.
    if (next.kind === 'RECEIPT') void loadHeader(next);
    const body = linesBody(row, next, applied.current, unitId);
    const loaded = await run('load', async (dispatch) => {
      // Pending cart edits are flushed before the request goes out, and the stamp from that moment
      // is kept with the answer.
      const stamp = await flushForLoad();
      return { stamp, answer: await dispatch(fetchOrderProducts(unitId, 0, body)) };
    });
    // Nothing came back for this call, so status and lines are left alone. A newer load sets them
    // itself.
    if (!loaded) return;
    if (!loaded.answer.ok) return fail();
    // Only the first content entry is read. Where it is missing, the stage counts as loaded with
    // no lines.
    const products = loaded.answer.data.content?.[0]?.products ?? [];
    setLines({
      lines: products.map((line, index) => ({ ...line, key: String(index) })),
      askedAt: loaded.stamp,
    });
    setStatus('loaded');
  }

  async function showWithoutLines() {
    await run('load', async () => {}); // drops a pending response
    setLines(noLines);
    setStatus('loaded');
  }

  async function loadHeader({ receiptId }: Stage) {
    const answer = await run(
      'header',
      fetchReceiptHeader(unitId, row.accountId, receiptId ?? 0, row.orderId),
    );
    // A failure keeps the earlier header without a message. The receipt id is stored along with it
    // to tell which receipt it describes.
    if (answer?.ok) setHeader({ receiptId, info: answer.data });
  }

  /** They stand in for the summary of a receipt without an order. */
  async function loadTotals() {
    const answer = await run('totals', fetchReceiptSummary(unitId, row.receiptId ?? 0));
    // This summary holds totals only. The tabs don't need more, as `stagesOf` returns early for
    // such a row, and without header info `canContinueReceipt` stays false.
    if (answer?.ok) setSummary({ orderReceiptTotalSummary: answer.data });
    else if (answer) toastFailure();
  }

  /** The summary, then the lines of the wanted stage; of the furthest one where none is wanted, or it is gone. */
  async function load(wanted: Stage | null) {
    // There is no order summary to ask for here, and `wanted` plays no part: the stage was fixed
    // at the start.
    if (isReceiptWithoutOrder(row) && stage)
      return void (await Promise.all([loadTotals(), loadLines(stage)]));
    // Without a tracking number the invoice ids identify the entry, and the last argument says so.
    // A row with tracking number "" and invoice ids "123" asks for "123" with true.
    const id = hasOrder(row) ? row.trackingNumber : (row.invoiceIds ?? 0);
    const answer = await run('load', fetchOrderSummary(unitId, id, !hasOrder(row)));
    if (!answer) return;
    if (!answer.ok) return fail();
    setSummary(answer.data);
    // Built from the answer itself, since the state set above is not readable before the next
    // render.
    const offered = stagesOf(row, answer.data, form);
    const kept = offered.find((one) => sameStage(one, wanted));
    const next = kept ?? firstStage(offered);
    // The same stage is set again to take over its new label and flags, while filter and lines
    // stay. Any other stage starts afresh through `enter`.
    if (next && sameStage(next, stage)) setStage(next);
    else enter(next);
    // A receipt in progress loads lines only when it was asked for. On a phone with two receipts,
    // the first still in progress, the screen opens on it without lines; choosing its tab loads
    // them.
    const hasLines = next?.loadsLines && (kept || !next.inProgress);
    await (hasLines ? loadLines(next) : showWithoutLines());
  }

  function reload(wanted = stage) {
    setStatus('busy');
    return load(wanted);
  }

  // With a summary at hand only the lines are fetched. Before that, the chosen stage is passed on
  // as the wanted one.
  function choose(next: Stage) {
    enter(next);
    setStatus('busy');
    if (!summary) return load(next);
    return next.loadsLines ? loadLines(next) : showWithoutLines();
  }

  // As an effect event it reads the current stage and lines without making them dependencies, so
  // only a change of filter data triggers it.
  const follow = useEffectEvent((filterData: ProductFilter | null) => {
    if (filterData === applied.current) return;
    applied.current = filterData;
    setLines(noLines);
    void reload();
  });
  useEffect(() => follow(filter.filterData), [filter.filterData]);

  const open = useStableCallback(() => void load(null));
  useEffect(open, [open]);
  useOnReconnect(() => status === 'failed' && void reload());
  // After the phone's receipt editor no stage is wanted, so the furthest one is picked again;
  // other returns keep the tab. Tablets refresh the cart only after their receipt editor.
  useOnReturn((from) => {
    if (readOnlyRoutes.includes(from)) return;
    if (!isTablet || from === 'TabCreateReceipt') void refreshCart();
    void reload(from === 'CreateReceipt' ? null : stage);
  });

  /** The counters follow even if the reload fails: a plus on an old quantity would undo the reorder. */
  const totalsAfter = (added: readonly CartItem[] | null) => totalsAfterAdd(withEdits(lines, askedAt), added);

  /** Null when it has failed, or the screen has unmounted. */
  async function reorder<Reply>(...request: Parameters<typeof changeCart<Reply>>) {
    const answer = await run('reorder', () => changeCart(...request));
    if (answer?.data instanceof Error) await reload(); // it may have arrived all the same
    return answer?.ok ? answer : null;
  }

  const reorderLine = useStableCallback((line: Line) =>
    whenOnline(reordering.run)(async () => {
      // Invoiced 3 cases and 0 eaches of an order for 5 and 2: a tablet on the invoice adds 3
      // cases and 2 eaches, a phone 5 and 2.
      const items = [reorderedItem(line, stage?.kind ?? 'ORDER', form)];
      if (!(await reorder(addPreviousOrderItemsToCart(unitId, items), () => totalsAfter(items)))) return;
      toast.success(translate(forms[form].itemAdded));
      await reload();
    }),
  );

  // Success is announced only if every product went in. With three valid and one invalid, no toast
  // appears; the totals follow the three, and the refused one is shown once the reload is done.
  async function reorderAll() {
    if (!hasOrder(row)) return;
    const body = { orderId: row.trackingNumber, selectedAccountIds: getAccountIds() };
    const answer = await reorder(addPreviousOrderToCart(unitId, body), ({ validProducts }) =>
      totalsAfter(validProducts),
    );
    if (!answer) return;
    const hasAdded = Boolean(answer.data.validProducts?.length);
    const notAdded = answer.data.invalidProductInfos ?? [];
    if (hasAdded && notAdded.length === 0) toast.success(translate(forms[form].orderAdded));
    if (!hasAdded && fromHome) toastFailure();
    await reload();
    if (notAdded.length > 0) refused.show(notAdded);
  }

  function continueReceipt() {
    // Without header info the id would be NaN, so this belongs behind `canContinueReceipt`, which
    // needs that info to be there.
    const receiptMainData = {
      receiptId: Number(summary?.orderReceiptHeaderInfo?.receiptId),
      accountId: summary?.accountId ?? row.accountId,
      orderId: summary?.trackingNumber ? Number(summary.trackingNumber) : null,
    };
    navigation.navigate(forms[form].editor, { receiptMainData });
  }

  // Derived anew on each render, so tab indexes and `choose` refer to the same array. Until a
  // stage is set, the selected index is -1.
  const stages = stagesOf(row, summary, form);
  const onReceipt = stage?.kind === 'RECEIPT';
  return {
    ...{ row, unitId, summary, stage, lines, askedAt, search, filter, refused },
    ...{ reorderLine, continueReceipt },
    reorderAll: () => void reordering.run(reorderAll),
    reload: () => void reload(),
    busy: status === 'busy' || reordering.busy,
    failed: status === 'failed',
    canContinueReceipt: onReceipt && isReceiptInProgress(summary),
    /** For `PillTabs`. */
    tabs: {
      tabs: stages.map(({ label, enabled }) => ({ text: label, disabled: !enabled })),
      selected: stages.findIndex((one) => sameStage(one, stage)),
      onSelect: (index: number) => void choose(stages[index]!),
    },
    chipStatus: onReceipt && hasOrder(row) && summary ? summary : row,
    paneRows: stage ? summaryRows(stage, { row, summary, header }, form) : [],
  };
}
