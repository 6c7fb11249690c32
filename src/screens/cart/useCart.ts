import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { AccountCart, CartLine, CartSummary, SavedProduct } from '#/api/cart';
import type { Outcome } from '#/api/pipeline';
import { captureScope } from '#/api/scope';
import { succeeded, toastFailure } from '#/api/toastFailure';
import { navigation, openProductDetails } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useGoBack, useWhenInFront } from '#/components/useGoBack';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { form } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { pressesEnded, released } from '#/foundation/touch';
import { withTimeout } from '#/foundation/withTimeout';
import type { CartQuantities } from '#/ordering/cartEdits';
import {
  dropEdits,
  editCart,
  flushCart,
  flushForLoad,
  sendEdits,
  withEdits,
  writeCart,
} from '#/ordering/cartWrites';
import { isInCart, rowKey } from '#/ordering/productRow';
import { refreshCart } from '#/session/cart';
import { logEnterpriseEvent } from '#/session/events';
import { registerPendingWrites } from '#/session/pendingWrites';
import { ensureAccounts, getAccountIds } from '#/store/accounts';
import { isOnline, whenOnline } from '#/store/online';
import { addUpdateItemsToCart, cartUpdate } from '#/store/orderGuideActions';
import {
  addProductsToCart,
  fetchCartInfo,
  fetchSavedProducts,
  removeSavedProducts,
  saveProductForLater,
} from '#/store/shoppingCartActions';
import { useUnitId } from '#/store/signedIn';
import { Thunk } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { TextKey, translate } from '#/texts';

import { counts, linesOf, withoutLines } from './cart';
import { createCartNotes } from './cartNotes';
import { currentVisit, hasLostOrder, settled } from './checkout/checkoutCards';
import { tellOfLostOrder } from './checkout/notices';

const forms = {
  phone: {
    checkout: 'Checkout',
    keepsGroupsOpen: false,
    blurRemovesEmptyLines: false,
    summaryAfterDetails: true,
    savedItemIsFromCart: true,
    deletedText: 'itemDeletedFromShoppingCart',
    savedText: null,
  },
  tablet: {
    checkout: 'TabCheckout',
    keepsGroupsOpen: true,
    blurRemovesEmptyLines: true,
    summaryAfterDetails: false,
    savedItemIsFromCart: false,
    deletedText: 'itemRemovedFromCartMsg',
    savedText: 'saveToLaterSuccessMsg',
  },
} as const;

/** As it was loaded. Its `summary` is the service's, and is gone once a line has been taken out. */
type CartPage = { groups: readonly AccountCart[]; summary: CartSummary | null; askedAt: number };

const BLUR_DELAY = 100; // the focus may be moving to the line's other field

