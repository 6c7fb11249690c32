/*
 * Shows the sort dialog with three sets of options; a button opens it, and choosing or cancelling
 * closes it.
 */
import { SortPopUp } from '#/components/pickers/SortPopUp';

import { closes, show } from '../show';

export default show(SortPopUp, {
  hears: { onPressSort: closes, onPressCancel: closes },
  opens: true,
  states: {
    'rows that can be moved': {},
    'its own order first': { hasDefault: true, initialPopUpId: 2 },
    'in the inventory': { hasDefault: true, fromTabInventory: true },
  },
});
