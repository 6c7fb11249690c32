import type { FiscalWeek } from '#/api/inventory';
import type { Outcome } from '#/api/pipeline';
import type * as deviceStorage from '#/foundation/storage';
import { fiscalWeekOf } from '#/store/read';
import type { store as appStore } from '#/store/store';

import { selectedUnitId } from '../currentUnit';
import type { Db } from '../db';
import { placeKey, sameCounts, SentRow } from '../unsent';

export type Needs = {
  db: Db;
  store: Pick<typeof appStore, 'getState' | 'dispatch' | 'subscribe'>;
  storage: Pick<typeof deviceStorage, 'getItem' | 'getJson' | 'storeItem' | 'storeItemWhile' | 'clearItem'>;
  /** Milliseconds. */
  now: () => number;
  /** Runs the action later, and gives what calls it off. */
  after: (milliseconds: number, action: () => void) => () => void;
};

export const stampKey = 'lastSyncUnixTimestamp';
export const seconds = 1000;
const longestAnswer = 60 * seconds;

/** What the parts of the sync share. */
export function createContext(needs: Needs) {
  const { store, storage, after } = needs;
  const state = () => store.getState().inventoryReducer;
  const isConnected = () => store.getState().main.isConnected;
  const unitNow = () => selectedUnitId(store.getState());
  const weekNow = () => fiscalWeekOf(store.getState());

  /** null when no answer comes in time; one that comes later is ignored. */
  function answered<Reply>(outcome: Promise<Outcome<Reply>>, longest = longestAnswer) {
    return new Promise<Outcome<Reply> | null>((resolve) => {
      const callOff = after(longest, () => resolve(null));
      void outcome.then(resolve).finally(callOff);
    });
  }

  let lastUnit: number | null = null;

  /** The stamp tells about one unit's copy: another unit's is owed. */
  async function enterUnit() {
    const unitId = unitNow();
    const isOther = unitId !== null && lastUnit !== null && lastUnit !== unitId;
    lastUnit = unitId ?? lastUnit;
    if (isOther) await storage.clearItem(stampKey);
  }

  /** Rows as the service has them for certain: the last upload with them was answered, whether or not it named them. */
  const carried = new Map<string, SentRow>();
  const carriedKey = (row: SentRow, week: FiscalWeek | null) =>
    `${row.unitId}/${week?.fiscalInventoryId}/${placeKey(row)}`;

  function isCarried(row: SentRow, week: FiscalWeek | null): boolean {
    const sent = carried.get(carriedKey(row, week));
    return sent !== undefined && sameCounts(row, sent);
  }

  function setCarried(rows: readonly SentRow[], week: FiscalWeek | null, hasArrived: boolean) {
    for (const row of rows)
      if (hasArrived) carried.set(carriedKey(row, week), row);
      else carried.delete(carriedKey(row, week));
  }

  return { ...needs, state, isConnected, unitNow, weekNow, answered, enterUnit, isCarried, setCarried };
}

export type Context = ReturnType<typeof createContext>;
