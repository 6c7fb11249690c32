import { useEffect, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ProductFilter } from '#/api/products';
import { toastFailure } from '#/components/lists/listMessages';
import { flushForLoad } from '#/ordering/cartWrites';
import { sortLines } from '#/ordering/lineList';
import { getAccountIdsWithUdi } from '#/session/accounts';
import { isOnline } from '#/session/rights';
import { getSLItems } from '#/store/shoppingListActions';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';

import { listsUnitId } from '../listsUnitId';
import { modifyList } from '../modifyList';
import { ListRow, productsOf } from './listItems';

type Loaded = { rows: readonly ListRow[]; askedAt: number; isFiltered: boolean };
const nothing: Loaded = { rows: [], askedAt: 0, isFiltered: false };

/** The rows of one list in the order shown, and the loader of all that changes them. */
export function useListRows(productListId: Id, filterData: ProductFilter | null) {
  const run = useRequest();
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const [loading, setLoading] = useState(() => isOnline() && listsUnitId() !== undefined);
  const [failed, setFailed] = useState(() => !isOnline());
  const [writing, setWriting] = useState(false);

  const templateItemCount = loaded && !loaded.isFiltered ? productsOf(loaded.rows).length : null;
  useEffect(() => {
    if (templateItemCount !== null) modifyList.set({ productListId, templateItemCount });
  }, [productListId, templateItemCount]);

  async function load({ withLoader = true } = {}) {
    const unitId = listsUnitId();
    if (unitId === undefined) return;
    if (withLoader) setLoading(true);
    const askedAt = await flushForLoad();
    const answer = await run(
      'load',
      getSLItems(unitId, {
        mappingType: 'SHOPPING_LIST',
        selectedAccountIds: getAccountIdsWithUdi(true),
        productListId,
        ...filterData,
        addSubstitutionFlag: true,
      }),
    );
    if (answer === null) return;
    setLoading(false);
    setFailed(!answer.ok);
    if (!answer.ok) return toastFailure();
    setLoaded({ rows: sortLines(answer.data, 'sequence'), askedAt, isFiltered: filterData !== null });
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
    busy: loading || writing,
    load,
    change: (changed: (rows: readonly ListRow[]) => readonly ListRow[]) =>
      setLoaded((now) => now && { ...now, rows: changed(now.rows) }),

    async withLoader(work: (unitId: Id) => Promise<unknown>) {
      const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
      if (unitId === undefined || writing) return;
      setWriting(true);
      // A load without the loader may still be pending: it would bring back what the work changes.
      if (!loading) void run('load', async () => {});
      await work(unitId);
      setWriting(false);
    },
  };
}
export type ListRows = ReturnType<typeof useListRows>;
