import type { Id } from '#/api/endpoint';
import { isTablet } from '#/foundation/device';

import { Db, rowsOrNone, runOrLeave } from './db';
import type { SearchRow } from './schema';

// The searches that the service has answered, to be repeated with a tap: typed, scanned and spoken ones, each kind in a
// table of its own. They belong to the unit, not to the user.

export type RecentSearchEntry = Omit<SearchRow, 'searchId' | 'unitId'>;
type Counted = Pick<RecentSearchEntry, 'numberOfItems'>;

const historyOf = (table: string) => ({
  fetch: (db: Db, unitId: Id) =>
    rowsOrNone<SearchRow>(db, `SELECT * FROM ${table} WHERE unitId = ?`, [unitId]),

  /** The table numbers the entry: a screen's list may lack what another has added. */
  add: async (db: Db, entry: RecentSearchEntry, unitId: Id): Promise<void> => {
    await runOrLeave(
      db,
      `INSERT INTO ${table} (searchId, searchedText, numberOfItems, url, sku, searchedAt, unitId)
       SELECT coalesce(max(searchId), 0) + 1, ?, ?, ?, ?, ?, ? FROM ${table} WHERE unitId = ?`,
      [entry.searchedText, entry.numberOfItems, entry.url, entry.sku, entry.searchedAt, unitId, unitId],
    );
  },

  update: (db: Db, searchId: Id, searchedAt: number, unitId: Id) =>
    runOrLeave(db, `UPDATE ${table} SET searchedAt = ? WHERE searchId = ? AND unitId = ?`, [
      searchedAt,
      searchId,
      unitId,
    ]),

  updateWithCount: (db: Db, searchId: Id, searchedAt: number, unitId: Id, { numberOfItems }: Counted) =>
    runOrLeave(
      db,
      `UPDATE ${table} SET searchedAt = ?, numberOfItems = ? WHERE searchId = ? AND unitId = ?`,
      [searchedAt, numberOfItems, searchId, unitId],
    ),

  remove: (db: Db, searchId: Id, unitId: Id) =>
    runOrLeave(db, `DELETE FROM ${table} WHERE searchId = ? AND unitId = ?`, [searchId, unitId]),
});

const texts = historyOf('recent_search');

/** What differs by kind. */
export const searchKinds = {
  text: {
    ...texts,
    update: texts.updateWithCount,
    isKept: true,
    /** Is a search without a hit recorded? */
    keepsEmpty: true,
    /** Is a search for the item number of a remembered product the same search? */
    comparesSku: false,
    /** Is a single hit remembered under its own name? */
    namedByHit: false,
    removedOffline: false,
  },
  barcode: {
    ...historyOf('recent_barcode_search'),
    isKept: true,
    keepsEmpty: false,
    comparesSku: true,
    namedByHit: false,
    removedOffline: true,
  },
  voice: {
    ...historyOf('recent_voice_search'),
    isKept: isTablet,
    keepsEmpty: false,
    comparesSku: true,
    namedByHit: true,
    removedOffline: true,
  },
} as const;

export type SearchKind = keyof typeof searchKinds;

export const newestFirst = (one: SearchRow, other: SearchRow) =>
  (other.searchedAt ?? 0) - (one.searchedAt ?? 0) || other.searchId - one.searchId;

type Hit = { imageName?: string | null; sku?: string | null; productDescription?: string | null };
export type SearchReply = { content: readonly Hit[]; totalElements: number };

/** Remembers a search that the service has answered; the same search again only moves to the top. */
export async function recordSearch(
  db: Db,
  kind: SearchKind,
  unitId: Id,
  text: string,
  { content, totalElements }: SearchReply,
  now = Date.now(),
): Promise<void> {
  const { fetch, add, update, isKept, keepsEmpty, comparesSku, namedByHit } = searchKinds[kind];
  if (!isKept || (!content.length && !keepsEmpty)) return;
  const isText = (other: string | null) => other?.toLowerCase() === text.toLowerCase();
  const hit = content.length === 1 ? content[0] : undefined;
  const entry: RecentSearchEntry = {
    searchedText: (namedByHit && hit?.productDescription) || text,
    numberOfItems: totalElements,
    url: hit?.imageName ?? '',
    sku: hit?.sku ?? '',
    searchedAt: Math.floor(now / 1000),
  };
  await db.transaction(async (within) => {
    const known = (await fetch(within, unitId))
      .sort(newestFirst)
      .find(({ searchedText, sku }) => isText(searchedText) || (comparesSku && isText(sku)));
    if (known) await update(within, known.searchId, entry.searchedAt ?? 0, unitId, entry);
    else await add(within, entry, unitId);
  });
}
