import { screen } from '@testing-library/react-native/pure';

import { holdPhotograph, nextPhotographIs } from '../device/photographs';
import { walk } from '../device/walk';

walk(
  'someone photographs and rejects a case, begins to close the receipt, and deletes it',
  async (device) => {
    await device.signIn('manager');
    await device.open('Receiving');
    await device.type('Find in Receipt', 'READY', { submit: true });
    await device.press(/PO-READY$/, 'Whole milk, more', 'Partially Reject Item', 'Rejected CS, plus');
    await device.press('Select Reason (CS)', 'Done');
    nextPhotographIs('file:///cache/crate.jpg');
    await device.press('Take Picture(s)', 'Rejection Images, 1');

    // Neither goes on without the photographs that are still being compressed.
    const second = holdPhotograph('camera', 'file:///cache/second.jpg');
    await device.press('Retake');
    await device.see('Loading');
    expect(screen.queryByRole('button', { name: 'Done' })).toBeNull();
    second();
    await device.press('Rejection Images, 2', 'Done', 'Rejection Images, 1, remove');
    const third = holdPhotograph('library', 'file:///cache/third.jpg');
    await device.press('From Library');
    await device.see('Loading');
    expect(screen.queryByRole('button', { name: 'Reject' })).toBeNull();
    third();
    await device.see('Rejection Images, 2');
    await device.press('Reject');
    await device.see('*1 CS - Damaged');

    await device.press('Close Receipt', 'Add Item(s) to inventory');
    await device.type('Invoice Number', 'INV-1');
    await device.type('Delivery notes', 'All cold');
    await device.press('CLOSE RECEIPT', 'REVIEW ITEMS');
    await device.type(/^Butter.*Bakery, cs$/, '2.5');
    await device.press('CANCEL', 'Delete', 'YES');
    await device.toast('Receipt has been deleted');
  },
);
