/*
 * Adds a past order's products to the cart and removes them again with the same action. The added
 * map links the two: add stores the products that the service accepted under the tracking number,
 * and remove sends that list back for deletion. reorder picks between them by whether the order
 * has an entry, and isAdded reads the same map for the card.
 */
import { useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { OrderHistoryRow } from '#/api/orders';
import type { CartItem } from '#/api/products';
import { useRefusedProducts } from '#/components/products/RefusedProducts';
import { useBusy } from '#/components/useBusy';
import { useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { changeCart } from '#/ordering/cartChanges';
import { getAccountIds } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { addPreviousOrderToCart } from '#/store/orderHistoryActions';
import { deleteItem } from '#/store/shoppingListActions';
import { useRequest } from '#/store/useRequest';
import { TextKey, translate } from '#/texts';

import { hasOrder } from '../details/stages';

/** Puts a whole order into the cart, and takes exactly that out again. */
export function useReorders(unitId: Id, addedText: TextKey) {
  const run = useRequest();
  const refused = useRefusedProducts('ProductsNotAddedtoCartAlertMsg');
  /** By tracking number: a mark stays with its order through every new list. */
  const [added, setAdded] = useState<Readonly<Record<Id, CartItem[] | undefined>>>({});
  const work = useBusy();

  async function add(orderId: Id) {
    const body = { orderId, selectedAccountIds: getAccountIds() };
    const answer = await run('cart', () => changeCart(addPreviousOrderToCart(unitId, body)));
    // A failed request leaves the mark as it was, so the next tap tries the same thing again.
    if (!answer?.ok) return;
    const products = answer.data.validProducts ?? [];
    const notAdded = answer.data.invalidProductInfos ?? [];
    setAdded((now) => ({ ...now, [orderId]: products }));
    // Refused products take precedence: if some were added and some not, the refusals are shown
    // without the success message.
    if (notAdded.length > 0) refused.show(notAdded);
    else if (products.length > 0) toast.success(translate(addedText));
  }

  async function remove(orderId: Id, products: CartItem[]) {
    const answer = await run('cart', () => changeCart(deleteItem(unitId, products)));
    if (!answer?.ok) return;
    // The key stays with the value undefined, which both isAdded and reorder take as not added.
    setAdded((now) => ({ ...now, [orderId]: undefined }));
    toast.success(translate('orderRemovedFromCart'));
  }

  async function reorder(row: OrderHistoryRow) {
    // Rows without an order have no tracking number to add by or to keep a mark under.
    if (!hasOrder(row)) return;
    const products = added[row.trackingNumber];
    await (products ? remove(row.trackingNumber, products) : add(row.trackingNumber));
  }

  return {
    busy: work.busy,
    element: refused.element,
    isAdded: (row: OrderHistoryRow) => hasOrder(row) && added[row.trackingNumber] !== undefined,
    reorder: useStableCallback((row: OrderHistoryRow) => void whenOnline(work.run)(() => reorder(row))),
  };
}
