import type { View } from 'react-native';

export type Opener = { focus: () => void } | null;

export const leaveScreen = (_forLoader: boolean): Opener =>
  document.activeElement instanceof HTMLElement ? document.activeElement : null;

/** Leaves a field alone that has taken the focus by itself. */
export function focusInside(layer: View | null) {
  if (layer instanceof HTMLElement && !layer.contains(document.activeElement))
    layer.focus({ preventScroll: true });
}

/** Escape acts as the back key. Text fields stop key events from bubbling, hence the capture phase. */
export function onBackKey(close: () => void): () => void {
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing) return;
    event.stopPropagation();
    close();
  };
  document.addEventListener('keydown', press, true);
  return () => document.removeEventListener('keydown', press, true);
}
