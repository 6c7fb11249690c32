/*
 * Shows quantity entry over 60 products, loaded 20 at a time, three pages.
 */
import { ProductRows } from '../ProductRows';
import type { Page } from '../show';

export default {
  states: { '60 products in pages of 20': () => <ProductRows total={60} pageSize={20} /> },
  full: true,
} satisfies Page;
