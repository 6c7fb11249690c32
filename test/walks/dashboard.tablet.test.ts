import { walk } from '../device/walk';

walk('someone reviews the contact details, and opens accounts and announcements', async (device) => {
  await device.press('Login With Username');
  await device.type('Username', 'reviewer');
  await device.type('Password', 'demo');
  await device.press('LOGIN');
  await device.type('Phone Number', '555-0100');
  await device.press('Update');
  await device.see(/^Week:/);
  await device.press('Close', 'Close', 'Accounts');
  await device.control('All Accounts');
  await device.press('Close', 'Notifications');
  await device.control('Mark All As Read');
});
