import type { FiscalWeek, InventoryProductPage } from '#/api/inventory';
import { questions, shownToast, withdrawQuestions } from '#/foundation/messages';
import { getItem } from '#/foundation/storage';
import { openDb } from '#/offline/db';
import { checkDatabaseVersion, ProductRow } from '#/offline/schema';
import { downloadInventory, flushCounts, resumeAutoSync } from '#/offline/sync/sync';
import { recordCount } from '#/offline/recordCount';
import { getFiscalId, keepWeek, loadWeek } from '#/session/fiscalWeek';
import { loadDashboard } from '#/session/dashboard';
import { continueSignIn, signInToUnit } from '#/session/signIn/signIn';
import { clearDevice } from '#/session/signIn/signOut';
import { switchUnit } from '#/session/signIn/switchUnit';
import { isInventoryOpenedFromDrawer, toggleInvAutoSyncEnableState } from '#/store/inventoryActions';
import { accountIdsOf } from '#/store/read';
import { store } from '#/store/store';

import { products as catalog } from '../../../../service/model/catalog';
import { fiscalWeeks } from '../../../../service/model/fiscalWeeks';
import { connect, demoService, failed } from '../../../../test/demoService';
import { coveringWork } from '../loader';
import { createInventorySession, enterWeek } from './inventorySession';

// A count arrives in the week that it was made for, and in no other; and a sync reports once how it ended.

const kiosk = { unitId: 1102, unitName: 'Pier Kiosk', unitCode: 'PK-02' };
const school = { unitId: 2202, unitName: 'Northfield School Kitchen', unitCode: 'NS-12' };
const place = { productId: catalog.coffee.id, classificationId: 0, unitId: kiosk.unitId };
const [, present, next] = fiscalWeeks() as [FiscalWeek, FiscalWeek, FiscalWeek];
const [uploads, products, weeks] = ['/updateInventory', '/productsWithAccounts', '/fiscalWeekDates'];

const db = openDb();
const session = createInventorySession({ reportsUnsentCounts: true, renewsSummary: false });
let service: ReturnType<typeof demoService>;
let toasts: (string | undefined)[] = [];
shownToast.subscribe(() => toasts.push(shownToast.get()?.text));

jest.useFakeTimers({ doNotFake: ['Date', 'nextTick', 'setImmediate', 'queueMicrotask'] });
const wait = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(async () => {
  connect(true);
  service = demoService();
  const tables = await db.all<{ name: string }>(`SELECT name FROM sqlite_master WHERE type = 'table'`);
  for (const { name } of tables) await db.run(`DROP TABLE ${name}`);
  await signInAnew();
  await checkDatabaseVersion();
  await loadDashboard();
  await open();
  await wait(10);
  withdrawQuestions();
  toasts = [];
});

async function signInAnew() {
  clearDevice();
  await continueSignIn('password', await service.signIn('relief'));
  await signInToUnit(kiosk);
}

function open() {
  store.dispatch(isInventoryOpenedFromDrawer(true));
  return session.arrive();
}

const count = (cases: number) => recordCount(place, 'cs', cases, 'tablet');

async function onDevice() {
  const sql = 'SELECT * FROM product_details WHERE productId = ? AND unitId = ?';
  return (await db.all<ProductRow>(sql, [place.productId, place.unitId]))[0]?.caseInventoryCount;
}

/** In the present week and in the next. */
async function atService() {
  const headers = { 'X-Authorization': `Bearer ${await getItem('accessToken')}` };
  const body = JSON.stringify({ selectedAccountIds: accountIdsOf(store.getState(), true) });
  return Promise.all(
    [present, next].map(async ({ fiscalInventoryId }) => {
      const query = `unitId=${place.unitId}&page=0&fiscalInventoryId=${fiscalInventoryId}`;
      const address = `/inventory/v1/api/inventory${products}?${query}`;
      const page: InventoryProductPage = await (
        await fetch(address, { method: 'POST', headers, body })
      ).json();
      return page.content.find(({ productId }) => productId === place.productId)?.caseInventoryCount;
    }),
  );
}

const presentIsClosed = {
  [weeks]: { status: 200, body: [{ ...present, inventoryStatus: 'CLOSED' }, next] },
};

describe('counts for the next week that were unsent at the sign-out', () => {
  beforeEach(async () => {
    await session.changeWeek(next);
    await count(7);
    await signInAnew();
  });

  test('go into that week, and the present one is shown', async () => {
    await loadDashboard();
    await open();
    expect(await atService()).toEqual([null, 7]);
    expect([getFiscalId(), await onDevice()]).toEqual([present.fiscalInventoryId, null]);
  });

  test('go into that week before any is chosen', async () => {
    store.dispatch(toggleInvAutoSyncEnableState(false));
    await resumeAutoSync();
    await loadDashboard();
    expect(await atService()).toEqual([null, 7]);
  });

  test.each([weeks, uploads, products])('keep their week on the screen while %s fails', async (request) => {
    service.faults = { [request]: failed };
    await loadDashboard();
    await open();
    expect([getFiscalId(), await onDevice()]).toEqual([next.fiscalInventoryId, 7]);
    service.faults = {};
    await open();
    expect(await atService()).toEqual([null, 7]);
  });
});

