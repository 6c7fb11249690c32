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

let isWalking = false; // from link to link
let isTouched = false;
window.addEventListener(
  'pointerdown',
  ({ pointerType }) => {
    isWalking = false;
    isTouched = pointerType === 'touch';
  },
  true,
);
window.addEventListener(
  'keydown',
  ({ key, target }) => {
    if (key === 'Tab') isWalking ||= (target as Element).matches('[tabindex="0"]');
    else if (isTyping() && key !== 'Shift') isWalking = false;
  },
  true,
);
export const walksByTab = () => isWalking;

// A phone's soft keyboard names none of its keys. Its minus, beside the digits, would empty a number.
window.addEventListener(
  'beforeinput',
  (event) => {
    const isNumber = (event.target as Element).matches('[inputmode=decimal]');
    if (isNumber && /^[^\d.,]$/.test(event.data ?? '')) event.preventDefault();
  },
  true,
);

export function focusNextField() {
  const from = document.activeElement!;
  if (from.closest('[role=dialog]')) return false; // a form's other controls are wanted, too
  const next = [...document.querySelectorAll<HTMLElement>('input:read-write, textarea:read-write')].find(
    (field) =>
      from.compareDocumentPosition(field) & Node.DOCUMENT_POSITION_FOLLOWING && field.getClientRects().length,
  );
  next?.focus();
  return next !== undefined;
}

export const leavesFocus = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
const hasKeypad = () => document.activeElement?.matches('[inputmode=none]') === true;
export const leavesField = { onMouseDown: (event: MouseEvent) => hasKeypad() && event.preventDefault() };
export const takesFocus = (choose: () => void) => ({
  tabIndex: -1 as const,
  onMouseDown(event: MouseEvent<HTMLElement>) {
    if (event.defaultPrevented || (event.target as Element).matches('input')) return;
    event.preventDefault();
    // Without a field in focus the keyboard or keypad would close, and another row come below the next press.
    if (hasKeypad()) return choose();
    const field = 'input:read-write:not([inputmode=none])';
    const target = isTouched && isTyping() && event.currentTarget.querySelector<HTMLElement>(field);
    (target || event.currentTarget).focus({ preventScroll: true });
  },
});
