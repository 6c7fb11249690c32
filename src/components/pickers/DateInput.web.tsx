import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';

import type { DateInputProps } from './DateInput.types';
import { TOUCH_TARGET } from '../controls/IconButton';

const formats = { date: 'YYYY-MM-DD', time: 'HH:mm' };

/**
 * The browser's own field: its parts can be typed, and a touch anywhere on it opens the calendar or the clock. A click
 * does not, as an open calendar takes what is typed.
 */
export function DateInput({ name, mode, value, min, max, onChange }: DateInputProps) {
  const text = (day: typeof value) => day.format(formats[mode]);
  return (
    <input
      type={mode}
      aria-label={name}
      defaultValue={text(value)} // the field keeps what is half typed
      min={min ? text(min) : mode === 'date' ? '1900-01-01' : undefined}
      max={max && text(max)}
      onChange={({ currentTarget }) =>
        onChange(currentTarget.validity.valid ? read(currentTarget.value, value) : null)
      }
      onClick={({ currentTarget, nativeEvent }) => {
        if ((nativeEvent as PointerEvent).pointerType === 'touch') currentTarget.showPicker();
      }}
      style={field}
    />
  );
}

function read(text: string, shown: DateInputProps['value']): DateInputProps['value'] | null {
  const [first, second, third] = text.split(/[-:]/).map(Number);
  if (first === undefined || second === undefined) return null;
  if (third === undefined) return shown.hour(first).minute(second);
  return shown
    .date(1)
    .year(first)
    .month(second - 1)
    .date(third);
}

const field = {
  minHeight: TOUCH_TARGET,
  margin: 16,
  padding: '8px 12px',
  border: `1px solid ${colors.grayScale2}`,
  borderRadius: 4,
  color: colors.blackShade,
  fontFamily: FONT_FAMILY.LatoRegular,
  fontSize: textSize(20),
};
