import { act } from '@testing-library/react-native/pure';

import { openProductDetails } from '#/components/navigation';

import { walk } from '../device/walk';
import { assignBarcodeFromReceipt, assignBarcodeToLemons } from './guidesSteps';

walk('someone assigns barcodes, and orders from a guide', async (device) => {
  await device.signIn('manager');
  await assignBarcodeToLemons(device);

  await device.open('Order Guides');
  await device.press(/^Eastport/, 'Main order guide', 'Frozen', 'Meat and fish', 'Fish and seafood');
  await device.press('Filter', 'BRAND', 'North Cape', 'FILTER', 'Scan barcode');
  await device.scan('400202');
  await device.press('Cod loins, Substitute', 'Haddock fillet, CS, plus', 'Add to Cart');
  await device.control(/^Cart, .+, 2 items$/);

  await device.press('Cod loins', 'Product Details', 'SELECT QUANTITY');
  await device.type('Cod loins, CS', '2');
  // Details that fail above these close, and leave these as they were.
  act(() => openProductDetails({ data: { productId: 1, accountId: 1 } }));
  await device.toast('Something went wrong. Please try again.');
  await device.see('400202');
  await device.press('ADD TO CART');
  await device.control(/^Cart, .+, 3 items$/);

  await device.press('Back', 'Back', 'Back', 'Back', 'Back');
  await assignBarcodeFromReceipt(device);
});
