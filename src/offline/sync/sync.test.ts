import type { FiscalWeek } from '#/api/inventory';
import { startNewScope } from '#/api/scope';
import { questions, shownToast } from '#/foundation/messages';
import { saveNewAccounts } from '#/store/dashboardActions';
import { deleteProductItem, toggleInvAutoSyncEnableState } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { fiscalWeeks } from '../../../service/model/fiscalWeeks';
import type { Held } from '../../../test/heldService';
import * as storage from '../../../test/memoryStorage';
import { connect, enterUnit, enterWeek, forgetAccounts, idle, testSync } from '../../../test/testSync';
import { openDb } from '../db';
import { selectRows, storeSequence } from '../products';
import { checkDatabaseVersion, ProductRow } from '../schema';
import { recordCount } from '../recordCount';
import { closingChange } from './changes';

jest.mock('#/foundation/storage', () => jest.requireActual('../../../test/memoryStorage'));

const db = openDb();
const places = [1, 2, 3].map((productId) => ({ productId, classificationId: 5 }));

let device: Awaited<ReturnType<typeof testSync>>;

beforeAll(() => checkDatabaseVersion());
beforeEach(async () => {
  store.dispatch(toggleInvAutoSyncEnableState(true));
  device = await testSync(places, [8, 7]);
  shownToast.set(null);
});
afterEach(() => device.sync.stopSync());

const count = (productId: number, value: number) =>
  recordCount({ productId, classificationId: 5, unitId: 7 }, 'cs', value, 'tablet');
const rowOf = async (productId: number) =>
  (
    await db.all<ProductRow>('SELECT * FROM product_details WHERE productId = ? AND unitId = 7', [productId])
  )[0];
const atService = (productId: number) => device.service.stored(7).get(`${productId}/5`)?.caseInventoryCount;
const asked = (kind: Held['kind']) => device.service.held.filter((request) => request.kind === kind);
const flags = () => store.getState().inventoryReducer;
const stamp = () => storage.getItem('lastSyncUnixTimestamp');

