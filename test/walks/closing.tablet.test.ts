import { nextPhotographIs } from '../device/photographs';
import { walk } from '../device/walk';

walk('someone photographs a line, looks at the review, and rejects the whole delivery', async (device) => {
  await device.signIn('manager');
  await device.open('Receiving');
  await device.press(/PO-READY$/, 'Whole milk, Partially Reject Item');
  nextPhotographIs('file:///cache/crate.jpg');
  await device.press('Take Picture(s)', 'Rejection Images, 1', 'Done');
  await device.type('Notes', 'Leaking');
  await device.press('Cancel', 'MARK AS RECEIVED', 'Add Item(s) to inventory');
  await device.type('Invoice Number', 'INV-1');
  await device.type('Delivery notes', 'All cold');
  await device.press('CLOSE RECEIPT', 'REVIEW ITEMS', /^Butter.*Bakery, cs, plus$/, 'CANCEL');
  await device.press('REJECT ALL', 'Select Reason', 'Done', 'Reject All');
  await device.toast('Receipt has been created and can be found in Order History');
});
