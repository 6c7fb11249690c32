import { useNavigation, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { Header } from '#/components/frames/Header';
import { MainHeader } from '#/components/frames/MainHeader';
import { showHome } from '#/components/navigation';
import { TabHeader } from '#/components/frames/TabHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';

import { homes } from './homes';

/** Stands where a screen is still to come: its route's name, and the way back. */
export function TitleScreen() {
  const { name, params } = useRoute();
  const navigation = useNavigation();
  const isHome = homes.some((home) => home.route === name);
  const opened = params !== undefined && 'fromDashboard' in params && params.fromDashboard === true;
  const back = () => (!isHome && navigation.canGoBack() ? navigation.goBack() : showHome('DashBoardScreen'));

  if (isTablet)
    return (
      <TabletFrame task={isHome ? undefined : { title: name, back }}>
        {isHome && <TabHeader headerText={name} showBack={opened} goBack={back} hideCartView />}
      </TabletFrame>
    );
  return (
    <View style={styles.page}>
      {isHome ? (
        <MainHeader headerText={name} isUnitUser showToggle={!opened} back={opened} onBackPress={back} />
      ) : (
        <Header headerText={name} showBack goBack={back} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
});
