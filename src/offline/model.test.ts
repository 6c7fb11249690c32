import * as fc from 'fast-check';

import type { FiscalWeek } from '#/api/inventory';
// eslint-disable-next-line import/no-restricted-paths -- the user changes the week as the session does it
import { keepWeek } from '#/session/fiscalWeek';
import { saveNewAccounts } from '#/store/dashboardActions';
import { fiscalWeekOf } from '#/store/read';
import { store } from '#/store/store';

import { fiscalWeeks } from '../../service/model/fiscalWeeks';
import { accountIds, Held, keyOf } from '../../test/heldService';
import * as storage from '../../test/memoryStorage';
import { ChangeStep, CountColumn, expectMove, runChange } from '../../test/modelChanges';
import { Step, steps, Timed } from '../../test/modelSteps';
import { connect, enterUnit, enterWeek, forgetAccounts, idle, testSync, unitNow } from '../../test/testSync';
import * as copy from './replaceInventory';
import { isCounted } from './counts';
import { Db, openDb } from './db';
import * as marks from './syncStamps';
import * as moves from './moves';
import { inLevel, selectRows, storeSequence } from './products';
import { checkDatabaseVersion, ProductRow } from './schema';
import * as context from './sync/context';
import { recordCount, recordRemoval } from './recordCount';
import * as unsent from './unsent';
import * as weeks from './weeks';

// Someone counts while everything goes wrong, in random order. After every step the device shows what was last entered;
// when all has settled, the service holds it, less what was removed and shifted by what was moved.
// `npm run soak` makes many thousands of runs of it.

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));

const runs = Number(process.env.RUNS ?? 300);
const seed = Number(process.env.SEED ?? 1); // the same runs each time; the soak tries new ones
jest.setTimeout(Math.max(300_000, runs * 1000));

// A request's timeout runs on the real clock: a minute later it would wake an app that was ended many runs ago.
jest.useFakeTimers({ doNotFake: ['Date', 'nextTick', 'setImmediate', 'queueMicrotask'] });

const db = openDb();

beforeAll(async () => {
  await checkDatabaseVersion();
  await db.run('PRAGMA synchronous = OFF'); // durability has a test of its own
  await db.run('PRAGMA journal_mode = MEMORY');
});

const places = [
  { productId: 1, classificationId: 0 },
  { productId: 2, classificationId: 0 },
  { productId: 1, classificationId: 5 },
  { productId: 3, classificationId: 5 },
  { productId: 4, classificationId: 5 },
];
/** Where a move can bring a product, too. */
const countedPlaces = [
  ...places,
  { productId: 1, classificationId: 6 },
  { productId: 3, classificationId: 0 },
];
/** A level that this device only puts in order, while a colleague counts it on another one. */
const shared = 9;
const sharedPlaces = [5, 6].map((productId) => ({ productId, classificationId: shared }));
const unitIds = [7, 8] as const;

const [, firstWeek, secondWeek] = fiscalWeeks() as [FiscalWeek, FiscalWeek, FiscalWeek];

/** What was entered last into one column of a row, for one week. */
type Entry = {
  unitId: number;
  weekId: number;
  place: string;
  column: CountColumn;
  value: number | null;
};
const nameOf = ({ unitId, weekId, place, column }: Omit<Entry, 'value'>) =>
  `${unitId}/${weekId}/${place}/${column}`;

/** "Not counted" is uploaded as 0, so it can come back as 0. */
const agrees = (count: number | null | undefined, { value }: Entry) =>
  value === null ? !count : count === value;

const weekIdOfCopy = async (from: Db, unitId: number) =>
  Number((await weeks.weekOfCopy(from, unitId))?.fiscalInventoryId);

/** An edit belongs to the week of the downloaded inventory that it is written to, whichever is chosen. */
let weekWritten = 0;

/** A write can take a newer count along, so the week is that of the last write. */
function notingWeek(unitId: number, to: Db): Db {
  const transaction: Db['transaction'] = (work) =>
    to.transaction(async (within) => {
      weekWritten = await weekIdOfCopy(within, unitId);
      return work(within);
    });
  return { ...to, transaction, run: (...statement) => transaction((within) => within.run(...statement)) };
}

const runAll = (sequence: readonly Timed[]) => run(sequence, [...places, ...sharedPlaces]);

