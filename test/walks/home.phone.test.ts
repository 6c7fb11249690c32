import { act } from '@testing-library/react-native/pure';
import * as secureStore from 'expo-secure-store';

import { navigation } from '#/components/navigation';
import { store } from '#/store/store';

import { changeNetwork } from '../device/network';
import { walk } from '../device/walk';

const read = jest.spyOn(secureStore, 'getItemAsync');

walk('someone looks at the web pages before a sign-in, and at all that the home leads to', async (device) => {
  await device.type('Company Access Code', 'harbour');
  await device.press('SUBMIT');
  await device.loadPage();
  await device.press('Back', 'Login With Username', 'Privacy Policy');
  await device.loadPage();
  await device.press('CLOSE');
  await device.type('Username', 'regional');
  await device.type('Password', 'demo');
  await device.press('LOGIN');
  await device.see(/^Hello/);

  // Each read is decrypted, on the one thread that all native modules share.
  const entries = read.mock.calls.map(([name]) => name);
  expect(entries).toEqual([...new Set(entries)]);

  // Android says so of every network that blocks its own probe.
  changeNetwork(false);
  expect(store.getState().main.isConnected).toBe(true);
  await device.press(/^Budget/);
  await device.see('Budget Status');
  await device.press('Back');
  await device.open(/^Notifications/);
  await device.press(/Holiday deliveries/, 'Close');
  await device.press('Back', 'Menu', /^Harbour Grill/, /^Pier Kiosk/, 'Back');
  await device.see(/^Hello/);

  for (const route of ['OrderFilter', 'OaFilter'] as const) {
    act(() => navigation.navigate(route));
    await device.press(/^ORDERED BY/, 'Close');
  }
  await device.see(/^Hello/);
});
