import { useEffect, useEffectEvent, useState } from 'react';

import type { ProductDetail, ProductInList } from '#/api/products';
import { succeeded } from '#/api/toastFailure';
import { useAddToLists } from '#/components/lists/useAddToLists';
import { navigation, openList, ProductDetailsParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { useGoBack } from '#/components/useGoBack';
import { useLoad } from '#/components/useLoad';
import { useOnReconnect } from '#/components/useOnReconnect';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { ownQuantities } from '#/ordering/cartEdits';
import { flushForLoad, withEdits, writeCart } from '#/ordering/cartWrites';
import { canBeOrdered, isInCart } from '#/ordering/productRow';
import { refreshCart } from '#/session/cart';
import { useRights } from '#/session/rights';
import { getAccountIds } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { cartUpdate, clearProductData, fetchProductDetails } from '#/store/orderGuideActions';
import { shoppingItemDelete } from '#/store/shoppingListActions';
import { useUnitId } from '#/store/signedIn';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

/**
 * State and actions of the product details, for both layouts. It uses only its own responses, even while another screen
 * covers it.
 */
export function useProductDetails({ data: product, fromCatalog, fromCart }: ProductDetailsParams) {
  const { productId } = product;
  const accountId = product.accountId ?? 0;
  const leave = useGoBack();
  const run = useRequest();
  const may = useRights();
  const unitId = useUnitId();
  const { data: detail, ...screen } = useLoad<ProductDetail>();
  const [quantities, setQuantities] = useState(() => ownQuantities(product));
  const [isAddedToCart, setAddedToCart] = useState(() => isInCart(ownQuantities(product)));
  const changing = useBusy();
  const [areListsOpen, setListsOpen] = useState(false);
  const [listToLeave, askToLeave] = useState<ProductInList | null>(null);
  useConnectionLoss(() => askToLeave(null));

  async function fetchScreenData(withLoader = false) {
    let askedAt = 0;
    const loaded = await screen.load(async (dispatch) => {
      askedAt = await flushForLoad();
      return dispatch(fetchProductDetails(unitId, productId, accountId, getAccountIds()));
    }, withLoader);
    if (loaded === false) leave();
    if (!loaded) return;
    const { cartCaseQuantity = 0, cartEachQuantity = 0 } = loaded.cartQuantity ?? {};
    const [line] = withEdits([{ productId, accountId, cartCaseQuantity, cartEachQuantity }], askedAt);
    const inCart = ownQuantities(line!);
    setQuantities((now) => (now === quantities ? inCart : now)); // changed during the load: the user's own stay
    setAddedToCart(isInCart(inCart));
    setListsOpen(false);
  }

  const load = whenOnline(() => {
    void fetchScreenData(true);
    void refreshCart();
  });
  useOnReconnect(() => {
    if (!detail) load(); // later a load would take away what has been typed
  });
  const addToLists = useAddToLists(load);
  const open = useEffectEvent(load);
  useEffect(() => {
    open();
    return () => void store.dispatch(clearProductData());
  }, []);

  async function saveToCart() {
    const body = {
      accountId,
      productId,
      cartEachQuantity: quantities.eachQuantity || 0,
      cartCaseQuantity: quantities.caseQuantity || 0,
    };
    const line = { productId, accountId, ...quantities };
    if (!succeeded(await writeCart(cartUpdate(unitId, body), [line]))) return;
    toast.success(translate(isAddedToCart ? 'cartUpdatedSuccessfully' : 'itemAddedToCart'));
    setAddedToCart(true);
    void fetchScreenData();
  }

  async function leaveList({ templateId }: ProductInList) {
    if (!succeeded(await run('remove', shoppingItemDelete(unitId, templateId, productId)))) return;
    toast.success(translate('theItemHasBeenDeleted'));
    await fetchScreenData();
  }

  const mayOrder = may(fromCatalog ? 'ORDER_FROM_CATALOG' : 'ORDER_FROM_ORDER_GUIDE');
  const lists = detail?.extendedProductShoppingList ?? [];
  return {
    product,
    detail,
    busy: screen.loading || changing.busy,
    quantities,
    setQuantities,
    isAddedToCart,
    locked: !canBeOrdered(product) || Boolean(product.offCatalogItem) || !mayOrder,
    saveToCart: whenOnline(() => void changing.run(saveToCart)),

    lists,
    areListsOpen,
    toggleLists: () => setListsOpen(!areListsOpen),
    mayManageLists: may('MANAGE_TEMPLATE_FOR_UNITS'),
    addToLists: whenOnline(() => addToLists.open(product)),
    addToListsElement: addToLists.element,
    openList: ({ templateId, name }: ProductInList) =>
      openList({ productListId: templateId, productListName: name }),
    listToLeave,
    askToLeave,
    leaveList: whenOnline((list: ProductInList) => void changing.run(() => leaveList(list))),

    back: leave,
    openCart: () => (fromCart ? leave() : navigation.navigate(isTablet ? 'TabScHome' : 'ScHome')),
  };
}
export type Details = ReturnType<typeof useProductDetails>;
