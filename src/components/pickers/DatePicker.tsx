import { useState } from 'react';

import type { Day } from '#/foundation/day';
import { os } from '#/foundation/device';

import { DateInput } from './DateInput';
import { PickerPanel } from './PickerPanel';

type DatePickerProps = {
  /** What the date is for: the label of its field. */
  name: string;
  mode?: 'date' | 'time';
  /** Where it starts; outside the limits, at the nearest one. */
  value: Day;
  min?: Day;
  max?: Day;
  hasCancel?: boolean;
  onDone: (value: Day) => void;
  /** Called when the picker closes without a choice. */
  onClose: () => void;
};

/** Done confirms the date shown, even if it was not changed. */
export function DatePicker({
  name,
  mode = 'date',
  value,
  min,
  max,
  hasCancel,
  onDone,
  onClose,
}: DatePickerProps) {
  const [shown, setShown] = useState(() => within(value, min, max));
  const [isIncomplete, setIncomplete] = useState(false);
  const input = { name, mode, value: shown, min, max };

  // Android has a dialog of its own for this, with its own buttons.
  if (os === 'android')
    return <DateInput {...input} onChange={(day) => day && onDone(day)} onDismiss={onClose} />;
  return (
    <PickerPanel
      name={name}
      hasCancel={hasCancel}
      isDoneOff={isIncomplete}
      onDone={() => onDone(shown)}
      onClose={onClose}
    >
      <DateInput
        {...input}
        onChange={(day) => {
          setIncomplete(day === null);
          if (day) setShown(day);
        }}
      />
    </PickerPanel>
  );
}

function within(day: Day, min?: Day, max?: Day): Day {
  if (min && day.isBefore(min)) return min;
  return max && day.isAfter(max) ? max : day;
}
