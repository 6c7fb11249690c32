import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

import { onReconnect } from '#/store/online';

const longAbsence = 60_000;

/**
 * For what changes by itself in an app that stays open for weeks. Calls back when it is in front again after more than a
 * minute, and when the connection returns: a device that has just woken up often has none. Also on screens below the one
 * in front.
 */
export function useCatchUp(catchUp: () => void): void {
  const tell = useEffectEvent(catchUp);
  useEffect(() => {
    let leftAt: number | null = null;
    const app = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return void (leftAt ??= Date.now());
      if (leftAt !== null && Date.now() - leftAt > longAbsence) tell();
      leftAt = null;
    });
    const stopWatching = onReconnect(() => tell());
    return () => {
      app.remove();
      stopWatching();
    };
  }, []);
}
