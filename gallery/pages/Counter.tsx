/*
 * Shows the quantity field with its limits, marks, locked forms and hosts that answer late or
 * refuse. Typing and the buttons both feed a new `value` back. An uncounted null is kept apart
 * from a counted 0.
 */
import { Counter } from '#/components/quantities/QuantityField';

import { noted, show } from '../show';

export default show(Counter, {
  hears: {
    // Handlers get the event's arguments as one array; the typed value is the first.
    onChangeText: ([value]) => ({ value }),
    // Here the value comes second, so the first argument is skipped.
    onPressCounter: ([, value]) => ({ value }),
    onFocus: noted,
    onBlur: noted,
  },
  common: { name: 'Milk, case' },
  states: {
    empty: { value: null },
    filled: { value: 12 },
    focused: { value: 12 },
    'with decimals': { value: 2.3 },
    'a count of zero': { value: 0, isInventory: true },
    'at most 999': { value: 998, cap: 999 },
    'never more than 12': { value: 11, maxValue: 12 },
    'removes the line': { value: 1, showTrash: true },
    'times a whole list': { value: 1, isShoppingAllList: true },
    'by weight': { value: null, isInventory: true, placeholder: 'Lbs' },
    'with a warning': { value: 40, mark: 'warning' },
    wrong: { value: 400, mark: 'error' },
    disabled: { value: 3, counterDisabled: true, isEditable: false },
    'without buttons': { value: 3, hideMinus: true, hideAdd: true },
    'longest text': { value: 123456.789, name: 'Milk, whole, from the northern provinces, case' },
    'slow host': { value: 1, slowHost: 600 },
    'refusing host': { value: 5, refusingHost: true },
  },
});
