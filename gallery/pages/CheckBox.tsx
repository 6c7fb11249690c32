/*
 * Shows the check box in its three values, false, true and 'mixed', and with or without visible
 * text.
 */
import { CheckBox } from '#/components/controls/CheckBox';

import { show } from '../show';

/**
 * A press turns whatever is not exactly true into true: false and 'mixed' both become true, and
 * true becomes false.
 */
export default show(CheckBox, {
  hears: { onPress: (_, { checked }) => ({ checked: checked !== true }) },
  common: { label: 'Remember this selection', checked: false },
  states: {
    'not chosen': {},
    chosen: { checked: true },
    'partly chosen, a group': { checked: 'mixed', label: 'Dairy' },
    disabled: { checked: true, disabled: true },
    'without a text beside it': { label: 'Milk, 2 % fat', children: null },
    'longest text': {
      label: 'I have read the privacy policy of the enterprise and accept it for every unit that I work for',
    },
  },
});
