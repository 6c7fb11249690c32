import { Keyboard, TextInput, TextInputProps, ViewProps } from 'react-native';

import { os } from '../device';

/** Selects the whole text when a field gets the focus. While `stays` says so, a press leaves it selected. */
export const selectsAll = (_stays?: () => boolean): TextInputProps => ({ selectTextOnFocus: true });
export const selectText = (_field: TextInput | null) => {}; // devices do this through a prop

/** Without an end, it places the caret. */
export const select = (field: TextInput | null, start: number, end = start) =>
  field?.setSelection(start, end);

/** Whether a text field has the focus. Android's back key hides the keyboard alone, and leaves the focus for hours. */
export const isTyping = () =>
  TextInput.State.currentlyFocusedInput() !== null && (os !== 'android' || Keyboard.isVisible());

/** For buttons beside a field: pressing them leaves the focus in it. */
export const leavesFocus: ViewProps = {};
