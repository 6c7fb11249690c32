/*
 * Edits an inventory schedule in three steps: date, frequency, then repetition, each opened from a
 * row and chosen in a panel. The form is one immutable value; the functions in `rules` derive from
 * it the current kind, the labels and the request body. Saving closes the form at once, while a
 * function outside the component writes to the device and then, if a unit is known and the app is
 * online, sends the schedule. The start value comes from the dashboard or from what an earlier
 * save stored.
 */
import dayjs from 'dayjs';
import { useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';

import type { InventoryScheduleBody } from '#/api/inventory';
import { succeeded } from '#/api/toastFailure';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { DatePicker } from '#/components/pickers/DatePicker';
import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import type { Day } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { toast } from '#/foundation/messages';
import { getJson, storeItem } from '#/foundation/storage';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { dashboard, loadInventorySummary } from '#/session/dashboard';
import { createInventorySchedule } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { TextKey, translate } from '#/texts';

import * as rules from './schedule';
import { WeekdayPicker } from './WeekdayPicker';

/** Sets when the next inventory is due, and how inventories repeat. */
export function TakeReminder({ closeReminder }: { closeReminder: () => void }) {
  const [form, setForm] = useReminderForm();
  // A single value for all three pickers, so at most one can be open.
  const [panel, setPanel] = useState<'date' | 'frequency' | 'repeat' | null>(null);
  // Held in state so that the earliest date and the picker's default stay the same over renders,
  // even if midnight passes while the form is open.
  const [tomorrow] = useState(() => dayjs().add(1, 'day'));
  const { run } = useBusy();
  useEffect(() => logConsolesOnCrashlytics('Reminder screen focus'), []);

  const { selectedDate, repeatEvery } = form;
  // Derived from the form on each render rather than stored, so kind and body cannot drift away
  // from the fields.
  const kind = rules.kindOf(form);
  // Has no value until the form makes up a full schedule; Save is disabled for as long.
  const body = rules.scheduleBody(form);

  async function save() {
    // The button is already disabled without a body, but the check also narrows both types for the
    // call below.
    if (!body || !selectedDate) return;
    // Deliberately not awaited: the form closes without waiting for storage or network, and the
    // outcome is reported after it is gone.
    void saveReminder(selectedDate, body);
    closeReminder();
    logConsolesOnCrashlytics('Reminder set API called and page exit');
  }

  const hidePickers = () => setPanel(null);
  // Each picker ends here with a complete new form, so the choice and the closing of its panel
  // happen together.
  function take(next: rules.ReminderForm) {
    setForm(next);
    hidePickers();
  }
  // Both pickers accept the same props, so the choice of component is the only difference in the
  // repeat step apart from the preselected value.
  const RepeatPicker = kind?.id === rules.onWeekday ? WeekdayPicker : OptionPicker;

  // The rows unlock in order: frequency needs a date, and repetition needs a kind. In the repeat
  // picker an unset or 0 `repeatEvery` counts as no choice: weekdays then start with no tile
  // marked, the other kinds with option 1.
  return (
    <FormFrame
      title={translate(isTablet ? 'TakingInventoryReminder' : 'InventoryReminder')}
      onClose={closeReminder}
      width={560}
    >
      <ScrollView style={styles.page} contentContainerStyle={styles.rows}>
        <Row
          picture="calender"
          title="NextScheduledInventoryDate"
          text={selectedDate?.format('ll') ?? translate('SelectDate')}
          onPress={() => setPanel('date')}
        />
        <Row
          picture="Clock"
          title="ReminderFrequency"
          text={translate(kind?.label ?? 'SelectFrequency')}
          disabled={!selectedDate}
          onPress={() => setPanel('frequency')}
        />
        <Row
          picture="repeat"
          title="RepeatEvery"
          text={translate(rules.repeatOf(form)?.label ?? kind?.placeholder ?? 'Select')}
          disabled={!kind}
          onPress={() => setPanel('repeat')}
        />
      </ScrollView>
      <FormButtons
        isBar
        buttons={[{ text: translate('SAVE'), disabled: !body, onPress: () => void run(save) }]}
      />
      {panel === 'date' && (
        <DatePicker
          name={translate('NextScheduledInventoryDate')}
          value={selectedDate ?? tomorrow}
          min={tomorrow}
          hasCancel
          onDone={(date) => take({ ...form, selectedDate: date })}
          onClose={hidePickers}
        />
      )}
      {panel === 'frequency' && (
        <OptionPicker
          name={translate('ReminderFrequency')}
          options={optionsOf(rules.frequencyChoices)}
          selected={kind?.id ?? 1}
          hasCancel
          onDone={(id: number) => take(rules.withKind(form, id))}
          onClose={hidePickers}
        />
      )}
      {panel === 'repeat' && kind && (
        <RepeatPicker
          name={translate('RepeatEvery')}
          options={optionsOf(kind.repeats)}
          selected={repeatEvery || (kind.id === rules.onWeekday ? null : 1)}
          hasCancel
          onDone={(id: number) => take({ ...form, repeatEvery: id })}
          onClose={hidePickers}
        />
      )}
    </FormFrame>
  );
}

/** The route on phones. */
export const TakeReminderScreen = () => <TakeReminder closeReminder={useGoBack()} />;

/**
 * The picker's value is the choice's id, so `onDone` returns just what `withKind` and
 * `repeatEvery` take.
 */
const optionsOf = (choices: readonly rules.Choice[]) =>
  choices.map(({ id, label }) => ({ value: id, label: translate(label) }));

/** Begins with the summary's schedule; without a summary, with the one that was last saved here. */
function useReminderForm() {
  // A snapshot from the first render. Later changes to the dashboard do not replace what the user
  // is editing, and `summary` stays constant for the effect below.
  const [{ summary, reminder }] = useState(() => dashboard.get());
  // `reminder &&` passes a missing reminder on as it is. Without it, `dayjs` would be reached with
  // no reminder to read a due date from.
  const [form, setForm] = useState(() =>
    rules.formOf(summary?.schedule, reminder && dayjs(reminder.dueDate)),
  );
  useEffect(() => {
    // Reading storage takes time, so without a summary the form is first built from the reminder
    // alone and rebuilt when the stored schedule arrives. The key and the shape must match what
    // `saveReminder` writes.
    if (!summary) void getJson<rules.Schedule>('schedule').then((stored) => setForm(rules.formOf(stored)));
  }, [summary]);
  return [form, setForm] as const;
}

/** Outlives the form, which closes at once. */
async function saveReminder(date: Day, body: InventoryScheduleBody) {
  const { frequency, frequencyType, repeatDayOfWeek } = body;
  // The device copies are written before the unit and connection checks, so they are kept even
  // when nothing can be sent. `JSON.stringify` turns a date into a quoted ISO string in UTC, so a
  // reader has to parse the JSON first.
  void storeItem('reminderDate', JSON.stringify(date.toDate()));
  void storeItem('reminderSetOn', JSON.stringify(new Date()));
  // Only these three fields are stored, and the date has its own key. They are what
  // `useReminderForm` reads back.
  void storeItem('schedule', JSON.stringify({ frequency, frequencyType, repeatDayOfWeek }));

  const unitId = unitIdOf();
  // With no unit there is nothing to address the request to, so it ends silently after the local
  // writes.
  if (unitId === null) return;
  if (!isOnline()) return toast.error(translate('noInternet'));
  // The summary is loaded again only after the server accepted the schedule; after a failure it
  // would hold nothing new.
  if (succeeded(await store.dispatch(createInventorySchedule(unitId, body))))
    await loadInventorySummary(unitId);
}

type RowProps = { picture: ImageName; title: TextKey; text: string; disabled?: boolean; onPress: () => void };

/**
 * One button for the whole line. Its label joins title and current value, so a screen reader
 * announces both, and `disabled` blocks the press as well as graying all three parts.
 */
const Row = ({ picture, title, text, disabled = false, onPress }: RowProps) => (
  <Pressable
    role="button"
    aria-label={`${translate(title)}, ${text}`}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
  >
    <DecorativeImage source={images[picture]} style={[styles.picture, disabled && styles.offPicture]} />
    <Text style={[styles.title, disabled && styles.offTitle]}>{translate(title)}</Text>
    <Text style={[styles.text, disabled && styles.offText]}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  rows: { paddingHorizontal: 16, paddingBottom: 24 },
  row: {
    minHeight: TOUCH_TARGET + 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  pressed: { opacity: 0.5 },
  picture: { width: normalize(22), height: normalize(22), resizeMode: 'contain', tintColor: colors.black },
  title: { flex: 1, ...textRegular(14, colors.black) },
  text: { maxWidth: '45%', textAlign: 'right', ...textBold(14, colors.blueShade) },
  offPicture: { tintColor: colors.disabledGray },
  offTitle: { color: colors.disabledGray },
  offText: { color: colors.disbaledButton },
});
