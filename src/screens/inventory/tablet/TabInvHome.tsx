import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { TabletFrame } from '#/components/frames/TabletFrame';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { BottomFloatingButton } from '#/components/search/BottomFloatingButton';
import { removalSearches } from '#/components/search/productSearch';
import { useOnReconnect } from '#/components/useOnReconnect';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { colors } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { SyncOffNotice, useOfflineBox } from '../home/notices';
import { useInventorySession } from '../home/useInventorySession';
import { useRemoveMode } from '../home/useRemoveMode';
import { InventoryBanners } from '../InventoryBanners';
import { useLevelActions } from '../levels/levelActions';
import { AddOffCatalogItem } from '../operations/AddOffCatalogItem';
import { CloseInventory } from '../operations/CloseInventory';
import { TakeReminder } from '../operations/TakeReminder';
import { addEntries, AddEntry, offersAddNew } from './addMenu';
import { LevelPane } from './LevelPane';
import { LocationsPane } from './levels/TabInvLocations';
import { Overview } from './Overview';
import { useColumns } from './products/useColumns';
import { TabAddUnassigned } from './TabAddUnassigned';
import { TitleBar } from './TitleBar';
import { useOpenLevel } from './useOpenLevel';

const tablet = { reportsUnsentCounts: false, renewsSummary: true, syncsAtOnce: true };

type Dialog = 'addMenu' | Exclude<AddEntry, 'level'> | 'closing' | 'reminder';

/** The whole inventory on a tablet: the locations at the left, and the progress or the open level at the right. */
export function TabInvHome() {
  const columns = useColumns();
  const session = useInventorySession({ ...tablet, afterSummary: columns.afterSummary });
  const open = useOpenLevel();
  const may = useRights();
  const isSyncOn = useAppSelector(({ inventoryReducer }) => inventoryReducer.autoSyncEnabled);
  const [isGridView, setIsGridView] = useState(false);
  const [isCollapsed, setIsCollapsed] = useState(false);
  const [isRemoving, setIsRemoving] = useRemoveMode(open.showOverview);
  const [dialog, setDialog] = useState<Dialog | null>(null);
  const offline = useOfflineBox();
  useOnReconnect(offline.close);
  useOtherInventory(open.showOverview, session.arrive);
  useEffect(() => () => logConsolesOnCrashlytics('Inventory home exit'), []);

  const locations = session.locations ?? [];
  const { level, shown } = open;
  const locationActions = useLevelActions({
    kind: 'location',
    rows: locations,
    parent: null,
    onCreated: open.openNewLocation,
    onDeleted: open.showOverview,
  });
  const childActions = useLevelActions({
    kind: open.childKind,
    rows: open.children,
    parent: level,
    onCreated: open.showSubLevels,
  });
  const shownActions = level ? childActions : locationActions;

  const close = () => setDialog(null);
  if (dialog && dialog in itemEntries && !level) close(); // a download has taken the location away
  const menuEntry = (entry: AddEntry) =>
    entry === 'level'
      ? shownActions.addEntry
      : { displayName: translate(itemEntries[entry]), onPressAction: () => setDialog(entry) };

  // The home stays mounted, so a tap on its own rail item brings no new focus.
  function onChangeTab() {
    open.showOverview();
    void session.arrive();
  }

  return (
    <TabletFrame
      keypad
      internetCheck
      offlineText="noInternet"
      showInternetBoxAlert={offline.open}
      onChangeTab={onChangeTab}
      notice={isSyncOn ? undefined : <SyncOffNotice />}
      busy={session.isOpening}
    >
      <TitleBar
        closedAt={session.summary?.inventoryDateTime}
        busy={session.busy}
        isRemoving={isRemoving}
        onSwitchMode={setIsRemoving}
        onManualSync={session.manualSync}
        onAutoSync={session.toggleAutoSync}
        onAddNew={offersAddNew(shown, may) ? () => setDialog('addMenu') : undefined}
      />
      <View style={styles.body}>
        {!isRemoving && (
          <LocationsPane
            {...{ locations, isCollapsed }}
            selectedLocation={shown === 'all' ? 'all' : open.location}
            showHorizontalDots={may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL')}
            onCollapse={setIsCollapsed}
            onPressLocation={open.openLocation}
            onPressAllLocation={open.showAll}
            onPressMore={locationActions.openMenu}
          />
        )}
        {isRemoving || shown === 'overview' ? (
          <Overview
            session={session}
            onCloseInventory={() => setDialog('closing')}
            onSetUpReminder={() => setDialog('reminder')}
          />
        ) : (
          <LevelPane
            key={open.visit}
            {...{ open, columns, isGridView, setIsGridView }}
            week={session.week}
            onLevelMenu={shownActions.openMenu}
          />
        )}
      </View>
      {isRemoving && <BottomFloatingButton {...removalSearches} />}

      {dialog === 'addMenu' && (
        <PopUpMenu data={addEntries(shown, may).map(menuEntry)} onCancelPress={close} />
      )}
      {dialog === 'offCatalogItem' && level && (
        <AddOffCatalogItem classificationDetails={level} onPressCross={close} />
      )}
      {dialog === 'unassignedItems' && level && (
        <TabAddUnassigned classificationDetails={level} onPressCross={close} />
      )}
      {dialog === 'closing' && <CloseInventory onPressCross={close} />}
      {dialog === 'reminder' && <TakeReminder closeReminder={close} />}
      {locationActions.element}
      {childActions.element}
      {offline.element}
      <InventoryBanners />
    </TabletFrame>
  );
}

const itemEntries = { unassignedItems: 'AddUnassignedItem', offCatalogItem: 'AddOffCatalogItem' } as const;

/**
 * The open path outlasts a sign-out and a change of unit or accounts. Behind another screen, `arrive` waits for the
 * next focus.
 */
function useOtherInventory(showOverview: () => void, arrive: () => Promise<void>) {
  const unitId = useUnitId();
  const isInFront = useIsFocused();
  const haveChanged = useAppSelector(({ dashBoardReducer }) => dashBoardReducer.isAccountsChanged);
  const hadChanged = useRef(haveChanged);

  const reset = useEffectEvent(showOverview);
  useEffect(() => reset(), [unitId]);
  const startAnew = useEffectEvent(() => {
    showOverview();
    if (isInFront) void arrive();
  });
  useEffect(() => {
    if (haveChanged && !hadChanged.current) startAnew();
    hadChanged.current = haveChanged;
  }, [haveChanged]);
}

const styles = StyleSheet.create({
  body: { flex: 1, flexDirection: 'row', backgroundColor: colors.tabBackground },
});
