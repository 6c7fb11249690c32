import { Keyboard, TextInput, TextInputProps, ViewProps } from 'react-native';

import { os } from '../device';

/** Selects the whole text when a field gets the focus. */
export const selectsAll: TextInputProps = { selectTextOnFocus: true };
export const selectText = (_field: TextInput | null) => {}; // devices do this through a prop

export const placeCaret = (field: TextInput | null, at: number) => field?.setSelection(at, at);

/** Whether a text field has the focus. Android's back key hides the keyboard alone, and leaves the focus for hours. */
export const isTyping = () =>
  TextInput.State.currentlyFocusedInput() !== null && (os !== 'android' || Keyboard.isVisible());

/** For buttons beside a field: pressing them leaves the focus in it. */
export const leavesFocus: ViewProps = {};
