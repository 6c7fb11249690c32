import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';

import { inputFocusRegistry } from '#/components/quantities/inputFocusRegistry';
import { useKeypadRows } from '#/components/quantities/useKeypadRows';
import { atom } from '#/foundation/atom';

const { focused } = inputFocusRegistry;
const isTyping = () => focused.get() !== null;

/** Whether the keypad is open. */
export const useIsTyping = () => useSyncExternalStore(focused.subscribe, isTyping);

/** For a control that does nothing while the keypad is open. It needs `leavesFocus`: in a browser its press would close it. */
export const unlessTyping =
  <Values extends unknown[]>(action: (...values: Values) => unknown) =>
  (...values: Values) =>
    void (isTyping() || action(...values));

/** Scrolls to the row that is typed in. For a list's `onLayout`: the keypad takes its room only after the focus has come. */
export function revealFocused(): void {
  const element = inputFocusRegistry.elementOf(focused.get());
  if (element) inputFocusRegistry.reveal(element);
}

type PagesForKeypadProps = {
  /** The rows of the whole list. */
  total: number;
  loaded: number;
  loadMore: () => void;
  scrollTo: (row: number) => void;
};

/** Lets Next go on past the rows that are loaded. One list on a screen may render it. */
export function PagesForKeypad({ total, loaded, loadMore, scrollTo }: PagesForKeypadProps) {
  const [pending] = useState(() => atom<number | null>(null));

  function reveal(row: number) {
    pending.set(row < loaded ? null : row);
    if (row < loaded) scrollTo(row);
    else loadMore();
  }
  useKeypadRows({ count: Math.max(total, loaded), reveal, allHaveFields: true });

  const onLoaded = useEffectEvent(() => {
    const row = pending.get();
    if (row !== null) reveal(row);
  });
  useEffect(() => onLoaded(), [loaded]);
  return null;
}
