import DateTimePicker from '@react-native-community/datetimepicker';
import dayjs from 'dayjs';

import { currentEdition } from '#/texts';

import type { DateInputProps } from './DateInput.types';

/** The platform's own wheels. */
export const DateInput = ({ name, mode, value, min, max, onChange, onDismiss }: DateInputProps) => (
  <DateTimePicker
    accessibilityLabel={name}
    mode={mode}
    display="spinner"
    locale={currentEdition()}
    value={value.toDate()}
    minimumDate={min?.toDate()}
    maximumDate={max?.toDate()}
    onValueChange={(_, date) => onChange(dayjs(date))}
    onDismiss={onDismiss}
  />
);
