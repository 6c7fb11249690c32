/*
 * Joins the parts of the list screen into one object of state and actions. The filter's data
 * decides what `useListRows` loads, and sorting, default editing and cart adds all work on that
 * one loaded list, changing its rows through it. This code decides when to load again: on a new
 * filter, on reconnecting and on returning from other screens. It also runs the delete dialog and
 * picks which rows are shown.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import { succeeded } from '#/api/toastFailure';
import { useProductFilter } from '#/components/filters/useProductFilter';
import { ConfirmBox } from '#/components/layers/Dialog';
import { useTapCover } from '#/components/layers/TapCover';
import { nameOf } from '#/components/lists/lists';
import { openProductDetails, RouteName, StackParams } from '#/components/navigation';
import { useSubstitution } from '#/components/products/useSubstitution';
import { useSearchText } from '#/components/search/useSearchText';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { useGoBack } from '#/components/useGoBack';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { filterLines } from '#/ordering/lineList';
import { refreshCart } from '#/session/cart';
import { useRights } from '#/session/rights';
import { useIsOnline, whenOnline } from '#/store/online';
import { shoppingItemDelete } from '#/store/shoppingListActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import type { ListRow } from './listItems';
import { useDefaults } from './useDefaults';
import { useListAdds } from './useListAdds';
import { useListOrder } from './useListOrder';
import { useListRows } from './useListRows';

/**
 * What stays when product details hand the screen another list. All else is reset: the screen keys the component that
 * calls `useListItems` by the list's id.
 */
export function useOpenList() {
  const { data } = useRoute<RouteProp<StackParams, 'ShoppingListItems' | 'TabSlItems'>>().params;
  const search = useSearchText();
  const [sortId, setSortId] = useState(1);
  return { data, search, sortId, setSortId };
}
export type OpenList = ReturnType<typeof useOpenList>;

/**
 * Coming back from these screens triggers no reload.
 */
const changeNothing: readonly RouteName[] = ['BudgetHeader', 'SwitchUnit'];

/** State and actions for the items of one list, on phone and tablet. */
export function useListItems({ data, search, ...sortChoice }: OpenList) {
  const { productListId } = data;
  const name = nameOf(data);
  const leave = useGoBack();
  const run = useRequest();
  const may = useRights();
  const isConnected = useIsOnline();
  const filter = useProductFilter({
    kind: 'shoppingList',
    productListId,
    searchText: search.text,
    hidden: ['inventory'],
  });
  const list = useListRows(productListId, filter.filterData);
  const order = useListOrder(list, sortChoice);
  const defaults = useDefaults(list);
  const adds = useListAdds(list);
  const mayOrder = may('ORDER_FROM_TEMPLATES');
  useTapCover(defaults.isOn || order.isRearranging); // Back would leave the list, too

  // On tablets a reload widens the editing of one row to the whole list and keeps what was
  // entered. The list and the cart load side by side, neither waiting for the other.
  const reload = whenOnline(() => {
    if (isTablet) defaults.showAllRows();
    void list.load();
    void refreshCart();
  });
  // The effect event calls the latest `reload` without being a dependency, so the effect runs on
  // mount, which makes the first load, and then only when the filter data changes. With `reload`
  // as a dependency it would run on every render that makes a new one.
  const loadAnew = useEffectEvent(() => void reload());
  useEffect(() => loadAnew(), [filter.filterData]);
  // Phones reload at every reconnect, tablets only if the last load failed or the rows were marked
  // stale.
  useOnReconnect(() => (!isTablet || list.isStale) && reload());
  useOnReturn((from) => {
    if (changeNothing.includes(from) || (from === 'TabScHome' && !isConnected)) return;
    // Returning from this screen while connected also ends default editing and drops its entries.
    // Offline, the line above has already returned, so the mode survives.
    if (from === 'TabScHome') defaults.end();
    reload();
  });

  const substitution = useSubstitution({ locked: !mayOrder, onDone: isTablet ? reload : undefined });
  const openOffer = useStableCallback((row: ListRow) => substitution.open(row, list.askedAt));
  const openDetails = useStableCallback((row: ListRow) =>
    openProductDetails({ data: row, headerData: isTablet ? [name, translate('ProductDetails')] : undefined }),
  );

  const [toDelete, setToDelete] = useState<ListRow | null>(null);
  useConnectionLoss(() => setToDelete(null));
  const askToDelete = useStableCallback((row: ListRow) =>
    (isTablet ? whenOnline(setToDelete) : setToDelete)(row),
  );

  function remove({ productId }: ListRow) {
    // On a phone without a connection the dialog stays open, so the user can answer again later.
    if (isConnected || isTablet) setToDelete(null);
    void whenOnline(list.withLoader)(async (unitId) => {
      if (!succeeded(await run('delete', shoppingItemDelete(unitId, productListId, productId)))) return;
      // Filters by product and not by row key, because a list holds a product once: its rows for
      // all accounts go together. After a failed request the rows stay as they are.
      list.change((rows) => rows.filter((row) => row.productId !== productId));
      defaults.forget(productId);
      toast.success(translate('theItemHasBeenDeleted'));
    });
  }

  // While one row is edited, `defaults.rows` is just that row, and a search text must not hide it.
  // Rearranging needs all the loaded rows as well. When all defaults are edited, phones drop the
  // search but tablets keep it, which is why pending entries carry their own row.
  const ignoresSearch = order.isRearranging || defaults.isSingleUpdating || (defaults.isOn && !isTablet);
  return {
    name,
    list,
    shown: ignoresSearch ? defaults.rows : filterLines(list.rows, search.text),
    /** The list holds no product at all. */
    isEmpty: list.rows.length === 0 && !list.isFiltered,
    reload,
    search,
    filter,
    order,
    defaults,
    adds,
    isConnected,
    mayOrder,
    mayManage: may('MANAGE_TEMPLATE_FOR_UNITS'),
    maySearchCatalog: may('ACCESS_MOBILE_APP_ORDERING_MODULE'),
    openDetails,
    openOffer,
    askToDelete,
    leave,
    element: (
      <>
        {filter.element}
        {order.element}
        {substitution.element}
        {adds.element}
        {toDelete && (
          <ConfirmBox
            label={translate('DeleteItem')}
            message={translate('areYouSureYouWantToDelete')}
            mainBoldText={toDelete.productDescription ?? ''}
            middleText={translate('fromShoppingList')}
            boldText={name}
            onPressNo={() => setToDelete(null)}
            onPressYes={() => remove(toDelete)}
          />
        )}
      </>
    ),
  };
}
export type ListItems = ReturnType<typeof useListItems>;
