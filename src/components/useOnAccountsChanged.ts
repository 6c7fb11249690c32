import { useEffect, useEffectEvent } from 'react';

import { refetchTabDataAfterChange } from '#/store/dashboardActions';
import { store, useAppSelector } from '#/store/store';

/**
 * Calls back when the tablet's accounts panel has changed the choice, also on a screen above or before this one opened.
 * Every mounted caller is notified.
 */
export function useOnAccountsChanged(onChange: () => void): void {
  const hasChanged = useAppSelector((state) => state.dashBoardReducer.refetchTabData);
  const tell = useEffectEvent(onChange);
  useEffect(() => {
    if (!hasChanged) return;
    store.dispatch(refetchTabDataAfterChange(false));
    tell();
  }, [hasChanged]);
}
