import type { FiscalWeek } from '#/api/inventory';
import { usualTimeout } from '#/api/timeout';
import type * as deviceStorage from '#/foundation/storage';
import { fiscalWeekOf } from '#/store/read';
import { unitIdOf } from '#/store/signedIn';
import type { store as appStore } from '#/store/store';

import type { Db } from '../db';
import { placeKey, sameCounts, SentRow } from '../unsent';

export type Needs = {
  db: Db;
  store: Pick<typeof appStore, 'getState' | 'dispatch' | 'subscribe'>;
  storage: Pick<typeof deviceStorage, 'getItem' | 'getJson' | 'storeItem' | 'storeItemWhile' | 'clearItem'>;
  /** Whether the current unit's accounts are known, for which it may have to ask. */
  ensureAccounts: () => Promise<boolean>;
  /** Milliseconds. */
  now: () => number;
  /** Runs the action later, and returns a function that cancels it. */
  after: (milliseconds: number, action: () => void) => () => void;
};

/** A reply confirms the rows that it names; a reset confirms all. */
type RowAnswer = 'confirmed' | 'left out';

export const stampKey = 'lastSyncUnixTimestamp';
export const seconds = 1000;

/** What the parts of the sync share. */
export function createContext(needs: Needs) {
  const { store, storage, after } = needs;
  const state = () => store.getState().inventoryReducer;
  const isConnected = () => store.getState().main.isConnected;
  const unitNow = () => unitIdOf();
  const weekNow = () => fiscalWeekOf(store.getState());

  /** null after the timeout; a later response is ignored. */
  function answered<Answer>(outcome: Promise<Answer>, timeout = usualTimeout) {
    return new Promise<Answer | null>((resolve) => {
      const cancel = after(timeout, () => resolve(null));
      void outcome.then(resolve).finally(cancel);
    });
  }

  let lastUnit: number | null = null;

  /** The sync stamp applies to one unit's inventory: another unit needs a download. */
  async function enterUnit() {
    const unitId = unitNow();
    const isOther = unitId !== null && lastUnit !== null && lastUnit !== unitId;
    lastUnit = unitId ?? lastUnit;
    if (isOther) await storage.clearItem(stampKey);
  }

  /** Rows as their last upload carried them, if that was answered. */
  const answers = new Map<string, { row: SentRow; answer: RowAnswer }>();
  const keyOf = (row: SentRow, week: FiscalWeek | null) =>
    `${row.unitId}/${week?.fiscalInventoryId}/${placeKey(row)}`;

  /** What the service said to the row as it is now; null when no answered upload has carried it so. */
  function answerTo(row: SentRow, week: FiscalWeek | null): RowAnswer | null {
    const last = answers.get(keyOf(row, week));
    return last && sameCounts(row, last.row) ? last.answer : null;
  }

  function noteAnswer(rows: readonly SentRow[], week: FiscalWeek | null, answer: RowAnswer | null) {
    for (const row of rows)
      if (answer) answers.set(keyOf(row, week), { row, answer });
      else answers.delete(keyOf(row, week));
  }

  return { ...needs, state, isConnected, unitNow, weekNow, answered, enterUnit, answerTo, noteAnswer };
}

export type Context = ReturnType<typeof createContext>;
