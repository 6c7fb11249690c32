import { useEffect, useId, useState } from 'react';
import { Keyboard } from 'react-native';

import { debounce, drop } from '#/foundation/debounce';
import { atom, useStableCallback } from '#/foundation/atom';

type Product = { productId: number };

export type HoldRules = {
  /** How long after the last plus or minus a counted product leaves the UNCOUNTED tab, in ms. */
  releaseAfter: number;
  /** Moving between fields releases no product: the caller calls `releaseAll` when its keypad closes. */
  hasKeypad?: boolean;
  /** Called when counted products have left the tab, or the user has. */
  afterRelease?: () => void;
};

/**
 * On the UNCOUNTED tab a product stays while it is being counted, and leaves when the user has moved on: to another
 * field, away from the keyboard, or some time after the last plus or minus. Then the list is read again.
 */
export function useHeldProducts(levelId: number | null, rules: HoldRules) {
  const { releaseAfter, hasKeypad = false } = rules;
  const [held] = useState(() => new Set<number>());
  const [typedIn] = useState(() => atom<number | null>(null));
  const [round, setRound] = useState(0);
  const purpose = `release ${useId()}`;

  const release = useStableCallback(() => {
    const gone = [...held].filter((productId) => productId !== typedIn.get());
    gone.forEach((productId) => held.delete(productId));
    if (gone.length || typedIn.get() === null) setRound((rounds) => rounds + 1);
    if (gone.length) rules.afterRelease?.();
  });
  const releaseAll = useStableCallback(() => {
    drop(purpose);
    typedIn.set(null);
    release();
  });
  useEffect(() => {
    const closing = hasKeypad ? null : Keyboard.addListener('keyboardDidHide', releaseAll);
    return () => {
      closing?.remove();
      releaseAll();
    };
  }, [levelId, hasKeypad, releaseAll]);

  return {
    /** Changes whenever products are released or the typing ends: the list must be read again. */
    round,
    held,
    /** The product whose field has the focus. */
    typedIn,
    /** Releases every held product, including the one whose field has the focus. */
    releaseAll,
    hold({ productId }: Product, byButton: boolean) {
      held.add(productId);
      // On a device a press leaves the keypad open. A card that moved up a line would be remounted and lose the focus.
      const isKeypadOpen = hasKeypad && typedIn.get() !== null;
      if (byButton && !isKeypadOpen) debounce(purpose, release, releaseAfter);
      else drop(purpose);
    },
    enter: useStableCallback(({ productId }: Product) => {
      drop(purpose);
      typedIn.set(productId);
      if (hasKeypad) return;
      // The focus came along with a press on plus or minus, and the next press must hit the same product.
      if (held.has(productId)) debounce(purpose, release, releaseAfter);
      else release();
    }),
    /** Waits a moment: the other field or a button of the same product may take the focus. */
    leave: useStableCallback(() => {
      typedIn.set(null);
      if (!hasKeypad) debounce(purpose, release, 300);
    }),
  };
}
