import { useIsFocused } from '@react-navigation/native';
import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';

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
  const stored = useStored(async () => {
    const rows = unitId === null ? [] : await fetchLocationData(openDb(), unitId);
    const week = unitId === null ? null : await weekOfCopy(openDb(), unitId);
    const isComplete =
      rows.length > 0 || ((await getItem('lastSyncUnixTimestamp')) !== null && (await canOpen()));
    return { rows, week, isComplete };
  }, [unitId, isCovered]);

  const [arrivedAt, setArrivedAt] = useState<number | null>(null);
  useEffect(() => {
    // A transition, so that the downloaded rows render first: otherwise they would count as missing.
    if (isInFront && unitId !== null)
      void session.arrive().finally(() => startTransition(() => setArrivedAt(unitId)));
  }, [isInFront, unitId, session]);
  useReconnection(() => {
    if (!isInFront) return;
    setArrivedAt(null);
    void session.arrive({ isInUse: true }).finally(() => startTransition(() => setArrivedAt(unitId)));
  });

  const isSyncWanted = useAppSelector(({ inventoryReducer }) => inventoryReducer.callManualSync);
  const startsNow = options.syncsAtOnce && isInFront && isSyncWanted;
  useEffect(() => {
    if (startsNow && isOnline()) void session.manualSync();
  }, [startsNow, session]);

  const isRenewing = useAppSelector(({ inventoryReducer }) => inventoryReducer.downsyncInProgress);
  const isSyncing = useAppSelector(({ inventoryReducer }) => inventoryReducer.manualSyncInProgress);
  const chosen = useAppSelector(fiscalWeekOf);
  const week = chosen && (stored?.week ?? chosen);
  const isOtherWeek = !isSameWeek(week, chosen);
  useEffect(() => {
    if (isOtherWeek && unitId !== null && isOnline()) void enterWeek(unitId);
  }, [isOtherWeek, unitId]);

  const locations = stored?.isComplete ? stored.rows : null;
  const isOpening = locations === null && (isSyncing || arrivedAt !== unitId);
  return {
    /** In their order; null until the device holds them. */
    locations,
    /** The locations are loading, and there is nothing else to show. */
    isOpening: isOpening && !isCovered,
    /** The locations could not be downloaded. */
    isMissing: stored !== null && locations === null && !isOpening && !isCovered,
    summary: useAtom(dashboard).summary,
    weeks: asList(useAppSelector(({ inventoryReducer }) => inventoryReducer.fiscalDates)),
    /**
     * The week that the figures, and so all counts, belong to. It becomes the selected week only once that is
     * downloaded.
     */
    week,
    /** The user has to wait, or a sync or a download that the service has ordered is running. */
    busy: isCovered || isOpening || isSyncing || isRenewing,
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
