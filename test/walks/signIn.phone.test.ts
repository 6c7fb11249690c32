import { AccessibilityInfo } from 'react-native';

import { walk } from '../device/walk';

walk(
  'someone mistypes the password, is told so aloud, and then signs in and picks a unit',
  async (device) => {
    await device.press('Login With Username');
    await device.type('Username', 'relief');
    await device.type('Password', 'wrong');
    await device.press('LOGIN');
    const refusal = /invalid|incorrect/i;
    await device.see(refusal);
    expect(AccessibilityInfo.announceForAccessibility).toHaveBeenCalledWith(expect.stringMatching(refusal));

    await device.type('Password', 'demo');
    await device.press('LOGIN');
    await device.press('Skip this step');
    await device.type('Search by unit name/number', 'Harbour');
    await device.press(/^Harbour Grill/);
    await device.press('Accounts');
    await device.control('All Accounts');
  },
);
