import { walk } from '../device/walk';

walk('someone receives a delivery, and adds what nobody ordered', async (device) => {
  await device.signIn('manager');
  await device.open('Receiving');
  await device.press('Create Receipt', /^Select Account/, 'Done', 'Close');
  await device.press(/PO-TRUCK$/, 'Details', 'Whole milk, cs, plus');

  // The press on the tab leaves the focus in the price field: it is saved all the same.
  await device.type('Whole milk, cs, price', '19.5');
  await device.press(/^Additional Charges/);
  await device.type('Tax, amount', '3');
  await device.type('Miscellaneous Name 1', 'Pallets');
  await device.see('$34.50');
  await device.press(/^Items/, 'Whole milk, more', 'Change Delivery Date', 'CANCEL');
  await device.see('$19.50'); // the line's total

  await device.press('Scan barcode');
  await device.scan('2000007777774');
  await device.press('None of these items are correct', 'DONE', 'CANCEL', 'Plus');
  await device.type(/^Search by Item/, 'ketchup', { submit: true });
  await device.press(/^Ketchup.*, cs, plus$/, 'ADD ITEMS');
  await device.toast('1 new item has been added');
});
