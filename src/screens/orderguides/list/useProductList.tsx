/*
 * Holds the state behind both product lists and joins search box, filter, sort order, pages and
 * barcode assignment. Control runs through `query`: a search, a changed filter, a reconnect or a
 * return from certain screens puts a new object there, and the effect on it builds a body with
 * `listBody` and loads the first page. Rows come back through `pages`, and `shownRows` removes
 * repeats and sorts them at render. Two loads bypass `query`: the opening one and the one that
 * shows a newly assigned product.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { useSortOrder } from '#/components/pickers/SortPopUp';
import { useProductFilter } from '#/components/filters/useProductFilter';
import { useAddToLists } from '#/components/lists/useAddToLists';
import { openProductDetails, ProductListParams, RouteName } from '#/components/navigation';
import { useSubstitution } from '#/components/products/useSubstitution';
import { FoundBy, TextSource, useSearchText } from '#/components/search/useSearchText';
import { useWhenInFront } from '#/components/useGoBack';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { form, isTablet } from '#/foundation/device';
import { nodeBody, searchBody } from '#/ordering/productRequests';
import { refreshCart } from '#/session/cart';
import { useRights } from '#/session/rights';
import { getAccountIds, getUdiAccount } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { listBody, ListedProduct, shownRows } from './listRules';
import { useBarcodeAssignment } from './useBarcodeAssignment';
import { useProductPages } from './useProductPages';

const typingPause = 1500;
const waits = {
  phone: { spoken: typingPause, camera: typingPause },
  tablet: { camera: typingPause },
};
/**
 * Coming back from one of these reloads the rows, while a return from another screen leaves them
 * as they are.
 */
const changeTheCart: readonly RouteName[] = ['ProductDetails', 'ScHome', 'TabScHome'];

