import { walk } from '../device/walk';

walk('someone signs in, and opens the panels of the header', async (device) => {
  await device.signIn('buyer');
  await device.press('Accounts');
  await device.control('All Accounts');
});
