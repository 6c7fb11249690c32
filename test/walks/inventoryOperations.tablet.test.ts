import { walk } from '../device/walk';

walk('someone sets the reminder, closes the inventory and adds an item', async (device) => {
  await device.signIn('counter');
  await device.open('Manage Inventory');
  await device.control(/^Walk-in cooler, \d/);

  await device.press(
    'Set Up Reminder',
    /^Reminder Frequency/,
    'Specific Day of the Week',
    'Done',
    /^Repeat Every/,
    'MON',
    'Done',
  );
  await device.control('Repeat Every, MON');
  await device.press('SAVE');

  await device.press('CLOSE INVENTORY', 'Month End Inventory');
  await device.type('Inventory Closure By', 'Dai');
  await device.press('CLOSE INVENTORY');
  await device.toast('Inventory has been closed');

  await device.press(/^Terrace, \d/, 'ADD NEW', 'Add Off-catalog item');
  const entries = { 'Customer Number': 'JAM-7', 'Item Description': 'Quince jam', UOM: 'CS', Price: '0.50' };
  for (const [name, text] of Object.entries(entries)) await device.type(name, text, { submit: true });
  await device.press('ADD ITEM');
  await device.toast('Off-catalog item has been added');
});
