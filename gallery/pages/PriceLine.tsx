/*
 * Shows a price with its unit and an optional rebate. When the price is null the `missing` text
 * takes its place, and a rebate can still be given.
 */
import { PriceLine } from '#/components/products/ProductCells';

import { show } from '../show';

export default show(PriceLine, {
  hears: {},
  common: { price: '$24.50', unit: 'CS' },
  states: {
    filled: {},
    'with a rebate': { rebate: 'Rebate $1.00/CS' },
    'without a price': { price: null, missing: 'N/A' },
    'without a price, in full': { price: null, missing: 'Price Unavailable', rebate: 'Rebate 5%' },
    'longest text': {
      price: '1 234 567,89 $ CA',
      unit: 'Cartons of twelve',
      rebate: 'Rebate 1 234,56 $ CA/Cartons of twelve',
    },
  },
});
