import { useEffect, useRef } from 'react';

import { ToastMessage } from '#/components/Banner';
import { Loader } from '#/components/Loader';
import { os } from '#/foundation/device';
import { useLive } from '#/foundation/live';
import { useAppSelector } from '#/store/store';

import { coveringWork, hideConnection, showConnection } from './covers';

const top = os === 'ios' ? 68 : 45;
const below = 125;

/** For every inventory screen: the connection, an upload or a sync under way, and the loader of a change. */
export function InventoryBanners() {
  const isConnected = useAppSelector(({ main }) => main.isConnected);
  const showsConnection = useAppSelector(({ inventoryReducer }) => inventoryReducer.showInternetToast);
  const isSyncing = useAppSelector(({ inventoryReducer }) => inventoryReducer.manualSyncInProgress);
  const hasCounts = useAppSelector(({ inventoryReducer }) => inventoryReducer.dataAvailableForUpsync);
  const isCovered = useLive(coveringWork) > 0;

  const known = useRef(isConnected);
  useEffect(() => {
    if (known.current === isConnected) return;
    known.current = isConnected;
    showConnection();
  }, [isConnected]);

  const place = showsConnection ? below : top;
  return (
    <>
      {isCovered && <Loader />}
      {showsConnection && (
        <ToastMessage type={isConnected ? 3 : 1} top={top} shouldShowCross onCrossPress={hideConnection} />
      )}
      {isSyncing ? (
        <ToastMessage type={4} top={place} ShouldShowLoader />
      ) : (
        hasCounts && <ToastMessage type={isConnected ? 4 : 2} top={place} ShouldShowLoader={isConnected} />
      )}
    </>
  );
}
