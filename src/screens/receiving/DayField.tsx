import { ComponentProps, useState } from 'react';

import { DatePicker } from '#/components/pickers/DatePicker';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { Day, today } from '#/foundation/day';

type DayFieldProps = Omit<ComponentProps<typeof MaterialTouchable>, 'value' | 'onPressInput'> & {
  label: string;
  day: Day | null;
  /** Where the picker starts, if not at `day`. */
  startsAt?: Day;
  min?: Day;
  max?: Day;
  onChange: (day: Day) => void;
};

/** A date and its picker, which starts at today while the field is empty. */
export function DayField({ day, startsAt, min, max, onChange, ...field }: DayFieldProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <MaterialTouchable
        {...field}
        value={day?.format('MM/DD/YY') ?? ''}
        onPressInput={() => setOpen(true)}
        inputFocus={isOpen}
        changeColorOnFocus
        showCalendarIcon
      />
      {isOpen && (
        <DatePicker
          name={field.label}
          value={startsAt ?? day ?? today()}
          min={min}
          max={max}
          onClose={() => setOpen(false)}
          onDone={(chosen) => {
            setOpen(false);
            onChange(chosen);
          }}
        />
      )}
    </>
  );
}
