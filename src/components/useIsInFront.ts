import { NavigationContext } from '@react-navigation/native';
import { useContext, useSyncExternalStore } from 'react';

/** Whether the component's screen has the focus; true outside any screen, where `useIsFocused` throws. */
export function useIsInFront(): boolean {
  const navigation = useContext(NavigationContext);
  return useSyncExternalStore(
    (changed) => {
      const ends = [navigation?.addListener('focus', changed), navigation?.addListener('blur', changed)];
      return () => ends.forEach((end) => end?.());
    },
    () => navigation?.isFocused() ?? true,
    () => true,
  );
}
