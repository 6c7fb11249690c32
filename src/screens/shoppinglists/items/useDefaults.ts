/*
 * Holds the mode in which default quantities are edited, for the whole list or for one row. A null
 * mode means off; otherwise it carries the entries not yet saved, by product. Saving turns them
 * into a request body, and on success writes that same body into the loaded rows and ends the
 * mode. Phones then refresh the cart and reload the list, while tablets rely on the rows as
 * changed here.
 */
import { useState } from 'react';

import { succeeded } from '#/api/toastFailure';
import { useStableCallback } from '#/foundation/atom';
import { form } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import type { CartQuantities } from '#/ordering/cartEdits';
import { rowKey } from '#/ordering/productRow';
import { refreshCart } from '#/session/cart';
import { whenOnline } from '#/store/online';
import { defaultQuanUpdate } from '#/store/shoppingListActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { defaultsBody, isDefaultQtyUpdated, ListRow, PendingDefaults, withDefaults } from './listItems';
import type { ListRows } from './useListRows';

const forms = {
  phone: { saved: 'defaultQtyUpdated', reloads: true, tellsMode: false },
  tablet: { saved: 'defaultQuantitiesHaveBeenUpdated', reloads: false, tellsMode: true },
} as const;

/** `only`: the key of the one row that is edited. */
type Mode = { only: string | null; pending: PendingDefaults };
const nonePending: PendingDefaults = new Map();

/** The mode in which the counters edit the list's default quantities. Its entries outlast reloads and failed saves. */
export function useDefaults(list: ListRows) {
  const rules = forms[form];
  const run = useRequest();
  const [mode, setMode] = useState<Mode | null>(null);
  const pending = mode?.pending ?? nonePending;
  // If a load no longer brings the row with this key, the lookup gives undefined and `rows` falls
  // back to the whole list.
  const onlyRow = mode?.only ? list.rows.find((row) => rowKey(row) === mode.only) : undefined;
  const rows = onlyRow ? [onlyRow] : list.rows;

  const editOne = useStableCallback((row: ListRow) => setMode({ only: rowKey(row), pending: nonePending }));
  // Entries are kept by product, so rows of one product under two accounts share one entry and the
  // last one entered wins. Outside the mode nothing is stored.
  const enter = useStableCallback((row: ListRow, quantities: CartQuantities) =>
    setMode(
      (now) => now && { ...now, pending: new Map(now.pending).set(row.productId, { row, quantities }) },
    ),
  );

  const save = () =>
    list.withLoader(async (unitId) => {
      const body = defaultsBody(rows, pending, form, list.productListId);
      // Leaving here keeps the mode and its entries, so the same save can be tried again.
      if (!succeeded(await run('defaults', defaultQuanUpdate(unitId, body)))) return;
      list.change((all) => withDefaults(all, body));
      setMode(null);
      toast.success(translate(rules.saved));
      if (!rules.reloads) return;
      void refreshCart();
      await list.load();
    });

  return {
    isOn: mode !== null,
    isSingleUpdating: onlyRow !== undefined,
    /** The whole list, or the one row. */
    rows,
    pending,
    isChanged: isDefaultQtyUpdated(rows, pending, form),
    enter,
    editOne,
    save: whenOnline(() => void save()),

    editAll() {
      setMode({ only: null, pending: nonePending });
      if (rules.tellsMode) toast.success(translate('switchedToEditDefaultQtyMode'));
    },
    cancel() {
      setMode(null);
      if (rules.tellsMode) toast.success(translate('switchedToEditCartQtyMode'));
    },
    end: () => setMode(null),
    showAllRows: () => setMode((now) => now && { ...now, only: null }),
    // Needed after a delete: `defaultsBody` adds pending rows to the shown ones, so an entry left
    // behind would send the deleted product again.
    forget: (productId: number) =>
      setMode(
        (now) => now && { ...now, pending: new Map([...now.pending].filter(([id]) => id !== productId)) },
      ),
  };
}