/** State and actions of the phone's and the tablet's product list, for a category or a search. */
export function useProductList(params: ProductListParams) {
  const { data, fromCatalog, searchedText = '', barcode } = params;
  const node = data === 'FROM_SEARCH' ? null : data;
  const screen = useNavigation();
  const may = useRights();
  /** Each new one loads the first page. */
  const [query, setQuery] = useState({ text: searchedText, isScanned: false });
  // Follows `query` only once the matching rows have arrived, so the banner names the text of the
  // rows on screen even while a newer search is loading or has failed.
  const [shownText, setShownText] = useState(searchedText);
  const [awaitsScan, setAwaitsScan] = useState(false);
  const sort = useSortOrder();

  // On the tablet the box of a search starts empty, and `listBody` then falls back to the route's
  // text: with '4006' in the route and an empty box, '4006' is sent. The phone puts the text in
  // the box, so clearing it really searches for an empty text.
  const initialText = !isTablet && !node ? searchedText : '';
  // Built once, on the first render, because `useProductPages` goes on from this very body when
  // the user scrolls before any reload.
  const [openingBody] = useState(() =>
    node
      ? nodeBody(node)
      : listBody(
          params,
          form,
          { text: initialText, isScanned: false, filterData: null, isAssigning: barcode !== undefined },
          accountsNow(),
        ),
  );
  // In a phone's category the cart edits of all rows go to the node's account; elsewhere each row
  // keeps its own.
  const pages = useProductPages(openingBody, !isTablet && node ? Number(node.accountId) : undefined);

  const onSearch = (text: string, source: TextSource) => setQuery({ text, isScanned: isCode(source) });
  const search = useSearchText(onSearch, {
    delay: typingPause,
    waits: waits[form],
    initialText,
    needsConnection: 'text',
  });
  const filter = useProductFilter(
    node
      ? { kind: 'node', node, fromCatalog, searchText: search.text, hidden: ['distributors'] }
      : { kind: 'search', searchText: searchedText },
  );
  const { filterData } = filter;

  const assignment = useBarcodeAssignment(params, {
    rows: pages.rows,
    showCode(code) {
      search.show(code);
      setShownText(code);
    },
    // Searches by SKU without touching `query`. Further pages keep that body, but the next
    // `reload` searches for what the box holds, which is then the barcode.
    showProduct: (sku) =>
      pages.reload(searchBody(getAccountIds(), { searchText: sku, filterData, barCodeSearch: true })),
  });
  const { isAssigning } = assignment;

  useOnChange(query, () => {
    setAwaitsScan(false);
    const body = listBody(params, form, { ...query, filterData, isAssigning }, accountsNow());
    // `loaded` is false when the load failed or brought no rows for this body, and the old text
    // then stays with the old rows.
    void pages.reload(body).then((loaded) => loaded && setShownText(query.text));
  });

  function reload() {
    search.show(search.text); // this load replaces a pending search
    // A new object even when the text is unchanged: the effect on `query` compares by identity, so
    // this is what triggers the load. `isScanned` is carried over.
    setQuery({ ...query, text: search.text });
  }

  const open = useEffectEvent(
    whenOnline(() => {
      // A search whose first page is already in the store is not requested again; only the cart is
      // refreshed.
      if (!pages.hasFirstPage) void pages.reload(openingBody);
      void refreshCart();
    }),
  );
  useEffect(() => open(), []);
  useOnChange(filterData, () => {
    // The phone keeps its pick through a filter change as long as the row is still among those
    // loaded.
    if (isTablet) assignment.pick(null);
    reload();
  });
  useOnReturn((from) => changeTheCart.includes(from) && reload());
  useOnReconnect(() => {
    reload();
    void refreshCart();
  });

  // The right to order depends on where the list was opened from, and without it substitution is
  // locked too.
  const mayOrder = may(fromCatalog ? 'ORDER_FROM_CATALOG' : 'ORDER_FROM_ORDER_GUIDE');
  const substitution = useSubstitution({ locked: !mayOrder });
  const lists = useAddToLists();
  const addToLists = useStableCallback(isTablet ? lists.open : whenOnline(lists.open));

  const openDetails = useStableCallback((row: ListedProduct) => {
    // The tablet's trail is extended by one entry for the details; a search without a trail starts
    // one with its own title.
    const above = params.headerData ?? [{ orderGuideName: translate('searchResults') }];
    const headerData = [...above, { orderGuideName: translate('ProductDetails') }];
    openProductDetails({ data: row, fromCatalog, headerData: isTablet ? headerData : undefined });
  });

  const take = whenOnline((found: string | number, source?: FoundBy) => {
    // Keeps the phone's list busy from the camera's find until `query` changes, which clears the
    // flag.
    setAwaitsScan(!isTablet && source === 'camera');
    search.take(found, source);
  });

  return {
    node,
    rows: shownRows(pages.rows, sort.id),
    sortId: sort.id,
    pages,
    reload: whenOnline(reload),
    busy: pages.loading || awaitsScan || assignment.busy,
    search: { ...search, take },
    /** The text of the rows shown. */
    searchedText: shownText,
    filter,
    openSort: sort.open,
    assignment,
    mayOrder,
    mayAddToLists: may('MANAGE_TEMPLATE_FOR_UNITS'),
    addToLists,
    openDetails,
    openOffer: substitution.open,
    /** The text search of an assignment lies below the list, and closes with it. */
    leave: useWhenInFront()(() => screen.dispatch(StackActions.pop(barcode === undefined ? 1 : 2))),
    element: (
      <>
        {filter.element}
        {substitution.element}
        {sort.element}
        {lists.element}
      </>
    ),
  };
}
export type ProductList = ReturnType<typeof useProductList>;

const isCode = (source: TextSource) => source === 'camera' || source === 'typedCode';
/**
 * A function, so that each load reads the accounts chosen at that moment instead of those from
 * when the list opened.
 */
const accountsNow = () => ({ chosen: getAccountIds(), hiddenId: getUdiAccount() });

/**
 * Calls `onChange` after a render in which `value` is another one by identity, but not on mount,
 * when `before` already holds it. The effect event sees the latest props and state, so `onChange`
 * need not be a dependency.
 */
function useOnChange(value: unknown, onChange: () => void): void {
  const before = useRef(value);
  const tell = useEffectEvent(onChange);
  useEffect(() => {
    if (before.current !== value) tell();
    before.current = value;
  }, [value]);
}
