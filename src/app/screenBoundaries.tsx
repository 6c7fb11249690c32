import { useNavigation } from '@react-navigation/native';
import { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { LoadFailed } from '#/components/controls/EmptyView';
import { Header } from '#/components/frames/Header';
import { MainHeader } from '#/components/frames/MainHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { ErrorBoundary } from '#/components/layers/ErrorBoundary';
import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';

// The navigators' `screenLayout`s: a screen that throws is replaced by a message, a retry and a way to leave.

type Layout = { children: ReactNode };
type FaultProps = { retry: () => void };

export const routeBoundary = ({ children }: Layout) => (
  <ErrorBoundary fallback={(retry) => <RouteFault retry={retry} />}>{children}</ErrorBoundary>
);

export const homeBoundary = ({ children }: Layout) => (
  <ErrorBoundary fallback={(retry) => <HomeFault retry={retry} />}>{children}</ErrorBoundary>
);

function RouteFault({ retry }: FaultProps) {
  const navigation = useNavigation();
  return (
    <View style={styles.page}>
      <Header showBack={navigation.canGoBack()} goBack={navigation.goBack} />
      <LoadFailed onRetry={retry} />
    </View>
  );
}

/** Only the navigation to the other homes: the cart, the budget or an announcement may be what threw. */
function HomeFault({ retry }: FaultProps) {
  if (isTablet)
    return (
      <TabletFrame acknowledge={false} notice={<View />}>
        <LoadFailed onRetry={retry} />
      </TabletFrame>
    );
  return (
    <View style={styles.page}>
      <MainHeader showToggle />
      <LoadFailed onRetry={retry} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
});
