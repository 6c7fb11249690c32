import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

import { onReconnect } from '#/store/online';

/** Calls back when the connection returns while the screen is in front. */
export function useOnReconnect(callBack: () => void): void {
  const screen = useNavigation();
  const tell = useEffectEvent(callBack);
  useEffect(() => onReconnect(() => screen.isFocused() && tell()), [screen]);
}
