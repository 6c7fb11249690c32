import type { Day } from '#/foundation/day';

export type DateInputProps = {
  name: string;
  mode: 'date' | 'time';
  value: Day;
  min?: Day;
  max?: Day;
  /** Null while the typed text is not a date, or is outside the limits. */
  onChange: (value: Day | null) => void;
  onDismiss?: () => void;
};
