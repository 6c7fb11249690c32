/*
 * Shows the text part of a product: name, facts, marks and notes. The sample milk is the base, and
 * states replace parts of it, down to a name alone.
 */
import { ProductFacts } from '#/components/products/ProductCells';

import { longName, marks, milk, withIcons } from '../productSamples';
import { noted, show } from '../show';

export default show(ProductFacts, {
  hears: { onPress: noted },
  common: milk,
  states: {
    'with labels': {},
    'with icons': { facts: withIcons },
    'with marks and notes': { marks, notes: ['Default Qty: 2 CS', 'Last ordered 3 CS on 05/01/2026'] },
    'a name alone': { source: null, facts: [] },
    'longest text': { name: longName, facts: withIcons },
  },
});
