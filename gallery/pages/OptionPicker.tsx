/*
 * Shows the picker that takes one option from a list, at Done or at once.
 */
import { OptionPicker } from '#/components/pickers/OptionPicker';

import { closes, show } from '../show';

/**
 * The position becomes the value, from 0, so `selected: 1` is 'Pick up' and 40 is 'Country 41'. As
 * 0 is a real choice, null stands for none.
 */
const named = (...labels: string[]) => labels.map((label, value) => ({ label, value }));

export default show(OptionPicker<number>, {
  hears: { onDone: closes, onClose: closes },
  opens: true,
  common: { name: 'Delivery Type', options: named('Delivery', 'Pick up', 'Courier'), selected: 1 },
  states: {
    'taken at Done': {},
    'taken at once': { closes: 'choice' },
    'nothing chosen yet': { selected: null },
    'a long list': {
      name: 'Country',
      options: named(...Array.from({ length: 60 }, (_, index) => `Country ${index + 1}`)),
      selected: 40,
    },
    'longest text': {
      options: named('The delivery was refused at the dock because its temperature was too high', 'Other'),
    },
  },
});
