import { Keyboard, TextInput, TextInputProps, ViewProps } from 'react-native';

import { os } from '../device';

/** Selects the whole text when a field gets the focus. Later presses ask `stays` whether to leave it selected. */
export const selectsAll = (stays?: () => boolean): TextInputProps => ({
  selectTextOnFocus: true,
  onPressIn: stays,
});
export const selectText = (_field: TextInput | null) => {}; // devices do this through a prop

/** Without an end, it places the caret. */
export const select = (field: TextInput | null, start: number, end = start) =>
  field?.setSelection(start, end);

/** Whether a text field has the focus. Android's back key hides the keyboard alone, and leaves the focus for hours. */
export const isTyping = () =>
  TextInput.State.currentlyFocusedInput() !== null && (os !== 'android' || Keyboard.isVisible());

/** Whether the Tab key has come from a button or link, and nothing was typed or pressed since: it leads to every one. */
export const walksByTab = () => false;
/** Past buttons and links. Returns false when there is none, and in a dialog. */
export const focusNextField = () => false;

/** Pressing it leaves the focus where it is. */
export const leavesFocus: ViewProps = {};
/**
 * For the frame around a field and its buttons. A press there brings it the focus, as a button that goes off at its own
 * press would lose that; or the field, while a soft keyboard is open. It leaves the focus where the app's keypad types.
 */
export const takesFocus = (_choose: () => void): ViewProps => ({});