async function run(sequence: readonly Timed[], stock = places) {
  jest.clearAllTimers();
  const device = await testSync(stock, unitIds, firstWeek, [secondWeek]);
  const { service } = device;
  device.sync.startSync();
  await idle();
  const expected = new Map<string, Entry>();
  /** A row that the service has deleted without an answer can stay on the device for a while. */
  const enter = (entry: Entry) =>
    service.stored(entry.unitId, entry.weekId).has(entry.place) && expected.set(nameOf(entry), entry);
  const valueAt = (where: Omit<Entry, 'value'>) => expected.get(nameOf(where))?.value ?? 0;
  const atService = ({ unitId, weekId, place, column }: Entry) =>
    service.stored(unitId, weekId).get(place)?.[column];
  const held = (request: number): Held | undefined => service.held[request % (service.held.length || 1)];
  const finishDownload = () => device.answerAll(({ kind }) => kind !== 'upload');
  const weekNow = () => fiscalWeekOf(store.getState());
  /** Entries that had not arrived when the user was told that all is synced. */
  const notSynced: Entry[] = [];
  let unitChanges = 0;
  /** What the colleague has counted, by unit and week. */
  const byColleague = new Map<string, number | null>();
  /** The rows as they were last put in order, by unit, week and level. */
  const orders = new Map<string, ProductRow[]>();

  async function change(what: ChangeStep, unitId: number) {
    await idle();
    if (what.do === 'move') orders.clear(); // a product that comes back stands last
    const rows = await db.all<ProductRow>(
      `SELECT * FROM product_details WHERE unitId = ? AND classificationId <> ?
       ORDER BY caseInventoryCount DESC, productId`,
      [unitId, shared],
    );
    const row = rows[what.row % rows.length];
    const weekId = await weekIdOfCopy(db, unitId);
    // The screens refuse the same level, and block an inventory of another week than the chosen one.
    if (!row || weekId !== weekNow()?.fiscalInventoryId) return;
    if (what.do === 'move' && what.target === row.classificationId) return;
    // Until the download after a closing the screens show no product.
    const levels = await db.all('SELECT 1 FROM location_details WHERE unitId = ?', [unitId]);
    if (what.do !== 'close' && !levels.length) return;
    // It closes the first week. A moved row's counts of another one are then unknown until the next download.
    const isMoved = rows.some(({ unixTimeStamp }) => Number(unixTimeStamp) < 0);
    if (what.do === 'close' && weekId !== firstWeek.fiscalInventoryId && isMoved) return;
    // A row that was deleted without an answer can still be counted. The model keeps no such counts, so it has nothing
    // to expect when a move brings that row back.
    const target = keyOf({ ...row, classificationId: what.target });
    const isStale = rows.some((one) => keyOf(one) === target) && !service.stored(unitId, weekId).has(target);
    if (what.do === 'move' && isStale) return;

    const ofUnit = () => [...expected.values()].filter((entry) => entry.unitId === unitId);
    const entered: Parameters<typeof expectMove>[0] = {
      weekIds: [firstWeek.fiscalInventoryId, secondWeek.fiscalInventoryId],
      get: (weekId, place, column) => valueAt({ unitId, weekId, place, column }),
      set(weekId, place, column, value) {
        const entry = { unitId, weekId, place, column, value: value || null };
        expected.set(nameOf(entry), entry);
      },
      forget: (place) => ofUnit().forEach((entry) => entry.place === place && expected.delete(nameOf(entry))),
    };
    let times = 0;
    const missed: Entry[] = [];
    await runChange(device, what, row, weekId, (asked) => {
      times++;
      if (what.do === 'move') return expectMove(entered, asked, row, weekId);
      if (what.do === 'delete') return entered.forget(keyOf(row));
      missed.push(...ofUnit().filter((entry) => !agrees(atService(entry), entry)));
      for (const { weekId, place, column } of ofUnit())
        if (weekId === firstWeek.fiscalInventoryId) entered.set(weekId, place, column, 0);
      byColleague.delete(`${unitId}/${firstWeek.fiscalInventoryId}`);
    });
    if (missed[0]) throw new Error(`Closed without ${nameOf(missed[0])}`);
    // What leaves the device's rows as they were can't be told from a request that never arrived.
    const counts = [row.caseInventoryCount && what.cases, row.eachInventoryCount && what.eaches];
    const leavesTrace = what.do !== 'move' || counts.some(Boolean);
    if (times > 1 && leavesTrace) throw new Error(`The ${what.do} was made twice`);
  }

  async function take(what: Step): Promise<void> {
    const unitId = unitNow();
    switch (what.do) {
      case 'count': {
        const place = countedPlaces[what.place % countedPlaces.length]!;
        const column = what.kind === 'cs' ? 'caseInventoryCount' : 'eachInventoryCount';
        const to = notingWeek(unitId, device.db);
        void recordCount({ ...place, unitId }, what.kind, what.value, what.how, to).then(
          (isStored) =>
            isStored &&
            enter({ unitId, weekId: weekWritten, place: keyOf(place), column, value: what.value }),
        );
        return;
      }
      case 'remove': {
        const place = countedPlaces[what.place % countedPlaces.length]!;
        const column = what.kind === 'cs' ? 'caseInventoryCount' : 'eachInventoryCount';
        const to = notingWeek(unitId, device.db);
        void recordRemoval([{ ...what, row: { ...place, unitId } }], to).then((isStored) => {
          const where = { unitId, weekId: weekWritten, place: keyOf(place), column } as const;
          if (isStored) enter({ ...where, value: Math.max(0, valueAt(where) - what.quantity) || null });
        });
        return;
      }
      case 'move':
      case 'delete':
      case 'close':
        return change(what, unitId);
      case 'reorder':
        return void db.transaction(async (within) => {
          const rows = await selectRows(within, { where: [inLevel(what.level)], from: 1 });
          await storeSequence(rows.reverse(), false, within);
          device.sync.scheduleUpload();
          const unit = rows[0]?.unitId ?? unitId; // it may have changed meanwhile
          orders.set(`${unit}/${await weekIdOfCopy(within, unit)}/${what.level}`, rows);
        });
      case 'colleague counts': {
        await device.answerAll(); // whoever counts at the very moment of an upload can't be helped
        const weekId = weekNow()!.fiscalInventoryId;
        for (const place of sharedPlaces)
          Object.assign(service.stored(unitId, weekId).get(keyOf(place)) ?? {}, {
            caseInventoryCount: what.value,
          });
        return void byColleague.set(`${unitId}/${weekId}`, what.value);
      }
      case 'sync now': {
        const before = [...expected.values()].filter((entry) => entry.unitId === unitId);
        const changes = unitChanges;
        void device.sync.manualSync().then((isDone) => {
          const unchanged = before.filter((entry) => expected.get(nameOf(entry)) === entry);
          if (isDone && changes === unitChanges)
            notSynced.push(...unchanged.filter((entry) => !agrees(atService(entry), entry)));
        });
        return;
      }
      case 'finish download':
        return finishDownload();
      case 'upload and answer':
        await take({ do: what.isManual ? 'sync now' : 'upload' });
        await idle();
        service.held.find(({ kind }) => kind === 'upload')?.answer(what.how);
        return what.isManual ? finishDownload() : undefined;
      case 'change week':
        orders.clear(); // this service keeps an order for each week
        keepWeek(weeks.isSameWeek(weekNow(), firstWeek) ? secondWeek : firstWeek);
        void device.sync.downloadInventory(unitId);
        return what.isFinished ? finishDownload() : undefined;
      case 'change accounts': {
        const hasBoth = store.getState().dashBoardReducer.newAccounts?.length !== 1;
        store.dispatch(saveNewAccounts(hasBoth ? accountIds.slice(0, 1) : accountIds));
        return void device.sync.downloadInventory(unitId);
      }
      case 'forget accounts':
        return forgetAccounts();
      case 'fill disk':
        device.fillDisk(true);
        await take({ do: 'count', place: 0, kind: 'cs', value: 7, how: 'tablet' });
        void device.sync.flushCounts({ force: true });
        void device.sync.downloadInventory(unitId);
        await device.answerAll();
        return device.fillDisk(false);
      case 'kill': {
        await device.restart();
        const edition = service.newEdition();
        await device.killIn(what.work, what.statements);
        const sql = 'SELECT DISTINCT sku = ? FROM product_details WHERE unitId = ? AND unixTimeStamp = 0';
        if ((await db.all(sql, [edition, unitId])).length > 1) throw new Error('Two copies are mixed');
        return device.sync.startSync();
      }
      case 'upload':
        return void device.sync.flushCounts({ force: true });
      case 'download':
        return void device.sync.downloadInventory(unitId);
      case 'reconnect':
        connect(false);
        void device.sync.flushCounts();
        await idle();
        connect(true);
        return;
      case 'restart':
        await device.restart();
        return device.sync.startSync();
      case 'sign out and in': {
        const week = weekNow();
        unitChanges++;
        void storage.clearFullStorage();
        store.dispatch({ type: 'CLEAR_STATES_0N_LOGOUT' });
        await idle();
        enterUnit(unitId);
        enterWeek(week);
        return device.sync.startSync();
      }
      case 'switch unit':
        unitChanges++;
        enterUnit(unitId === 7 ? 8 : 7);
        return void device.sync.dropOtherUnits(unitNow());
      case 'take':
        return held(what.request)?.take();
      case 'refuse':
        return held(what.request)?.refuse();
      case 'answer':
        return held(what.request)?.answer(what.how);
      case 'wait':
        return device.wait(what.seconds);
    }
  }

  async function check(after: string) {
    if (notSynced[0]) throw new Error(`${after}: called synced without ${nameOf(notSynced[0])}`);
    const onDevice = new Map<string, ProductRow>();
    for (const unitId of unitIds) {
      const rows = await db.all<ProductRow>('SELECT * FROM product_details WHERE unitId = ?', [unitId]);
      const week = await weeks.weekOfCopy(db, unitId);
      // Every choice of accounts holds all but product 4. A closing leaves no level until the next download.
      const lacking = [...service.stored(unitId, firstWeek.fiscalInventoryId).values()].find(
        (place) => place.productId !== 4 && !rows.some((row) => keyOf(row) === keyOf(place)),
      );
      const levels = await db.all('SELECT 1 FROM location_details WHERE unitId = ?', [unitId]);
      if (week && lacking && levels.length) throw new Error(`${after}: the copy lacks ${keyOf(lacking)}`);
      for (const counts of [{ week, rows }, ...(await weeks.unsentByWeek(db, unitId, null))])
        for (const row of counts.rows)
          onDevice.set(`${unitId}/${counts.week?.fiscalInventoryId}/${keyOf(row)}`, row);
    }
    for (const entry of expected.values()) {
      const row = onDevice.get(`${entry.unitId}/${entry.weekId}/${entry.place}`);
      const count = row ? row[entry.column] : atService(entry);
      const where = row ? 'on the device' : 'dropped from the device, at the service';
      if (!agrees(count, entry))
        throw new Error(`${after}: ${nameOf(entry)} is ${count} ${where}, entered was ${entry.value}`);
    }
  }

  /** Every level's progress and value are those of its products. */
  async function checkTotals() {
    const wrong = await db.all(
      `SELECT * FROM location_details JOIN (
         SELECT unitId, classificationId, count(coalesce(caseInventoryCount, eachInventoryCount)) AS progress,
           total(caseInventoryCount * casePrice) + total(eachInventoryCount * eachPrice) AS cost
         FROM product_details GROUP BY unitId, classificationId
       ) USING (unitId, classificationId)
       WHERE progress <> productProgressCurrent OR abs(cost - itemsCost) > 0.001`,
    );
    if (wrong.length) throw new Error(`Wrong totals: ${JSON.stringify(wrong)}`);
  }

  for (const { pause, ...what } of sequence) {
    await take(what);
    if (!pause) continue;
    await idle();
    await check(what.do);
    await checkTotals();
  }

  await idle();
  await device.wait(200); // all pending requests end
  for (const unitId of unitIds) {
    unitChanges++;
    enterUnit(unitId);
    void device.sync.flushCounts({ force: true });
    await device.answerAll();
    for (const chosen of [accountIds.slice(0, 1), accountIds]) {
      store.dispatch(saveNewAccounts(chosen)); // one is switched off for an order, and on again
      void device.sync.manualSync();
      await device.answerAll();
    }
    await check('settled');
    const { length } = await device.sync.unconfirmedRows();
    if (length) throw new Error(`${length} rows stay unsent`);
    await device.restart(); // forgets what the service has answered
    if (!(await Promise.race([device.sync.confirmSignOut(), idle()])))
      throw new Error('A sign-out warns of unsynced data, though all is synced');
  }
  await checkTotals();
  for (const entry of expected.values())
    if (!agrees(atService(entry), entry))
      throw new Error(
        `The service holds ${atService(entry)} for ${nameOf(entry)}, entered was ${entry.value}`,
      );
  for (const [level, rows] of orders) {
    const [unitId, weekId] = level.split('/').map(Number);
    if (weekId !== weekNow()?.fiscalInventoryId) continue; // the rest of it may have gone to the other week
    const stored = service.stored(unitId!, weekId);
    const onDevice = await db.all<ProductRow>('SELECT * FROM product_details WHERE unitId = ?', [unitId]);
    const held = new Map(onDevice.map((row) => [keyOf(row), row]));
    const counted = rows.flatMap((row) => stored.get(keyOf(row)) ?? []).filter(isCounted); // the others wait for that
    for (const found of [counted, rows.flatMap((row) => held.get(keyOf(row)) ?? [])]) {
      const places = found.map(({ sequenceNumber }) => sequenceNumber);
      if (places.some((place, index) => index > 0 && !(place! > places[index - 1]!)))
        throw new Error(`The new order of ${level} is lost: ${places}`);
    }
  }
  for (const [inventory, value] of byColleague) {
    const [unitId, weekId] = inventory.split('/').map(Number);
    for (const place of sharedPlaces) {
      const count = service.stored(unitId!, weekId).get(keyOf(place))?.caseInventoryCount;
      if (count !== value) throw new Error(`The colleague's ${value} has become ${count} in ${inventory}`);
    }
  }
  device.sync.stopSync();
}

