import { walk } from '../device/walk';
import { findInCatalog, findInInventory, findReplacement } from './searchSteps';

walk('someone finds products by barcode, text and voice', async (device) => {
  await findInCatalog(device);
  await findReplacement(device);
  await findInInventory(device);
});
