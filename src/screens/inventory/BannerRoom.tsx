import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HEADER_HEIGHT } from '#/components/HeaderBar';
import { os } from '#/foundation/device';
import { heightScale } from '#/foundation/theme';
import { useAppSelector } from '#/store/store';

const bannerEnd = heightScale(os === 'ios' ? 68 : 45) + 64;

/**
 * Below a header: while counts wait for a connection, a banner says so and can't be closed. What stands at the top moves
 * out from under it.
 */
export function BannerRoom() {
  const { top } = useSafeAreaInsets();
  const isWaiting = useAppSelector(
    ({ inventoryReducer, main }) => inventoryReducer.dataAvailableForUpsync && !main.isConnected,
  );
  return isWaiting && <View style={{ height: Math.max(0, bannerEnd - HEADER_HEIGHT - top) }} />;
}
