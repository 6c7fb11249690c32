/*
 * Draws the form that closes a unit's inventory and passes what the user enters to `useClosing`,
 * which holds the values and says whether they are locked or complete. Each edit goes there as a
 * patch through `change`, and `submit` hangs on a button that stays disabled until the form is
 * complete. The only state kept here is which picker is open. A certified inventory also asks for
 * a second name and for a date and time.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';

import { CheckBox } from '#/components/controls/CheckBox';
import { RadioGroup } from '#/components/controls/RadioGroup';
import { DatePicker } from '#/components/pickers/DatePicker';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { RequiredMark } from '#/components/fields/RequiredMark';
import { TextField } from '#/components/fields/TextField';
import { useGoBack } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { TextKey, titled, translate } from '#/texts';

import { InventoryBanners } from '../InventoryBanners';
import { useClosing } from './useClosing';

/** In the order of their numbers at the service. */
const pricingOptions = ['INVOICED', 'received', 'Catalog'] as const;
/**
 * The keys serve three purposes: they name the fields, are the values of `picker`, and are passed
 * to `DatePicker` as its mode. Both fields show the same `entries.date`, only in different
 * formats: 9 March 2024 appears as 03/09/24 in the first, and the second shows its time of day in
 * the locale's style.
 */
const moments = {
  date: { label: 'Date', format: 'MM/DD/YY' },
  time: { label: 'TIME', format: 'LT' },
} as const;

/** Closes the unit's inventory. The caller renders `InventoryBanners`. */
export function CloseInventory({ onPressCross }: { onPressCross: () => void }) {
  const { info, isCertified, entries, isLocked, change, isComplete, submit } = useClosing(onPressCross);
  const [picker, setPicker] = useState<keyof typeof moments | null>(null);
  // Has to stay below the hooks, since returning before one of them would change their number
  // between renders.
  if (!info) return null;

  // Called as a function, not used as a component. A component declared in here would be a new
  // type on each render, so React would remount the text field and it would lose focus at every
  // letter. `key` selects both the value shown and the field of the patch: typing in 'name' sends
  // `{ name: text }`.
  const person = (key: 'closureBy' | 'name', label: TextKey) => (
    <View>
      <Label text={translate(label)} />
      <TextField
        label={titled('Name')}
        aria-label={translate(label)}
        value={entries[key]}
        onChangeText={(text) => change({ [key]: text })}
        editable={!isLocked}
        changeColorOnFocus
      />
      <RequiredMark />
    </View>
  );
  // A plain function for the same reason as `person`. The field can't be typed in; pressing it
  // opens the picker for its mode.
  const moment = (mode: keyof typeof moments) => (
    <View style={styles.half}>
      <MaterialTouchable
        label={titled(moments[mode].label)}
        value={entries.date.format(moments[mode].format)}
        inputFocus={picker === mode}
        isDisabled={isLocked}
        showDropDown
        onPressInput={() => {
          // Closes the keyboard first, which may still be up from a text field, so that it doesn't
          // share the screen with the picker.
          Keyboard.dismiss();
          setPicker(mode);
        }}
      />
      <RequiredMark />
    </View>
  );
  // On phones the first entry is `false` and only the closing button remains. Phones place the
  // buttons at the end of the scrolled content, tablets in a bar below it that stays in view.
  const buttons = (
    <FormButtons
      isBar={isTablet}
      atEnd
      buttons={[
        isTablet && { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
        { text: translate('CLOSEINVENTORY').toLocaleUpperCase(), disabled: !isComplete, onPress: submit },
      ]}
    />
  );

  // The pricing options take their index as value, so 'INVOICED' is 0 and 'Catalog' is 2.
  // Reordering `pricingOptions` would change what `selectedPricingOption` means.
  return (
    <FormFrame title={translate('CloseInventoryConfirmation')} onClose={onPressCross} width={536}>
      <FieldScrollView insetBottom={!isTablet} style={styles.page} contentContainerStyle={styles.content}>
        {Boolean(info.warning) && <Text style={styles.warning}>{info.warning}</Text>}
        {person('closureBy', 'inventoryClosureBy')}
        {isCertified && person('name', 'CERTIFIEDBY')}
        {isCertified && (
          <View>
            <Label text={translate('INVENTORYCLOSURELABEL')} />
            <View style={styles.halves}>
              {moment('date')}
              {moment('time')}
            </View>
          </View>
        )}
        <CheckBox
          label={translate('MonthEndInventory')}
          checked={entries.isChecked}
          disabled={isLocked}
          onPress={() => change({ isChecked: !entries.isChecked })}
          style={styles.box}
        />
        <View>
          <Label text={`${translate('pricing')}:`} isClose />
          <RadioGroup
            name={translate('pricing')}
            options={pricingOptions.map((key, value) => ({ value, label: titled(key) }))}
            selected={entries.selectedPricingOption}
            disabled={isLocked}
            onSelect={(selectedPricingOption) => change({ selectedPricingOption })}
          />
        </View>
        <View>
          <Label text={`${translate('NOTES')}:`} />
          <TextField
            aria-label={titled('NOTES')}
            value={entries.notes}
            onChangeText={(notes) => change({ notes })}
            editable={!isLocked}
            multiline
            returnKeyType="next"
            height={normalize(80)}
            changeColorOnFocus
          />
        </View>
        {!isTablet && buttons}
      </FieldScrollView>
      {isTablet && buttons}
      {picker && (
        <DatePicker
          name={titled(moments[picker].label)}
          mode={picker}
          value={entries.date}
          hasCancel
          onDone={(date) => {
            // Only this path stores a date. Closing the picker through `onClose` leaves
            // `entries.date` as it was.
            change({ date });
            setPicker(null);
          }}
          onClose={() => setPicker(null)}
        />
      )}
    </FormFrame>
  );
}

/** The route on phones. */
export const CloseInventoryScreen = () => (
  <>
    <CloseInventory onPressCross={useGoBack()} />
    <InventoryBanners />
  </>
);

/**
 * `isClose` drops the 14 points of margin below the label, which the pricing label uses to sit
 * right above its radio buttons.
 */
const Label = ({ text, isClose = false }: { text: string; isClose?: boolean }) => (
  <Text style={[styles.label, !isClose && styles.apart]}>{text.toLocaleUpperCase()}</Text>
);

/**
 * The check box's margin of -8 takes back part of the content's gap: 16 - 8 leaves 8 above and
 * below it.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  content: { gap: 16, padding: 16 },
  warning: {
    padding: 12,
    borderLeftWidth: 4,
    borderLeftColor: colors.yellow,
    backgroundColor: colors.paleYellow,
    ...textRegular(14),
  },
  label: textBold(12, colors.grayScale3),
  apart: { marginBottom: 14 },
  halves: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
  box: { alignSelf: 'flex-start', marginVertical: -8, paddingLeft: 0 },
});
