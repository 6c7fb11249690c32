import { fireEvent } from '@testing-library/react-native/pure';

import { walk } from '../device/walk';

walk('someone signs in, counts a product, and finds it counted one level up', async (device) => {
  await device.signIn('counter');
  await device.open('Manage Inventory');
  await device.press(/^Walk-in cooler, \d/, /^Dairy, \d/, /^Top shelf, 0\//);
  await device.control(/^UNCOUNTED/);
  await device.type(/, CS$/, '2.5');

  await device.press('Sort By Sequence', 'Change Sequence', 'Done');
  // The second press comes before the loader covers the button.
  const back = await device.control('Back');
  for (const press of [{ nativeEvent: {} }, { nativeEvent: {} }]) fireEvent.press(back, press);
  await device.control(/^Top shelf, 1\//);

  await device.press('Scan barcode');
  await device.scan('4006381333931');
  await device.control('Back');
});