test(`no count is lost in ${runs} random runs`, async () => {
  console.info(`SEED=${seed}`);
  await fc.assert(fc.asyncProperty(steps, runAll), { numRuns: runs, seed });
});

// The model checks itself: it must fail with each of these faults injected.

const { saveUpdatedProducts } = unsent;
const { replaceInventory } = copy;
const { confirmLeftRows } = weeks;
const { createContext } = context;
const withContext = (change: (sound: context.Context) => Partial<context.Context>) =>
  jest.spyOn(context, 'createContext').mockImplementation((needs) => {
    const sound = createContext(needs);
    return { ...sound, ...change(sound) };
  });
const faults = {
  'answers applied without comparing': () =>
    jest
      .spyOn(unsent, 'saveUpdatedProducts')
      .mockImplementation((to, productId, classificationId, reply) =>
        saveUpdatedProducts(to, productId, classificationId, reply),
      ),
  'a download that forgets unsent rows': () =>
    jest.spyOn(copy, 'replaceInventory').mockImplementation(async (to, unitId, ...rest) => {
      await to.run('UPDATE product_details SET unixTimeStamp = 0 WHERE unitId = ?', [unitId]);
      return replaceInventory(to, unitId, ...rest);
    }),
  'a new place that is lost while its account is switched off': () =>
    jest.spyOn(copy, 'replaceInventory').mockImplementation(async (to, ...rest) => {
      await replaceInventory(to, ...rest);
      await to.run('DELETE FROM moved_places');
    }),
  "moved rows that go up with the device's counts": () =>
    jest.spyOn(unsent, 'renewMovedRows').mockImplementation((to, unitId) => unsent.movedRows(to, unitId)),
  'edits without a mark': () => jest.spyOn(marks, 'markFrom').mockReturnValue(0),
  "another week's rows dropped though the reply does not name them": () =>
    jest
      .spyOn(weeks, 'confirmLeftRows')
      .mockImplementation((to, unitId, counts) => confirmLeftRows(to, unitId, counts, counts.rows)),
  'an answer taken for a confirmation': () =>
    withContext(({ answerTo }) => ({ answerTo: (...row) => answerTo(...row) && 'confirmed' })),
  'a download without accounts': () =>
    withContext(() => ({
      ensureAccounts: async () => true,
    })),
};

