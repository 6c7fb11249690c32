import { walk } from '../device/walk';
import { nextPhotographIs } from '../device/photographs';

walk(
  'someone photographs and rejects a case, begins to close the receipt, and deletes it',
  async (device) => {
    await device.signIn('manager');
    await device.open('Receiving');
    await device.type('Find in Receipt', 'READY', { submit: true });
    await device.press(/PO-READY$/, 'Whole milk, more', 'Partially Reject Item', 'Rejected CS, plus');
    await device.press('Select Reason (CS)', 'Done');
    nextPhotographIs('file:///cache/crate.jpg');
    await device.press(
      'Take Picture(s)',
      'Rejection Images, 1',
      'Done',
      'Rejection Images, 1, remove',
      'Reject',
    );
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
