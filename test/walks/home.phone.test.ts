import { act } from '@testing-library/react-native/pure';

import { navigation } from '#/components/navigation';

import { walk } from '../device/walk';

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
