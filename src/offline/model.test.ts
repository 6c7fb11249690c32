import * as fc from 'fast-check';

import { store } from '#/store/store';

import { Held, keyOf } from '../../test/heldService';
import * as storage from '../../test/memoryStorage';
import { connect, enterUnit, idle, testSync, unitNow } from '../../test/testSync';
import * as copy from './replaceInventory';
import { openDb } from './db';
import * as marks from './syncStamps';
import { CountKind, updateProductSequence } from './products';
import { checkDatabaseVersion, ProductRow } from './schema';
import { recordCount } from './totals';
import * as unsent from './unsent';

// Someone counts while everything goes wrong, in random order. After every step the device shows what was last entered;
// when all has settled, the service holds it. `npm run soak` makes many thousands of runs of it.

jest.mock('#/foundation/storage', () => jest.requireActual('../../test/memoryStorage'));

const runs = Number(process.env.RUNS ?? 300);
const seed = Number(process.env.SEED ?? Date.now() % 2 ** 31);
jest.setTimeout(Math.max(60_000, runs * 200));

const db = openDb();

beforeAll(async () => {
  await checkDatabaseVersion();
  await db.run('PRAGMA synchronous = OFF'); // durability has a test of its own
  await db.run('PRAGMA journal_mode = MEMORY');
  await db.run('PRAGMA locking_mode = EXCLUSIVE');
});

const places = [
  { productId: 1, classificationId: 0 },
  { productId: 2, classificationId: 0 },
  { productId: 1, classificationId: 5 },
  { productId: 3, classificationId: 5 },
  { productId: 4, classificationId: 5 },
];
const unitIds = [7, 8] as const;

type Plain = 'upload' | 'download' | 'reconnect' | 'restart' | 'sign out and in' | 'switch unit';
type Step =
  | { do: 'count'; place: number; kind: CountKind; value: number | null; how: 'tablet' | 'search' }
  | { do: 'reorder'; place: number; to: number }
  | { do: Plain }
  | { do: 'take' | 'refuse'; request: number }
  | { do: 'answer'; request: number; how: 'list' | 'empty list' | 'reset' }
  | { do: 'wait'; seconds: number };
/** Without a pause the next step comes while this one is still at work. */
type Timed = Step & { pause: boolean };

const index = fc.nat({ max: 20 });
const only = (...names: Plain[]) => fc.record({ do: fc.constantFrom(...names) });
const step = fc.oneof(
  {
    weight: 6,
    arbitrary: fc.record({
      do: fc.constant('count' as const),
      place: index,
      kind: fc.constantFrom<CountKind>('cs', 'ea'),
      value: fc.oneof(fc.nat({ max: 9 }), fc.constantFrom(null, 2.5)),
      how: fc.constantFrom('tablet' as const, 'search' as const),
    }),
  },
  {
    weight: 1,
    arbitrary: fc.record({ do: fc.constant('reorder' as const), place: index, to: fc.nat({ max: 9 }) }),
  },
  { weight: 3, arbitrary: only('upload') },
  { weight: 3, arbitrary: only('download') },
  { weight: 2, arbitrary: only('reconnect', 'restart', 'sign out and in', 'switch unit') },
  {
    weight: 2,
    arbitrary: fc.record({ do: fc.constantFrom('take' as const, 'refuse' as const), request: index }),
  },
  {
    weight: 9,
    arbitrary: fc.record({
      do: fc.constant('answer' as const),
      request: index,
      how: fc.oneof(
        { weight: 4, arbitrary: fc.constant('list' as const) },
        { weight: 1, arbitrary: fc.constantFrom('empty list' as const, 'reset' as const) },
      ),
    }),
  },
  {
    weight: 2,
    arbitrary: fc.record({ do: fc.constant('wait' as const), seconds: fc.constantFrom(3, 61, 181) }),
  },
);
const steps: fc.Arbitrary<Timed[]> = fc.array(
  fc.tuple(step, fc.boolean()).map(([what, pause]): Timed => ({ ...what, pause })),
  { minLength: 5, maxLength: 40 },
);

const columnOf = (entered?: string) =>
  entered === 'order' ? 'sequenceNumber' : entered === 'cs' ? 'caseInventoryCount' : 'eachInventoryCount';

