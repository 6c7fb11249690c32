import { setImmediate as afterAllElse } from 'node:timers';

import type { ProductPlace } from '#/api/inventory';
import { openDb } from '#/offline/db';
import { createSync } from '#/offline/sync/sync';
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { heldService } from './heldService';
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

export const unitNow = () => store.getState().inventoryReducer.selectedUnit?.unitId ?? 0;

/** Starts with complete copies of all units on the device, the last one selected. */
export async function testSync(places: readonly ProductPlace[], unitIds: readonly number[] = [7, 8]) {
  Date.now = () => clock; // a spy would remember every call
  console.debug = () => undefined;
  const service = heldService(Object.fromEntries(unitIds.map((unitId) => [unitId, places])));
  global.fetch = service.fetch as typeof fetch;
  const db = openDb();
  let timers: { at: number; action: () => void }[] = [];

  const start = () =>
    createSync({
      db,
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
    db,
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
    async answerAll() {
      await idle();
      for (let rounds = 0; service.held.length; rounds++) {
        if (rounds > 200) throw new Error('The exchange never ends');
        service.held[0]?.answer();
        await idle();
      }
    },
  };

  await storage.clearFullStorage();
  await db.run('DELETE FROM product_details');
  await db.run('DELETE FROM location_details');
  await db.run('DROP TABLE IF EXISTS week_details');
  connect(true);
  for (const unitId of unitIds) {
    enterUnit(unitId);
    void device.sync.downloadInventory(unitId);
    await device.answerAll();
  }
  return device;
}
