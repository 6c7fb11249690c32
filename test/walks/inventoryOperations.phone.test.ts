import { act } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';

import { navigation } from '#/components/navigation';
import { openDb } from '#/offline/db';
import { searchAllProducts } from '#/offline/products';

import { failed } from '../demoService';
import { walk } from '../device/walk';

const milk = 'Whole milk, CS';
const barcode = '2000001000205';

walk('someone finds, moves, removes and adds a product, sets the reminder and closes', async (device) => {
  await device.signIn('innkeeper');
  await device.open('Manage Inventory');
  await device.control(/^Walk-in cooler, \d/);

  await device.press('Scan barcode');
  await device.scan(barcode);
  await device.type(milk, '5');
  await device.press(
    'Whole milk, More',
    'Move Item',
    'Freezer, Expand',
    'Bread',
    `${milk}, plus`,
    'MOVE ITEM',
  );
  await device.press('Freezer>Bread');
  await device.see('Whole milk');
  await device.press('Back');
  await device.see('All Locations');
  await device.press('Back');

  // The second press sends what the first has taken off, and takes nothing off again.
  await device.control('Sync now');
  const rows = () => searchAllProducts(openDb(), 1, barcode);
  const data = await rows();
  act(() => navigation.navigate('RemoveInventory', { data, searchText: barcode }));
  device.service.faults.updateInventory = failed;
  await device.press(`${milk}, plus`, 'REMOVE & NEXT');
  await device.toast('Something went wrong. Please try again.');
  await device.see('4\u200B/CS');
  device.service.faults = {};
  await device.press('REMOVE & FINISH');
  await device.toast('The inventory has been updated.');
  expect(await rows()).toMatchObject(
    [3, 1].map((caseInventoryCount) => ({ caseInventoryCount, unixTimeStamp: 0 })),
  );

  act(() => navigation.navigate('InvnetoryGlobalSearch'));
  await device.type('Search items', barcode);
  await device.press(/Top shelf/);
  await device.see('1 item');
  await device.press('Back');
  await device.see('All Locations');
  await device.press('Back');

  await device.press(/^Terrace, \d/, 'Plus', 'Add Off-catalog item');
  const entries = { 'Customer Number': 'JAM-7', 'Item Description': 'Quince jam', UOM: 'CS', Price: '0.50' };
  for (const [name, text] of Object.entries(entries)) await device.type(name, text, { submit: true });
  await device.press('ADD ITEM');
  await device.see('Quince jam');
  await device.press('Back');

  await device.press('Set Up Reminder', /^Next Scheduled/);
  await device.pickDate(new Date(Date.now() + 3 * 86_400_000));
  if (Platform.OS === 'ios') await device.press('Done');
  await device.press(/^Reminder Frequency/, 'Done', /^Repeat Every/, 'MON', 'SAVE');

  await device.press('CLOSE INVENTORY');
  await device.type('Notes', 'All counted');
  await device.press('CLOSE INVENTORY');
  await device.see(/^Last Closed Inventory/);
});
