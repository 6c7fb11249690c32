import { useState } from 'react';

import { returnDisplayNameForSort, SortPopUp } from '#/components/pickers/SortPopUp';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { inSortOrder, sortLines } from '#/ordering/lineList';
import { rowKey } from '#/ordering/productRow';
import { hasPermission } from '#/session/rights';
import { whenOnline } from '#/store/online';
import { rearrangeShoppingListItemSequence } from '#/store/shoppingListActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { inOrderOf, ListRow, sequenceBody, withSequence } from './listItems';
import type { ListRows } from './useListRows';

const changeSequence = 4;

const bySequence = (rows: readonly ListRow[]) => sortLines(rows, 'sequence');

type SortChoice = { sortId: number; setSortId: (id: number) => void };

/** Sorting, and the mode in which rows are dragged into the list's stored sequence. A load undoes a sort. */
export function useListOrder(list: ListRows, { sortId, setSortId }: SortChoice) {
  const run = useRequest();
  const [isSortOpen, setSortOpen] = useState(false);
  /** While rearranging, the rows' keys in their new order. They stand beside the rows, to outlast a load. */
  const [dragged, setDragged] = useState<readonly string[] | null>(null);
  const rows = dragged ? inOrderOf(list.rows, dragged) : list.rows;
  useConnectionLoss(() => setSortOpen(false));

  function sort(id: number) {
    setSortOpen(false);
    if (id === changeSequence && !hasPermission('MANAGE_TEMPLATE_FOR_UNITS')) return;
    setSortId(id);
    setDragged(id === changeSequence ? rows.map(rowKey) : null);
    list.change((all) => (id === 1 ? bySequence(all) : inSortOrder(all, id)));
  }

  function cancel() {
    setDragged(null);
    list.change(() => rows);
  }

  function finish() {
    cancel();
    const body = sequenceBody(rows, list.productListId, list.isPartial);
    if (!body) return;
    void whenOnline(list.withLoader)(async (unitId) => {
      const answer = await run('sequence', rearrangeShoppingListItemSequence(unitId, body));
      if (answer === null) return;
      if (!answer.ok) {
        list.change(bySequence);
        return toast.error(translate(isTablet ? 'error' : 'somethingWentWrong'));
      }
      // The load that follows may fail or come late, and the next DONE compares with these numbers.
      list.change((all) => withSequence(all, body));
      toast.success(translate('itemsRearranged'));
      void list.load({ withLoader: false });
    });
  }

  return {
    sortText: returnDisplayNameForSort(sortId, 'Sequence'),
    openSort: () => setSortOpen(true),
    isRearranging: dragged !== null,
    rows,
    move: (moved: readonly ListRow[]) => setDragged(moved.map(rowKey)),
    /** Offline a tablet stays in the mode, a phone leaves it. */
    finish: isTablet ? whenOnline(finish) : finish,
    cancel,
    element: isSortOpen && (
      <SortPopUp initialPopUpId={sortId} onPressSort={sort} onPressCancel={() => setSortOpen(false)} />
    ),
  };
}
