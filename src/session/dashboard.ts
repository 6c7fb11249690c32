import type { PendingOrder } from '#/api/approvals';
import type { InventorySummary, LocationNode } from '#/api/inventory';
import type { ShoppingListInfo } from '#/api/lists';
import type { OrderHistoryRow } from '#/api/orders';
import { captureScope } from '#/api/scope';
import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { timeOf } from '#/foundation/day';
import { toast } from '#/foundation/messages';
import { clearItem, getJson, storeItem } from '#/foundation/storage';
import { openDb } from '#/offline/db';
import { fetchLocationData } from '#/offline/locations';
import { downloadInventory } from '#/offline/sync/sync';
import { getAccountIds, getAccountIdsWithUdi, loadAccounts } from '#/store/accounts';
import { changeTIstatus, fetchLocationsForDashboard } from '#/store/dashboardActions';
import type { LocationRow } from '#/store/inventory';
import { fetchInventorySummary } from '#/store/inventoryActions';
import { fetchOrderApprovals, saveRemainderDay } from '#/store/notificationActions';
import { isOnline } from '#/store/online';
import { fetchPendingOrders } from '#/store/orderApprovalActions';
import { fetchOrderHistory } from '#/store/orderHistoryActions';
import { countsByWeek } from '#/store/read';
import { fetchShoppingList } from '#/store/shoppingListActions';
import { isCurrentUnit, unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { loadBulletins } from './bulletins';
import { refreshCart } from './cart';
import { loadWeek } from './fiscalWeek';
import { Reminder, reminderDays } from './reminder';
import { hasPermission, inventoryRights } from './rights';

// What the dashboard shows, kept beside the store: its rows are those that it asked for itself, never another screen's
// search or second page. Bulletins, accounts, cart and badges are read from the store, since every header shows them.

export type DashboardData = {
  /** From the dashboard's first request until the announcements have loaded, or the dashboard stops waiting. */
  busy: boolean;
  /** Something could not be requested without a connection. */
  isPostponed: boolean;
  /** What the user is asked next: after a sign-in, or in another unit. */
  prompts: 'contact' | 'reminders' | null;
  orders: readonly OrderHistoryRow[];
  approvals: readonly PendingOrder[];
  lists: readonly ShoppingListInfo[];
  summary: InventorySummary | null;
  reminder: Reminder | null;
  /** Null until they are known: a failed request must not look like an empty inventory. */
  locations: readonly (LocationNode | LocationRow)[] | null;
};

const empty: DashboardData = {
  busy: true,
  isPostponed: false,
  prompts: null,
  orders: [],
  approvals: [],
  lists: [],
  summary: null,
  reminder: null,
  locations: null,
};

export const dashboard = atom<DashboardData>(empty);

const show = (changes: Partial<DashboardData>) => dashboard.set({ ...dashboard.get(), ...changes });

/** On a change of unit or a sign-out: nothing of the former one may stay on the screen. */
export const forgetDashboard = () => dashboard.set(empty);

export const askUser = (prompts: DashboardData['prompts']) => show({ prompts });

/** The service has taken a decision on it. */
export const dropApproval = ({ worktableApproverId }: PendingOrder) =>
  show({
    approvals: dashboard.get().approvals.filter((one) => one.worktableApproverId !== worktableApproverId),
  });

/** Hides the loader: pending sections appear as they arrive, and the user can count meanwhile. */
export const stopWaitingForDashboard = () => show({ busy: false });

/** Without a connection the dashboard waits until there is one. */
export const postponeDashboard = () => show({ busy: false, isPostponed: true });

/** What is loaded on entering the home screens: first the accounts, since the other requests need them. */
export async function loadDashboard(): Promise<void> {
  show({ busy: true });
  const isCurrent = captureScope();
  await loadAccounts();
  if (isCurrent()) await refreshDashboard();
}

/** The cut-offs and announcements of today, for an app that is never closed: without a loader or a word. */
export function refreshNews(): void {
  if (!isOnline() || dashboard.get().isPostponed) return; // they come with the connection
  void loadAccounts();
  void loadBulletins();
}

const ordering = 'ACCESS_MOBILE_APP_ORDERING_MODULE';

// Each loads one section, as far as the user's rights allow, and shows it by itself.
const sections = {
  inventory: loadInventory,
  orders: loadOrders,
  cart: loadCart,
  lists: loadLists,
  announcements: loadAnnouncements,
  approvals: loadApprovals,
} satisfies Record<string, (unitId: number, isNewest: IsNewest, wasPostponed: boolean) => Promise<void>>;

type Section = keyof typeof sections;

const newest = new Map<Section, symbol>();
type IsNewest = () => boolean;

/** Loads it again, whole or by section. A late answer never replaces a newer one, nor another user's or unit's. */
export async function refreshDashboard(...some: Section[]): Promise<void> {
  const unitId = unitIdOf();
  if (unitId === null) return show({ busy: false });
  if (!isOnline()) {
    toast.error(translate('offlineMessage'));
    return postponeDashboard();
  }
  const isCurrent = captureScope();
  const wasPostponed = dashboard.get().isPostponed;
  if (!some.length) show({ isPostponed: false });
  const chosen = some.length ? some : (Object.keys(sections) as Section[]);
  await Promise.all(
    chosen.map(async (section) => {
      const mine = Symbol(section);
      newest.set(section, mine);
      await sections[section](unitId, () => newest.get(section) === mine && isCurrent(), wasPostponed);
      if (!isOnline() && isCurrent()) postponeDashboard();
    }),
  );
}

/** The lists as another screen has just loaded them: the dashboard must not offer one that is gone. */
export function keepLists(lists: DashboardData['lists']): void {
  newest.delete('lists'); // a pending answer is older
  show({ lists });
}

/** For the screens that change the cart or a list, on the way back. */
export const refreshOrdering = () => void refreshDashboard('cart', 'lists', 'approvals');

async function loadCart(_unitId: number, isNewest: IsNewest): Promise<void> {
  if (!hasPermission(ordering) || (await refreshCart()) || !isNewest()) return;
  toastFailure();
}

/** Placed, and confirmed. */
const shownStates = [8, 11];

async function loadOrders(unitId: number, isNewest: IsNewest): Promise<void> {
  if (!hasPermission(ordering) || !hasPermission('VIEW_PREVIOUS_ORDERS')) return;
  const answer = await store.dispatch(fetchOrderHistory(unitId, getAccountIds().join(','), null));
  if (!isNewest() || !answer.ok) return;
  show({ orders: (answer.data.content ?? []).filter((order) => shownStates.includes(order.orderStatusId)) });
}

async function loadLists(unitId: number, isNewest: IsNewest): Promise<void> {
  if (!hasPermission(ordering) || !hasPermission('VIEW_TEMPLATE_FOR_UNITS')) return;
  const answer = await store.dispatch(fetchShoppingList(unitId, getAccountIdsWithUdi(true).join(',')));
  if (isNewest() && answer.ok) show({ lists: answer.data });
}

async function loadAnnouncements(_unitId: number, isNewest: IsNewest): Promise<void> {
  await loadBulletins();
  if (isNewest()) show({ busy: false });
}

async function loadApprovals(_unitId: number, isNewest: IsNewest): Promise<void> {
  if (!hasPermission('APPROVE_WORKFLOWS')) return;
  const [, answer] = await Promise.all([
    store.dispatch(fetchOrderApprovals()),
    store.dispatch(fetchPendingOrders()),
  ]);
  if (isNewest() && answer.ok) show({ approvals: answer.data });
}

async function loadInventory(unitId: number, isNewest: IsNewest, wasPostponed: boolean): Promise<void> {
  if (!inventoryRights.every(hasPermission)) return;
  const { getState } = store;
  if (!getState().inventoryReducer.autoSyncEnabled) return showStoredInventory(unitId, isNewest);

  if (countsByWeek(getState())) await loadWeek(unitId);
  const { inventoryOpenedFromDrawer, isInventoryModuleOpened, isInventoryUpdating } =
    getState().inventoryReducer;
  const { selectedTabState: shown } = getState().dashBoardReducer;
  if (!isNewest() || (shown === 'InventoryHome' && inventoryOpenedFromDrawer)) return; // that home is already loading it

  // After a start without a connection the inventory's own home takes care of the download.
  const downloads = isInventoryModuleOpened && !isInventoryUpdating && !wasPostponed;
  await Promise.all([
    loadSummary(unitId, isNewest),
    (shown === 'InventoryHome' || shown === 'DashBoardScreen') && showLocations(unitId, downloads, isNewest),
  ]);
}

/** One tree serves the card and the device: a download brings it along. */
async function showLocations(unitId: number, downloads: boolean, isNewest: IsNewest): Promise<void> {
  if (downloads && (await downloadInventory(unitId))) {
    const locations = await fetchLocationData(openDb(), unitId);
    if (isNewest()) show({ locations });
    return;
  }
  const answer = await store.dispatch(fetchLocationsForDashboard(unitId));
  if (isNewest() && answer.ok) show({ locations: answer.data });
}

/** Shown at once, here and in the inventory's own home; without an answer the last one known. */
async function loadSummary(
  unitId: number,
  isNewest: IsNewest = () => isCurrentUnit(unitId),
): Promise<InventorySummary | null> {
  const answer = await store.dispatch(fetchInventorySummary(unitId));
  if (answer.outdated || !isNewest()) return null;
  if (!answer.ok) {
    await restoreSummary();
    return null;
  }
  keepSummary(answer.data);
  return answer.data;
}

/** For the inventory's own screens: a summary without a schedule ends the stored reminder, too. */
export async function loadInventorySummary(unitId: number): Promise<InventorySummary | null> {
  const summary = await loadSummary(unitId);
  if (summary && !summary.schedule)
    for (const key of ['reminderDate', 'reminderSetOn', 'repeatDay'] as const) void clearItem(key);
  return summary;
}

/** The last one that the device has seen, until the service returns a newer one. */
export async function restoreSummary(): Promise<void> {
  const summary = dashboard.get().summary ? null : await getJson<InventorySummary>('inventorySummary');
  if (summary && !dashboard.get().summary) show({ summary, reminder: reminderDays(summary) });
}

function keepSummary(summary: InventorySummary): void {
  const reminder = reminderDays(summary);
  if (summary.schedule && reminder) {
    void storeItem('reminderSetOn', JSON.stringify(timeOf(summary.schedule.createdOn)));
    void storeItem('repeatDay', JSON.stringify(summary.schedule.frequency));
    void storeItem('reminderDate', JSON.stringify(reminder.dueDate));
  }
  void storeItem('inventorySummary', JSON.stringify(summary));
  store.dispatch(changeTIstatus(summary.inventoryStatus !== 0));
  store.dispatch(saveRemainderDay(reminder && summary.inventoryStatus === 0 ? reminder.daysLeft : null));
  show({ summary, reminder });
}

async function showStoredInventory(unitId: number, isNewest: IsNewest): Promise<void> {
  await restoreSummary();
  const locations = await fetchLocationData(openDb(), unitId);
  if (isNewest()) show({ locations });
}
