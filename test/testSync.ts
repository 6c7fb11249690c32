import { setImmediate as afterAllElse } from 'node:timers';

import type { FiscalWeek, ProductPlace } from '#/api/inventory';
import type { LoginInfo } from '#/api/signIn';
import { Db, openDb } from '#/offline/db';
import { createSync } from '#/offline/sync/sync';
import { ensureAccounts } from '#/store/accounts';
import { saveAccounts, saveNewAccounts } from '#/store/dashboardActions';
import { changeUnit, updateFiscalData } from '#/store/inventoryActions';
import { unitIdOf } from '#/store/signedIn';
import { saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';

import { Held, heldService } from './heldService';
import * as storage from './memoryStorage';

// The app's own exchange on a real database, with a service, a clock and timers that the test moves. The test file must
// put `memoryStorage` in place of the app's storage.

let clock = Date.UTC(2026, 0, 5);

/** Everything that needs neither an answer nor the clock has happened. */
export const idle = () => new Promise<void>((resolve) => void afterAllElse(resolve));

export const connect = (isConnected: boolean) =>
  store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: isConnected });

export const enterUnit = (unitId: number) =>
  store.dispatch(changeUnit({ unitId, unitName: `Unit ${unitId}`, unitCode: String(unitId) }));

export const unitNow = () => unitIdOf() ?? 0;

/** null for an enterprise without fiscal weeks. */
export function enterWeek(week: FiscalWeek | null) {
  const login = { username: 'cal', organizationRuleset: { useInventoryFiscalPeriod: week !== null } };
  store.dispatch(saveLoginInfo(login as LoginInfo));
  store.dispatch(updateFiscalData(week));
}

/** As after a sign-in whose request for them has failed. */
export function forgetAccounts() {
  void storage.clearItem('accounts');
  store.dispatch(saveAccounts([]));
  store.dispatch(saveNewAccounts([]));
}

/** `step` sees every statement and can make it fail. An open transaction then never commits. */
const watched = (db: Db, step: (sql: string) => void): Db => ({
  all: async (sql, values) => (step(sql), db.all(sql, values)),
  run: async (sql, values) => (step(sql), db.run(sql, values)),
  transaction: (work) =>
    db.transaction(async (within) => {
      const result = await work(watched(within, step));
      step('COMMIT');
      return result;
    }),
});

/** Starts with complete copies of all units on the device, the last one selected. */
export async function testSync(
  places: readonly ProductPlace[],
  unitIds: readonly number[] = [7, 8],
  week: FiscalWeek | null = null,
  otherWeeks: readonly FiscalWeek[] = [],
) {
  Date.now = () => clock; // a spy would remember every call
  console.debug = () => undefined;
  const weekIds = [week, ...otherWeeks].map((one) => one?.fiscalInventoryId ?? 0);
  const service = heldService(Object.fromEntries(unitIds.map((unitId) => [unitId, places])), 2, weekIds);
  global.fetch = service.fetch as typeof fetch;
  const db = openDb();
  let timers: { at: number; action: () => void }[] = [];

  /** Counted from the first statement that names the table. */
  let kill: { statementsLeft: number; table: string; isWriting: boolean } | null = null;
  let isFull = false;

  function step(sql: string) {
    if (isFull && /^\s*(INSERT|UPDATE)/.test(sql)) throw new Error('The disk is full');
    if (!kill) return;
    kill.isWriting ||= sql.includes(kill.table);
    if (kill.isWriting && kill.statementsLeft-- <= 0) throw new Error('Killed');
  }

  const handle = watched(db, step);
  const start = () =>
    createSync({
      db: handle,
      ensureAccounts,
      store,
      storage: storage as Parameters<typeof createSync>[0]['storage'],
      now: () => clock,
      after(milliseconds, action) {
        const timer = { at: clock + milliseconds, action };
        timers.push(timer);
        return () => {
          timers = timers.filter((other) => other !== timer);
        };
      },
    });

  const device = {
    /** For counts: it fails as the sync's own does. */
    db: handle,
    service,
    sync: start(),

    /** The app is ended and opened again: nothing is left of it but what it has stored. */
    async restart() {
      await idle(); // the database writes what it has begun, or not at all
      device.sync.stopSync();
      service.held.forEach((request) => request.orphan());
      timers = [];
      device.sync = start();
    },

    fillDisk(isFullNow: boolean) {
      isFull = isFullNow;
    },

    /**
     * Uploads the counts or downloads the unit, is killed so many statements into the write of the answer, and opened
     * again.
     */
    async killIn(work: 'upload' | 'download', statements: number) {
      await device.restart();
      const isUpload = work === 'upload';
      kill = {
        statementsLeft: statements,
        table: isUpload ? 'week_details' : 'next_products',
        isWriting: false,
      };
      if (isUpload) void device.sync.flushCounts({ force: true });
      else void device.sync.downloadInventory(unitNow());
      await device.answerAll(({ kind }) => isUpload || kind !== 'upload');
      await device.restart();
      kill = null;
    },

    async wait(seconds: number) {
      clock += seconds * 1000;
      for (;;) {
        const due = timers.filter(({ at }) => at <= clock);
        if (!due.length) return;
        timers = timers.filter((timer) => !due.includes(timer));
        due.forEach(({ action }) => action());
        await idle();
      }
    },

    /** Answers whatever is asked for, until nothing more is. */
    async answerAll(which = (_request: Held) => true) {
      await idle();
      for (let rounds = 0; service.held.some(which); rounds++) {
        if (rounds > 200) throw new Error('The exchange never ends');
        service.held.find(which)?.answer();
        await idle();
      }
    },
  };

  await storage.clearFullStorage();
  await db.run('DELETE FROM product_details');
  await db.run('DELETE FROM location_details');
  await db.run('DROP TABLE IF EXISTS week_details');
  await db.run('DROP TABLE IF EXISTS moved_places');
  connect(true);
  forgetAccounts();
  enterWeek(week);
  for (const unitId of unitIds) {
    enterUnit(unitId);
    void device.sync.downloadInventory(unitId);
    await device.answerAll();
  }
  return device;
}
