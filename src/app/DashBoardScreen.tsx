import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Loader } from '#/components/Loader';
import { MainHeader } from '#/components/MainHeader';
import { navigation } from '#/components/navigation';
import { TabletFrame } from '#/components/TabletFrame';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, textSize, widthScale } from '#/foundation/theme';
import { convertToTitleCase } from '#/foundation/words';
import { enterHome } from '#/session/enter';
import { fetchAccounts } from '#/store/dashboardActions';
import { fetchBulletins } from '#/store/notificationActions';
import { asRecord } from '#/store/read';
import { store, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

/** Greets the user, and does the work of an entry into the homes. */
export function DashBoardScreen() {
  const info = useAppSelector((state) => asRecord(state.signInReducer.loginInfo, 'fullName'));
  const [busy, setBusy] = useState(true);

  useEffect(() => {
    void load().finally(() => setBusy(false));
  }, []);

  const greeting = info && (
    <Text role="heading" style={styles.greeting}>
      {translate('Hello')} {info.fullName}!
    </Text>
  );
  if (isTablet) return <TabletFrame busy={busy}>{greeting}</TabletFrame>;
  return (
    <View style={styles.page}>
      <MainHeader
        headerText={convertToTitleCase(translate('accounts'))}
        isUnitUser
        showToggle
        showCart
        showCartItems
        onCartPress={() => navigation.navigate('ScHome')}
      />
      {greeting}
      {busy && <Loader />}
    </View>
  );
}

async function load(): Promise<void> {
  await enterHome();
  const unitId = store.getState().inventoryReducer.selectedUnit?.unitId;
  await Promise.all([store.dispatch(fetchAccounts(unitId)), store.dispatch(fetchBulletins(unitId ?? ''))]);
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  greeting: {
    padding: widthScale(16),
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(24),
    color: colors.blackShade,
  },
});
