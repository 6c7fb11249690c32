import { os } from '#/foundation/device';

type KeyPress = { key: string; repeat: boolean; preventDefault: () => void };

/**
 * For a `Pressable` that is a check box, an option, a switch or a tab: browsers let the space bar press those too, but
 * only buttons answer to it by themselves. `<Pressable role="radio" onPress={choose} {...pressedBySpace(choose)}>`
 */
export const pressedBySpace = (onPress: () => void) =>
  os === 'web' && {
    onKeyDown: (event: KeyPress) => {
      if (event.key !== ' ') return;
      event.preventDefault(); // the page would scroll
      if (!event.repeat) onPress();
    },
  };
