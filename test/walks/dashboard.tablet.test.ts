import { walk } from '../device/walk';

walk('someone signs in, and opens the accounts and the announcements from the header', async (device) => {
  await device.signIn('manager');
  await device.press('Accounts');
  await device.control('All Accounts');
  await device.press('Close', 'Notifications');
  await device.control('Mark All As Read');
});
