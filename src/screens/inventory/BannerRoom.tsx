import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HEADER_HEIGHT } from '#/components/frames/HeaderBar';
import { useAppSelector } from '#/store/store';

import { useBannerEnd, useCountsOnTheirWay } from './InventoryBanners';

/**
 * Below a header: while counts are pending offline, a banner says so and can't be closed. This makes room for it above
 * the content.
 */
export function BannerRoom() {
  const { top } = useSafeAreaInsets();
  const end = useBannerEnd();
  const hasCounts = useCountsOnTheirWay();
  const isConnected = useAppSelector(({ main }) => main.isConnected);
  return hasCounts && !isConnected && <View style={{ height: end - HEADER_HEIGHT - top }} />;
}
