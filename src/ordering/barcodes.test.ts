/*
 * Runs the barcode memory against the real store and device storage, with a simulated clock. An
 * assignment is found by user, unit and barcode together, so the tests switch user and unit
 * between saving and looking up.
 */
import { clearFullStorage, getJson } from '#/foundation/storage';
import { saveUserDetails } from '#/store/dashboardActions';
import { changeUnit } from '#/store/inventoryActions';
import { store } from '#/store/store';

import { getAssignedBarcodeProduct, saveAssignedBarcode } from './barcodes';

const work = (credentialId: number, unitId: number) => {
  const unit = { unitName: 'North', unitCode: 'N' };
  store.dispatch(saveUserDetails({ ...unit, unitId: String(unitId), credentialId }));
  store.dispatch(changeUnit({ ...unit, unitId }));
};
const minutes = (count: number) => jest.advanceTimersByTime(count * 60_000);

const normal = { type: 'NormalSearch', productId: null };
const cached = (productId: number) => ({ type: 'CacheSearch', productId });

beforeEach(async () => {
  // The clock moves only by `minutes`, while the callbacks that awaited storage calls may rely on
  // still run by themselves.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  await clearFullStorage();
  work(1, 7);
});
afterEach(() => jest.useRealTimers());

test('a barcode finds the product that it was just assigned to, for this user in this unit', async () => {
  expect(await getAssignedBarcodeProduct('0123')).toEqual(normal);
  await saveAssignedBarcode('0123', 55);
  expect(await getAssignedBarcodeProduct('0123')).toEqual(cached(55));
  expect(await getAssignedBarcodeProduct('9999')).toEqual(normal);
  work(1, 8);
  expect(await getAssignedBarcodeProduct('0123')).toEqual(normal);
  work(2, 7);
  expect(await getAssignedBarcodeProduct('0123')).toEqual(normal);
});

test('after five minutes the barcode is forgotten, everywhere and alone', async () => {
  work(1, 8);
  await saveAssignedBarcode('0123', 44);
  work(1, 7);
  await saveAssignedBarcode('0123', 55);
  // An age of exactly 300,000 ms still counts as remembered, because the limit is inclusive.
  minutes(5);
  expect(await getAssignedBarcodeProduct('0123')).toEqual(cached(55));
  await saveAssignedBarcode('4567', 66);
  minutes(1);
  // This lookup also cleans up: it drops the expired barcode for every unit, so unit 8's entry
  // goes too. 4567, one minute old, stays.
  expect(await getAssignedBarcodeProduct('0123')).toEqual(normal);
  expect(await getJson('assignedBarcodes')).toEqual([
    expect.objectContaining({ barcode: '4567', productId: 66 }),
  ]);
});
