import { useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { NewList, ShoppingListInfo } from '#/api/lists';
import type { ShownProduct } from '#/api/products';
import { succeeded, toastFailure } from '#/api/toastFailure';
import { toast } from '#/foundation/messages';
import { sameId } from '#/foundation/sameId';
import type { CartQuantities } from '#/ordering/cartEdits';
import { isInCart } from '#/ordering/productRow';
import { keepLists } from '#/session/dashboard';
import { getAccountIdsWithUdi, ofAccounts } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { addItemToSL } from '#/store/orderGuideActions';
import { addShoppingList, fetchShoppingList } from '#/store/shoppingListActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { useBusy } from '../useBusy';
import { useConnectionLoss } from '../useConnectionLoss';
import { byName, holdingIds, manageBody } from './lists';

export type FilingProps = {
  data: ShownProduct;
  onPressCross: () => void;
  /** The service has accepted the change. */
  onAddToSLSuccess?: () => void;
};

/** The steps that add one product to lists. A step stays as it is while its request is pending, and after a failure. */
export function useFiling({ data: product, onPressCross, onAddToSLSuccess }: FilingProps) {
  const run = useRequest();
  const unitId = useUnitId();
  const [step, setStep] = useState<'quantity' | 'lists' | 'newList'>('quantity');
  const [quantities, setQuantities] = useState<CartQuantities>({ caseQuantity: 0, eachQuantity: 0 });
  const [lists, setLists] = useState<readonly ShoppingListInfo[]>([]);
  const [chosenIds, setChosenIds] = useState<readonly Id[]>([]);
  /** Made for this product, which no answer tells. */
  const [createdIds, setCreatedIds] = useState<readonly Id[]>([]);
  const work = useBusy();
  useConnectionLoss(onPressCross);

  async function showLists(created = createdIds) {
    const request = () => fetchShoppingList(unitId, getAccountIdsWithUdi(true).join(','), product.productId);
    const answer = await run('lists', ofAccounts(request, []));
    if (answer === null) return;
    if (!answer.ok) {
      setStep('quantity'); // also after a list was created: the lists shown lack it
      return toastFailure();
    }
    setLists(answer.data);
    keepLists(answer.data);
    const isMeant = (list: ShoppingListInfo) =>
      list.selected || created.some((id) => sameId(id, list.productListId));
    setChosenIds(answer.data.filter(isMeant).map(({ productListId }) => productListId));
    setStep(answer.data.length > 0 ? 'lists' : 'newList');
  }

  async function create(list: NewList) {
    const answer = await run('create', addShoppingList(list, unitId));
    if (answer === null) return;
    if (!answer.ok) return toastFailure(answer.data);
    toast.success(translate('NewListCreated'));
    setStep('lists'); // should the form show again, it is empty
    const created = [...createdIds, answer.data.productListId];
    setCreatedIds(created);
    await showLists(created);
  }

  async function save() {
    const body = manageBody(unitId, product.productId, { lists, chosenIds, quantities });
    if (!succeeded(await run('save', addItemToSL(body)))) return;
    toast.success(translate('itemAddedToShoppingList'));
    onAddToSLSuccess?.();
    onPressCross();
  }

  return {
    product,
    step,
    busy: work.busy,
    close: onPressCross,

    quantities,
    setQuantities,
    hasQuantity: isInCart(quantities),
    showLists: whenOnline(() => void work.run(showLists)),

    lists: byName(lists),
    isChosen: ({ productListId }: ShoppingListInfo) => chosenIds.includes(productListId),
    toggle: ({ productListId }: ShoppingListInfo) =>
      setChosenIds((ids) =>
        ids.includes(productListId) ? ids.filter((id) => id !== productListId) : [...ids, productListId],
      ),
    /** Otherwise the product is in no list, and comes into none. */
    canSave: chosenIds.length > 0 || holdingIds(lists).length > 0,
    back: () => setStep('quantity'),
    save: whenOnline(() => void work.run(save)),

    showForm: whenOnline(() => setStep('newList')),
    create: whenOnline((list: NewList) => void work.run(() => create(list))),
  };
}
export type Filing = ReturnType<typeof useFiling>;
