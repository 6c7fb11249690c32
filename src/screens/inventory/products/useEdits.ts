import { startTransition, useState } from 'react';
import { shallowEqual } from 'react-redux';

import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { countColumns, CountEdit, nextCount, Surface } from '#/offline/counts';
import { announceChange } from '#/offline/db';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { countsWritten, recordCount, RollUp } from '#/offline/recordCount';
import { placeKey } from '#/offline/unsent';
import { callManualSync } from '#/store/inventoryActions';
import { store } from '#/store/store';

// Optimistic counting in a list: a digit is painted first, then written, and overlays the rows until a read includes
// it.

export type EditRules = {
  /** How the totals follow a count. */
  rollUp: RollUp;
  /** Makes sure that the count reaches the service. */
  afterCount?: () => void;
};

/** For `afterCount`: the phone's home syncs when it is next reached. */
export const askForManualSync = () => void store.dispatch(callManualSync(true));

/** `seen` comes from `editsWritten`. */
type Found = { rows: readonly ProductRow[]; seen: number };
type Edited = { row: ProductRow; number: number };

// The edits of all lists are numbered: a read knows which of them it has seen.
let edits = 0;
const nextEdit = () => ++edits;
/** The last edit whose write has started. */
let begun = 0;

/** To be awaited before a read: gives the last edit that it will see. */
export async function editsWritten(): Promise<number> {
  const seen = begun;
  await countsWritten();
  return seen;
}

/** Applies the edits made since a read to its rows. */
export function useEdits(found: Found | null, rules: EditRules) {
  const [newest] = useState(() => atom<ReadonlyMap<string, Edited>>(new Map()));
  const [drawn, draw] = useState(() => newest.get());
  const isNewer = (edited?: Edited): edited is Edited => (edited?.number ?? 0) > (found?.seen ?? 0);

  return {
    rows: (found?.rows ?? []).map((stored) => {
      const edited = drawn.get(placeKey(stored));
      return isNewer(edited) ? edited.row : stored;
    }),

    /** False refuses the edit. */
    edit(row: ProductRow, kind: CountKind, change: CountEdit, surface: Surface): boolean {
      const known = newest.get().get(placeKey(row));
      const now = isNewer(known) ? known.row : row;
      const column = countColumns[kind];
      const count = nextCount(now[column], change, surface);
      if (count === undefined) return false;
      // The field has to show the count again when minus can't go on, or an emptied field keeps its 0.
      if (count === now[column]) return typeof change === 'object' && change.typed !== '';

      const others = [...newest.get()].filter(([, edited]) => isNewer(edited));
      const number = nextEdit();
      newest.set(new Map(others).set(placeKey(row), { row: { ...now, [column]: count }, number }));
      // Painting the digit comes first: nothing may delay it.
      afterPaint(() => {
        void write(number, row, kind, count, rules);
        startTransition(() => draw(newest.get()));
      });
      return true;
    },
  };
}

const afterPaint = (action: () => void) => requestAnimationFrame(() => setTimeout(action));

async function write(
  number: number,
  row: ProductRow,
  kind: CountKind,
  count: number | null,
  rules: EditRules,
) {
  begun = number;
  rules.afterCount?.();
  if (await recordCount(row, kind, count, rules.rollUp)) return;
  toastFailure();
  announceChange(); // shows what is stored
}

/**
 * Returns a row that a read finds unchanged as the same object, so that it is not rendered again. With `keepsPlaces` the
 * rows stay in their former order, and new ones come last.
 */
export function rowKeeper() {
  let known = new Map<string, ProductRow>();
  return (rows: readonly ProductRow[], keepsPlaces = false): ProductRow[] => {
    const read = new Map(rows.map((row) => [placeKey(row), row]));
    const keys = keepsPlaces ? new Set([...known.keys(), ...read.keys()]) : read.keys();
    const kept = new Map<string, ProductRow>();
    for (const key of keys) {
      const [former, row] = [known.get(key), read.get(key)];
      if (row) kept.set(key, former && shallowEqual(former, row) ? former : row);
    }
    known = kept;
    return [...kept.values()];
  };
}
