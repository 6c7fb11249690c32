/*
 * Shows the round quantity field, including temperatures, which are passed as strings with a
 * degree sign and may go below zero in the Celsius state, down to -20. Edits return as a new
 * `value`, as do presses on the buttons.
 */
import { CounterCircle } from '#/components/quantities/QuantityField';

import { noted, show } from '../show';

export default show(CounterCircle, {
  hears: {
    // The typed value is the first argument and is kept as it came.
    onChangeText: ([value]) => ({ value }),
    // The button event carries its value as the second argument.
    onPressCounter: ([, value]) => ({ value }),
    onFocus: noted,
    onBlur: noted,
  },
  common: { name: 'Milk, each' },
  states: {
    empty: { value: null },
    filled: { value: 12 },
    focused: { value: 12 },
    'stops at zero': { value: 1, isInventory: true, stopOnZero: true },
    'in Celsius': {
      value: '-18°',
      name: 'Milk, temperature',
      isInventory: true,
      negativeValueAllowed: true,
      maxNegativeValue: -20,
      keyboardType: 'default',
    },
    'in Fahrenheit': { value: '1°', name: 'Milk, temperature', isInventory: true, stopOnZero: true },
    wrong: { value: 400, mark: 'error' },
    disabled: { value: 3, counterDisabled: true, isEditable: false },
    'longest text': { value: 123456.789, name: 'Milk, whole, from the northern provinces, each' },
    'slow host': { value: 1, slowHost: 600 },
    'refusing host': { value: 5, refusingHost: true },
  },
});
