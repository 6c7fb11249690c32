import { act, screen } from '@testing-library/react-native/pure';
import { ExpoSpeechRecognitionModule as recognizer } from 'expo-speech-recognition';

import { navigation } from '#/components/navigation';
import { isTablet } from '#/foundation/device';
import { getAccountIds } from '#/store/accounts';
import { unitIdOf } from '#/store/signedIn';

import type { Device } from '../device/walk';

// The same steps on both forms.

const milkCode = '2000001000205';
const box = /^Search for orderable items/;
const cameras = () => screen.UNSAFE_root.findAll((node) => String(node.type) === 'CameraView');
const searches = (device: Device) =>
  device.service.asked.filter(({ address }) => address.includes('productList/paged'));

/** Speaks to whoever has begun to listen last. */
function say(transcript: string, isFinal = true): void {
  const [, listener] = jest
    .mocked(recognizer.addListener)
    .mock.calls.findLast(([event]) => event === 'result')!;
  act(() => (listener as (event: object) => void)({ results: [{ transcript }], isFinal }));
}

export async function findInCatalog(device: Device): Promise<void> {
  await device.signIn('manager');

  // A camera reports its code several times before the next render.
  await device.press('Search', 'Scan barcode');
  await device.scan('2000009999990');
  await device.see('No Results Found');
  await device.press('Close');
  await device.control('Turn the light on');
  const before = searches(device).length;
  const read = cameras()[0]!.props.onBarcodeScanned;
  act(() => [1, 2, 3].forEach(() => read({ type: 'ean13', data: milkCode })));
  await device.see('Whole milk');
  expect(searches(device)).toHaveLength(before + 1);
  expect(cameras()).toHaveLength(0);
  await device.press('Back', 'Recent Barcode Scan Searches', 'Enter the barcode number');
  await device.type('Barcode number', '2000009999990');
  await device.press('SEARCH', 'ASSIGN BARCODE');
  await device.type(box, 'lemons', { submit: true });
  await device.control('Lemons, Mill Valley');
  await device.press('Back');
  await device.see('Barcode number');
  await device.press('Close');
  await device.control('Turn the light on');
  await device.press('Close');

  await device.press('Search', 'Text Search');
  await device.type(box, 'zzz', { submit: true });
  await device.press(isTablet ? 'Recent Searches' : 'Back');
  await device.control('zzz, 0 items');

  await device.press('Voice search');
  await device.see(/^Tell me/);
  say('green', false);
  await device.see('"green"');
  say('green tea, alder');
  await device.see('Green tea, Alder');
  await device.press('Back', 'Yes');
  await device.see(/^Tell me/);
  say('zzz');
  await device.press(...(isTablet ? ['Recent Voice Searches', 'Close'] : ['CANCEL']));
  await device.control('zzz, 0 items');
  await device.press('Back');
  await device.see(/^Hello/);

  act(() => navigation.navigate('Scanner'));
  await device.press('Close');
  await device.see(/^Hello/);
}

export async function findReplacement(device: Device): Promise<void> {
  const handedOn = {
    data: { accountId: Number(getAccountIds()[0]) },
    unitId: unitIdOf()!,
    productIds: [1],
  };
  act(() => navigation.navigate('SpeechToText', { moveToReplaceProducts: true, ...handedOn }));
  await device.see(/^Tell me/);
  say('40 00 20');
  await device.see('Replace Item');
  expect(navigation.getCurrentRoute()?.params).toEqual({ ...handedOn, searchedText: '400020' });
  await device.press('Close');
  await device.see(/^Hello/);
}

export async function findInInventory(device: Device): Promise<void> {
  await device.open('Manage Inventory');
  await device.control(/^Walk-in cooler/);
  await device.control('Sync now');
  act(() => navigation.navigate('globalSearchTextInv', { searchLocalDb: true }));
  await device.type('Search Items', 'zzz', { submit: true });
  await device.see('For better results, please:');
  await device.press('Scan barcode');
  await device.scan(milkCode);
  await device.see('Whole milk');
  await device.press('Back');
  await device.control('Turn the light on');
  await device.press('Close', 'Voice search');
  await device.see(/^Tell me/);
  say('2000 001 000 205');
  await device.see('Whole milk');
}
