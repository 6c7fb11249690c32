import { act } from '@testing-library/react-native/pure';

import { navigation } from '#/components/navigation';
import { inputFocusRegistry } from '#/components/quantities/inputFocusRegistry';

import { walk } from '../device/walk';

walk('someone counts in the table, on a card and in a search, and removes stock', async (device) => {
  await device.signIn('counter');
  await device.open('Manage Inventory');
  await device.press(/^Select Fiscal Week/, /Post Date/);
  await device.press('OK');
  await device.type('Search locations', 'walk');
  await device.press(/^Walk-in cooler, \d/, 'Items');
  await device.focus('Chicken breast, CS');
  await device.press('5', 'Select All');
  expect(inputFocusRegistry.focused.get()).toBeNull();
  await device.press('Clear All');
  await device.control(/^Walk-in cooler, 95\/662/);

  await device.press('Chicken breast', 'Move', 'Terrace');
  await device.see('Move To Terrace');
  await device.press('Close', 'Cards', 'Chicken breast, CS, plus');
  await device.see('*Total $768.00');

  await device.press('Search');
  await device.type('Search items', '2000001000205');
  await device.press('Whole milk, CS, plus');
  await device.control(/^Walk-in cooler, 96\/662/);

  await device.press('ADD NEW', 'Add Unassigned Item', 'Wild rice', 'CANCEL');
  await device.press('Home', 'Manage Inventory', 'Set Up Reminder', 'Close', 'CLOSE INVENTORY', 'Close');
  await device.press('Remove Inventory');
  act(() => navigation.navigate('TabRemoveInventory', { data: [], searchText: '2000001000205' }));
  await device.press('Whole milk, CS, plus', 'REMOVE & FINISH');
  await device.toast('The inventory has been updated.');
});
