/*
 * Shows the cut-off notice for two accounts, one of them close to its time.
 */
import { OrderCutoff } from '#/components/frames/OrderCutoff';

import { noted, show } from '../show';

export default show(OrderCutoff, {
  hears: { onPressCross: noted, onAccountChange: noted },
  height: 420,
  states: { 'one of two accounts close to its cut-off': {} },
});
