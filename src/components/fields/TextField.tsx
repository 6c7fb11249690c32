import { ReactNode, Ref, useState } from 'react';
import { StyleSheet, TextInput, TextInputProps } from 'react-native';

import { ImageName } from '#/foundation/images';
import { colors } from '#/foundation/theme';
import { withPlainQuotes } from '#/foundation/words';
import { titled, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { IconButton } from '../controls/IconButton';
import {
  fieldColors,
  FieldFrame,
  fieldHeight,
  FieldLabelProps,
  FieldLook,
  FieldPicture,
  fieldText,
  line,
  middle,
} from './FieldFrame';
import { TextEntry } from './TextEntry';

type TextFieldProps = FieldLabelProps &
  Omit<TextInputProps, 'style'> & {
    value: string;
    /** After the return key the keyboard stays, because another field follows. */
    shouldNotDismissKeyboard?: boolean;
    showCross?: boolean;
    onPressCross?: () => void;
    reference?: Ref<TextInput>;
    look?: FieldLook;
    /** Before the text. */
    picture?: ImageName;
    /** After the text, such as the eye of a password. */
    trail?: ReactNode;
    /** The least height of a field of several lines. */
    height?: number;

    // The app does not use these.
    /** The label's colour while the field is not focused. */
    placeholderColor?: string;
    /** Grey although it can be edited. */
    showDisabledColor?: boolean;
    showMic?: boolean;
    onPressMic?: () => void;
    showDropDown?: boolean;
  };

export function TextField(props: TextFieldProps) {
  const {
    label,
    errorText,
    hideStar,
    showStar,
    labelNote,
    borderColor,
    labelColor,
    changeColorOnFocus,
    style,
    ...more
  } = props;
  const {
    placeholderColor,
    showDisabledColor,
    shouldNotDismissKeyboard,
    look,
    picture,
    trail,
    height,
    ...rest
  } = more;
  const { showMic, onPressMic, showCross, onPressCross, showDropDown, ...own } = rest;
  const { reference, onFocus, onBlur, onChangeText, ...input } = own;
  const { editable = true, multiline = false, value, placeholder } = input;
  const isExact = input.autoCorrect === false && !input.secureTextEntry;
  const [focused, setFocused] = useState(false);

  const raised = focused || value !== '';
  const isGrey = !editable || showDisabledColor === true;
  const state = isGrey
    ? fieldColors.disabled
    : errorText
      ? fieldColors.error
      : focused && changeColorOnFocus
        ? fieldColors.focused
        : (borderColor ?? fieldColors.rest);

  return (
    <FieldFrame
      {...{ label, errorText, hideStar, showStar, labelNote, look, picture, height, raised, focused, style }}
      color={state}
      labelColor={(!focused && placeholderColor) || labelColor || (isGrey ? colors.grayScale3 : state)}
      background={editable ? undefined : colors.gray}
      trail={
        <>
          {showMic && (
            <IconButton picture="Mic" name={a11yLabel('voiceSearch')} size={20} onPress={onPressMic} />
          )}
          {showCross && (
            <IconButton picture="CircleCross" name={a11yLabel('clear')} size={20} onPress={onPressCross} />
          )}
          {showDropDown && <FieldPicture name="DownArrow" />}
          {trail}
        </>
      }
    >
      <TextEntry
        aria-label={label}
        {...input}
        // Names, codes and a shown password are taken letter by letter. In a hidden one the system changes nothing.
        onChangeText={(text) => onChangeText?.(isExact ? withPlainQuotes(text) : text)}
        ref={reference}
        // Beneath a resting label it could not be read.
        placeholder={raised || !label ? placeholder : undefined}
        placeholderTextColor={colors.grayScale3}
        // Among several lines the return key writes another one, unless it is named.
        submitBehavior={
          shouldNotDismissKeyboard
            ? 'submit'
            : multiline && !input.returnKeyType
              ? 'newline'
              : 'blurAndSubmit'
        }
        // The number pads of iOS have no return key, and the button above them is English unless it is named.
        inputAccessoryViewButtonLabel={shouldNotDismissKeyboard ? titled('NEXT') : translate('Done')}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.text, styles.input, look === 'underline' && styles.lowText, multiline && styles.lines]}
      />
    </FieldFrame>
  );
}

// The border shows the focus. The browser's outline can only be given zero width when it has an explicit style.
const noRing = { outlineStyle: 'solid', outlineWidth: 0 } as const;

const styles = StyleSheet.create({
  text: fieldText,
  input: { flexGrow: 1, minHeight: fieldHeight - 2, paddingHorizontal: 12, paddingVertical: 0, ...noRing },
  lowText: { paddingTop: line * 0.5 },
  /** The margins keep scrolled text off the label and the border; a padding would scroll with it. */
  lines: {
    marginTop: line / 2,
    paddingTop: middle(fieldHeight) - line / 2,
    marginBottom: 10,
    textAlignVertical: 'top',
  },
});
