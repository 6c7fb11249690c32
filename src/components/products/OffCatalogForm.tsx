import { useEffect, useState } from 'react';
import { Keyboard, StyleSheet, Text, TextInput, View } from 'react-native';

import type { OffCatalogItemBody } from '#/api/inventory';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { isTablet } from '#/foundation/device';
import { isTyping } from '#/foundation/platform/fieldFocus';
import { colors, textBold } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';

import { CheckBox } from '../controls/CheckBox';
import { FieldScrollView } from '../fields/FieldScrollView';
import { FormButtons } from '../fields/FormButtons';
import { FormFrame } from '../fields/FormFrame';
import { RequiredMark } from '../fields/RequiredMark';
import { TextField } from '../fields/TextField';
import * as item from './offCatalogItem';

type OffCatalogFormProps = {
  /** The customer number to begin with, such as a barcode that no product has. */
  customSKU?: string;
  /** A button beside the cross; tablets always have it. */
  hasCancel?: boolean;
  /** The form stays, with every entry, until its parent unmounts it. */
  onSubmit: (body: OffCatalogItemBody) => void;
  onClose: () => void;
};

/** Describes an item that no catalog has: the whole screen on phones, a panel at the right on tablets. */
export function OffCatalogForm(props: OffCatalogFormProps) {
  function cross() {
    logConsolesOnCrashlytics('Exit from Add Off catalog');
    props.onClose();
  }
  return (
    <FormFrame title={translate('AddOffCatalogItem')} onClose={cross} place="right" leftCross>
      <Fields {...props} />
    </FormFrame>
  );
}

function Fields({ customSKU, hasCancel = false, onSubmit, onClose }: OffCatalogFormProps) {
  const [entries, setEntries] = useState(() => item.firstEntries(customSKU));
  const [inputs] = useState(() => new Map<item.FieldName, TextInput | null>());
  const isComplete = item.isComplete(entries);

  // Later than `autoFocus`: the menu that has opened the form still covers it then.
  useEffect(() => {
    if (isTablet || customSKU) return undefined;
    const timer = setTimeout(() => !isTyping() && inputs.get('customerNumber')?.focus(), 100);
    return () => clearTimeout(timer);
  }, [customSKU, inputs]);

  function submit() {
    if (!isComplete) return;
    Keyboard.dismiss(); // a loader does not cover the return key
    onSubmit(item.offCatalogBody(entries));
  }

  function field(name: item.FieldName) {
    const { label, maxLength, required } = item.fields[name];
    const next = item.fieldAfter(entries, name);
    return (
      <View key={name} style={styles.field}>
        <TextField
          reference={(input) => void inputs.set(name, input)}
          label={translate(label)}
          value={entries[name]}
          onChangeText={(text) => setEntries((now) => item.withText(now, name, text))}
          maxLength={maxLength}
          editable={item.isEditable(entries, name)}
          autoCorrect={false}
          changeColorOnFocus
          // Numbers take the text keyboard, too: the decimal pad of iOS has no return key.
          returnKeyType={next ? 'next' : 'go'}
          shouldNotDismissKeyboard={next !== undefined}
          onSubmitEditing={() => (next ? inputs.get(next)?.focus() : submit())}
        />
        {required && <RequiredMark isHidden={!item.isRequired(entries, name)} />}
      </View>
    );
  }
  const row = (...names: item.FieldName[]) => (
    <View key={names[0]} style={styles.row}>
      {names.map(field)}
    </View>
  );
  const box = (name: item.Switch, label: TextKey) => (
    <CheckBox
      label={translate(label)}
      checked={entries[name]}
      onPress={() => setEntries((now) => item.toggled(now, name))}
      style={styles.box}
    />
  );

  const buttons = (
    <FormButtons
      isBar={isTablet}
      buttons={[
        (hasCancel || isTablet) && { text: translate('CANCELCAPS'), outlined: true, onPress: onClose },
        { text: translate('ADDITEM'), disabled: !isComplete, onPress: submit },
      ]}
    />
  );
  return (
    <>
      <FieldScrollView insetBottom={!isTablet} style={styles.page} contentContainerStyle={styles.content}>
        {row('customerNumber')}
        {row('productName')}
        {row('uom', 'price')}
        {box('breakableItem', 'BreakableItem')}
        {row('breakUOM')}
        {row('breakPrice')}
        {box('catchWeight', 'CatchWeight')}
        {row('averageWeight')}
        {row('unitsPerCase')}
        <Text role="heading" style={styles.heading}>
          {translate('optionalFields')}
        </Text>
        {item.optionalFields.map((name) => row(name))}
        {!isTablet && buttons}
      </FieldScrollView>
      {isTablet && buttons}
    </>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  content: { gap: 16, padding: 16, paddingTop: 24 },
  row: { flexDirection: 'row', gap: 12 },
  field: { flex: 1 },
  box: { alignSelf: 'flex-start', marginTop: -12, marginBottom: -4, paddingLeft: 0 },
  heading: textBold(16),
});
