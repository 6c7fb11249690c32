import { walk } from '../device/walk';

walk('someone reorders from the history, and looks at a rejection', async (device) => {
  await device.signIn('manager');
  await device.open('Order History');
  await device.press('PO# PO-SHORT');
  await device.focus('Free-range eggs, CS');
  await device.press('4', 'Free-range eggs, Reorder');
  await device.see(/^Cart, \$297\.50/);
  await device.press('Back');

  await device.press('Filter', /^ORDER STATUS/, 'Partly received', 'FILTER');
  await device.press('PO# PO-BRUISED', /^Details/, 'Close', /3 Images$/);
  await device.see('Rejection Images, 3');
});
