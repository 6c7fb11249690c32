import { useEffect, useEffectEvent, useRef } from 'react';

import { useIsOnline } from '#/store/online';

/** Calls back when the connection drops while the component is mounted; not when there was none to begin with. */
export function useConnectionLoss(onLoss: () => void): void {
  const isConnected = useIsOnline();
  const before = useRef(isConnected);
  const lose = useEffectEvent(onLoss);
  useEffect(() => {
    if (before.current && !isConnected) lose();
    before.current = isConnected;
  }, [isConnected]);
}