describe('an upload tells what became of the counts', () => {
  test('nothing to send, automatic sync off, no connection', async () => {
    expect(await device.sync.flushCounts()).toBe('none');
    await count(1, 2);
    store.dispatch(toggleInvAutoSyncEnableState(false));
    expect(await device.sync.flushCounts()).toBe('off');
    connect(false);
    expect(await device.sync.flushCounts({ force: true })).toBe('offline');
    expect(flags().dataAvailableForUpsync).toBe(true);
    expect(device.service.held).toEqual([]);
  });

  test('nothing of places that wait for a count, without a connection or with one', async () => {
    await storeSequence((await selectRows(db, { from: 1 })).reverse());
    connect(false);
    await device.sync.flushCounts();
    expect(flags().dataAvailableForUpsync).toBe(false);
    connect(true);
    void device.sync.flushAll();
    await device.answerAll();
    await device.wait(2);
    await device.wait(1);
    expect(shownToast.get()).toBeNull();
  });

  test('sent, once the reply is written back; a second caller waits for it', async () => {
    await count(1, 2);
    const both = Promise.all([device.sync.flushCounts(), device.sync.flushCounts()]);
    await idle();
    expect(flags().isInventoryUpdating).toBe(true);
    expect(asked('upload')).toHaveLength(1);
    asked('upload')[0]?.answer();
    expect(await both).toEqual(['sent', 'none']);
    expect(await rowOf(1)).toMatchObject({ caseInventoryCount: 2, eachInventoryCount: 0, unixTimeStamp: 0 });
    expect(flags().isInventoryUpdating).toBe(false);
    await device.wait(2);
    await device.wait(1);
    expect(shownToast.get()?.text).toBe('Your data has been synced');
  });

  test('sent, once what was counted meanwhile has gone up too', async () => {
    await count(1, 2);
    const flushed = device.sync.flushCounts();
    await idle();
    void count(1, 3);
    await device.answerAll();
    expect(await flushed).toBe('sent');
    expect(atService(1)).toBe(3);
  });

  test('failed, when refused or not answered within a minute; a late answer changes nothing', async () => {
    await count(1, 2);
    const refused = device.sync.flushCounts();
    await idle();
    asked('upload')[0]?.refuse();
    expect(await refused).toBe('failed');

    const lost = device.sync.flushCounts();
    await idle();
    await device.wait(60);
    expect(await lost).toBe('failed');
    const [late] = asked('upload');
    late?.take();
    await count(1, 3);
    late?.answer();
    await idle();
    expect(await rowOf(1)).toMatchObject({ caseInventoryCount: 3, unixTimeStamp: expect.any(Number) });
    expect((await rowOf(1))?.unixTimeStamp).toBeGreaterThan(0);
    expect(flags().isInventoryUpdating).toBe(false);
    expect(shownToast.get()).toBeNull();
  });

  test('failed, and is tried again until it arrives, which puts off no newer count', async () => {
    await count(1, 2);
    void device.sync.flushCounts();
    await idle();
    await count(2, 5);
    device.sync.scheduleUpload();
    for (const seconds of [6, 90, 90]) {
      expect(asked('upload')).toHaveLength(1);
      asked('upload')[0]?.refuse();
      await idle();
      await device.wait(seconds);
    }
    expect(shownToast.get()).toBeNull();
    await device.answerAll();
    expect([atService(1), atService(2)]).toEqual([2, 5]);
    await device.wait(90);
    expect(device.service.held).toEqual([]);
  });

  test('not failed after a minute, when a whole inventory goes up', async () => {
    await db.run(
      `INSERT INTO product_details (productId, classificationId, unitId, caseInventoryCount, unixTimeStamp)
       WITH RECURSIVE ids (id) AS (SELECT 100 UNION SELECT id + 1 FROM ids WHERE id < 700)
       SELECT id, 5, 7, 1, 1 FROM ids`,
    );
    const flushed = device.sync.flushCounts();
    await idle();
    await device.wait(120);
    asked('upload')[0]?.answer();
    expect(await flushed).toBe('unconfirmed'); // the service knows none of these products
  });

  test.each([
    { how: 'empty list', result: 'unconfirmed', unsent: [1, 2] },
    { how: 'some rows', result: 'unconfirmed', unsent: [1] },
    { how: 'no list', result: 'failed', unsent: [1, 2] },
  ] as const)('$result after $how, which is no news', async ({ how, result, unsent }) => {
    await count(1, 2);
    await count(2, 2);
    const flushed = device.sync.flushCounts();
    await idle();
    asked('upload')[0]?.answer(how);
    expect(await flushed).toBe(result);
    expect((await device.sync.unconfirmedRows()).map(({ productId }) => productId)).toEqual(unsent);
    await device.wait(2);
    await device.wait(1);
    expect(shownToast.get()).toBeNull();
  });
});

describe('a manual sync whose count the reply leaves out', () => {
  async function syncNow(confirmedFirst: boolean) {
    const between = jest.fn(async () => true);
    await count(1, 2);
    const sync = device.sync.manualSync(between, { confirmedFirst });
    await idle();
    asked('upload')[0]?.answer('empty list');
    await device.answerAll();
    return { isDone: await sync, goesOn: between.mock.calls.length > 0, toast: shownToast.get()?.text };
  }

  test.each([false, true])('fails, and holds back what needs it confirmed (%s)', async (confirmedFirst) => {
    expect(await syncNow(confirmedFirst)).toEqual({
      isDone: false,
      goesOn: !confirmedFirst,
      toast: 'Data Sync Failed',
    });
    expect(await rowOf(1)).toMatchObject({ caseInventoryCount: 2 });
  });

  test.each([false, true])(
    'succeeds when the service no longer has the product (%s)',
    async (confirmedFirst) => {
      device.service.stored(7).delete('1/5');
      expect(await syncNow(confirmedFirst)).toMatchObject({ isDone: true, goesOn: true });
    },
  );

  test('keeps the count when only its account is no longer chosen', async () => {
    store.dispatch(saveNewAccounts([2]));
    expect(await syncNow(false)).toMatchObject({ isDone: false });
    expect([await rowOf(1), await rowOf(2)]).toMatchObject([{ caseInventoryCount: 2 }, undefined]);
  });
});

