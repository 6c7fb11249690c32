import { walk } from '../device/walk';
import { findInCatalog } from './searchSteps';

walk('someone finds products by barcode, text and voice', findInCatalog);
