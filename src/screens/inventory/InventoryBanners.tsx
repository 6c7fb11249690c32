import { useRoute } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ToastMessage } from '#/components/layers/Banner';
import { HEADER_HEIGHT } from '#/components/frames/HeaderBar';
import { Loader } from '#/components/layers/Loader';
import { isTablet, os } from '#/foundation/device';
import { useAtom } from '#/foundation/atom';
import { heightScale, widthScale } from '#/foundation/theme';
import { useIsOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';

import { coveringWork, hideConnection, showConnection } from './loader';

/** For every inventory screen: the connection, an upload or a running sync, and the loader of a change. */
export function InventoryBanners({ headerTop }: { headerTop?: number }) {
  const isConnected = useIsOnline();
  const showsConnection = useAppSelector(({ inventoryReducer }) => inventoryReducer.showInternetToast);
  const notice = useSyncNotice();
  const isCovered = useAtom(coveringWork) > 0;

  const known = useRef(isConnected);
  useEffect(() => {
    if (known.current === isConnected) return;
    known.current = isConnected;
    showConnection();
  }, [isConnected]);

  const end = useBannerEnd(headerTop);
  const top = isTablet ? onTablet.top : (end - bannerHeight) / heightScale(1);
  const below = isTablet ? onTablet.below : Math.max(125, end / heightScale(1));
  const place = showsConnection ? below : top;
  const card = isTablet && onTablet.card;
  return (
    <>
      {isCovered && <Loader />}
      {showsConnection && (
        <ToastMessage
          type={isConnected ? 3 : 1}
          top={top}
          styles={card}
          shouldShowCross
          onCrossPress={hideConnection}
        />
      )}
      {notice && (
        <ToastMessage
          type={notice === 'unsent' ? 2 : 4}
          top={place}
          styles={card}
          ShouldShowLoader={notice !== 'unsent'}
        />
      )}
    </>
  );
}

const bannerHeight = 64;

/** Between the title and the controls of the title bar: offline a banner stays, and must not cover the mode switch. */
const onTablet = {
  ...(os === 'ios' ? { top: 75, below: 135 } : { top: 45, below: 115 }),
  card: { alignSelf: 'flex-start', marginLeft: widthScale(272), width: widthScale(290) },
} as const;

/** Where the upper banner ends: it lies below the header, also on a small screen or when a notice has moved it down. */
export function useBannerEnd(headerTop = 0): number {
  const { top } = useSafeAreaInsets();
  return (
    Math.max(heightScale(os === 'ios' ? 68 : 45), Math.max(top, headerTop) + HEADER_HEIGHT) + bannerHeight
  );
}

/**
 * Only the home mentions what is `syncing` or `uploading`: elsewhere the banner would cover what the user types. `unsent`
 * counts go up automatically with the next connection.
 */
export function useSyncNotice(): 'syncing' | 'uploading' | 'unsent' | null {
  const isHome = useRoute().name === 'InventoryHome';
  const isConnected = useIsOnline();
  const isSyncing = useAppSelector(({ inventoryReducer }) => inventoryReducer.manualSyncInProgress);
  const hasCounts = useAppSelector(
    ({ inventoryReducer }) => inventoryReducer.dataAvailableForUpsync && inventoryReducer.autoSyncEnabled,
  );
  if (isHome && isSyncing) return 'syncing';
  if (!hasCounts) return null;
  if (!isConnected) return 'unsent';
  return isHome ? 'uploading' : null;
}