describe('counts for a week that has been closed meanwhile', () => {
  const refusal = `fiscalInventoryId=${present.fiscalInventoryId}`;
  beforeEach(() => count(7));

  test('stay out of the next week, also when its copy comes first', async () => {
    service.faults = presentIsClosed;
    await loadDashboard();
    expect(await downloadInventory(kiosk.unitId)).toBe(true);
    expect([getFiscalId(), await onDevice()]).toEqual([next.fiscalInventoryId, null]);
    await open();
    expect(await atService()).toEqual([7, null]);
  });

  test.each([
    { name: 'an arrival', exchange: open },
    { name: 'a manual sync', exchange: session.manualSync },
  ])(
    'refused at $name, are told of, hold nobody up, and go up once it is open again',
    async ({ exchange }) => {
      service.faults = { ...presentIsClosed, [refusal]: failed };
      await exchange();
      await wait(10);
      expect(questions.get()).toMatchObject([{ title: 'Fiscal Week Closed' }]);
      expect(toasts).not.toContain('Your data has been synced');
      expect([getFiscalId(), await onDevice()]).toEqual([next.fiscalInventoryId, null]);

      withdrawQuestions();
      await count(2);
      expect(await session.manualSync()).toBe(true);
      expect(await switchUnit(school)).toEqual({ switched: true });
      await signInAnew();
      expect(questions.get()).toEqual([]);

      service.faults = {};
      await loadDashboard();
      await open();
      expect(await atService()).toEqual([7, 2]);
      expect(await flushCounts()).toBe('none');
    },
  );
});

test.each([
  { name: 'a device that knows the week of its copy', forget: 'SELECT 1' },
  { name: 'one that was never told', forget: 'DROP TABLE IF EXISTS week_details' },
])('a change of week that broke off leaves rows and week together: $name', async ({ forget }) => {
  await db.run(forget);
  keepWeek(next); // and the app ends before the download does
  connect(false);
  await open();
  expect(getFiscalId()).toBe(present.fiscalInventoryId);
  await count(7);
  connect(true);
  await open();
  expect(await atService()).toEqual([7, null]);
});

async function waitForWeek() {
  void enterWeek(kiosk.unitId);
  while (coveringWork.get()) await wait(1);
}

test.each([failed, 'no answer'] as const)(
  'whoever waits for the next week can go on in theirs when its rows do not come: %p',
  async (fault) => {
    await count(7);
    await flushCounts();
    service.faults = { ...presentIsClosed, [products]: fault };
    await loadWeek(kiosk.unitId);
    await waitForWeek();
    expect(toasts).toEqual(['Data Sync Failed']);
    expect([getFiscalId(), await onDevice()]).toEqual([present.fiscalInventoryId, 7]);

    service.faults = presentIsClosed;
    await wait(180);
    await open();
    expect([getFiscalId(), await onDevice()]).toEqual([next.fiscalInventoryId, null]);
    expect(await atService()).toEqual([7, null]);
  },
);

test('who waits for the next week counts on in theirs as soon as the connection is lost', async () => {
  await count(7);
  await flushCounts();
  service.faults = { ...presentIsClosed, [products]: 'no answer' };
  await loadWeek(kiosk.unitId);
  void enterWeek(kiosk.unitId);
  await wait(5);
  expect(coveringWork.get()).toBe(1);
  connect(false);
  await wait(2);
  expect([coveringWork.get(), getFiscalId(), await onDevice()]).toEqual([0, present.fiscalInventoryId, 7]);
  connect(true);
  service.faults = presentIsClosed;
  await wait(180);
  await open();
  expect([getFiscalId(), await onDevice()]).toEqual([next.fiscalInventoryId, null]);
});

test('the next week is entered also where its rows take over a minute', async () => {
  service.faults = presentIsClosed;
  const answer = global.fetch;
  let isAsked = false;
  global.fetch = async (address, options) => {
    if (String(address).includes(products) && !isAsked) {
      isAsked = true;
      await wait(70);
    }
    return answer(address, options);
  };
  await loadWeek(kiosk.unitId);
  void enterWeek(kiosk.unitId);
  while (coveringWork.get()) await wait(0.01); // faster, the clock would run out while the service works
  expect([getFiscalId(), toasts]).toEqual([next.fiscalInventoryId, []]);
});

test.each([
  { name: 'succeeds', faults: {}, notice: 'Your data has been synced' },
  { name: 'fails', faults: { [products]: failed }, notice: 'Data Sync Failed' },
])('an arrival with counts has one notice when its download $name', async ({ faults, notice }) => {
  await count(7);
  service.faults = faults;
  const slow = createInventorySession({
    reportsUnsentCounts: true,
    renewsSummary: false,
    afterSummary: () => wait(5),
  });
  store.dispatch(isInventoryOpenedFromDrawer(true));
  await slow.arrive();
  await wait(10);
  expect(toasts).toEqual([notice]);
});
