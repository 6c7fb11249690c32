import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

import { navigation, RouteName } from './navigation';

/**
 * Calls back when the screen gets the focus again after another lay above it, with the route that lay directly above.
 * Neither the first opening nor a switch between home screens counts as a return.
 */
export function useOnReturn(onReturn: (from: RouteName) => void): void {
  const screen = useNavigation();
  const { key } = useRoute();
  const tell = useEffectEvent(onReturn);

  useEffect(() => {
    let wasInFront = screen.isFocused();
    let from: RouteName | undefined;
    return navigation.addListener('state', () => {
      const isInFront = screen.isFocused();
      if (isInFront) {
        const returnedFrom = from;
        from = undefined;
        if (returnedFrom) tell(returnedFrom);
      } else if (wasInFront || from) from = routeAbove(key) ?? from;
      wasInFront = isInFront;
    });
  }, [screen, key]);
}

/** A home has no place of its own in the stack: it lies where the homes' navigator does. */
function routeAbove(key: string): RouteName | undefined {
  const routes = navigation.getRootState()?.routes ?? [];
  const own = routes.findIndex((route) => route.key === key);
  const place = own >= 0 ? own : routes.findIndex((route) => route.name === 'DrawerNavigator');
  return routes[place + 1]?.name as RouteName | undefined;
}
