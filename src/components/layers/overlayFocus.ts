import { BackHandler, Keyboard, View } from 'react-native';

/** What had the focus when a layer opened, to get it back afterwards. Devices do that themselves. */
export type Opener = { focus: () => void } | null;

/** Dismisses the covered screen's soft keyboard; the loader leaves it, or it would jump at every request. */
export function leaveScreen(forLoader: boolean): Opener {
  if (!forLoader) Keyboard.dismiss();
  return null;
}

export const focusInside = (_layer: View | null) => {};

/** Intercepts the back key. Returns the function that stops intercepting it. */
export function onBackKey(close: () => void): () => void {
  const listener = BackHandler.addEventListener('hardwareBackPress', () => {
    close();
    return true;
  });
  return () => listener.remove();
}