test.each(Object.entries(faults))('the model notices %s', async (_, putIn) => {
  const fault = putIn();
  const { failed } = await fc.check(fc.asyncProperty(steps, runAll), {
    numRuns: 5000,
    seed,
    endOnFailure: true,
  });
  fault.mockRestore();
  expect(failed).toBe(true);
});

// Sequences that random runs find too seldom

const at = { request: 0, pause: true };

test('a count confirmed while older pages are on their way stays, and the model notices when it does not', async () => {
  const sequence: Timed[] = [
    { do: 'download', pause: true },
    { do: 'answer', how: 'list', ...at }, // the tree
    { do: 'take', ...at }, // the first page, with no count yet
    { do: 'count', place: 0, kind: 'cs', value: 3, how: 'tablet', pause: true },
    { do: 'upload', pause: true },
    { do: 'answer', how: 'list', request: 1, pause: true },
    { do: 'answer', how: 'list', ...at },
    { do: 'answer', how: 'list', ...at },
    { do: 'answer', how: 'list', ...at },
  ];
  await run(sequence);

  const fault = jest
    .spyOn(copy, 'replaceInventory')
    .mockImplementation((to, unitId, fresh, knows) =>
      replaceInventory(to, unitId, fresh, { ...knows, confirmed: [] }),
    );
  await expect(run(sequence)).rejects.toThrow('entered was 3');
  fault.mockRestore();
});

