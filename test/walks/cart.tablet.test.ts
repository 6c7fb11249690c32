import { walk } from '../device/walk';
import { fillCart } from '../fillCart';

walk('someone types a quantity on the keypad, checks out, and asks for approval', async (device) => {
  await device.signIn('manager');
  await fillCart({ milk: 1, brisket: 1 });
  await device.press(/^Cart/, 'Whole milk, Save For Later');
  await device.control('ADD ALL TO CART');
  const brisket = await device.focus('Beef brisket, CS');
  await device.press('7', 'Beef brisket, CS, plus', '1', '2');
  expect(brisket.props.value).toBe('12');
  await device.press('Beef brisket, CS, plus');
  await device.focus('Beef brisket, CS');
  await device.press('9');
  expect(brisket.props.value).toBe('9');
  await device.press('CHECKOUT', 'SWIPE TO SUBMIT ORDER', 'Select Reason', 'Other');
  await device.type('ITEM NOTES', 'About 40 lb each');
  await device.type('Add Reason', 'A wedding');
  await device.press('SWIPE TO REQUEST APPROVAL', 'CONTINUE SHOPPING');
  await device.control('Whole milk, ADD TO CART');
});
