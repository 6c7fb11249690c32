import { useEffect, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ProductFilter } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { useBusy } from '#/components/useBusy';
import { flushForLoad } from '#/ordering/cartWrites';
import { sortLines } from '#/ordering/lineList';
import { getAccountIdsWithUdi, isChoicePartial, ofAccounts } from '#/store/accounts';
import { isOnline } from '#/store/online';
import { getSLItems } from '#/store/shoppingListActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';

import { modifyList } from '../modifyList';
import { ListRow, productsOf } from './listItems';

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

  async function load({ withLoader = true } = {}) {
    if (withLoader) setLoading(true);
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
    setLoading(false);
    setFailed(!answer.ok);
    if (!answer.ok) return toastFailure();
    const isFiltered = filterData !== null;
    const isPartial = isFiltered || isChoicePartial();
    setLoaded({ rows: sortLines(answer.data, 'sequence'), askedAt, isFiltered, isPartial });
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