test('a download that was left for another unit does not bring older counts when the user comes back', async () => {
  const count = { do: 'count', kind: 'cs', how: 'tablet', pause: true } as const;
  await run([
    { ...count, place: 1, value: 1 }, // keeps the unit's rows on the device
    { do: 'download', pause: true },
    { do: 'answer', how: 'list', ...at }, // the tree
    { do: 'take', ...at }, // the first page, with no count yet
    { do: 'switch unit', pause: true },
    { do: 'download', pause: true },
    { do: 'switch unit', pause: true },
    { ...count, place: 0, value: 3 },
    { do: 'upload', pause: true },
    { do: 'answer', how: 'list', request: 2, pause: true },
    ...Array.from({ length: 5 }, (): Timed => ({ do: 'answer', how: 'list', ...at })),
  ]);
});

test('a partial move leaves the rest though the download fails, and the model notices one that takes the whole row', async () => {
  const move = {
    do: 'move',
    row: 0,
    target: 6,
    cases: 1,
    eaches: 0,
    upload: 'list',
    request: 'answer',
    changesItsMind: false,
    syncsBetween: false,
  } as const;
  const sequence: Timed[] = [
    { do: 'count', place: 2, kind: 'cs', value: 3, how: 'search', pause: true },
    { ...move, downloadFails: true, pause: true },
  ];
  await run(sequence);

  const { moveProducts } = moves;
  const fault = jest.spyOn(moves, 'moveProducts').mockImplementation((unitId, rows, ...rest) =>
    moveProducts(
      unitId,
      rows.map(({ fiscalInventoryId: _week, ...row }) => row),
      ...rest,
    ),
  );
  await expect(run(sequence)).rejects.toThrow('the copy lacks 1/5');
  fault.mockRestore();
});

