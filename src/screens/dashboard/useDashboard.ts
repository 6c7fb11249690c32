import { useEffect, useRef } from 'react';

import { showHome } from '#/components/navigation';
import { useAtom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { enterHome } from '#/session/enterHome';
import { home as sharedHome, loadHome } from '#/session/home';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

/** The home's data, and the work of an entry into the homes: once, however often React mounts the screen. */
export function useDashboard() {
  const isConnected = useAppSelector((state) => state.main.isConnected);
  const home = useAtom(sharedHome);
  const hasEntered = useRef(false);

  useEffect(() => {
    if (hasEntered.current) return;
    hasEntered.current = true;
    void enterHome().then((entry) => {
      if (!entry.isOffline) return;
      showHome('InventoryHome');
      toast.error(translate('noInternet'));
    });
  }, []);

  const canCatchUp = isConnected && home.isOwed;
  useEffect(() => {
    if (canCatchUp) void loadHome();
  }, [canCatchUp]);

  return home;
}
