import NetInfo from '@react-native-community/netinfo';
import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { AppState, BackHandler } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

import { AcknowledgeAnnouncement } from '#/components/bulletins/AcknowledgeAnnouncement';
import { Notifications } from '#/components/bulletins/Notifications';
import { LoadFailed } from '#/components/controls/EmptyView';
import { OrderCutoff } from '#/components/frames/OrderCutoff';
import { ErrorBoundary } from '#/components/layers/ErrorBoundary';
import { OverlayHost } from '#/components/layers/Overlay';
import { FramePieces, FramePiecesContext } from '#/components/frames/TabletFrame';
import { startReports } from '#/foundation/analytics';
import { os } from '#/foundation/device';
import { BASE_URL } from '#/foundation/settings';
import { leaveScope } from '#/session/signIn/leaveScope';
import { watchOtherTabs } from '#/session/signIn/otherTabs';
import { flushPendingWrites } from '#/session/pendingWrites';
import { asRecord } from '#/store/read';
import { store } from '#/store/store';

import { MainStack } from './MainStack';
import { MessageHost } from './MessageHost';
import { NoInternetAlert } from './NoInternetAlert';
import { Tabbar } from './Tabbar';

const framePieces: FramePieces = { Tabbar, OrderCutoff, Notifications, AcknowledgeAnnouncement };

startReports(() => {
  const { signInReducer, inventoryReducer } = store.getState();
  const info = asRecord(signInReducer.loginInfo, 'username');
  return info && { username: info.username, unitId: String(inventoryReducer.selectedUnit?.unitId ?? '') };
});

// Online means that the service can be reached: any answer from its origin counts. Probing a third-party host would
// report a closed network as offline for ever.
NetInfo.configure({
  reachabilityUrl: os === 'web' && BASE_URL === globalThis.location.origin ? '/' : BASE_URL,
  reachabilityMethod: 'HEAD',
  reachabilityTest: async () => true,
  reachabilityRequestTimeout: 10_000,
  useNativeReachability: false,
});

// Where a browser describes its connection, NetInfo listens to that alone, and not every browser reports a loss there.
if (os === 'web')
  for (const event of ['online', 'offline']) globalThis.addEventListener(event, () => void NetInfo.refresh());

export function Root() {
  useEffect(() => watchOtherTabs(leaveScope), []);
  useEffect(() => {
    const network = NetInfo.addEventListener(({ isConnected, isInternetReachable }) => {
      store.dispatch({
        type: 'NETWORK_STATE_CHANGE',
        payload: isConnected === true && isInternetReachable === true,
      });
    });
    // Screens go back through their own controls: the system's back button leaves neither a screen nor the app.
    const back = BackHandler.addEventListener('hardwareBackPress', () => true);
    const appState = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void flushPendingWrites();
    });
    return () => {
      appState.remove();
      network();
      back.remove();
    };
  }, []);

  return (
    <Provider store={store}>
      <StatusBar style="dark" />
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <ErrorBoundary fallback={(retry) => <LoadFailed onRetry={retry} />}>
          <OverlayHost>
            <FramePiecesContext value={framePieces}>
              <MainStack />
            </FramePiecesContext>
            <MessageHost />
            <NoInternetAlert />
          </OverlayHost>
        </ErrorBoundary>
      </SafeAreaProvider>
    </Provider>
  );
}