test('an unconfirmed row outlasts a download that skips it, because a deletion has shifted the pages', () =>
  run([
    { do: 'sync now', pause: false },
    { do: 'count', place: 4, kind: 'ea', value: 1, how: 'tablet', pause: false },
    { do: 'sync now', pause: false },
    {
      do: 'delete',
      row: 0,
      target: 0,
      cases: 0,
      eaches: 0,
      upload: 'some rows',
      request: 'never answered',
      downloadFails: false,
      changesItsMind: false,
      syncsBetween: false,
      pause: true,
    },
  ]));

test('what was counted before a closing stays there, also of a row whose new place is still to go up', () =>
  runAll([
    { do: 'count', place: 3, kind: 'ea', value: 1, how: 'tablet', pause: true },
    { do: 'upload and answer', how: 'list', isManual: false, pause: true },
    { do: 'reorder', level: 5, pause: true },
    {
      do: 'close',
      row: 0,
      target: 0,
      cases: 0,
      eaches: 0,
      upload: 'list',
      request: 'answer',
      downloadFails: true,
      changesItsMind: false,
      syncsBetween: false,
      pause: false,
    },
    { do: 'count', place: 3, kind: 'cs', value: 3, how: 'search', pause: false },
    { do: 'upload', pause: false },
  ]));
