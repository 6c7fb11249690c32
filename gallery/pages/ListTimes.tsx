/*
 * Shows the dialog that asks how many times a list goes into the cart, new or already there.
 */
import { ListTimes } from '#/components/lists/ListTimes';

import { closes, show } from '../show';

export default show(ListTimes, {
  hears: { onClose: closes, onSubmit: closes },
  opens: true,
  states: {
    'not in the cart': { buttonText: 'ADD LIST TO CART' },
    'in the cart': { inCart: 3, buttonText: 'UPDATE CART' },
  },
});
