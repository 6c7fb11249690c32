/*
 * Edits a copy of the table's columns and hands the whole list to the parent after each tap or
 * reset, so the table follows while the dialog is open. Closing therefore has nothing to save. A
 * new list from the parent replaces the copy.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { colors, heightScale, normalize, textBold, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { AlertText } from '../controls/AlertText';
import { Button } from '../controls/Button';
import { CheckBox } from '../controls/CheckBox';

/** A column of a table. The parent's further fields are passed back unchanged. */
export type ColumnItem = { text: string; checked: boolean; [field: string]: unknown };

type ShowAndHideColProps = {
  items?: readonly ColumnItem[];
  /**
   * Receives all columns, the hidden ones too, with their checked state.
   */
  filterItems: (items: ColumnItem[]) => void;
  closeShowAndHideDialog: () => void;
};

/** Chooses the columns of a table. At least one stays visible. */
export function ShowAndHideCol({ items, filterItems, closeShowAndHideDialog }: ShowAndHideColProps) {
  const [shown, setShown] = useState(items ?? []);
  // The list that the copy was last taken from, kept to notice a new one.
  const [before, setBefore] = useState(items);
  const [warning, setWarning] = useState(false);
  // Compares by identity, so a parent that builds a new array at each render resets the copy each
  // time. Setting before in the same step ends the comparison; otherwise the render would repeat
  // without end. When items becomes undefined the last rows stay.
  if (items && items !== before) {
    setBefore(items);
    setShown(items);
  }

  function change(next: ColumnItem[]) {
    setShown(next);
    filterItems(next);
  }
  function toggleItems(index: number) {
    const toggled = shown.map((item, at) => (at === index ? { ...item, checked: !item.checked } : item));
    // Tested on the result of the tap: with one column checked, unchecking it leaves none.
    const isLast = !toggled.some((item) => item.checked);
    setWarning(isLast);
    // A refused tap passes on the old columns in a new array, so the box stays checked and the
    // warning replaces the title. The next tap that leaves a column checked clears the warning.
    change(isLast ? [...shown] : toggled);
  }

  return (
    <View style={styles.columns}>
      {warning ? (
        <AlertText style={[styles.title, styles.warning]}>
          {translate('atLeastOneColumnMustBeSelected')}
        </AlertText>
      ) : (
        <Text role="heading" style={styles.title}>
          {translate('showAndHideColumns').toUpperCase()}
        </Text>
      )}
      <ScrollView style={styles.rows} alwaysBounceVertical={false}>
        {shown.map(({ text, checked }, index) => (
          <CheckBox key={index} label={text} checked={checked} onPress={() => toggleItems(index)} />
        ))}
      </ScrollView>
      <View style={styles.buttons}>
        <Button
          isEmptyButton
          buttonText={translate('close')}
          filledButtonStyle={[styles.button, styles.grey]}
          filledbuttonText={styles.greyText}
          onButtonPress={closeShowAndHideDialog}
        />
        <Button
          buttonText={translate('reset').toUpperCase()}
          filledButtonStyle={styles.button}
          onButtonPress={() => change(shown.map((item) => ({ ...item, checked: true })))}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexShrink: 1, borderRadius: normalize(8), backgroundColor: colors.white },
  title: {
    padding: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    ...textBold(14, '#424242'),
  },
  warning: { color: colors.errorText, fontSize: textSize(12) },
  rows: { flexGrow: 0, flexShrink: 1, maxHeight: heightScale(220) },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    padding: 12,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
  },
  button: { flexGrow: 1 },
  grey: { borderColor: colors.disabledGray },
  greyText: { color: colors.grayScale3 },
});