async function run(sequence: readonly Timed[]) {
  const device = await testSync(places);
  const { service } = device;
  device.sync.startSync();
  await idle();
  const expected = new Map<string, number | null>();
  const held = (request: number): Held | undefined => service.held[request % (service.held.length || 1)];

  async function take(what: Step) {
    switch (what.do) {
      case 'count': {
        const place = places[what.place % places.length]!;
        const unitId = unitNow();
        void recordCount({ ...place, unitId }, what.kind, what.value, what.how).then(
          (isStored) => isStored && expected.set(`${unitId}/${keyOf(place)}/${what.kind}`, what.value),
        );
        return;
      }
      case 'reorder': {
        const { productId, classificationId } = places[what.place % places.length]!;
        const unitId = unitNow();
        void marks.editMark().then(async (mark) => {
          await updateProductSequence(db, what.to, productId, classificationId, mark, unitId);
          const where = 'WHERE productId = ? AND classificationId = ? AND unitId = ? AND sequenceNumber = ?';
          const values = [productId, classificationId, unitId, what.to];
          if ((await db.all(`SELECT 1 FROM product_details ${where}`, values)).length)
            expected.set(`${unitId}/${productId}/${classificationId}/order`, what.to);
        });
        return;
      }
      case 'upload':
        return void device.sync.flushCounts({ force: true, offlineReport: true });
      case 'download':
        return void device.sync.downloadInventory(unitNow());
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
        const unitId = unitNow();
        void storage.clearFullStorage();
        store.dispatch({ type: 'CLEAR_STATES_0N_LOGOUT' });
        await idle();
        enterUnit(unitId);
        return device.sync.startSync();
      }
      case 'switch unit':
        enterUnit(unitNow() === 7 ? 8 : 7);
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

  /** "Not counted" goes up as 0, so it can come back as 0. */
  const agrees = (count: number | null | undefined, entered: number | null) =>
    entered === null ? !count : count === entered;

  async function check(after: string) {
    const rows = await db.all<ProductRow>('SELECT * FROM product_details');
    const onDevice = new Map(rows.map((row) => [`${row.unitId}/${keyOf(row)}`, row]));
    for (const [key, entered] of expected) {
      const [unitId, productId, classificationId, kind] = key.split('/');
      const column = columnOf(kind);
      const row = onDevice.get(`${unitId}/${productId}/${classificationId}`);
      const atService = service.stored.get(Number(unitId))?.get(`${productId}/${classificationId}`);
      const where = row ? 'on the device' : 'dropped from the device, at the service';
      const count = (row ?? atService)?.[column];
      if (!agrees(count, entered))
        throw new Error(`${after}: ${key} is ${count} ${where}, entered was ${entered}`);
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
  await device.wait(200); // whatever was left without an answer ends
  for (const unitId of unitIds) {
    enterUnit(unitId);
    for (const work of [
      () => device.sync.flushCounts({ force: true }),
      () => device.sync.downloadInventory(unitId),
    ]) {
      void work();
      await device.answerAll();
    }
    await check('settled');
    const unsent = await db.all('SELECT 1 FROM product_details WHERE unitId = ? AND unixTimeStamp > 0', [
      unitId,
    ]);
    if (unsent.length) throw new Error(`${unsent.length} rows stay unsent`);
  }
  await checkTotals();
  for (const [key, entered] of expected) {
    const [unitId, productId, classificationId, kind] = key.split('/');
    const atService = service.stored.get(Number(unitId))?.get(`${productId}/${classificationId}`);
    const count = atService?.[columnOf(kind)];
    if (!agrees(count, entered))
      throw new Error(`The service holds ${count} for ${key}, entered was ${entered}`);
  }
  device.sync.stopSync();
}

test(`no count is lost in ${runs} random runs`, async () => {
  console.info(`SEED=${seed}`);
  await fc.assert(fc.asyncProperty(steps, run), { numRuns: runs, seed });
});

// The model proves itself: it fails with each of these faults.

const { saveUpdatedProducts } = unsent;
const { replaceInventory } = copy;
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
  'edits without a mark': () => jest.spyOn(marks, 'markFrom').mockReturnValue(0),
};

test.each(Object.entries(faults))('the model notices %s', async (_, putIn) => {
  const fault = putIn();
  const { failed } = await fc.check(fc.asyncProperty(steps, run), {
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
