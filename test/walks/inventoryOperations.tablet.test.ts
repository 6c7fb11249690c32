import { act } from '@testing-library/react-native/pure';

import { navigation } from '#/components/navigation';

import { walk } from '../device/walk';

// The three forms by their routes: they are the same panels that the inventory's home draws.

walk('someone adds an item, sets the reminder and closes the inventory', async (device) => {
  await device.signIn('counter');

  const classificationDetails = { classificationId: 0, classificationName: null };
  act(() => navigation.navigate('AddOffCatalogItem', { classificationDetails, sequenceNumber: 1 }));
  const entries = { 'Customer Number': 'JAM-7', 'Item Description': 'Quince jam', UOM: 'CS', Price: '0.50' };
  for (const [name, text] of Object.entries(entries)) await device.type(name, text, { submit: true });
  await device.press('ADD ITEM');
  await device.see('Off-catalog item has been added');

  act(() => navigation.navigate('TakeReminder'));
  await device.press(
    /^Reminder Frequency/,
    'Specific Day of the Week',
    'Done',
    /^Repeat Every/,
    'MON',
    'Done',
  );
  await device.control('Repeat Every, MON');
  await device.press('SAVE');

  act(() => navigation.navigate('CloseInventory'));
  await device.press('Month End Inventory', 'CLOSE INVENTORY');
  await device.see('Inventory has been closed');
});
