import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useIsOnline } from '#/store/online';

/** Calls back when the connection returns while the screen is in front. */
export function useOnReconnect(onReconnect: () => void): void {
  const screen = useNavigation();
  const isConnected = useIsOnline();
  const before = useRef(isConnected);
  const tell = useEffectEvent(onReconnect);
  useEffect(() => {
    if (!before.current && isConnected && screen.isFocused()) tell();
    before.current = isConnected;
  }, [isConnected, screen]);
}
