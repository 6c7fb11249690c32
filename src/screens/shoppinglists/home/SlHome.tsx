/*
 * Frames the phone's list home: the header, the cards and a loader over them, all driven by one
 * `useShoppingLists`. The plus in the header opens the same dialogs as the cards' menus, since
 * `ListCards` draws them from the same `home`.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { MainHeader } from '#/components/frames/MainHeader';
import { Loader } from '#/components/layers/Loader';
import { HomeParams, showHome } from '#/components/navigation';
import { colors } from '#/foundation/theme';
import { translate } from '#/texts';

import { ListCards } from './ListCards';
import { useShoppingLists } from './useShoppingLists';

/** The unit's shopping lists on phones. */
export function SlHome() {
  // Coming from the dashboard puts a way back there in place of the header's toggle; without
  // params the toggle stays.
  const fromDashboard = useRoute<RouteProp<HomeParams, 'SlHome'>>().params?.fromDashboard ?? false;
  const home = useShoppingLists();
  return (
    <View style={styles.page}>
      <MainHeader
        headerText={translate('ShoppingLists')}
        isUnitUser
        showToggle={!fromDashboard}
        back={fromDashboard}
        onBackPress={() => showHome('DashBoardScreen')}
        showPlus={home.mayManage}
        onPressPlus={home.openNewList}
        showCart
        showCartItems
      />
      <ListCards home={home} />
      {home.busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
});
