import { walk } from '../device/walk';
import { findInCatalog, findInInventory } from './searchSteps';

walk('someone finds products by barcode, text and voice', async (device) => {
  await findInCatalog(device);
  await findInInventory(device);
});