test('counts made offline go up by themselves, with the time of the first, which is kept until it has arrived', async () => {
  device.sync.startSync();
  connect(false);
  await count(1, 2);
  const time = await storage.getJson('storedUtcTimeForOfflineInv');
  await device.restart();
  device.sync.startSync();
  await idle();
  connect(true);
  await idle();
  expect(device.service.held).toEqual([]);
  await device.wait(3);
  expect(device.service.held.map(({ kind }) => kind)).toEqual(['report', 'upload']);
  asked('report')[0]?.refuse();
  void count(1, 4); // a second upload of the same run
  asked('upload')[0]?.answer();
  await idle();
  expect(device.service.held.map(({ kind }) => kind)).toEqual(['upload']);
  await device.answerAll();
  expect(atService(1)).toBe(4);
  expect(await storage.getJson('storedUtcTimeForOfflineInv')).toBe(time);

  await count(1, 3);
  void device.sync.flushCounts();
  await device.answerAll();
  expect(await storage.getItem('storedUtcTimeForOfflineInv')).toBeNull();
});

describe('a reset', () => {
  async function reset() {
    await count(1, 2);
    await count(2, 5);
    void device.sync.flushCounts({ force: true });
    await idle();
    await count(2, 6); // while the upload is in flight
    asked('upload')[0]?.answer('reset');
    await idle();
  }

  test('renews the copy, also with automatic sync off, and keeps what is newer', async () => {
    store.dispatch(toggleInvAutoSyncEnableState(false));
    const formerMark = Number(await stamp());
    await device.wait(1);
    await reset();
    expect(flags().downsyncInProgress).toBe(true);
    expect(await stamp()).toBeNull();
    expect(await rowOf(1)).toMatchObject({ caseInventoryCount: 2, unixTimeStamp: 0 });
    const [next] = asked('upload')[0]?.rows ?? [];
    expect(next).toMatchObject({ productId: 2, caseInventoryCount: 6 });
    expect(Number(next?.unixTimestamp)).toBeGreaterThan(formerMark);
    await device.answerAll();
    expect(flags().downsyncInProgress).toBe(false);
    expect(await stamp()).not.toBeNull();
    expect(atService(2)).toBe(6);
  });

  test.each([
    { name: 'comes', end: 'answer', text: 'Your data has been synced' },
    { name: 'fails', end: 'refuse', text: 'Data Sync Failed' },
  ] as const)('has one notice, once the new copy $name', async ({ end, text }) => {
    const toasts: (string | undefined)[] = [];
    const stop = shownToast.subscribe(() => toasts.push(shownToast.get()?.text));
    await reset();
    asked('upload')[0]?.answer();
    await idle();
    await device.wait(2);
    await device.wait(1);
    expect(toasts).toEqual([]);
    asked('tree')[0]?.[end]();
    await device.answerAll();
    expect(toasts).toEqual([text]);
    stop();
  });

  test('leaves the old copy until the new one is complete, and is made up for after a restart', async () => {
    await reset();
    asked('tree')[0]?.answer();
    await idle();
    asked('page')[0]?.answer();
    await idle();
    asked('page')[0]?.refuse();
    await idle();
    expect(flags().downsyncInProgress).toBe(false);
    expect(await db.all('SELECT 1 FROM product_details WHERE unitId = 7')).toHaveLength(3);
    expect(await device.sync.needsDownload(7)).toBe(true);

    await device.restart();
    device.sync.startSync();
    await device.answerAll();
    connect(false);
    connect(true);
    await device.wait(3);
    await device.answerAll();
    expect(await device.sync.needsDownload(7)).toBe(false);
    expect(await rowOf(2)).toMatchObject({ caseInventoryCount: 6, unixTimeStamp: 0 });
  });
});

