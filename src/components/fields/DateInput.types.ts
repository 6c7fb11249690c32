import type { Day } from '#/foundation/day';

export type DateInputProps = {
  name: string;
  mode: 'date' | 'time';
  value: Day;
  min?: Day;
  max?: Day;
  /** Null while what is typed is no date, or not one within the limits. */
  onChange: (value: Day | null) => void;
  onDismiss?: () => void;
};
