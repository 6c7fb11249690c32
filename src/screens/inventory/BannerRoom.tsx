import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { HEADER_HEIGHT } from '#/components/frames/HeaderBar';

import { useBannerEnd, useSyncNotice } from './InventoryBanners';

/** In ms. Most syncs end sooner, and the content would jump twice. The first seconds of a manual one are covered anyway. */
const patience = { syncing: 3000, uploading: 6000 };

/** Below a header: makes room above the content for a banner that stays and can't be closed. */
export function BannerRoom() {
  const { top } = useSafeAreaInsets();
  const end = useBannerEnd();
  const notice = useSyncNotice();
  const [isLong, setIsLong] = useState(false);
  useEffect(() => {
    if (notice === null || notice === 'unsent') return undefined;
    const timer = setTimeout(() => setIsLong(true), patience[notice]);
    return () => {
      clearTimeout(timer);
      setIsLong(false);
    };
  }, [notice]);
  return (notice === 'unsent' || isLong) && <View style={{ height: end - HEADER_HEIGHT - top }} />;
}