describe('a download', () => {
  test('serves all who ask while it runs, and begins again after a change at the service', async () => {
    const first = device.sync.downloadInventory(7);
    await idle();
    asked('tree')[0]?.answer();
    await idle();
    device.service.stored(7).delete('3/5');
    const second = device.sync.downloadInventory(7, { afterChange: true });
    await device.answerAll();
    expect(await Promise.all([first, second])).toEqual([true, true]);
    expect(await rowOf(3)).toBeUndefined();
  });

  test('ends with an empty page when none is marked as the last', async () => {
    device.service.marksLastPage = false;
    const renewed = device.sync.downloadInventory(7);
    await device.answerAll();
    expect(await renewed).toBe(true);
    expect(await db.all('SELECT 1 FROM product_details WHERE unitId = 7')).toHaveLength(3);
  });

  test('begins again when other accounts are chosen meanwhile', async () => {
    const renewed = device.sync.downloadInventory(7);
    await idle();
    asked('tree')[0]?.answer();
    await idle();
    store.dispatch(saveNewAccounts([1]));
    asked('page')[0]?.answer();
    await idle();
    expect(device.service.held.map(({ kind }) => kind)).toEqual(['tree']);
    await device.answerAll();
    expect(await renewed).toBe(true);
    store.dispatch(saveNewAccounts(null));
  });

  test.each(['answer', 'refuse'] as const)(
    'asks for unknown accounts first, and never empties the copy (%s)',
    async (end) => {
      forgetAccounts();
      const renewed = device.sync.downloadInventory(7);
      await idle();
      expect(device.service.held.map(({ kind }) => kind)).toEqual(['accounts']);
      asked('accounts')[0]?.[end]();
      await device.answerAll();
      expect(await renewed).toBe(end === 'answer');
      expect(await db.all('SELECT 1 FROM product_details WHERE unitId = 7')).toHaveLength(3);
    },
  );

  test('is dropped when its unit is left', async () => {
    const left = device.sync.downloadInventory(7);
    await idle();
    enterUnit(8);
    await device.answerAll();
    expect(await left).toBe(false);
    expect(await device.sync.needsDownload(8)).toBe(true);
  });

  test('is not disturbed by a late wish for the unit that was left', async () => {
    enterUnit(8);
    const wanted = device.sync.downloadInventory(8);
    expect(await device.sync.downloadInventory(7, { afterChange: true })).toBe(false);
    await device.answerAll();
    expect(await wanted).toBe(true);
    expect(await device.sync.needsDownload(8)).toBe(false);
  });

  test('keeps an unsent count of a product that is gone until an upload has carried it', async () => {
    await count(3, 4);
    device.service.stored(7).delete('3/5');
    void device.sync.downloadInventory(7);
    await device.answerAll();
    expect(await rowOf(3)).toMatchObject({ caseInventoryCount: 4 });
    void device.sync.flushCounts();
    await device.answerAll();
    void device.sync.downloadInventory(7);
    await device.answerAll();
    expect(await rowOf(3)).toBeUndefined();
  });
});

test.each(['list', 'reset'] as const)(
  'an answer for one week (%s) confirms nothing in the copy of another',
  async (how) => {
    const [, present = null, next = null] = fiscalWeeks();
    enterWeek(present);
    void device.sync.downloadInventory(7);
    await device.answerAll();
    await count(1, 2);
    void device.sync.flushCounts();
    await idle();
    const late = device.service.held.pop();

    enterWeek(next);
    void device.sync.downloadInventory(7);
    await device.answerAll();
    expect(await rowOf(1)).toMatchObject({ caseInventoryCount: null });
    await count(1, 2); // the same count, for the other week
    late?.answer(how);
    await idle();
    const weeks = [late, ...asked('upload')].map((upload) =>
      upload?.url.searchParams.get('fiscalInventoryId'),
    );
    expect(weeks.map(Number)).toEqual([present?.fiscalInventoryId, next?.fiscalInventoryId]);
    await device.answerAll();
    expect(await device.sync.flushCounts()).toBe('none');
  },
);

