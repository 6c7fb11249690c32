/*
 * Loads the unit's shopping lists and carries out what the user does to them: create, rename,
 * duplicate, change privacy, delete. The service's answer goes through load into `lists`, which
 * the screen shows sorted by name; smaller changes are written into that state by patch without a
 * new load. One dialog state covers the menu, the name form and the questions: choose opens a
 * question or acts at once, and confirm and submitName go on from there. The `forms` table holds
 * the rules in which phones and tablets differ.
 */
import { useEffect, useEffectEvent, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ListChange, NewList, ShoppingListInfo } from '#/api/lists';
import { toastFailure } from '#/api/toastFailure';
import { toastLater } from '#/components/lists/listMessages';
import { byName, nameOf } from '#/components/lists/lists';
import { useListToCart } from '#/components/lists/useListToCart';
import { openList } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { useLoad } from '#/components/useLoad';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useOnReconnect } from '#/components/useOnReconnect';
import { useOnReturn } from '#/components/useOnReturn';
import { form } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { sameId } from '#/foundation/sameId';
import { refreshCart } from '#/session/cart';
import { logEnterpriseEvent } from '#/session/events';
import { keepLists } from '#/session/dashboard';
import { useRights } from '#/session/rights';
import { getAccountIdsWithUdi, ofAccounts } from '#/store/accounts';
import { isOnline, whenOnline } from '#/store/online';
import {
  addShoppingList,
  deleteShoppingList,
  duplicateShoppingListApi,
  fetchShoppingList,
  modifyShoppingList,
} from '#/store/shoppingListActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { modifyList } from '../modifyList';

/**
 * The entry is picked by the device's form. `asksBefore` names the actions that choose puts behind
 * a question, so on a phone 'duplicate' and 'privacy' run as soon as they are chosen.
 */
const forms = {
  phone: {
    asksBefore: ['delete'],
    madePrivate: 'slPrivate',
    madePublic: 'slPublic',
    reportsCreation: true,
    /** Back from the cart, and when the connection returns. */
    refreshesWithLoader: true,
    takesListsOffline: false,
    /** Otherwise only the name form closes when the connection drops, and a press while offline closes nothing. */
    closesOffline: false,
  },
  tablet: {
    asksBefore: ['duplicate', 'privacy', 'delete'],
    madePrivate: 'shoppingListMadePrivate',
    madePublic: 'shoppingListMadePublic',
    reportsCreation: false,
    refreshesWithLoader: false,
    takesListsOffline: true,
    closesOffline: true,
  },
} as const;

export type ListAction = 'duplicate' | 'privacy' | 'delete';
/**
 * `list` is the row as it was when the dialog opened; it does not follow later patches.
 */
type OpenDialog = { kind: 'create' } | { kind: 'menu' | 'rename' | ListAction; list: ShoppingListInfo };

