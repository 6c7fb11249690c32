/*
 * Lets the user choose how many times a shopping list should lie in the cart, and sends only the
 * difference to what is known. `press` picks a list, which draws the dialog; its answer closes the
 * dialog and goes to `submit`, which removes or adds. The result is remembered per list id and
 * serves as the starting point for the next change.
 */
import { useState } from 'react';

import type { ShoppingListInfo } from '#/api/lists';
import type { CartItem } from '#/api/products';
import { logEvent } from '#/foundation/analytics';
import { toast } from '#/foundation/messages';
import { getAccountIds } from '#/session/accounts';
import { refreshCart } from '#/session/cart';
import { whenOnline } from '#/session/rights';
import { asRecord } from '#/store/read';
import { addSLToCart, deleteItem } from '#/store/shoppingListActions';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { ListTimes } from './ListTimes';
import { useRefusedProducts } from './RefusedProducts';

/** What of a list lies in the cart: how often, and the lines of one time. */
type InCart = { times: number; lines: readonly CartItem[] };
type Listed = Pick<ShoppingListInfo, 'productListId'>;

/**
 * Puts whole shopping lists into the cart, more or less of them later. What is in the cart is known until the lists are
 * loaded again. Gives `press(list)`, `timesInCart(list)` and an element to draw.
 */
export function useListToCart(lists: readonly ShoppingListInfo[]) {
  const run = useRequest();
  const refused = useRefusedProducts();
  // The counts are stored together with the array they belong to. Once `lists` is another array
  // they no longer match and an empty map takes their place in the same render, without an effect.
  const [known, setKnown] = useState({ lists, inCart: new Map<Listed['productListId'], InCart>() });
  const [chosen, setChosen] = useState<Listed | null>(null);
  const inCart = known.lists === lists ? known.inCart : new Map<Listed['productListId'], InCart>();
  const timesInCart = ({ productListId }: Listed) => inCart.get(productListId)?.times;
  const keep = ({ productListId }: Listed, now: InCart) =>
    setKnown({ lists, inCart: new Map(inCart).set(productListId, now) });

  const submit = whenOnline(async (list: Listed, times: number) => {
    const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
    if (unitId === undefined) return;
    const before = inCart.get(list.productListId);
    if (before && times < before.times) {
      // The lines hold the quantities of one time. From 5 times down to 2, a line of 2 cases and 3
      // eaches is sent with 6 and 9.
      const less = (quantity: number) => quantity * (before.times - times);
      const lines = before.lines.map((line) => ({
        ...line,
        caseQuantity: less(line.caseQuantity),
        eachQuantity: less(line.eachQuantity),
      }));
      const answer = await run('list to cart', deleteItem(unitId, lines));
      // Without a successful answer the known count stays, so the next change starts from the same
      // number.
      if (!answer?.ok) return;
      keep(list, { ...before, times });
      toast.success(translate('cartUpdatedSuccessfully'));
    } else {
      const selectedAccountIds = getAccountIds();
      // A list not yet known counts as 0: choosing 3 adds 3, and going from 2 to 5 adds 3 as well.
      const more = times - (before?.times ?? 0);
      const answer = await run(
        'list to cart',
        addSLToCart(unitId, list.productListId, { selectedAccountIds }, more),
      );
      // Only an answer that says it failed gets a toast; a missing one ends quietly.
      if (answer?.ok === false) toast.error(translate('somethingWentWrong'));
      if (!answer?.ok) return;
      const { validProducts, invalidProductInfos } = answer.data;
      // If every product was refused, the list does not count as being in the cart and nothing is
      // reported.
      if (validProducts.length) {
        keep(list, { times, lines: validProducts });
        reportAdded();
      }
      // Refused products are shown in place of the success message, even if others were added.
      if (invalidProductInfos.length) refused.show(invalidProductInfos);
      else toast.success(translate('ShoppingListAddedToCart'));
    }
    // Reached only after a successful answer, and not awaited.
    void refreshCart();
  });

  const close = () => setChosen(null);
  // Undefined means that the list is not known to be in the cart; the button then offers to add it
  // rather than to update.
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
              // Closing clears the state, but `chosen` of this render still holds the list for the
              // request.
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
