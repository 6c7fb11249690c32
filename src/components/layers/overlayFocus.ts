import { BackHandler, Keyboard, View } from 'react-native';

/** What had the focus when a layer opened, to get it back afterwards. Devices see to that themselves. */
export type Opener = { focus: () => void } | null;

/** Puts the soft keyboard of the covered screen away; the loader leaves it, or it would jump at every request. */
export function leaveScreen(forLoader: boolean): Opener {
  if (!forLoader) Keyboard.dismiss();
  return null;
}

export const focusInside = (_layer: View | null) => {};

/** Takes the back key from the screen. Gives the function that ends it. */
export function onBackKey(close: () => void): () => void {
  const listener = BackHandler.addEventListener('hardwareBackPress', () => {
    close();
    return true;
  });
  return () => listener.remove();
}
