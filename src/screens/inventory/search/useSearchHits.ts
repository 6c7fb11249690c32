import { useEffect, useEffectEvent, useState } from 'react';

import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { useStableCallback } from '#/foundation/atom';
import { queue } from '#/foundation/queue';
import type { CountEdit } from '#/offline/counts';
import { openDb, rowsVersion } from '#/offline/db';
import { findHits, Hit, readPlaces } from '#/offline/hits';
import { useStored } from '#/offline/useStored';
import { checkForEnhancedBarcode, CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { unitIdOf, useUnitId } from '#/store/signedIn';

import { editsWritten, rowKeeper, useEdits } from '../products/useEdits';
import { HitOrder, inSearchOrder } from './searchGroups';

export type SearchRules = {
  /** The shortest text that is searched for. */
  minLength: number;
  /** A shorter text keeps the former hits, unless it is empty. */
  keepsHits?: boolean;
  order: HitOrder;
  /** Makes sure that a count reaches the service. */
  afterCount?: () => void;
  /** For the crash report. */
  lines?: { typed: readonly string[]; pressed: readonly string[] };
};

const rowsOnPage = 30;

/** What a text finds in the whole unit (null), or in a level and all below it, always with the true counts. */
export function useSearchHits(levelId: number | null, typed: string, rules: SearchRules) {
  const unitId = useUnitId();
  // Each view is passed to `useStored` as a new round, not as a key, so its hits render as a transition and don't delay
  // typing.
  const [view, setView] = useState({ text: '', wanted: rowsOnPage, round: 0 });
  const shorter = rules.keepsHits && typed ? view.text : '';
  const text = typed.length >= rules.minLength ? typed : shorter;
  if (text !== view.text) setView({ text, wanted: rowsOnPage, round: view.round + 1 });

  const [readHits] = useState(hitReader);
  const read = useStored(
    () => readHits(levelId, view.text, view.wanted, rules.order),
    [unitId, levelId],
    view.round,
  );
  const found = text && read?.levelId === levelId ? read : null;

  // Reported once for each search, though its rows are read many times.
  const matched = found?.text ?? '';
  const tellOfBarcode = useEffectEvent(() =>
    checkForEnhancedBarcode(found?.rows ?? [], matched.toLowerCase()),
  );
  useEffect(() => void (matched && tellOfBarcode()), [matched]);

  const { rows, edit } = useEdits(found, { rollUp: 'search', afterCount: rules.afterCount });
  const change = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    const isTaken = edit(row, kind, change, 'groupedSearch');
    const lines = rules.lines?.[typeof change === 'string' ? 'pressed' : 'typed'];
    if (isTaken) lines?.forEach((line) => logConsolesOnCrashlytics(line));
    return isTaken;
  });

  const total = found?.total ?? 0;
  const reach = useStableCallback((index: number) => {
    if (index >= view.wanted && view.wanted < total)
      setView({ ...view, wanted: index + rowsOnPage, round: view.round + 1 });
  });
  const more = useStableCallback(() => reach(rows.length));

  return {
    /** The first hits, in their order. */
    rows,
    /** How many there are in all. */
    total,
    /** The text that has found them; empty while nothing is searched for. */
    matched,

    // Stable functions, for as long as the list is shown.
    more,
    /** Reads on until the row of that number is listed. */
    reach,
    /** False refuses the edit: the field goes back to the count. */
    edit: change,
  };
}
export type SearchHits = ReturnType<typeof useSearchHits>;

type Found = { levelId: number | null; text: string; rows: ProductRow[]; total: number; seen: number };

/** A count's write waits behind these reads, so a superseded one is not started. One that fails changes nothing. */
function hitReader() {
  const inTurn = queue();
  const keepUnchanged = rowKeeper();
  let newest = 0;
  let known = { search: '', hits: [] as Hit[] };
  let found: Found | null = null;

  async function read(levelId: number | null, text: string, wanted: number, order: HitOrder): Promise<Found> {
    const seen = await editsWritten();
    const search = JSON.stringify([unitIdOf(), levelId, text, rowsVersion()]);
    if (search !== known.search)
      known = { search, hits: inSearchOrder(await findHits(openDb(), levelId, text), levelId, order) };
    const rows = keepUnchanged(await readPlaces(openDb(), known.hits.slice(0, wanted)));
    return { levelId, text, rows, total: known.hits.length, seen };
  }

  return (...[levelId, text, ...rest]: Parameters<typeof read>) => {
    newest += 1;
    const mine = newest;
    return inTurn(async () => {
      if (mine === newest) found = text ? await read(levelId, text, ...rest).catch(() => found) : null;
      return found;
    });
  };
}