/** State and actions for the unit's shopping lists, on phone and tablet. */
export function useShoppingLists() {
  const rules = forms[form];
  const run = useRequest();
  const may = useRights();
  const unitId = useUnitId();
  const home = useLoad<readonly ShoppingListInfo[]>();
  // Kept apart from home.data, because patch changes single rows between two loads.
  const [lists, setLists] = useState<readonly ShoppingListInfo[]>([]);
  const writing = useBusy();
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const cart = useListToCart(home.data, form);
  const closeDialog = () => setDialog(null);

  // The updater form makes two answers that arrive close together both build on the latest lists.
  // An id that is not among them changes nothing.
  const patch = (id: Id, changes: Partial<ShoppingListInfo>) =>
    setLists((all) => all.map((list) => (sameId(list.productListId, id) ? { ...list, ...changes } : list)));

  /** True when the lists are shown again. */
  async function load(withLoader = false): Promise<boolean> {
    const request = () => fetchShoppingList(unitId, getAccountIdsWithUdi(true).join(','));
    const loaded = await home.load(ofAccounts(request, []), withLoader);
    if (!loaded) return false;
    // On a phone, lists that come in while it is offline are not shown and the result is false, so
    // create does not go on to open its new list. A tablet takes them.
    if (!isOnline() && !rules.takesListsOffline) {
      toast.error(translate('offlineMessage'));
      return false;
    }
    setLists(loaded);
    keepLists(loaded);
    return true;
  }

  // A bare reload() shows the loader and refreshes the cart as well. The two requests run side by
  // side and neither waits for the other.
  const reload = whenOnline(({ withLoader = true, withCart = true } = {}) => {
    void load(withLoader);
    if (withCart) void refreshCart();
  });
  const refresh = () => reload({ withLoader: rules.refreshesWithLoader });

  const start = useEffectEvent(() => void reload());
  useEffect(() => start(), []);
  useOnAccountsChanged(() => reload());
  useOnReconnect(refresh);
  // Coming back from a list's products reloads the lists with the loader but leaves the cart
  // alone; coming back from the cart renews both.
  useOnReturn((from) => {
    if (from === 'ShoppingListItems') reload({ withCart: false });
    else if (from === 'ScHome' || (from === 'TabScHome' && isOnline())) refresh();
  });
  useConnectionLoss(() => {
    if (rules.closesOffline || dialog?.kind === 'create' || dialog?.kind === 'rename') closeDialog();
  });
  // modifyList carries the product count of one list, which goes straight into that list's row
  // without a load. As an effect event it can be called from a subscription that is made once.
  const takeCount = useEffectEvent(() => {
    const told = modifyList.get();
    if (told) patch(told.productListId, { templateItemCount: told.templateItemCount });
  });
  useEffect(() => modifyList.subscribe(() => takeCount()), []);

  const create = (newList: NewList) =>
    writing.run(async () => {
      // An answer of null ends the action without a message, here as well as in change and act.
      const answer = await run('create', addShoppingList(newList, unitId));
      if (answer === null) return;
      if (!answer.ok) return toastFailure(answer.data);
      toastLater('NewListCreated');
      // The new list is opened after the lists have been loaded again. If that load fails, the
      // list exists, but it is neither opened nor logged.
      if (!(await load())) return;
      if (rules.reportsCreation)
        logEnterpriseEvent('New_Shopping_List', { name: answer.data.productListName });
      openList(answer.data);
    });

  /** Returns the list as the service has changed it. */
  async function change(list: ShoppingListInfo, changes: Partial<ListChange>) {
    // The request carries all these fields, so `changes` must come last to override them. Making a
    // public list named "Bar" private sends the name "Bar", private true and renamed false.
    const body = {
      productListId: list.productListId,
      name: nameOf(list),
      description: list.productListDescription,
      private: list.isPrivate,
      renamed: false,
      ...changes,
    };
    const answer = await run(`change ${list.productListId}`, modifyShoppingList(unitId, body));
    if (answer === null) return null;
    if (!answer.ok) {
      toastFailure(body.renamed ? answer.data : null);
      return null;
    }
    const { productListName, isPrivate, datetimeCreated, editedOn } = answer.data as ShoppingListInfo;
    // The row takes the values of the answer, not the ones that were sent.
    patch(list.productListId, { productListName, isPrivate, datetimeCreated, editedOn });
    // An object and not the bare flag: a list made public gives { isPrivate: false }, which still
    // passes the callers' test for success, while null means failure.
    return { isPrivate };
  }

  // Since change sends the privacy along with the name, the current row is needed. If a list was
  // private when the menu opened and is public now, the row in `lists` makes the request say
  // private false. A list that is no longer there falls back to the dialog's copy.
  const rename = (list: ShoppingListInfo, name: string) =>
    writing.run(async () => {
      // A change of privacy may have been answered since the menu was opened: it must not be undone.
      const now = lists.find(({ productListId }) => productListId === list.productListId) ?? list;
      if (!(await change(now, { name, renamed: true }))) return;
      toast.success(translate('ListHasBeenRenamed'));
      void load();
    });

  async function act(action: ListAction, list: ShoppingListInfo) {
    if (action === 'privacy') {
      // Runs outside writing.run and so does not set writing.busy. The message follows the privacy
      // in the answer.
      const changed = await change(list, { private: !list.isPrivate });
      if (changed) toast.success(translate(changed.isPrivate ? rules.madePrivate : rules.madePublic));
      return;
    }
    await writing.run(async () => {
      const answer = await run(
        action,
        action === 'delete'
          ? deleteShoppingList(unitId, {}, list.productListId)
          : duplicateShoppingListApi(unitId, list.productListId),
      );
      if (answer === null) return;
      if (!answer.ok) return toastFailure();
      toastLater(action === 'delete' ? 'ListHasBeenDeleted' : 'ListHasBeenDuplicated');
      // Deleting and duplicating change which rows there are, which patch cannot do, so the lists
      // are loaded again.
      await load();
    });
  }

  return {
    lists: byName(lists),
    loading: home.loading,
    failed: home.failed,
    busy: home.loading || writing.busy || cart.busy,
    // The wrapper keeps an argument of the caller, such as a press event, from being read as
    // reload's options.
    retry: () => reload(),
    mayManage: may('MANAGE_TEMPLATE_FOR_UNITS'),
    mayOrder: may('ORDER_FROM_TEMPLATES'),
    cart,
    open: whenOnline(openList),

    dialog,
    closeDialog,
    openMenu: (list: ShoppingListInfo) => setDialog({ kind: 'menu', list }),
    openNewList: () => setDialog({ kind: 'create' }),

    choose: whenOnline((entry: 'rename' | ListAction, list: ShoppingListInfo) => {
      const isAsked = rules.asksBefore.some((action) => action === entry);
      // There is one dialog state, so the name form or the question takes the place of the open
      // menu.
      if (entry === 'rename' || isAsked) setDialog({ kind: entry, list });
      else void act(entry, list);
    }),

    confirm(action: ListAction, list: ShoppingListInfo) {
      closeDialog();
      void (rules.closesOffline ? whenOnline(act) : act)(action, list);
    },

    /** Renames the list; without one, creates it. */
    submitName(named: NewList, list?: ShoppingListInfo) {
      // A phone that is offline keeps the name form open, while a tablet closes it either way. The
      // write goes through whenOnline on both.
      if (isOnline() || rules.closesOffline) closeDialog();
      void whenOnline(() => (list ? rename(list, named.name) : create(named)))();
    },
  };
}
export type ListsHome = ReturnType<typeof useShoppingLists>;
