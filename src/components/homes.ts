import type { Account } from '#/api/accounts';
import { AnalyticsEventName, logEvent } from '#/foundation/analytics';
import { screenKey } from '#/foundation/codes';
import type { ImageName } from '#/foundation/images';
import { resumeAutoSync } from '#/offline/sync/sync';
import { logEnterpriseEvent } from '#/session/events';
import { refreshDashboard, refreshOrdering } from '#/session/dashboard';
import { hasPermission, inventoryRights, PermissionName } from '#/session/rights';
import { isCatalogRestricted } from '#/store/accounts';
import type { SelectedTab } from '#/store/dashboard';
import { changeTabNavigationState } from '#/store/dashboardActions';
import { isInventoryOpenedFromDrawer } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { loginInfoOf } from '#/store/signedIn';
import type { RequestState } from '#/store/slice';
import { store } from '#/store/store';
import type { TextKey } from '#/texts';

import { HomeRoute, openerOf, select, showHome } from './navigation';

// The home screens in the phone menu and the tablet's side rail, from top to bottom. What differs between the two is
// data.

const ordering = 'ACCESS_MOBILE_APP_ORDERING_MODULE';

type Home = {
  route: Exclude<HomeRoute, 'SwitchUnit'>;
  /** What the store keeps as the selected home after a tap in the menu; the rail keeps the route. */
  menuKey: SelectedTab;
  icon: ImageName;
  label: TextKey;
  rights: readonly PermissionName[];
  /** Not while all accounts are restricted to their order guides. */
  needsCatalog?: true;
  badge?: 'announcements' | 'approvals';
  event: AnalyticsEventName;
  railEvent?: AnalyticsEventName;
  onRail: boolean;
};

export const homes: readonly Home[] = [
  {
    route: 'DashBoardScreen',
    menuKey: screenKey.DASHBOARD,
    icon: 'Home',
    label: 'Home',
    rights: [],
    event: 'Dashboard',
    onRail: true,
  },
  {
    route: 'NotificationBoard',
    menuKey: screenKey.NOTIFICATION,
    icon: 'Notification',
    label: 'Notifications',
    rights: [],
    badge: 'announcements',
    event: 'Notifications',
    onRail: false,
  },
  {
    route: 'OrderApprovals',
    menuKey: screenKey.ORDER_APPROVALS,
    icon: 'OrderApprov',
    label: 'OrderApprovals',
    rights: ['APPROVE_WORKFLOWS'],
    badge: 'approvals',
    event: 'OrderApprovals',
    onRail: true,
  },
  {
    route: 'OgHome',
    menuKey: screenKey.ORDER_GUIDE,
    icon: 'Og',
    label: 'OrderGuides',
    rights: [ordering, 'VIEW_ORDER_GUIDES'],
    event: 'OrderGuides',
    onRail: true,
  },
  {
    route: 'CatalogHome',
    menuKey: screenKey.CATALOG,
    icon: 'OrderGuides',
    label: 'Catalog',
    rights: [ordering, 'VIEW_CATALOGS'],
    needsCatalog: true,
    event: 'Catalog',
    onRail: true,
  },
  {
    route: 'OrderHistory',
    menuKey: screenKey.ORDER_HISTORY,
    icon: 'Orders',
    label: 'OrderHistory',
    rights: [ordering, 'VIEW_PREVIOUS_ORDERS'],
    event: 'OrderHistory',
    onRail: true,
  },
  {
    route: 'SlHome',
    menuKey: screenKey.SHOPPING_LIST,
    icon: 'Star',
    label: 'ShoppingLists',
    rights: [ordering, 'VIEW_TEMPLATE_FOR_UNITS'],
    event: 'ShoppingLists',
    onRail: true,
  },
  {
    route: 'ReceivingHome',
    menuKey: screenKey.RECEIVING,
    icon: 'Receiving',
    label: 'receiving',
    rights: ['VIEW_RECEIPTS'],
    event: 'ReceivingHome',
    railEvent: 'Receiving',
    onRail: true,
  },
  {
    route: 'InventoryHome',
    menuKey: screenKey.INVENTORY,
    icon: 'Cube',
    label: 'manageInventory',
    rights: inventoryRights,
    event: 'Inventory',
    onRail: true,
  },
];

export const allowedHomes = (may: (right: PermissionName) => boolean, accounts: RequestState<Account[]>) =>
  homes.filter((home) => home.rights.every(may) && !(home.needsCatalog && isCatalogRestricted(accounts)));

/**
 * From a home that any other one can open, back to that one. After a change of unit the user may not have it any more:
 * then to the dashboard.
 */
export function leaveHome(screen: HomeRoute): void {
  const opener = openerOf(screen);
  const allowed = allowedHomes(hasPermission, store.getState().dashBoardReducer.accounts);
  if (opener && allowed.some(({ route }) => route === opener.name)) select(opener.name, opener.params);
  else select('DashBoardScreen');
}

/** These homes are told that the menu opened them, and then offer no way back to the dashboard. */
const tellsOrigin: readonly HomeRoute[] = ['OrderHistory', 'SlHome', 'ReceivingHome', 'InventoryHome'];

/** Handles a tap in the phone menu, before the menu closes. Offline, every entry leads to the inventory. */
export const markFromMenu = (key: SelectedTab) =>
  store.dispatch(changeTabNavigationState(isOnline() ? key : screenKey.INVENTORY));

/** Handles a tap in the phone menu, once the menu has closed. */
export function openFromMenu(home: Home): void {
  const { route } = home;
  if (route === 'InventoryHome') {
    store.dispatch(isInventoryOpenedFromDrawer(true));
    if (!isOnline()) return;
  } else if (isOnline()) void resumeAutoSync();
  else return showHome('InventoryHome', { noInternet: true });

  if (route === 'DashBoardScreen') void refreshDashboard('orders', 'lists', 'cart');
  showHome(route, tellsOrigin.includes(route) ? { fromDashboard: false } : undefined);
  logEnterpriseEvent(home.event);
}

/** A tap on the tablet's side rail; false when the current screen refuses it for lack of a connection. */
export function openFromRail(home: Home, refusedOffline: boolean): boolean {
  if (home.route === 'InventoryHome') store.dispatch(isInventoryOpenedFromDrawer(true));
  else {
    void resumeAutoSync();
    if (refusedOffline && !isOnline()) return false;
  }
  const info = loginInfoOf();
  logEvent(home.railEvent ?? home.event, {
    enterpriseId: info?.enterpriseOrganizationId,
    enterpriseCode: info?.enterpriseCode,
  });
  if (home.route === 'DashBoardScreen') refreshOrdering();
  showHome(home.route);
  return true;
}
