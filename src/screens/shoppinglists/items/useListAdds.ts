/*
 * Sends default quantities to the cart and deals with the answer. Both the whole-list adds and the
 * one-row add go through `add`, which updates the cart totals, remembers the added rows and
 * returns null when there is no usable result. Callers then report success or show the refused
 * products. After a one-row add that was partly refused, a bag with the row and its total can
 * follow.
 */
import { useState } from 'react';

import type { Outcome } from '#/api/pipeline';
import type { CartAddResult } from '#/api/products';
import { tellAddedLater, toastLater } from '#/components/lists/listMessages';
import { useRefusedProducts } from '#/components/products/RefusedProducts';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { asNumbers, totalsAfterAdd } from '#/ordering/cartEdits';
import { changeCart } from '#/ordering/cartChanges';
import { withEdits } from '#/ordering/cartWrites';
import { rowKey } from '#/ordering/productRow';
import { getAccountIds, getAccountIdsWithUdi } from '#/store/accounts';
import { isOnline, whenOnline } from '#/store/online';
import { addSLItemsToCart, addSLToCart } from '#/store/shoppingListActions';
import type { Thunk } from '#/store/store';
import { translate } from '#/texts';

import { calculateTotal, defaultsOf, ListRow } from './listItems';
import type { ListRows } from './useListRows';

export type Bag = { row: ListRow; total: number };

/** Puts default quantities into the cart, on top of what it holds: the whole list's, or on tablets one row's. */
export function useListAdds(list: ListRows) {
  const { productListId, rows, askedAt } = list;
  const refused = useRefusedProducts();
  const [bag, setBag] = useState<Bag | null>(null);
  /** The rows that this screen has added since they were loaded. */
  const [added, setAdded] = useState({ askedAt, keys: [] as readonly string[] });
  // Keys count only for the load they were stored under. Once `askedAt` differs, the list starts
  // with no added rows again.
  const addedKeys = added.askedAt === askedAt ? added.keys : [];
  useConnectionLoss(() => isTablet && refused.close());

  /** The rows show the new totals at once. */
  async function add(request: Thunk<Promise<Outcome<CartAddResult>>>): Promise<CartAddResult | null> {
    const answer = await changeCart(request, ({ validProducts }) =>
      totalsAfterAdd(withEdits(rows, askedAt), validProducts),
    );
    if (answer.outdated) return null;
    if (answer.ok) {
      // Only accepted products are remembered, by row key, so the same product under another
      // account still counts as not added. A missing `validProducts` adds no key.
      setAdded({ askedAt, keys: [...addedKeys, ...(answer.data.validProducts ?? []).map(rowKey)] });
      return answer.data;
    }
    // It may have arrived all the same.
    if (isOnline()) await list.load();
    else list.markStale();
    return null;
  }

  const addAllOnPhone = () =>
    list.withLoader(async (unitId) => {
      const result = await add(
        addSLToCart(unitId, productListId, { selectedAccountIds: getAccountIds() }, 1),
      );
      // The reload and the message about refused products run side by side, and the loader stays
      // until both have finished. A null result needs neither, since `add` has dealt with it.
      if (result) await Promise.all([list.load(), tellAddedLater(result.invalidProductInfos, refused.show)]);
    });

  const addAllOnTablet = whenOnline(() =>
    list.withLoader(async (unitId) => {
      const selectedAccountIds = getAccountIdsWithUdi(true);
      const result = await add(addSLToCart(unitId, productListId, { selectedAccountIds }, 1));
      if (result?.invalidProductInfos?.length) refused.show(result.invalidProductInfos);
      else if (result) toastLater('ShoppingListAddedToCart');
    }),
  );

  const addRow = useStableCallback(
    whenOnline((row: ListRow) =>
      list.withLoader(async (unitId) => {
        const { accountId, productId } = row;
        // The total is worked out from the keys known before this add. A row added earlier since
        // the load gets 0, as does one that can't be ordered.
        const inBag = { row, total: calculateTotal(row, addedKeys.includes(rowKey(row))) };
        // Clears the bag of an earlier add, so that it doesn't stay up if this one fails.
        setBag(null);
        const line = { accountId, productId, ...asNumbers(defaultsOf(row)), productListId };
        const result = await add(addSLItemsToCart(unitId, [line]));
        if (!result) return;
        const { validProducts, invalidProductInfos } = result;
        if (!invalidProductInfos?.length) return toast.success(translate('itemAddedToCart'));
        // The bag is set in the callback given to the refused products, not at once. It stays null
        // if no product was accepted, as then nothing has been added to show.
        refused.show(invalidProductInfos, () => setBag(validProducts?.length ? inBag : null));
      }),
    ),
  );
  const closeBag = useStableCallback(() => setBag(null));

  return {
    addAll: () => void (isTablet ? addAllOnTablet() : addAllOnPhone()),
    addRow,
    bag,
    closeBag,
    element: refused.element,
  };
}
