import { os } from '#/foundation/device';
import { isTyping } from '#/foundation/platform/fieldFocus';

import { inputFocusRegistry } from './inputFocusRegistry';

/** A browser tells more than a device. */
type KeyPress = { key: string; ctrlKey?: boolean; metaKey?: boolean };

/** What a key types into a number: a character, or 'delete'. A device names its keys too late, or not at all. */
export function typedBy({ key, ctrlKey, metaKey }: KeyPress): string | null {
  if (os !== 'web' || ctrlKey || metaKey) return null;
  if (key === 'Backspace' || key === 'Delete') return 'delete';
  return /^\S$/.test(key) ? key : null;
}

/**
 * For the frame around a field with plus and minus. In a browser a pressed button has the focus, unless a field had it:
 * what is typed then is meant for the number beside it.
 */
export const hearsKeys = (id: string) =>
  os === 'web' && {
    onKeyDownCapture(event: KeyPress & { preventDefault: () => void; stopPropagation: () => void }) {
      if (isTyping()) return; // the field hears them itself
      const typed = typedBy(event);
      if (event.key === 'Enter') void inputFocusRegistry.focusNextElement(id);
      else if (typed === null || !inputFocusRegistry.takes(typed)) return;
      event.preventDefault();
      event.stopPropagation(); // Enter would press the button again
    },
  };
