/*
 * Shows a quantity row with a counter or a circle, locked, without a price and with very long
 * texts. `SampleQuantity` keeps the changing value, so the states are components made here and not
 * by `show`.
 */
import type { ComponentProps } from 'react';

import { PriceLine } from '#/components/products/ProductCells';

import { SampleQuantity } from '../productSamples';
import type { Page, State } from '../show';

const price = <PriceLine price="$24.50" unit="CS" />;
/**
 * Runs once per state at module load, so each `Shown` keeps its identity and React keeps its value
 * between renders.
 */
const quantity = (props: Omit<ComponentProps<typeof SampleQuantity>, 'tell'>): State =>
  function Shown({ tell }) {
    return <SampleQuantity {...props} tell={tell} />;
  };

/**
 * With `start` 2 and `each` 24.5 the total begins at "$49.00"; without `each` no total is passed.
 */
const page: Page = {
  states: {
    'a box': quantity({ field: 'counter', price, start: 2, each: 24.5 }),
    'a pill': quantity({ field: 'circle', price, start: 2, each: 24.5 }),
    locked: quantity({ field: 'counter', price, start: 2, each: 24.5, locked: true }),
    'without a price': quantity({ field: 'counter', start: 2 }),
    'longest text': quantity({
      field: 'counter',
      price: (
        <PriceLine price="$123,456.78" unit="Cartons of twelve" rebate="Rebate $1,000.00/Cartons of twelve" />
      ),
      start: 123456.789,
      each: 123456.78,
    }),
  },
};
export default page;
