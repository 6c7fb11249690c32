import DateTimePicker from '@react-native-community/datetimepicker';
import dayjs from 'dayjs';

import { useStableCallback } from '#/foundation/atom';
import { currentEdition } from '#/texts';

import type { DateInputProps } from './DateInput.types';

/** The platform's own wheels. */
export function DateInput({ name, mode, value, min, max, onChange, onDismiss }: DateInputProps) {
  // Android's dialog jumps back to `value` whenever it is given a new handler.
  const change = useStableCallback((_: unknown, date: Date) => onChange(dayjs(date)));
  const dismiss = useStableCallback(() => onDismiss?.());
  return (
    <DateTimePicker
      accessibilityLabel={name}
      mode={mode}
      display="spinner"
      locale={currentEdition()}
      value={value.toDate()}
      minimumDate={min?.toDate()}
      maximumDate={max?.toDate()}
      onValueChange={change}
      onDismiss={dismiss}
    />
  );
}
