import { walk } from '../device/walk';

walk('someone replaces a product, takes that back and approves', async (device) => {
  await device.signIn('manager');
  await device.open('Order Approvals, 12');
  await device.press('Filter', /^ORDERED BY/, 'Elena Ortiz', 'FILTER');
  await device.press(/^Catering event/, 'Whole milk, Replace', 'Search');
  await device.type('Search', 'ketchup', { submit: true });
  await device.press('Ketchup, CS, plus', 'REPLACE');
  await device.type(/^REASON FOR/, 'Cheaper');
  await device.press('SAVE REPLACEMENT', 'Ketchup, Cancel Replacement');
  await device.focus('Whole milk, CS');
  await device.press('APPROVE');
  await device.see('Approve Confirmation');
  await device.press('YES');
  await device.see('No pending orders');
});
