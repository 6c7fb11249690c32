/*
 * Shows a product's status marks: two, forty and none.
 */
import { StatusMarks } from '#/components/products/ProductCells';

import { marks } from '../productSamples';
import { show } from '../show';

/**
 * The forty take both pictures in turn, and the endings `#0` to `#39` keep each `uri` distinct.
 */
export default show(StatusMarks, {
  hears: {},
  states: {
    filled: { marks },
    'more than a line holds': {
      marks: Array.from({ length: 40 }, (_, index) => ({
        ...marks[0]!,
        uri: `${marks[index % 2]!.uri}#${index}`,
      })),
    },
    empty: { marks: [] },
  },
});
