import { walk } from '../device/walk';
import { assignBarcodeFromReceipt, assignBarcodeToLemons } from './guidesSteps';

walk('someone assigns barcodes, and orders from a guide', async (device) => {
  await device.signIn('manager');
  await assignBarcodeToLemons(device);

  await device.open('Order Guides');
  await device.press(/^Eastport/, 'Main order guide', 'Frozen', 'Meat and fish');
  await device.type('Search for category', 'seafood');
  await device.press('Fish and seafood');
  await device.press('Filter', 'BRAND', 'North Cape', 'FILTER');
  await device.type('Search', '400202', { submit: true });
  await device.press('Cod loins, View Substitute', 'Haddock fillet, CS, plus', 'Add to Cart');
  await device.control(/^Cart, .+, 2 items$/);
  await device.focus('Cod loins, CS');
  await device.press('3', 'Done', 'Cod loins', 'Product Details');
  await device.control('UPDATE CART');

  await assignBarcodeFromReceipt(device);
});
