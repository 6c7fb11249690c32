/*
 * Starts the home screens, then keeps the shared `dashboard` atom up to date: after a postponed
 * load, on return from other screens and when the home is shown again. The screen only reads the
 * returned value.
 */
import { useEffect, useRef } from 'react';

import { RouteName, showHome } from '#/components/navigation';
import { useCatchUp } from '#/components/useCatchUp';
import { useOnHomeShown } from '#/components/useOnHomeShown';
import { useOnReturn } from '#/components/useOnReturn';
import { useAtom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { enterHome } from '#/session/signIn/enterHome';
import {
  dashboard,
  loadDashboard,
  refreshNews,
  refreshOrdering,
  stopWaitingForDashboard,
} from '#/session/dashboard';
import { hasPermission, inventoryRights } from '#/session/rights';
import { useIsOnline } from '#/store/online';
import { store } from '#/store/store';
import { translate } from '#/texts';

/**
 * Coming back from one of these refreshes the ordering data.
 */
const cartAndLists: readonly RouteName[] = ['ScHome', 'TabScHome', 'ShoppingListItems', 'TabSlItems'];

const loaderTimeout = 10_000;

/**
 * The dashboard's data, and the start-up work after entering the home screens, which runs once however often React
 * mounts the screen.
 */
export function useDashboard() {
  const isConnected = useIsOnline();
  const shown = useAtom(dashboard);
  const hasEntered = useRef(false);

  useEffect(() => {
    if (hasEntered.current) return;
    // Set before the asynchronous work starts, so a repeated effect cannot start it twice.
    hasEntered.current = true;
    void enterHome().then((entry) => {
      if (!entry.isOffline) return;
      // Offline, a user with all the inventory rights is taken to the inventory; the toast appears
      // either way.
      if (inventoryRights.every(hasPermission)) showHome('InventoryHome');
      toast.error(translate('noInternet'));
    });
  }, []);

  useEffect(() => {
    // Each busy period gets its own timer, cleared as soon as it ends.
    if (!shown.busy) return;
    const timer = setTimeout(stopWaitingForDashboard, loaderTimeout);
    return () => clearTimeout(timer);
  }, [shown.busy]);

  // One boolean as the dependency: other changes to `shown` do not load again.
  const canCatchUp = isConnected && shown.isPostponed;
  useEffect(() => {
    if (canCatchUp) void loadDashboard();
  }, [canCatchUp]);

  useOnReturn((from) => {
    if (cartAndLists.includes(from)) void refreshOrdering();
  });

  // This home is always mounted, and every header shows what it loads here.
  useCatchUp(refreshNews);
  useOnHomeShown(() => {
    // Read at the moment of the event, without subscribing to the store.
    const { selectedTabState } = store.getState().dashBoardReducer;
    if (selectedTabState === 'DashBoardScreen' && !shown.busy) refreshNews();
  });

  return shown;
}
