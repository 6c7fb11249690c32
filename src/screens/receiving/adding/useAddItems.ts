/*
 * Holds the state behind adding catalog products to a receipt: the search with its pages, the
 * quantities entered in the current results, and the selection that outlives a new search. Each
 * quantity change goes both into the entered rows and into the selection. Adding sends the
 * selection as one request and leaves the screen when an answer comes back.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';

import type { CatalogProduct } from '#/api/products';
import { succeeded } from '#/api/toastFailure';
import type { StackParams } from '#/components/navigation';
import { usePagedList } from '#/components/search/usePagedList';
import { useSearchText } from '#/components/search/useSearchText';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { atom, useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { fill } from '#/foundation/words';
import { receiptAccountIds } from '#/ordering/productRequests';
import { rowKey } from '#/ordering/productRow';
import { getUdiAccount } from '#/store/accounts';
import { searchProduct } from '#/store/dashboardActions';
import { whenOnline } from '#/store/online';
import { asList } from '#/store/read';
import { addProducts } from '#/store/receivingActions';
import { useUnitId } from '#/store/signedIn';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { send } from '../editor/operations';
import { findReceipt, Receipt } from '../editor/receipt';
import { modifySelectedList, productsToAdd, Quantities, Selected } from './selection';

export type Adding = ReturnType<typeof useAddItems>;

export function useAddItems() {
  const { receiptId, receiptData } = useRoute<RouteProp<StackParams, 'AddItems'>>().params;
  const run = useRequest();
  const unitId = useUnitId();
  // An atom instead of state, because `find` sets the text and reloads right away; the page
  // request has to read the new text before the next render.
  const [searched] = useState(() => atom(''));
  const [answered, setAnswered] = useState<string | null>(null);
  const [selection, setSelection] = useState<readonly Selected[]>([]);
  // The rows of this answer that were given a quantity, by product: a new answer starts without any.
  const [entered, setEntered] = useState<Readonly<Record<number, Selected>>>({});
  const [wantsSelected, showSelected] = useState(false);
  const adding = useBusy();
  const goBack = useGoBack();
  const isSelected = wantsSelected && selection.length > 0;
  // When the last chosen product drops out, the wish to see the selection is withdrawn too.
  // Otherwise the next quantity entered in the results would switch the view at once.
  if (wantsSelected && !isSelected) showSelected(false);

  const list = usePagedList<CatalogProduct>(async (page) => {
    const body = {
      classificationId: null,
      mappingType: 'FIND_PRODUCT',
      onlyShowPossibleProductsToAdd: true,
      searchText: searched.get(),
      selectedAccountIds: receiptAccountIds(receiptData.accountId, getUdiAccount()),
      forcedShowOffCatalogProducts: true,
    } as const;
    return succeeded(await run('search', searchProduct(body, unitId, page)))?.data;
  });

  // Without accounts it returns before anything changes. After a failed reload the entered
  // quantities and the last answered text stay as they were.
  const find = whenOnline(async (text: string) => {
    if (asList(store.getState().dashBoardReducer.accounts).length === 0) return;
    searched.set(text);
    showSelected(false);
    if (!(await list.reload())) return;
    setEntered({});
    setAnswered(text);
  });
  const search = useSearchText(find, { delay: 1500 });

  const setQuantity = useStableCallback((row: Selected, quantity: Quantities) => {
    const changed = { ...row, ...quantity };
    setEntered((now) => ({ ...now, [row.productId]: changed }));
    // A product whose quantities are both 0 leaves the selection here, and a chosen one is
    // replaced, not added twice.
    setSelection((now) => modifySelectedList(now, changed));
  });

  async function addTo(receipt: Receipt) {
    const products = productsToAdd(selection);
    const answer = await send(receipt, addProducts({ unitId: receipt.unitId, receiptId, products }));
    // Without an answer the screen and the selection stay, so the user can try again.
    if (!answer) return;
    goBack();
    const added = products.length > 1 ? 'newMultipleItemsHasBeenAdded' : 'newSingleItemHasBeenAdded';
    // Any product id reported back replaces the success count with the message that the item
    // already exists, even if others were sent along.
    const wereThere = Boolean(answer.data?.productIdError?.length);
    toast.success(wereThere ? translate('itemAlreadyExist') : fill(translate(added), products.length));
  }

  // A product that two accounts sell is selected from one of them: the other row shows nothing.
  const withQuantities = (row: CatalogProduct): Selected => {
    const own = entered[row.productId];
    return own && rowKey(own) === rowKey(row) ? own : row;
  };

  return {
    ...{ search, list, isSelected, showSelected, setQuantity, goBack },
    onPressAddItems() {
      const receipt = findReceipt(receiptId);
      // Does nothing when the receipt can't be found. `adding` covers the whole operation, so
      // `busy` shows the loader until it ends.
      if (receipt) void adding.run(() => receipt.operate(() => addTo(receipt)));
    },
    rows: isSelected ? selection : list.rows.map(withQuantities),
    selectedCount: selection.length,
    busy: adding.busy || list.loading,
    isSearched: Boolean(answered) && answered === search.text,
    // Loads a further page for the results alone, and while some are left: with 40 of 40 rows
    // loaded, or in the selected view, it does nothing.
    more: () => void (!isSelected && list.rows.length < list.total && whenOnline(list.more)()),
    // Both have to be emptied, or the results would go on showing quantities of products that are
    // no longer chosen.
    clearAll() {
      setSelection([]);
      setEntered({});
    },
  };
}
