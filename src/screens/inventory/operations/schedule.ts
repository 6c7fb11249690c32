import type { InventoryScheduleBody } from '#/api/inventory';
import { Day, utcSeconds } from '#/foundation/day';
import type { TextKey } from '#/texts';

// When the next inventory is due and how inventories repeat: the reminder's choices, and the schedule that they make.

export type Choice = { id: number; label: TextKey; value: number };

const choices = (labels: readonly TextKey[], valueOf: (id: number) => number): Choice[] =>
  labels.map((label, index) => ({ id: index + 1, label, value: valueOf(index + 1) }));

/** The values are days. */
const dailyChoice = choices(
  ['EveryDay', 'Every2Days', 'Every3Days', 'Every4Days', 'Every5Days', 'Every6Days', 'Every7Days'],
  (id) => id,
);
const weeklyChoice = choices(
  ['EveryWeek', 'Every2Week', 'Every3Week', 'Every4Week', 'Every5Week', 'Every6Week', 'Every7Week'],
  (id) => id * 7,
);
/** Sunday comes first, and is 7 for the service. */
const specificChoice = choices(['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT'], (id) => id - 1 || 7);

/** The kinds of repetition. The value is the schedule's `frequencyType`. */
export const frequencyChoices = [
  { id: 1, label: 'SpecificDayOfTheWeek', value: 2, repeats: specificChoice, placeholder: 'SelectWeekDay' },
  { id: 2, label: 'Daily', value: 0, repeats: dailyChoice, placeholder: 'SelectDays' },
  { id: 3, label: 'Weekly', value: 1, repeats: weeklyChoice, placeholder: 'SelectWeeks' },
] as const satisfies readonly (Choice & { repeats: Choice[]; placeholder: TextKey })[];

export const onWeekday = 1;

export type Schedule = Omit<InventoryScheduleBody, 'scheduleDate'>;

export type ReminderForm = {
  selectedDate: Day | null;
  /** An id of `frequencyChoices`. */
  reminderFrequency: number | null;
  /** An id of that kind's table; or what the service has, which may match none. */
  repeatEvery: number | null;
};

export const kindOf = ({ reminderFrequency }: ReminderForm) =>
  frequencyChoices.find(({ id }) => id === reminderFrequency);

export const repeatOf = (form: ReminderForm) =>
  kindOf(form)?.repeats.find(({ id }) => id === form.repeatEvery);

/** What the form opens with. A date without a schedule is not taken. */
export function formOf(schedule: Schedule | null | undefined, scheduleDate: Day | null = null): ReminderForm {
  if (!schedule) return { selectedDate: null, reminderFrequency: null, repeatEvery: null };
  const { frequency, frequencyType, repeatDayOfWeek } = schedule;
  const weekday = specificChoice.find(({ value }) => value === repeatDayOfWeek);
  return {
    selectedDate: scheduleDate,
    reminderFrequency: frequencyChoices.find(({ value }) => value === frequencyType)?.id ?? null,
    repeatEvery: [frequency, frequency / 7, weekday?.id][frequencyType] ?? null,
  };
}

/** Another kind has other repetitions. */
export const withKind = (form: ReminderForm, reminderFrequency: number): ReminderForm =>
  reminderFrequency === form.reminderFrequency ? form : { ...form, reminderFrequency, repeatEvery: null };

/** null while a choice is missing. A repetition that no table holds is saved as the first one. */
export function scheduleBody(form: ReminderForm): InventoryScheduleBody | null {
  const kind = kindOf(form);
  const repeat = repeatOf(form) ?? kind?.repeats[0];
  if (!form.selectedDate || !form.repeatEvery || !kind || !repeat) return null;
  return {
    scheduleDate: utcSeconds(form.selectedDate),
    frequency: kind.id === onWeekday ? 0 : repeat.value,
    frequencyType: kind.value,
    repeatDayOfWeek: kind.id === onWeekday ? repeat.value : 0,
  };
}
