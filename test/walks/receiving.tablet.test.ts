import { walk } from '../device/walk';

walk('someone filters the deliveries, receives one, and adds what nobody ordered', async (device) => {
  await device.signIn('manager');
  await device.open('Receiving');
  await device.press('Filter', 'FILTER', 'Create Receipt', 'CANCEL');
  await device.press(/PO-TRUCK$/, 'Whole milk, cs, plus');
  await device.type('Whole milk, temperature', '41');
  await device.press('Whole milk, temperature, Fahrenheit', 'Celsius (°C)');
  await device.see('20.00'); // the cases received, in the totals
  await device.press('Whole milk, Change Delivery Date', 'CANCEL', 'Scan barcode');
  await device.scan('0400001234563');
  await device.press('NO', /^Additional Charges/, 'Plus');
  await device.type(/^Search by Item/, 'ketchup', { submit: true });
  await device.press(/^Ketchup.*, cs, plus$/, 'ADD ITEMS');
  await device.toast('1 new item has been added');
});