describe('a new order of rows', () => {
  const countAtService = async (caseInventoryCount: number, week?: FiscalWeek | null) => {
    for (const row of device.service.stored(7, week?.fiscalInventoryId).values())
      Object.assign(row, { caseInventoryCount });
    void device.sync.downloadInventory(7);
    await device.answerAll();
  };
  beforeEach(() => countAtService(1));

  /** Product 3 stands first, and a colleague has counted it since the device's download. */
  async function moveUp() {
    const [one, two, three] = await selectRows(db, { from: 1 });
    await storeSequence([three!, one!, two!]);
    Object.assign(service(3), { caseInventoryCount: 9 });
  }
  const service = (productId: number) => device.service.stored(7).get(`${productId}/5`)!;
  const kinds = () => device.service.held.map(({ kind }) => kind);

  test("follows the counts, with a colleague's as they are, and waits a minute after the last one", async () => {
    await moveUp();
    await count(1, 2);
    const flushed = device.sync.flushAll();
    await idle();
    expect(asked('upload')[0]?.rows).toMatchObject([{ productId: 1, caseInventoryCount: 2 }]);
    asked('upload')[0]?.answer();
    expect(await flushed).toBe('sent');
    await idle();
    expect(kinds()).toEqual(['page']);
    await count(2, 4); // newer than what comes
    await device.answerAll();
    void device.sync.flushAll();
    await device.answerAll();
    expect([1, 2, 3].map(service)).toMatchObject([
      { caseInventoryCount: 2, sequenceNumber: 2 },
      { caseInventoryCount: 4, sequenceNumber: 3 },
      { caseInventoryCount: 9, sequenceNumber: 1 },
    ]);

    await moveUp();
    expect(await device.sync.flushAll()).toBe('none');
    await idle();
    expect(kinds()).toEqual([]);
    await device.wait(90);
    await device.answerAll();
    expect(service(2)).toMatchObject({ caseInventoryCount: 4, sequenceNumber: 1 });
  });

  test('outlasts a download, which brings the counts of others', async () => {
    await moveUp();
    void device.sync.downloadInventory(7);
    await device.answerAll();
    expect(await rowOf(3)).toMatchObject({ caseInventoryCount: 9, sequenceNumber: 1 });
  });

  test('never goes up beside a change at the service, nor with counts from before it', async () => {
    await moveUp();
    await device.sync.flushAll();
    await idle();
    const deletion = deleteProductItem({ productId: 1, classificationId: 5 }, 7);
    void device.sync.makeChange(7, { request: () => deletion, apply: async () => undefined });
    await idle();
    asked('page')[0]?.answer();
    await idle();
    expect(kinds()).toEqual(['delete']);
    await device.answerAll();
    expect(service(3)).toMatchObject({ sequenceNumber: 3 });
    await device.wait(90);
    await device.answerAll();
    expect(service(3)).toMatchObject({ caseInventoryCount: 9, sequenceNumber: 1 });
  });

  test('never takes counts that were read during a change along', async () => {
    await moveUp();
    for (const productId of [1, 2]) await count(productId, 1); // so that only the second page has a moved row
    void device.sync.flushAll();
    await idle();
    asked('upload')[0]?.answer();
    await idle();
    const deletion = deleteProductItem({ productId: 1, classificationId: 5 }, 7);
    void device.sync.makeChange(7, { request: () => deletion, apply: async () => undefined });
    await idle();
    for (const kind of ['page', 'page', 'delete'] as const) {
      asked(kind)[0]?.answer();
      await idle();
    }
    expect(kinds()).toEqual([]);
  });

  test('leaves a count that arrives while older ones are on their way', async () => {
    await moveUp();
    void device.sync.flushAll();
    await idle();
    asked('page')[0]?.take();
    await count(1, 5);
    void device.sync.flushCounts();
    await device.answerAll(({ kind }) => kind === 'upload');
    const [three, one, two] = await selectRows(db, { from: 1 });
    await storeSequence([one!, three!, two!]);
    await device.answerAll();
    await device.wait(90);
    await device.answerAll();
    expect(service(1)).toMatchObject({ caseInventoryCount: 5, sequenceNumber: 1 });
  });

  test.each(['a closing', "a colleague's closing", 'a change of week'])(
    'waits after %s until its rows are counted',
    async (end) => {
      const [, present = null, next] = fiscalWeeks();
      device = await testSync(places, [8, 7], present, [next!]);
      await countAtService(5, present);
      await storeSequence((await selectRows(db, { from: 1 })).reverse());
      const week = end === 'a change of week' ? next : present;
      const rows = [...device.service.stored(7, week?.fiscalInventoryId).values()];
      const close = closingChange({ unitId: 7 } as never, null, async () => null);
      if (end === 'a closing') void device.sync.makeChange(7, close);
      else if (end === 'a change of week') enterWeek(next!);
      else for (const row of rows) Object.assign(row, { caseInventoryCount: null });
      await device.answerAll();

      for (const caseInventoryCount of [null, 4]) {
        Object.assign(rows[0]!, { caseInventoryCount });
        void device.sync.manualSync();
        await device.answerAll();
        expect(rows).toMatchObject([
          { caseInventoryCount, sequenceNumber: caseInventoryCount ? 3 : 1 },
          { caseInventoryCount: null },
          { caseInventoryCount: null },
        ]);
      }
    },
  );

  test.each([
    { name: 'the counts fail to come', kind: 'page', end: (held: Held) => held.refuse(), again: true },
    { name: 'the upload fails', kind: 'upload', end: (held: Held) => held.refuse(), again: true },
    {
      name: 'the reply leaves it out',
      kind: 'upload',
      end: (held: Held) => held.answer('empty list'),
      again: false,
    },
  ] as const)('is tried again when $name: $again', async ({ kind, end, again }) => {
    await moveUp();
    await device.sync.flushAll();
    for (await idle(); device.service.held[0]; await idle()) {
      const [next] = device.service.held;
      if (next.kind === kind) end(next);
      else next.answer();
    }
    await device.wait(90);
    expect(kinds()).toEqual(again ? ['page'] : []);
  });
});

