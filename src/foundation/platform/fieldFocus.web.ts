import type { MouseEvent } from 'react';
import type { TextInput } from 'react-native';

// The browser puts the caret where a field is pressed, after the focus has come. Selecting later, from a timer, would
// swallow a digit typed in between, so the press itself only focuses the field.
export const selectsAll = (stays = () => false) => ({
  onMouseDown(event: MouseEvent<HTMLInputElement>) {
    if (document.activeElement === event.currentTarget && !stays()) return;
    event.preventDefault();
    event.currentTarget.focus();
  },
});
export function selectText(field: TextInput | null) {
  if (field instanceof HTMLInputElement) field.select();
}

export function select(field: TextInput | null, start: number, end = start) {
  // Safari moves the focus along with the caret.
  if (field instanceof HTMLInputElement && field === document.activeElement)
    field.setSelectionRange(start, end);
}

export const isTyping = () => document.activeElement?.matches('input, textarea') === true;

export const leavesFocus = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
export const leavesField = { onMouseDown: (event: MouseEvent) => isTyping() && event.preventDefault() };