export function useCart() {
  const rules = forms[form];
  const leave = useGoBack();
  const whenInFront = useWhenInFront();
  const { busy: isWorking, run: once } = useBusy();
  const run = useRequest();
  const unitId = useUnitId();
  const [notes] = useState(createCartNotes);
  const [page, setPage] = useState<CartPage>({ groups: [], summary: null, askedAt: 0 });
  const [emptied, setEmptied] = useState<readonly string[]>([]);
  const [expanded, setExpanded] = useState<readonly number[]>([]);
  const [saveForLaterList, setSaved] = useState<readonly SavedProduct[]>([]);
  const [isLoading, setLoading] = useState(isOnline);
  const [failed, setFailed] = useState(false);
  /** A write has failed that may have arrived: the checkout would not show these lines. */
  const [isUnsure, setUnsure] = useState(false);
  const hasTyped = useRef(false);
  const focusedLine = useRef<string | null>(null);
  const cartList = withoutLines(page.groups, emptied);
  const busy = isLoading || isWorking;

  const showPage = useStableCallback((loaded: CartPage) => {
    const shown = cartList.map(({ accountId }) => accountId);
    const all = loaded.groups.map(({ accountId }) => accountId);
    if (!rules.keepsGroupsOpen && !isUnsure) setExpanded([]);
    else setExpanded(shown.length === 0 ? all : expanded.filter((id) => shown.includes(id)));
    notes.load(linesOf(loaded.groups), unitId, loaded.askedAt);
    setPage(loaded);
    setEmptied([]);
    setUnsure(false);
  });

  const load = whenOnline(async (withSaved = true) => {
    const isCurrent = captureScope();
    await settled();
    const askedAt = await flushForLoad();
    await notes.flush();
    const hasAccounts = await ensureAccounts(); // without any, the cart would read as empty
    if (!isCurrent()) return;
    if (!hasAccounts) {
      setLoading(false);
      setFailed(true);
      return toastFailure();
    }
    const accountIds = getAccountIds().join(',');
    const [info, saved] = await Promise.all([
      run('page', fetchCartInfo(unitId, accountIds)),
      withSaved ? run('saved', fetchSavedProducts(unitId, accountIds)) : undefined,
    ]);
    if (!info || saved === null) return;
    setLoading(false);
    const hasLoaded = info.ok && saved?.ok !== false;
    setFailed(!hasLoaded);
    if (!hasLoaded) toastFailure();
    if (saved?.ok) setSaved(saved.data);
    if (!info.ok) return;
    const { accountCartProductInfo, itemCount, totalPrice } = info.data;
    const summary = itemCount == null || totalPrice == null ? null : { itemCount, totalPrice };
    const groups = accountCartProductInfo ?? [];
    showPage({ groups, summary, askedAt });
    if (hasLostOrder(groups)) tellOfLostOrder();
  });

  const fetchData = whenOnline((withSummary: boolean) => {
    setLoading(true);
    void load();
    if (withSummary) void refreshCart();
  });

  function onMount() {
    fetchData(false);
    logEnterpriseEvent('ShoppingCart');
  }
  const mount = useEffectEvent(onMount);
  useEffect(() => mount(), []);
  useOnReconnect(onMount);
  useOnReturn((from) => {
    if (from === 'ProductDetails') fetchData(rules.summaryAfterDetails);
    if (from === rules.checkout && currentVisit()?.isCartOutdated()) fetchData(true);
  });
  useOnAccountsChanged(() => fetchData(false));
  useEffect(() => {
    const unregister = registerPendingWrites(notes);
    return () => void notes.flush().then(unregister);
  }, [notes]);

  /** Lines without a quantity leave the screen, and those that have one again come back. */
  const updateCartList = useStableCallback((spared?: string | null) => {
    const empty = withEdits(linesOf(page.groups), page.askedAt).filter((line) => !counts(line));
    const keys = empty.map(rowKey).filter((key) => key !== spared);
    if (keys.join() !== emptied.join()) setEmptied(keys);
  });

  type Change = {
    deletes?: readonly CartLine[];
    takesOut?: readonly CartLine[];
    movesBack?: readonly SavedProduct[];
    says: TextKey | null;
  };

  const change = (
    action: Thunk<Promise<Outcome<unknown>>>,
    { deletes = [], takesOut = deletes, movesBack, says }: Change,
  ) =>
    once(async () => {
      dropEdits(takesOut);
      await notes.flush();
      const answer = await writeCart(action, takesOut.map(atZero));
      if (answer.outdated) return;
      if (!answer.ok) {
        toastFailure();
        return reloadAfterFailure();
      }
      // Deleted lines are removed now: the reload that follows may fail.
      const keys = takesOut.map(rowKey);
      if (movesBack) setSaved((items) => items.filter((item) => !movesBack.includes(item)));
      else setPage((now) => ({ ...now, groups: withoutLines(now.groups, keys), summary: null }));
      if (says) toast.success(translate(says));
      await load(deletes.length === 0 || failed); // a deletion leaves the saved items as they are
    });

  async function reloadAfterFailure() {
    setUnsure(true);
    await load();
  }

  const moveToCart = whenOnline((items: readonly SavedProduct[], says: TextKey) => {
    const body = items.map(({ savedItemId, productId, accountId }) => ({
      savedItemId,
      productId,
      accountId,
    }));
    return change(addProductsToCart(unitId, body), { movesBack: items, says });
  });

  const removeSaved = whenOnline(({ savedItemId }: SavedProduct) =>
    once(async () => {
      if (!succeeded(await run(`remove ${savedItemId}`, removeSavedProducts(savedItemId)))) return;
      setSaved((items) => items.filter((item) => item.savedItemId !== savedItemId));
      toast.success(translate('deleteItemFromSavedLaterListSuccess'));
    }),
  );

  /** Sends all pending changes; false when something could not be saved, which the user has been told. */
  async function sendAll(sendQuantities = flushCart): Promise<boolean> {
    const isSaved = (await sendQuantities()) && (await notes.flush());
    hasTyped.current = false;
    if (!isSaved) await reloadAfterFailure();
    return isSaved;
  }

  // Stable callbacks, so that rows don't re-render for them.
  const changeQuantities = useStableCallback((line: CartLine, next: CartQuantities, isTyped: boolean) => {
    // A device's keyboard stays up under the loader. Its digits would miss the checkout, or bring a deleted line back.
    if (busy || !whenInFront(editCart)('line', line, next)) return false;
    if (!isInCart(next)) notes.markUnsent(line);
    if (isTyped) hasTyped.current = true;
    else if (!isInCart(next)) updateCartList();
    else void pressesEnded().then(() => updateCartList(focusedLine.current)); // the next one is for the same product
    return true;
  });
  const focusLine = useStableCallback((line: CartLine | null) => {
    focusedLine.current = line && rowKey(line);
    if (!line && rules.blurRemovesEmptyLines)
      setTimeout(async () => {
        await released(); // no line moves away below a press
        updateCartList(focusedLine.current);
      }, BLUR_DELAY);
  });
  const deleteLine = useStableCallback(
    whenOnline((line: CartLine) => {
      const { accountId, productId } = line;
      const body = { accountId, productId, cartEachQuantity: 0, cartCaseQuantity: 0 };
      return change(cartUpdate(unitId, body), { deletes: [line], says: rules.deletedText });
    }),
  );
  const saveForLater = useStableCallback(
    whenOnline((line: CartLine) =>
      change(saveProductForLater(unitId, line.accountId, line.productId), {
        takesOut: [line],
        says: rules.savedText,
      }),
    ),
  );

  return {
    ...{ page, cartList, emptied, expanded, saveForLaterList, isLoading, failed, notes },
    ...{ updateCartList, changeQuantities, focusLine, deleteLine, saveForLater, removeSaved },
    busy,
    reload: () => fetchData(true),
    expandItem: ({ accountId }: AccountCart) =>
      setExpanded((ids) =>
        ids.includes(accountId) ? ids.filter((id) => id !== accountId) : [...ids, accountId],
      ),
    deleteAllItemFromCart() {
      // With the lines that minus has taken off the screen: their updates may not have been sent.
      const deletes = linesOf(page.groups);
      void change(addUpdateItemsToCart(unitId, deletes.map(atZero)), {
        deletes,
        says: 'allItemsDeletedFromCart',
      });
    },
    moveSaved: (item: SavedProduct) => moveToCart([item], 'itemMovedToCartSuccess'),
    onPressAddAllToCart: () => moveToCart(saveForLaterList, 'allItemMovedToCartSuccess'),
    openSaved: (data: SavedProduct) =>
      openProductDetails(rules.savedItemIsFromCart ? { data, fromCart: true } : { data }),
    checkOut: () =>
      once(async () => {
        if (isUnsure) await load();
        else if (await whenOnline(sendAll)()) whenInFront(() => navigation.navigate(rules.checkout))();
      }),
    goBack: () =>
      once(async () => {
        // What takes longer is sent on behind the next screen.
        const isSaved = !hasTyped.current || (await withTimeout(sendAll(sendEdits)));
        if (isSaved !== false) leave();
      }),
  };
}
export type Cart = ReturnType<typeof useCart>;

const atZero = ({ productId, accountId }: CartLine) => ({
  productId,
  accountId,
  eachQuantity: 0,
  caseQuantity: 0,
});
