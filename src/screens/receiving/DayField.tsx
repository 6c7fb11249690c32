import { ComponentProps, useState } from 'react';

import { DatePicker } from '#/components/pickers/DatePicker';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { Day, today } from '#/foundation/day';

type DayFieldProps = Omit<ComponentProps<typeof MaterialTouchable>, 'value' | 'onPressInput'> & {
  label: string;
  day: Day | null;
  /** The days that the picker offers, and where it starts if not at `day`. A form may stay open over midnight. */
  offered?: (today: Day) => Offered;
  onChange: (day: Day) => void;
};
type Offered = { startsAt?: Day; min?: Day; max?: Day };

/** A date and its picker, which starts at today while the field is empty. */
export function DayField({ day, offered = () => ({}), onChange, ...field }: DayFieldProps) {
  const [picker, setPicker] = useState<(Offered & { startsAt: Day }) | null>(null);
  const close = () => setPicker(null);
  return (
    <>
      <MaterialTouchable
        {...field}
        value={day?.format('MM/DD/YY') ?? ''}
        onPressInput={() => setPicker({ startsAt: day ?? today(), ...offered(today()) })}
        inputFocus={picker !== null}
        changeColorOnFocus
        showCalendarIcon
      />
      {picker && (
        <DatePicker
          name={field.label}
          value={picker.startsAt}
          min={picker.min}
          max={picker.max}
          onClose={close}
          onDone={(chosen) => {
            close();
            onChange(chosen);
          }}
        />
      )}
    </>
  );
}
