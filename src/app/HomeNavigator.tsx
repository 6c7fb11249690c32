import {
  createNavigatorFactory,
  DefaultNavigatorOptions,
  NavigationProp,
  ParamListBase,
  TabActionHelpers,
  TabNavigationState,
  TabRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import { ComponentType, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { HomeParams, HomeRoute } from '#/components/navigation';
import { form, isTablet } from '#/foundation/device';
import { DashBoard } from '#/screens/dashboard/DashBoard';
import { dashboard } from '#/session/dashboard';
import { useEdition } from '#/texts';

import { lazyScreen, loadRemainingScreens } from './lazyScreen';
import { PhoneMenu } from './PhoneMenu';
import { homeBoundary } from './screenBoundaries';

/** A home screen, for phone or tablet. It is remounted at every visit, unless it is marked as kept. */
type HomeScreen = { phone: ComponentType; tablet: ComponentType; kept?: true };

const screens: Record<HomeRoute, HomeScreen> = {
  DashBoardScreen: { phone: DashBoard, tablet: DashBoard, kept: true },
  InventoryHome: { phone: lazyScreen('InventoryHome'), tablet: lazyScreen('TabInvHome'), kept: true },
  CatalogHome: { phone: lazyScreen('OgHome'), tablet: lazyScreen('TabOgHome') },
  OgHome: { phone: lazyScreen('OgHome'), tablet: lazyScreen('TabOgHome') },
  SlHome: { phone: lazyScreen('SlHome'), tablet: lazyScreen('TabSlHome') },
  SwitchUnit: { phone: lazyScreen('SwitchUnit'), tablet: lazyScreen('SwitchUnit') },
  OrderHistory: { phone: lazyScreen('OrderHistory'), tablet: lazyScreen('TabOrderHome') },
  NotificationBoard: { phone: lazyScreen('NotificationBoard'), tablet: lazyScreen('TabNotifications') },
  OrderApprovals: { phone: lazyScreen('OrderApprovals'), tablet: lazyScreen('TabOrderApprovalHome') },
  ReceivingHome: { phone: lazyScreen('ReceivingHome'), tablet: lazyScreen('TabReceivingHome') },
};

/** In ms, for the dashboard to render what it has loaded, before the rest of the code is preloaded. */
const renderTime = 1000;

/** The ten homes, one of them in front. Menu and side rail move between them; nothing can be swiped. */
export function DrawerNavigator() {
  // Preloading blocks the app for a moment: on a slow device it would hold up the dashboard's own requests.
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stopWatching = dashboard.subscribe(preloadAfterDashboard);
    function preloadAfterDashboard() {
      if (dashboard.get().busy) return;
      stopWatching();
      timer = setTimeout(() => void loadRemainingScreens(), renderTime);
    }
    preloadAfterDashboard();
    return () => {
      stopWatching();
      clearTimeout(timer);
    };
  }, []);

  return (
    <View style={styles.fill}>
      <Homes.Navigator
        key={useEdition() /* a slow line can bring the user's language late; texts are looked up once */}
        initialRouteName="DashBoardScreen"
        screenLayout={homeBoundary}
      >
        {(Object.keys(screens) as HomeRoute[]).map((name) => (
          <Homes.Screen key={name} name={name} component={screens[name][form]} />
        ))}
      </Homes.Navigator>
      {!isTablet && <PhoneMenu />}
    </View>
  );
}

type NoEvents = Record<never, never>;
type State = TabNavigationState<ParamListBase>;
type Navigation = NavigationProp<HomeParams, HomeRoute, undefined, State, object, NoEvents> &
  TabActionHelpers<HomeParams>;
type NavigatorProps = DefaultNavigatorOptions<ParamListBase, undefined, State, object, NoEvents, Navigation>;

function OneInFront(props: NavigatorProps) {
  const { state, descriptors, NavigationContent } = useNavigationBuilder(TabRouter, {
    ...props,
    backBehavior: 'none',
  });
  const front = state.routes[state.index]!.key;
  const [visited, setVisited] = useState<readonly string[]>([]);
  if (!visited.includes(front)) setVisited([...visited, front]);

  const drawn = state.routes.filter(
    ({ key, name }) => key === front || (visited.includes(key) && screens[name as HomeRoute].kept),
  );
  return (
    <NavigationContent>
      {drawn.map(({ key }) => (
        <View key={key} collapsable={false} style={key === front ? styles.fill : styles.hidden}>
          {descriptors[key]!.render()}
        </View>
      ))}
    </NavigationContent>
  );
}

const Homes = createNavigatorFactory(OneInFront)();

const styles = StyleSheet.create({
  fill: { flex: 1 },
  hidden: { display: 'none' },
});
