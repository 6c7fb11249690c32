import type { MouseEvent } from 'react';
import type { TextInput } from 'react-native';

// The browser puts the caret where a field is pressed, after the focus has come. Selecting later, from a timer, would
// swallow a digit typed in between, so the press itself only focuses the field.
export const selectsAll = (stays = () => false) => ({
  onMouseDown(event: MouseEvent<HTMLInputElement>) {
    if (document.activeElement === event.currentTarget && !stays()) return;
    event.preventDefault();
    event.currentTarget.focus();
    // Chromium remembers a click in selected text, and would place the caret at later presses of that very point, too.
    window.addEventListener('mouseup', (release) => release.preventDefault(), { once: true });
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

const LOWEST_KEYBOARD = 120; // an address bar that comes and goes is lower

let isWalking = false; // from link to link
/** Whether the finger that is down has found a soft keyboard open. Android's back key hides that, and leaves the focus. */
let hasKeyboard = false;
let page = { width: 0, height: 0 }; // without a keyboard
window.addEventListener(
  'pointerdown',
  ({ pointerType }) => {
    isWalking = false;
    const width = document.documentElement.clientWidth;
    const height = window.visualViewport!.height * window.visualViewport!.scale; // as if it were not zoomed in
    if (width !== page.width || height > page.height) page = { width, height };
    hasKeyboard = pointerType !== 'mouse' && height < page.height - LOWEST_KEYBOARD;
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

// Typed or pasted over a number, what that can't hold would leave 0. A minus stands beside the digits, also on a phone's
// keyboard, which names none of its keys. Ctrl+Z also reaches a number that was left, and would count for the next one.
window.addEventListener(
  'beforeinput',
  (event) => {
    const field = event.target as Element;
    if (!field.matches('[inputmode=decimal], [inputmode=none]')) return;
    const isSlip = event.data && !/[\d.,]/.test(event.data);
    if (isSlip || field !== document.activeElement) event.preventDefault();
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

const hasKeypad = () => document.activeElement?.matches('[inputmode=none]') === true;

export const leavesFocus = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
export const takesFocus = (choose: () => void) => ({
  tabIndex: -1 as const,
  onMouseDown(event: MouseEvent<HTMLElement>) {
    if ((event.target as Element).matches('input')) return;
    event.preventDefault();
    // Without a field in focus the keyboard or keypad would close, and another row come below the next press.
    const frame = event.currentTarget;
    const field =
      hasKeyboard && isTyping() && frame.querySelector<HTMLElement>('input:read-write:not([inputmode=none])');
    if (!hasKeypad()) (field || frame).focus({ preventScroll: true });
    choose();
  },
});
