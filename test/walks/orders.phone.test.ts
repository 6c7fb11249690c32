import { walk } from '../device/walk';

walk('someone reorders from the history, and looks at a rejection', async (device) => {
  await device.signIn('manager');
  await device.open('Order History');
  await device.press('PO# PO-SHORT');
  await device.type('Free-range eggs, CS', '2');
  await device.press('Free-range eggs, Reorder');
  await device.see(/^Cart, \$297\.50/);
  await device.press('Back');

  await device.type('Search', 'BRUISED', { submit: true });
  await device.press('PO# PO-BRUISED', /^Details/, /Rejected Notes$/, 'OK', /3 Images$/);
  await device.control('Rejection Images, 3');
});
