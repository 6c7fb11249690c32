import { useState } from 'react';

import type { CatalogProduct } from '#/api/products';
import { useStableCallback } from '#/foundation/atom';
import { withEdits } from '#/ordering/cartWrites';

import { OriginalItem, SubstituteReplaceItem } from './SubstituteReplaceItem';

type Options = {
  /** The user lacks the ordering right of the list. */
  locked: boolean;
  /** The options are in the cart. Rows that use `useCartQuantities` show them by themselves. */
  onDone?: () => void;
};

/**
 * The sheet with a row's replacement or substitutes. `open` takes the row as loaded, and the time at which it was
 * requested.
 */
export function useSubstitution({ locked, onDone }: Options) {
  const [item, setItem] = useState<OriginalItem | null>(null);
  const open = useStableCallback((row: CatalogProduct, askedAt: number = Infinity) =>
    setItem(withEdits([row], askedAt)[0] ?? null),
  );
  return {
    open,
    element: item && (
      <SubstituteReplaceItem
        originalItem={item}
        locked={locked}
        onPressNo={() => setItem(null)}
        onSubsReplaceSuccess={onDone}
      />
    ),
  };
}
