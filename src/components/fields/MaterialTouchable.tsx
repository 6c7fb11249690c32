import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors } from '#/foundation/theme';

import { fieldColors, FieldFrame, FieldLabelProps, FieldPicture, fieldText, line } from './FieldFrame';

type MaterialTouchableProps = FieldLabelProps & {
  value: string;
  /** Shown in grey instead of an empty value, below the raised label. */
  placeholder?: string;
  onPressInput: () => void;
  /** Whether its picker is open: the field looks focused meanwhile. */
  inputFocus?: boolean;
  isDisabled?: boolean;
  numberOfLines?: number;
  showWarningIcon?: boolean;
  showDropDown?: boolean;
  showCalendarIcon?: boolean;

  // The app does not use these.
  /** The colour of border and arrow while focused. */
  changeColorValue?: string;
  dropdownColor?: string;
};

/** Looks like a text field, and opens a picker. */
export function MaterialTouchable(props: MaterialTouchableProps) {
  const {
    label,
    value,
    errorText,
    hideStar,
    showStar,
    changeColorOnFocus,
    style,
    isDisabled = false,
  } = props;
  const { inputFocus: focused = false, changeColorValue = fieldColors.focused } = props;
  const active = focused && changeColorOnFocus === true;

  const rest = active ? changeColorValue : (!isDisabled && props.borderColor) || fieldColors.rest;
  const color = errorText ? fieldColors.error : rest;
  const labelColor = active ? fieldColors.focused : (!isDisabled && props.labelColor) || color;

  return (
    <Pressable
      role="button"
      aria-label={[label, value].filter(Boolean).join(', ')}
      aria-expanded={focused}
      disabled={isDisabled}
      onPress={props.onPressInput}
      style={style}
    >
      <FieldFrame
        {...{ label, errorText, hideStar, showStar, focused, color, labelColor }}
        raised={focused || value !== '' || props.placeholder !== undefined}
        background={isDisabled ? colors.gray : undefined}
        trail={
          <>
            {props.showDropDown && (
              <FieldPicture
                name={active ? 'UpArrow' : 'DownArrow'}
                color={isDisabled || active ? rest : props.dropdownColor}
              />
            )}
            {props.showCalendarIcon && (
              <FieldPicture name="DateRange" color={focused ? fieldColors.focused : undefined} />
            )}
          </>
        }
      >
        <View style={styles.value}>
          {props.showWarningIcon && <FieldPicture name="Warning" color={colors.warning} />}
          <Text
            numberOfLines={props.numberOfLines}
            style={[styles.text, (isDisabled || !value) && styles.faint]}
          >
            {value || props.placeholder}
          </Text>
        </View>
      </FieldFrame>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  text: fieldText,
  value: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingVertical: line * 0.4,
  },
  faint: { color: colors.greyBlack },
});
