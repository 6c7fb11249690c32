import { useState } from 'react';

import type { ShoppingListInfo } from '#/api/lists';
import type { CartItem } from '#/api/products';
import { logEvent } from '#/foundation/analytics';
import { toast } from '#/foundation/messages';
import { write } from '#/ordering/cartWrites';
import { getAccountIds } from '#/session/accounts';
import { whenOnline } from '#/session/rights';
import { asRecord } from '#/store/read';
import { addSLToCart, deleteItem } from '#/store/shoppingListActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { ListTimes } from './ListTimes';
import { useRefusedProducts } from '../products/RefusedProducts';
import { useConnectionLoss } from '../useConnectionLoss';

/** What of a list lies in the cart: how often, and the lines of one time. */
type InCart = { times: number; lines: readonly CartItem[] };
type Listed = Pick<ShoppingListInfo, 'productListId'>;
type Marks = ReadonlyMap<Listed['productListId'], InCart>;

/**
 * Puts whole shopping lists into the cart, more or less of them later. What is in the cart is known until the lists are
 * loaded again. Gives `press(list)`, `timesInCart(list)` and an element to draw.
 */
export function useListToCart(lists: readonly ShoppingListInfo[]) {
  const refused = useRefusedProducts();
  const [markedLists, setMarkedLists] = useState(lists);
  const [marks, setMarks] = useState<Marks>(new Map());
  if (markedLists !== lists) {
    setMarkedLists(lists);
    setMarks(new Map());
  }
  const timesInCart = ({ productListId }: Listed) => marks.get(productListId)?.times;
  const mark = ({ productListId }: Listed, now: InCart) =>
    setMarks((all) => new Map(all).set(productListId, now));

  const [chosen, setChosen] = useState<Listed | null>(null);
  const close = () => setChosen(null);
  useConnectionLoss(close);

  const submit = whenOnline(async (list: Listed, times: number) => {
    const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
    if (unitId === undefined) return;
    const before = marks.get(list.productListId);
    if (before && times < before.times) {
      const less = (quantity: number) => quantity * (before.times - times);
      const lines = before.lines.map((line) => ({
        ...line,
        caseQuantity: less(line.caseQuantity),
        eachQuantity: less(line.eachQuantity),
      }));
      const answer = await write(deleteItem(unitId, lines));
      if (!answer.ok || answer.outdated) return;
      mark(list, { ...before, times });
      toast.success(translate('cartUpdatedSuccessfully'));
    } else {
      const selectedAccountIds = getAccountIds();
      const more = times - (before?.times ?? 0);
      const answer = await write(addSLToCart(unitId, list.productListId, { selectedAccountIds }, more));
      if (answer.outdated) return;
      if (!answer.ok) return toast.error(translate('somethingWentWrong'));
      const { validProducts, invalidProductInfos } = answer.data;
      if (validProducts?.length) {
        mark(list, { times, lines: validProducts });
        reportAdded();
      }
      if (invalidProductInfos?.length) refused.show(invalidProductInfos);
      else toast.success(translate('ShoppingListAddedToCart'));
    }
  });

  const times = chosen ? timesInCart(chosen) : undefined;
  return {
    press: (list: Listed) => setChosen(list),
    timesInCart,
    element: (
      <>
        {chosen && (
          <ListTimes
            inCart={times}
            buttonText={translate(times === undefined ? 'ADDLISTTOCART' : 'UpdateCart').toUpperCase()}
            onClose={close}
            onSubmit={(wanted) => {
              close();
              void submit(chosen, wanted);
            }}
          />
        )}
        {refused.element}
      </>
    ),
  };
}

function reportAdded(): void {
  const info = asRecord(store.getState().signInReducer.loginInfo, 'username');
  logEvent('ShoppingListAddedToCart', {
    enterpriseCode: info?.enterpriseCode,
    enterpriseId: info?.enterpriseOrganizationId,
  });
}
