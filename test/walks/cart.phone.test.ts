import { walk } from '../device/walk';
import { fillCart } from '../fillCart';

walk('someone saves a line for later, checks out, and sends the order with a correction', async (device) => {
  await device.signIn('manager');
  await fillCart({ milk: 1, vanilla: 1, lobster: 1, brisket: 1 });
  await device.press(/^Cart/, /ACCOUNT #/, 'Whole milk, More', 'Save For Later');
  await device.control('ADD ALL TO CART');
  await device.press(/ACCOUNT #/, 'Vanilla extract, More', 'Add Item Notes');
  await device.type('ITEM NOTES', 'Pure');

  await device.press('PROCEED TO CHECKOUT', /Show Order Summary/, /^Delivery Type/, 'Pickup');
  await device.type('PO Number', 'PO-1');
  await device.type('Add order notes', 'Ring twice');
  await device.activate('SWIPE TO SUBMIT ORDER');
  await device.press('SUBMIT');
  await device.see(/running out/);
  await device.type('Vanilla extract, CS', '0');
  await device.type('ITEM NOTES', 'About');
  await device.scroll(); // to look at the product
  await device.type('ITEM NOTES', 'About 40 lb');
  await device.swipe('SWIPE TO SUBMIT ORDER');
  await device.see('PO-1');
  await device.press('CONTINUE SHOPPING');
  await device.control('Whole milk, Move to cart');
});
