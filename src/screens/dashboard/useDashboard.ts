import { useEffect, useRef, useState } from 'react';

import { showHome } from '#/components/navigation';
import { useLive } from '#/foundation/live';
import { toast } from '#/foundation/messages';
import { enterHome, HomeEntry } from '#/session/enter';
import { home as sharedHome, loadHome } from '#/session/home';
import { changeTabNavigationState } from '#/store/dashboardActions';
import { useAppDispatch, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

/** The home's data, and the work of an entry into the homes: once, however often React mounts the screen. */
export function useDashboard() {
  const dispatch = useAppDispatch();
  const isConnected = useAppSelector((state) => state.main.isConnected);
  const home = useLive(sharedHome);
  const [prompts, setPrompts] = useState<HomeEntry['prompts']>(null);
  const hasEntered = useRef(false);

  useEffect(() => {
    if (hasEntered.current) return;
    hasEntered.current = true;
    void enterHome().then((entry) => {
      setPrompts(entry.prompts);
      if (!entry.isOffline) return;
      dispatch(changeTabNavigationState('InventoryHome'));
      showHome('InventoryHome');
      toast.error(translate('noInternet'));
    });
  }, [dispatch]);

  const canCatchUp = isConnected && home.isOwed;
  useEffect(() => {
    if (canCatchUp) void loadHome();
  }, [canCatchUp]);

  return { home, prompts, endPrompts: () => setPrompts(null) };
}
