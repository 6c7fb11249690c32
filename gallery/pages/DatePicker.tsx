/*
 * Shows the picker for dates and for times; both ways out go to `closes`.
 */
import { DatePicker } from '#/components/pickers/DatePicker';
import { dayOf } from '#/foundation/day';

import { closes, show } from '../show';

/**
 * The assertion holds for well-formed literals like those below; a mistyped date would slip past
 * the type check.
 */
const day = (text: string) => dayOf(text)!;

export default show(DatePicker, {
  hears: { onDone: closes, onClose: closes },
  opens: true,
  common: { name: 'Delivery Date', value: day('2026-03-01') },
  states: {
    'a date': {},
    'a date within limits': { value: day('2026-01-01'), min: day('2026-03-10'), max: day('2026-03-20') },
    'a time': { name: 'Reminder', mode: 'time', value: day('2026-03-01').hour(8).minute(30) },
  },
});
