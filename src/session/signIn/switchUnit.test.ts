/*
 * Switches from a kiosk with an unsent count to a school, against the demo service and the offline
 * database. Each case breaks one request, then compares the store, the stored unit and token, and
 * the kiosk's rows: they must all belong to the same unit, whichever way the switch ended. After a
 * successful switch the test goes back to the kiosk, to see that the count had reached the
 * service.
 */
import { getItem } from '#/foundation/storage';
import { openDb } from '#/offline/db';
import { checkDatabaseVersion, ProductRow } from '#/offline/schema';
import { downloadInventory } from '#/offline/sync/sync';
import { recordCount } from '#/offline/recordCount';
import { toggleInvAutoSyncEnableState } from '#/store/inventoryActions';
import { asList } from '#/store/read';
import { store } from '#/store/store';

import { connect, demoService, failed, Fault } from '../../../test/demoService';
import { loadDashboard } from '../dashboard';
import { continueSignIn, signInToUnit } from './signIn';
import { switchUnit, SwitchResult } from './switchUnit';

const kiosk = { unitId: 1102, unitName: 'Pier Kiosk', unitCode: 'PK-02' };
const school = { unitId: 2202, unitName: 'Northfield School Kitchen', unitCode: 'NS-12' };

const db = openDb();
/**
 * The fixed order makes the first row the same product before the switch and after the return.
 */
const rowsOf = (unitId: number) =>
  db.all<ProductRow>('SELECT * FROM product_details WHERE unitId = ? ORDER BY productId', [unitId]);

let service: ReturnType<typeof demoService>;

// The toasts that follow an upload by seconds concern nobody here.
jest.useFakeTimers({ doNotFake: ['Date', 'nextTick', 'setImmediate', 'queueMicrotask'] });
beforeAll(() => checkDatabaseVersion());

/** Someone has counted three cases of the first product at the kiosk, with automatic sync off. */
beforeEach(async () => {
  // One test below disconnects and doesn't reconnect.
  connect(true);
  service = demoService();
  await db.run('DELETE FROM product_details');
  await continueSignIn('password', await service.signIn('relief'));
  await signInToUnit(kiosk);
  await loadDashboard();
  expect(await downloadInventory(kiosk.unitId)).toBe(true);
  // Keeps the count on the device until switchUnit forces the upload. A granted switch turns
  // automatic sync on again, which is checked below.
  store.dispatch(toggleInvAutoSyncEnableState(false));
  const [{ productId, classificationId } = { productId: 0, classificationId: 0 }] = await rowsOf(
    kiosk.unitId,
  );
  await recordCount({ productId, classificationId, unitId: kiosk.unitId }, 'cs', 3, 'tablet');
  // Drops the requests of the preparation, so that `asked` holds only what the test itself causes.
  service.asked = [];
});

type Case = {
  name: string;
  faults?: Partial<Record<string, Fault>>;
  result: SwitchResult;
  /** Of the kiosk's counts, on the device. */
  rowsStay: boolean;
};

/**
 * For failures up to the granting of the new unit: the kiosk stays current and its rows stay on
 * the device.
 */
const stays = (message: SwitchResult['message']) => ({
  result: { switched: false, message },
  rowsStay: true,
});
/**
 * The accounts are loaded after the unit has become current, so their failure brings a message but
 * doesn't undo the switch.
 */
const wentWrong = { switched: true, message: 'somethingWentWrong' } as const;

// When the new unit is refused, the count has already been uploaded, yet the rows stay:
// dropOtherUnits runs only after impersonate has succeeded. Failed login info gives no message,
// because switchUnit doesn't wait for loadRest.
test.each<Case>([
  { name: 'everything is answered', result: { switched: true }, rowsStay: false },
  { name: 'the upload is refused', faults: { '/updateInventory': failed }, ...stays('dataSyncFailed') },
  {
    name: 'the connection is lost at the upload',
    faults: { '/updateInventory': 'connection lost' },
    ...stays('dataSyncFailed'),
  },
  { name: 'the new unit is refused', faults: { '/impersonateUnit': failed }, ...stays('somethingWentWrong') },
  { name: 'the accounts fail', faults: { '/accounts': failed }, result: wentWrong, rowsStay: false },
  {
    name: 'the login info fails',
    faults: { '/zrLoginInfo': failed },
    result: { switched: true },
    rowsStay: false,
  },
])(
  '$name: no count is lost, and no unit shows what belongs to another',
  async ({ faults = {}, ...expected }) => {
    service.faults = faults;
    // Taken before the switch: a failed one must leave the same token and the very same accounts
    // object.
    const [former, accounts] = [await getItem('accessToken'), store.getState().dashBoardReducer.accounts];
    expect(await switchUnit(school)).toEqual(expected.result);

    const { inventoryReducer, dashBoardReducer } = store.getState();
    const { switched } = expected.result;
    const unit = switched ? school : kiosk;
    expect(inventoryReducer.selectedUnit).toEqual(unit);
    expect(JSON.parse((await getItem('unitData')) ?? '')).toEqual(unit);
    // The grant brings new tokens, so the token changes exactly when the unit does.
    expect((await getItem('accessToken')) === former).toBe(!switched);
    expect(inventoryReducer).toMatchObject({ upsyncInProgress: false, autoSyncEnabled: switched });

    const names = asList(dashBoardReducer.accounts).map(({ accountCode }) => accountCode);
    // If the accounts fail, the list must be empty rather than still show the kiosk's.
    if (switched) expect(names).toEqual(faults['/accounts'] ? [] : ['PW-5', 'OWN']);
    else expect(dashBoardReducer.accounts).toBe(accounts);

    const counted = (await rowsOf(kiosk.unitId))[0];
    if (!expected.rowsStay) expect(counted).toBeUndefined();
    else expect(counted).toMatchObject({ caseInventoryCount: 3 });
    // What has left the device has arrived.
    service.faults = {};
    // The kiosk's rows are gone from the device by now, so the three cases can only come back from
    // the service.
    if (switched) {
      await signInToUnit(kiosk);
      await loadDashboard();
      await downloadInventory(kiosk.unitId);
      expect((await rowsOf(kiosk.unitId))[0]).toMatchObject({ caseInventoryCount: 3 });
    }
  },
);

test('a tap on the current unit, and one without a connection, send nothing', async () => {
  expect(await switchUnit(kiosk)).toEqual({ switched: false });
  connect(false);
  expect(await switchUnit(school)).toEqual({ switched: false, message: 'offlineMessage' });
  expect(service.asked).toEqual([]);
  // switchUnit sets this before its checks, so even a tap that leads nowhere leaves it true.
  expect(store.getState().dashBoardReducer.fetchDataAfterUnitChange).toBe(true);
});

test('a second tap does not disturb the switch that is on its way', async () => {
  // Not awaited: the first call sets `running` before its first await, so the second is turned
  // away at once.
  const first = switchUnit(school);
  expect(await switchUnit(school)).toEqual({ switched: false, message: 'dataSyncMessage' });
  expect(await first).toEqual({ switched: true });
});