test('an upload that is answered after a change of unit still settles its rows', async () => {
  await count(1, 2);
  void device.sync.flushCounts();
  await idle();
  startNewScope();
  enterUnit(8);
  const { productsUpdate } = flags();
  await device.answerAll();
  expect(await rowOf(1)).toMatchObject({ caseInventoryCount: 2, unixTimeStamp: 0 });
  expect(flags().productsUpdate).toBe(productsUpdate);
});

test('other units go only when none of them holds an unsent count', async () => {
  const others = () => db.all('SELECT 1 FROM product_details WHERE unitId <> 8');
  await count(1, 2);
  expect(await device.sync.dropOtherUnits(8)).toBe(false);
  expect(await others()).toHaveLength(3);
  void device.sync.flushCounts();
  await device.answerAll();
  expect(await device.sync.dropOtherUnits(8)).toBe(true);
  expect(await others()).toEqual([]);
});

test.each([
  { name: 'done', answer: true, text: 'Your data has been synced' },
  { name: 'refused on the way', answer: false, text: 'Data Sync Failed' },
])('a manual sync has one end with one toast: $name', async ({ answer, text }) => {
  const toasts: (string | undefined)[] = [];
  const stop = shownToast.subscribe(() => toasts.push(shownToast.get()?.text));
  await count(1, 2);
  const sync = device.sync.manualSync(async () => answer);
  await device.answerAll();
  expect(await sync).toBe(answer);
  await device.wait(10);
  expect(toasts).toEqual([text]);
  expect(flags().manualSyncInProgress).toBe(false);
  stop();
});

test('signing out asks only when counts are unsent', async () => {
  expect(await device.sync.confirmSignOut()).toBe(true);
  void count(1, 2); // its write is still pending
  const answer = device.sync.confirmSignOut();
  await idle();
  questions.get()[0]?.answer('cancel');
  expect(await answer).toBe(false);
});
