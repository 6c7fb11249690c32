import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { useAtom } from '#/foundation/atom';
import { getItem } from '#/foundation/storage';
import { canOpen, openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchLocationData } from '#/offline/locations';
import { isSameWeek, weekOfCopy } from '#/offline/weeks';
import { dashboard } from '#/session/dashboard';
import { isOnline, useIsOnline } from '#/store/online';
import { asList, fiscalWeekOf } from '#/store/read';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';

import { coveringWork } from '../loader';
import { createInventorySession, enterWeek, SessionOptions } from './inventorySession';

/**
 * State and actions of the inventory's home, on phone and tablet. It calls `arrive` whenever the screen gets the focus.
 */
export function useInventorySession(options: SessionOptions) {
  const isInFront = useIsFocused();
  const [session] = useState(() => createInventorySession(options));
  const unitId = useUnitId();
  const isCovered = useAtom(coveringWork) > 0;
  const isSyncing = useAppSelector(({ inventoryReducer }) => inventoryReducer.manualSyncInProgress);
  const isConnected = useIsOnline();
  /** The unit of the last arrival that has ended. Those without a connection don't count: they could download nothing. */
  const [arrivedAt, setArrivedAt] = useState<number | null>(null);
  const isSettled = (arrivedAt === unitId || !isConnected) && !isCovered && !isSyncing;
  const stored = useStored(async () => {
    const rows = unitId === null ? [] : await fetchLocationData(openDb(), unitId);
    const week = unitId === null ? null : await weekOfCopy(openDb(), unitId);
    const isComplete =
      rows.length > 0 || ((await getItem('lastSyncUnixTimestamp')) !== null && (await canOpen()));
    return { rows, week, isComplete, isSettled };
  }, [unitId, isSettled]);

  const arrive = (how?: { isInUse: boolean }) =>
    void session.arrive(how).finally(() => isConnected && setArrivedAt(unitId));
  const onFocus = useEffectEvent(() => arrive());
  useEffect(() => {
    if (isInFront && unitId !== null) onFocus();
  }, [isInFront, unitId]);
  useEffect(() => () => setArrivedAt(null), [unitId]); // the next unit's rows replace this one's
  useReconnection(() => {
    if (!isInFront) return;
    setArrivedAt(null);
    arrive({ isInUse: true });
  });

  const isSyncWanted = useAppSelector(({ inventoryReducer }) => inventoryReducer.callManualSync);
  const startsNow = options.syncsAtOnce && isInFront && isSyncWanted;
  useEffect(() => {
    if (startsNow && isOnline()) void session.manualSync();
  }, [startsNow, session]);

  const isRenewing = useAppSelector(({ inventoryReducer }) => inventoryReducer.downsyncInProgress);
  const chosen = useAppSelector(fiscalWeekOf);
  const week = chosen && (stored?.week ?? chosen);
  const isOtherWeek = !isSameWeek(week, chosen);
  useEffect(() => {
    if (isOtherWeek && unitId !== null && isOnline()) void enterWeek(unitId);
  }, [isOtherWeek, unitId]);

  // Only what was read after all work has ended can tell that there are no locations.
  const isKnown = stored !== null && (stored.rows.length > 0 || (isSettled && stored.isSettled));
  return {
    /** In their order; null until the device holds them. */
    locations: isKnown && stored.isComplete ? stored.rows : null,
    /** The locations are loading, and there is nothing else to show. */
    isOpening: !isKnown && !isCovered,
    /** The locations could not be downloaded. */
    isMissing: isKnown && !stored.isComplete,
    summary: useAtom(dashboard).summary,
    weeks: asList(useAppSelector(({ inventoryReducer }) => inventoryReducer.fiscalDates)),
    /**
     * The week that the figures, and so all counts, belong to. It becomes the selected week only once that is
     * downloaded.
     */
    week,
    /** The user has to wait, or a sync or a download that the service has ordered is running. */
    busy: isCovered || !isKnown || isSyncing || isRenewing,
    ...session,
  };
}

export type Session = ReturnType<typeof useInventorySession>;

/** After the upload that follows a reconnection, which waits for a steady connection. */
const settled = 4000;

function useReconnection(onBack: () => void): void {
  const isConnected = useIsOnline();
  const before = useRef(isConnected);
  const comeBack = useEffectEvent(onBack);
  useEffect(() => {
    const isBack = isConnected && !before.current;
    before.current = isConnected;
    if (!isBack) return undefined;
    const timer = setTimeout(() => comeBack(), settled);
    return () => clearTimeout(timer);
  }, [isConnected]);
}
