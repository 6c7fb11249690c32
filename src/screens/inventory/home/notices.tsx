import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { EmptyView } from '#/components/controls/EmptyView';
import { ConfirmBox } from '#/components/layers/Dialog';
import type { HomeParams } from '#/components/navigation';
import { images } from '#/foundation/images';
import { normalize, textRegular } from '#/foundation/theme';
import { useIsOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

// The notices of the inventory's home about the connection and the sync, on phones and tablets.

/**
 * Explains why another feature can't be opened offline: the menu has redirected here, or the rail has refused the tap.
 */
export function useOfflineBox() {
  const { params } = useRoute<RouteProp<HomeParams, 'InventoryHome'>>();
  const home = useNavigation();
  const [isOpen, setIsOpen] = useState(false);
  const isSentHere = params?.noInternet === true;
  if (isSentHere && !isOpen) setIsOpen(true);
  useEffect(() => {
    if (isSentHere) home.setParams({ noInternet: undefined });
  }, [isSentHere, home]);

  const close = () => setIsOpen(false);
  return {
    open: () => setIsOpen(true),
    close,
    element: isOpen && (
      <ConfirmBox
        label={translate('noInternet')}
        message={translate('offlineInventoryAlert')}
        yesBtnText="Ok"
        hideNoButton
        onPressYes={close}
        onPressNo={close}
      />
    ),
  };
}

export function SyncOffNotice() {
  const isOn = useAppSelector(({ inventoryReducer }) => inventoryReducer.autoSyncEnabled);
  if (isOn) return null;
  return (
    <SafeAreaView edges={['top']} style={styles.notice}>
      <DecorativeImage source={images.ErrorIcon} style={styles.noticeMark} />
      <Text style={styles.noticeText}>{translate('dataSyncTurnedOffMsg')}</Text>
    </SafeAreaView>
  );
}

/** Shown instead of an inventory that could not be downloaded. */
export function NotArrived() {
  const isConnected = useIsOnline();
  return <EmptyView message={translate(isConnected ? 'dataSyncFailed' : 'noInternet')} />;
}

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    backgroundColor: '#FFF4D9',
  },
  noticeMark: {
    width: normalize(18),
    height: normalize(18),
    resizeMode: 'contain',
    tintColor: '#F1AA48',
  },
  noticeText: { flex: 1, marginLeft: 12, paddingVertical: 10, ...textRegular(13, '#092425') },
});
