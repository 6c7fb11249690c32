import { useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ShoppingListInfo } from '#/api/lists';
import type { CartItem } from '#/api/products';
import { logEvent } from '#/foundation/analytics';
import { toast } from '#/foundation/messages';
import { changeCart } from '#/ordering/cartChanges';
import { getAccountIds } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { addSLToCart, deleteItem } from '#/store/shoppingListActions';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';
import { translate } from '#/texts';

import { useRefusedProducts } from '../products/RefusedProducts';
import { useBusy } from '../useBusy';
import { useConnectionLoss } from '../useConnectionLoss';
import { tellAddedLater } from './listMessages';
import { ListTimes } from './ListTimes';

/** How much of a list is in the cart: the number of copies, and the lines of one copy. */
type InCart = { times: number; lines: readonly CartItem[] };
type Listed = Pick<ShoppingListInfo, 'productListId'>;
type Marks = ReadonlyMap<Id, InCart>;

// On a home a second press takes one copy out, and the multiplier outlasts a failed add. On the dashboard a second press
// changes the number of copies.
const hosts = {
  dashboard: { isHome: false, addText: 'ADDLISTTOCART', closeResets: true, closesOffline: true },
  phone: { isHome: true, addText: 'ADDLISTTOCART', closeResets: false, closesOffline: false },
  tablet: { isHome: true, addText: 'AddToCart', closeResets: true, closesOffline: true },
} as const;

/**
 * Puts whole shopping lists into the cart and takes them out again. It remembers what is in the cart until `fetched`,
 * the service's response with the lists, changes. The caller renders `element`, and the loader while `busy`.
 */
export function useListToCart(fetched: unknown, host: keyof typeof hosts) {
  const { isHome, addText, closeResets, closesOffline } = hosts[host];
  const refused = useRefusedProducts();
  const [marked, setMarked] = useState(fetched);
  const [marks, setMarks] = useState<Marks>(new Map());
  if (marked !== fetched) {
    setMarked(fetched);
    setMarks(new Map());
  }
  const timesInCart = ({ productListId }: Listed) => marks.get(productListId)?.times || undefined;
  const mark = ({ productListId }: Listed, now: InCart) =>
    setMarks((all) => new Map(all).set(productListId, now));

  const { busy, run } = useBusy();
  const [chosen, setChosen] = useState<Listed | null>(null);
  const [multiplier, setMultiplier] = useState(1);
  function close() {
    setChosen(null);
    if (closeResets) setMultiplier(1);
  }
  useConnectionLoss(() => {
    if (closesOffline) setChosen(null); // the multiplier stays: the user did not cancel
    if (closesOffline && isHome) refused.close();
  });

  async function add(unitId: Id, list: Listed, times: number, more: number) {
    const body = { selectedAccountIds: getAccountIds() };
    const adding = addSLToCart(unitId, list.productListId, body, more);
    const answer = await changeCart(adding);
    if (!answer.ok || answer.outdated) return;
    const { validProducts, invalidProductInfos } = answer.data;
    setMultiplier(1);
    if (validProducts?.length) {
      mark(list, { times, lines: validProducts });
      reportAdded();
    }
    await tellAddedLater(invalidProductInfos, refused.show);
  }

  async function takeOut(unitId: Id, list: Listed, times: number, before: InCart) {
    const less = (quantity: number) => quantity * (before.times - times);
    const lines = before.lines.map((line) => ({
      ...line,
      caseQuantity: less(line.caseQuantity),
      eachQuantity: less(line.eachQuantity),
    }));
    const answer = await changeCart(deleteItem(unitId, isHome ? [...before.lines] : lines));
    if (!answer.ok || answer.outdated) return;
    mark(list, { ...before, times });
    toast.success(translate(isHome ? 'shoppingListDeletedFromCart' : 'cartUpdatedSuccessfully'));
  }

  const setCopies = whenOnline((list: Listed, times: number) =>
    run(async () => {
      const unitId = unitIdOf();
      if (unitId === null) return;
      const before = marks.get(list.productListId);
      setChosen(null);
      if (before && times < before.times) await takeOut(unitId, list, times, before);
      else await add(unitId, list, times, times - (before?.times ?? 0));
    }),
  );

  const pressOnHome = whenOnline((list: Listed) => {
    const times = timesInCart(list);
    if (times === undefined) setChosen(list);
    else void setCopies(list, times - 1);
  });

  const times = chosen ? timesInCart(chosen) : undefined;
  return {
    press: (list: Listed) => (isHome ? pressOnHome(list) : setChosen(list)),
    timesInCart,
    busy,
    element: (
      <>
        {chosen && (
          <ListTimes
            inCart={times}
            kept={isHome ? [multiplier, setMultiplier] : undefined}
            buttonText={translate(times === undefined ? addText : 'UpdateCart').toUpperCase()}
            onClose={close}
            onSubmit={(wanted) => {
              if (!isHome) close();
              void setCopies(chosen, wanted);
            }}
          />
        )}
        {refused.element}
      </>
    ),
  };
}

function reportAdded(): void {
  const info = loginInfoOf();
  logEvent('ShoppingListAddedToCart', {
    enterpriseCode: info?.enterpriseCode,
    enterpriseId: info?.enterpriseOrganizationId,
  });
}
