import { useState } from 'react';

import { returnDisplayNameForSort, SortPopUp } from '#/components/fields/OptionPicker';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { toast } from '#/foundation/messages';
import { inSortOrder, sortLines } from '#/ordering/lineList';
import { hasPermission, whenOnline } from '#/session/rights';
import { rearrangeShoppingListItemSequence } from '#/store/shoppingListActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { Form, ListRow, sequenceBody, withSequence } from './listItems';
import type { ListRows } from './useListRows';

const changeSequence = 4;
const failureTexts = { phone: 'somethingWentWrong', tablet: 'error' } as const;

const bySequence = (rows: readonly ListRow[]) => sortLines(rows, 'sequence');

export type SortChoice = { sortId: number; setSortId: (id: number) => void };

/** Sorting, and the mode in which rows are dragged into the list's stored sequence. A load undoes a sort. */
export function useListOrder(list: ListRows, form: Form, { sortId, setSortId }: SortChoice) {
  const run = useRequest();
  const [isSortOpen, setSortOpen] = useState(false);
  const [isRearranging, setRearranging] = useState(false);
  useConnectionLoss(() => setSortOpen(false));

  function sort(id: number) {
    setSortOpen(false);
    if (id === changeSequence && !hasPermission('MANAGE_TEMPLATE_FOR_UNITS')) return;
    setSortId(id);
    setRearranging(id === changeSequence);
    list.change((rows) => (id === 1 ? bySequence(rows) : inSortOrder(rows, id)));
  }

  function finish() {
    setRearranging(false);
    const body = sequenceBody(list.rows, list.productListId, list.isFiltered);
    if (!body) return;
    void whenOnline(list.withLoader)(async (unitId) => {
      const answer = await run('sequence', rearrangeShoppingListItemSequence(unitId, body));
      if (answer === null) return;
      if (!answer.ok) {
        list.change(bySequence);
        return toast.error(translate(failureTexts[form]));
      }
      // The load that follows may fail or come late, and the next DONE compares with these numbers.
      list.change((rows) => withSequence(rows, body));
      toast.success(translate('itemsRearranged'));
      void list.load({ withLoader: false });
    });
  }

  return {
    sortText: returnDisplayNameForSort(sortId, 'Sequence'),
    openSort: () => setSortOpen(true),
    isRearranging,
    move: (rows: readonly ListRow[]) => list.change(() => rows),
    /** Offline a tablet stays in the mode, a phone leaves it. */
    finish: form === 'tablet' ? whenOnline(finish) : finish,
    cancel: () => setRearranging(false),
    element: isSortOpen && (
      <SortPopUp initialPopUpId={sortId} onPressSort={sort} onPressCancel={() => setSortOpen(false)} />
    ),
  };
}
