/*
 * Draws 5,000 product rows with the whole window to themselves.
 */
import { ProductRows } from '../ProductRows';
import type { Page } from '../show';

export default {
  states: { '5,000 products': () => <ProductRows total={5000} /> },
  full: true,
} satisfies Page;
