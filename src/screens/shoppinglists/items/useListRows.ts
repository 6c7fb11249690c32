import { useEffect, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ProductFilter } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { useBusy } from '#/components/useBusy';
import { flushForLoad } from '#/ordering/cartWrites';
import { sortLines } from '#/ordering/lineList';
import { rowKey } from '#/ordering/productRow';
import { getAccountIdsWithUdi, isChoicePartial, ofAccounts } from '#/store/accounts';
import { isOnline } from '#/store/online';
import { getSLItems } from '#/store/shoppingListActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';

import { modifyList } from '../modifyList';
import { inOrderOf, ListRow, productsOf } from './listItems';

type Loaded = {
  rows: readonly ListRow[];
  askedAt: number;
  isFiltered: boolean;
  /** The list may hold other products, too, by a filter or by an account that is not chosen. */
  isPartial: boolean;
};
const nothing: Loaded = { rows: [], askedAt: 0, isFiltered: false, isPartial: false };

/** The rows of one list in the order shown, and the loader of all that changes them. */
export function useListRows(productListId: Id, filterData: ProductFilter | null) {
  const run = useRequest();
  const unitId = useUnitId();
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const [loading, setLoading] = useState(isOnline);
  const [failed, setFailed] = useState(() => !isOnline());
  const writing = useBusy();

  const templateItemCount = loaded && !loaded.isFiltered ? productsOf(loaded.rows).length : null;
  useEffect(() => {
    if (templateItemCount !== null) modifyList.set({ productListId, templateItemCount });
  }, [productListId, templateItemCount]);

  /** `isQuiet`: nobody has asked for it, and nobody hears of a failure. The rows stay where they are. */
  async function load({ withLoader = true, isQuiet = false } = {}) {
    if (withLoader && !isQuiet) setLoading(true);
    const askedAt = await flushForLoad();
    const request = () =>
      getSLItems(unitId, {
        mappingType: 'SHOPPING_LIST',
        selectedAccountIds: getAccountIdsWithUdi(true),
        productListId,
        ...filterData,
        addSubstitutionFlag: true,
      });
    const answer = await run('load', ofAccounts(request, []));
    if (answer === null) return;
    if (isQuiet && !answer.ok) return false;
    setLoading(false);
    setFailed(!answer.ok);
    if (!answer.ok) return toastFailure();
    const isFiltered = filterData !== null;
    const isPartial = isFiltered || isChoicePartial();
    const rows = sortLines(answer.data, 'sequence');
    setLoaded((now) => ({
      rows: isQuiet && now ? inOrderOf(rows, now.rows.map(rowKey)) : rows,
      ...{ askedAt, isFiltered, isPartial },
    }));
  }

  return {
    ...(loaded ?? nothing),
    productListId,
    /** The rows have never loaded: that is not the same as an empty list. */
    failed: failed && loaded === null,
    /** The last load failed, or could not be made: the rows may not show what the cart holds. */
    isStale: failed,
    markStale: () => setFailed(true),
    hasLoaded: loaded !== null,
    busy: loading || writing.busy,
    load,
    /** Not during a write, which it could undo on the screen; a pending load goes on as it was asked for. */
    refresh: async () => !writing.busy && load({ isQuiet: !loading }),
    change: (changed: (rows: readonly ListRow[]) => readonly ListRow[]) =>
      setLoaded((now) => now && { ...now, rows: changed(now.rows) }),

    withLoader: (work: (unitId: Id) => Promise<unknown>) =>
      writing.run(async () => {
        // A load without the loader may still be pending: it would bring back what the work changes.
        if (!loading) void run('load', async () => {});
        await work(unitId);
      }),
  };
}
export type ListRows = ReturnType<typeof useListRows>;
