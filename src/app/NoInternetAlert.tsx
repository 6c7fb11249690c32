import NetInfo from '@react-native-community/netinfo';
import { useSyncExternalStore } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { hasHomes, navigation, showHome } from '#/components/navigation';
import { Overlay } from '#/components/layers/Overlay';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';
import { inventoryRights, useRights } from '#/session/rights';
import { useIsOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

// What works without a connection: taking inventory, and the screens before a sign-in.
const worksOffline = new Set([
  'InventoryHome',
  'EntrySplash',
  'SignIn',
  'Landing',
  'SSOWebView',
  'Products',
  'Classifications',
  'MoveProduct',
  'AddOffCatalogItem',
  'CloseInventory',
  'InvnetoryGlobalSearch',
  'SpeechToText',
  'AreaPlaceSearch',
  'TabRemoveInventory',
  'RemoveInventory',
  'BarcodeScanAndEnter',
  'globalSearchTextInv',
]);

/**
 * Says that the screen in front needs a connection, and offers another try, and the inventory to users who may open it.
 */
export function NoInternetAlert() {
  const isConnected = useIsOnline();
  const route = useSyncExternalStore(onRouteChange, currentRoute, currentRoute);
  const isSignedIn = useSyncExternalStore(onRouteChange, hasHomes, hasHomes);
  const hasUnit = useAppSelector((state) => state.inventoryReducer.selectedUnit !== null);
  const may = useRights();
  const offersInventory = isSignedIn && hasUnit && inventoryRights.every(may);
  if (isConnected || !route || worksOffline.has(route)) return null;

  return (
    <Overlay layer="question" name={translate('noInternet')}>
      <View style={styles.card}>
        <Text role="heading" style={styles.title}>
          {translate('noInternet')}
        </Text>
        <Text style={styles.text}>{translate('offlineInventoryAlert')}</Text>
        <Text style={styles.text}>{translate('offlineInventoryRetryAlert')}</Text>
        <View style={styles.buttons}>
          {offersInventory && (
            <Button
              isEmptyButton
              buttonText={translate('goToInventory')}
              filledButtonStyle={styles.button}
              onButtonPress={() => showHome('InventoryHome', { fromDashboard: false })}
            />
          )}
          <Button
            buttonText={translate('retry')}
            filledButtonStyle={styles.button}
            onButtonPress={() => void NetInfo.refresh()}
          />
        </View>
      </View>
    </Overlay>
  );
}

const currentRoute = () => (navigation.isReady() ? navigation.getCurrentRoute()?.name : undefined);
const onRouteChange = (changed: () => void) => navigation.addListener('state', changed);

const styles = StyleSheet.create({
  card: {
    width: isTablet ? widthScale(400) : '90%',
    padding: widthScale(20),
    borderRadius: normalize(10),
    backgroundColor: colors.white,
    gap: heightScale(10),
  },
  title: {
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(18),
    textAlign: 'center',
    color: colors.blackShade,
  },
  text: {
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    textAlign: 'center',
    color: colors.grayScale3,
  },
  buttons: { flexDirection: 'row', gap: widthScale(12), marginTop: heightScale(8) },
  button: { flex: 1 },
});
