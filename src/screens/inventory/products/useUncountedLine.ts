import { useEffect, useId, useState } from 'react';
import { Keyboard } from 'react-native';

import { debounce, drop } from '#/foundation/debounce';
import { atom, useStableCallback } from '#/foundation/atom';

type Product = { productId: number };

/**
 * On the UNCOUNTED tab a product stays while it is being counted, and leaves when the user has moved on: to another
 * field, away from the keyboard, or so long (in ms) after the last plus or minus. Then the line is drawn anew.
 */
export function useUncountedLine(levelId: number, releaseAfter: number) {
  const [held] = useState(() => new Set<number>());
  const [typedIn] = useState(() => atom<number | null>(null));
  const [line, drawLine] = useState(0);
  const purpose = `release ${useId()}`;

  const release = useStableCallback(() => {
    const gone = [...held].filter((productId) => productId !== typedIn.get());
    gone.forEach((productId) => held.delete(productId));
    if (gone.length) drawLine((lines) => lines + 1);
  });
  useEffect(() => {
    const closing = Keyboard.addListener('keyboardDidHide', () => {
      typedIn.set(null);
      release();
    });
    return () => {
      closing.remove();
      drop(purpose);
      held.clear();
      typedIn.set(null);
    };
  }, [levelId, held, typedIn, release, purpose]);

  return {
    /** Changes with every new line: the list is to be read again. */
    line,
    held,
    /** The product whose field has the focus. */
    typedIn,
    release,
    hold({ productId }: Product, byButton: boolean) {
      held.add(productId);
      if (byButton) debounce(purpose, release, releaseAfter);
      else drop(purpose);
    },
    enter: useStableCallback(({ productId }: Product) => {
      drop(purpose);
      typedIn.set(productId);
      release();
    }),
    /** Waits a moment: the other field or a button of the same product may take the focus. */
    leave: useStableCallback(() => {
      typedIn.set(null);
      debounce(purpose, release, 300);
    }),
  };
}
