import { os } from '#/foundation/device';
import { focusNextField, isTyping, takesFocus, walksByTab } from '#/foundation/platform/fieldFocus';

import { inputFocusRegistry } from './inputFocusRegistry';

type KeyPress = { key: string } & Partial<Record<'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey', boolean>>;

/**
 * The Tab key of whoever types leads from field to field. A line's links lie between, and Enter, after the next number,
 * would delete the line.
 */
export const isTabOn = ({ key, ctrlKey, shiftKey }: KeyPress) =>
  os === 'web' && key === 'Tab' && !ctrlKey && !shiftKey && !walksByTab();

/** Typed over a number, a blank or a letter would leave 0, and so would a minus where none can stand. */
export const isSlip = (key: string, takesMinus: boolean) =>
  key === '-' ? !takesMinus : /^[^\d.,]$/.test(key);

/**
 * Leads a key of a browser to the field that it is meant for. Returns false where it gets there by itself. A device names
 * its keys too late, or not at all.
 */
export function leads(press: KeyPress, isInList: boolean): boolean {
  const { key } = press;
  if (os !== 'web') return false;
  if (press.ctrlKey || press.metaKey || press.altKey) {
    if (/^[acvxyz]$/i.test(key)) inputFocusRegistry.follow(); // the browser copies, pastes and undoes where the focus is
    return false;
  }
  if (isSlip(key, true)) return true; // the field that is meant knows whether it takes a minus
  if (isTabOn(press)) {
    if (isInList) void inputFocusRegistry.focusNextElement(false);
    else inputFocusRegistry.follow();
    return isInList || focusNextField();
  }
  if (key === 'Tab') return inputFocusRegistry.follow();
  if (key === 'Backspace' || key === 'Delete') return inputFocusRegistry.takes('delete');
  return key.length === 1 && inputFocusRegistry.takes(key);
}

/**
 * For the frame around a field with plus and minus. What is typed after a press there is meant for that number, also where
 * the pressed button was off. In a browser the frame has the focus then, where no keyboard or keypad is open.
 */
export const hearsKeys = (id: string, isInList: boolean) =>
  os === 'web' && {
    ...takesFocus(() => inputFocusRegistry.elementOf(id) && inputFocusRegistry.step(id)),
    onKeyDownCapture(event: KeyPress & { preventDefault: () => void; stopPropagation: () => void }) {
      const field = inputFocusRegistry.elementOf(id);
      if (isTyping() || !field) return; // the field hears them itself, or takes none
      inputFocusRegistry.focused.set(null); // it learns late that a field was left, and would lose this key
      if (event.key === 'Enter') void inputFocusRegistry.focusNextElement(field.hasKeypad);
      else if (!leads(event, isInList)) return;
      event.preventDefault();
      event.stopPropagation(); // Enter would press the button again
    },
  };

export const isDeletedFrom = (before: string, typed: string, named: string) =>
  named === 'Backspace' && typed === before.slice(0, -1);

/**
 * The key that has made a text of what a field showed: of `before`, or of `text` where that has come back meanwhile. iOS
 * names each key before its change.
 */
export function keyOf(typed: string, before: string, text: string, named: string): string {
  if (os === 'ios') return named === 'Backspace' ? 'delete' : named;
  if (isDeletedFrom(before, typed, named)) return 'delete';
  const isLonger = typed.length > text.length;
  const added = isLonger && [...typed].find((character, at) => character !== text[at]);
  return (typed.slice(0, -1) === before ? typed.slice(-1) : added) || 'delete';
}

/** The text after a key of the keypad; null when the key does nothing. A selected range is replaced as a whole. */
export function edited(
  text: string,
  { start, end }: { start: number; end: number },
  key: string,
): { text: string; behindCaret: number } | null {
  if (start !== end) return { text: key === 'delete' ? '' : key, behindCaret: 0 };
  const [before, behind] = [text.slice(0, start), text.slice(start)];
  if (key === 'delete')
    return before ? { text: before.slice(0, -1) + behind, behindCaret: behind.length } : null;
  if (key === '.' && text.includes('.')) return null;
  return { text: before + key + behind, behindCaret: behind.length };
}
