import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useAppSelector } from '#/store/store';

/** Calls back when the connection returns while the screen is in front. */
export function useOnReconnect(onReconnect: () => void): void {
  const screen = useNavigation();
  const isConnected = useAppSelector((state) => state.main.isConnected);
  const before = useRef(isConnected);
  const tell = useEffectEvent(onReconnect);
  useEffect(() => {
    if (!before.current && isConnected && screen.isFocused()) tell();
    before.current = isConnected;
  }, [isConnected, screen]);
}
