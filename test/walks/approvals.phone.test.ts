import { walk } from '../device/walk';

walk('someone replaces a product, writes notes and approves', async (device) => {
  await device.signIn('manager');
  await device.open('Order Approvals, 12');

  // Back and APPROVE leave the focus in the note: it is saved all the same.
  await device.press(/^Weekend brunch/, 'Whole milk, More', 'Add Item Notes');
  await device.type('NOTES', 'Cold');
  await device.press('Back');
  await device.toast('Item notes have been added');

  await device.press(/^Weekend brunch/, 'Whole milk, More', 'Replace Item');
  await device.type('Search', 'ketchup', { submit: true });
  await device.press('Ketchup, CS, plus', 'Ketchup, REPLACE', 'SAVE REPLACEMENT');
  await device.see('PREVIOUS ITEM');
  await device.type('NOTES', '');
  await device.press('APPROVE', 'NO');
  await device.toast('Item notes have been deleted');
  await device.press('APPROVE', 'YES');
  await device.see('Pending Orders (11)');
});
