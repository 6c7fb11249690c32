import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HEADER_HEIGHT } from '#/components/frames/HeaderBar';

import { useBannerEnd, useSyncNotice } from './InventoryBanners';

/**
 * Below a header: makes room above the content for a banner that can't be closed. A sync gets it only when it takes
 * long, since the content would jump.
 */
export function BannerRoom() {
  const { top } = useSafeAreaInsets();
  const end = useBannerEnd();
  const notice = useSyncNotice();
  const [isLong, setIsLong] = useState(false);
  useEffect(() => {
    if (notice !== 'syncing') return undefined;
    const timer = setTimeout(() => setIsLong(true), 3000);
    return () => {
      clearTimeout(timer);
      setIsLong(false);
    };
  }, [notice]);
  return (notice === 'unsent' || isLong) && <View style={{ height: end - HEADER_HEIGHT - top }} />;
}
