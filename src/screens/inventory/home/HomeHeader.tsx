import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { MainHeader } from '#/components/frames/MainHeader';
import { HomeParams, showHome } from '#/components/navigation';
import { useRights } from '#/session/rights';
import { useIsOnline, whenOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import type { Session } from './useInventorySession';

type HomeHeaderProps = {
  session: Session;
  /** Adds a location. */
  addEntry: { displayName: string; onPressAction: () => void };
};

/** Title, the way back or the menu, adding, and both ways to sync. */
export function HomeHeader({ session, addEntry }: HomeHeaderProps) {
  const { params } = useRoute<RouteProp<HomeParams, 'InventoryHome'>>();
  const isConnected = useIsOnline();
  const isSyncOn = useAppSelector(({ inventoryReducer }) => inventoryReducer.autoSyncEnabled);
  const may = useRights();
  const [isAdding, setIsAdding] = useState(false);
  const hasWayBack = params?.fromDashboard === true;
  return (
    <>
      <MainHeader
        headerText={translate('manageInventory')}
        isUnitUser
        showToggle={!hasWayBack}
        back={hasWayBack}
        onBackPress={goBack}
        showPlus={may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL') && may('MANAGE_INVENTORY_LIST')}
        onPressPlus={() => setIsAdding(true)}
        manualSync
        isManualSyncActive={isConnected && !session.busy}
        onPressManualSync={() => void session.manualSync()}
        isAutoSyncEnabled={isSyncOn}
        onPressAutoSync={() => void session.toggleAutoSync()}
      />
      {isAdding && <PopUpMenu data={[addEntry]} onCancelPress={() => setIsAdding(false)} />}
    </>
  );
}

const goBack = whenOnline(() => showHome('DashBoardScreen'));
