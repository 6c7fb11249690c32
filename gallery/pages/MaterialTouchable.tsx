/*
 * Shows the field that opens a picker rather than taking typed text: empty, filled, focused,
 * required, marked and disabled.
 */
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';

import { show } from '../show';

/**
 * Pressing flips `inputFocus`, and with `changeColorOnFocus` set for all states the colour
 * follows. The long address may take two lines.
 */
export default show(MaterialTouchable, {
  hears: { onPressInput: (_, { inputFocus }) => ({ inputFocus: !inputFocus }) },
  common: { label: 'Delivery date', value: '', changeColorOnFocus: true },
  states: {
    empty: { showCalendarIcon: true },
    filled: { value: 'Jan 5, 2026', showCalendarIcon: true },
    'its picker is open': { value: 'Pick up', label: 'Delivery type', inputFocus: true, showDropDown: true },
    required: { showStar: true, showDropDown: true },
    'with a warning': { value: 'Jan 5, 2026', showWarningIcon: true, showDropDown: true },
    wrong: { errorText: 'Choose a date', showCalendarIcon: true },
    disabled: { value: 'Jan 5, 2026', isDisabled: true, showDropDown: true },
    'longest text': {
      value:
        'Harbour Kitchen and Bakery, 1200 West Waterfront Road, loading dock at the back of the building',
      numberOfLines: 2,
      showDropDown: true,
    },
  },
});
