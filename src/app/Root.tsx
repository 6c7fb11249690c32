import { StatusBar } from 'expo-status-bar';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';

import { watchConnection } from '#/api/connection';
import { LoadFailed } from '#/components/controls/EmptyView';
import { ErrorBoundary } from '#/components/layers/ErrorBoundary';
import { OverlayHost } from '#/components/layers/Overlay';
import { startReports } from '#/foundation/analytics';
import { holdBack } from '#/foundation/platform/systemBack';
import { leaveScope } from '#/session/signIn/leaveScope';
import { watchOtherTabs } from '#/session/signIn/otherTabs';
import { flushPendingWrites } from '#/session/pendingWrites';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

import { MainStack } from './MainStack';
import { MessageHost } from './MessageHost';
import { NoInternetAlert } from './NoInternetAlert';

startReports(() => {
  const info = loginInfoOf();
  return info && { username: info.username, unitId: String(unitIdOf() ?? '') };
});

export function Root() {
  useEffect(() => watchOtherTabs(leaveScope), []);
  useEffect(() => {
    const stopWatching = watchConnection((isOnline) =>
      store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: isOnline }),
    );
    // Screens go back through their own controls: the system's back button leaves neither a screen nor the app.
    const letBackGo = holdBack();
    const appState = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void flushPendingWrites();
    });
    return () => {
      appState.remove();
      stopWatching();
      letBackGo();
    };
  }, []);

  return (
    <Provider store={store}>
      <StatusBar style="dark" />
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <ErrorBoundary fallback={(retry) => <LoadFailed onRetry={retry} />}>
          <OverlayHost>
            <MainStack />
            <MessageHost />
            <NoInternetAlert />
          </OverlayHost>
        </ErrorBoundary>
      </SafeAreaProvider>
    </Provider>
  );
}
