import { atom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { newestFirst, recordSearch, SearchKind, searchKinds, SearchReply } from '#/offline/recentSearches';
import type { SearchRow } from '#/offline/schema';
import { isOnline } from '#/store/online';
import { unitIdOf, useUnitId } from '#/store/signedIn';
import { translate } from '#/texts';

/** Shared by all lists: several screens of the stack may show the same one. */
const changes = atom(0);
const readAgain = () => changes.set(changes.get() + 1);

/** The unit's earlier searches of a kind, the newest first. */
export function useRecents(kind: SearchKind): readonly SearchRow[] {
  const { fetch, isKept } = searchKinds[kind];
  const unitId = useUnitId();
  const stored = useStored(
    async () => (unitId === null || !isKept ? [] : (await fetch(openDb(), unitId)).sort(newestFirst)),
    [kind, unitId],
    0,
    changes.subscribe, // passed as `round`, each change would drop the pending read, and a busy list would stay empty
  );
  return stored ?? [];
}

/** Never rejects: the search has found its products whether or not it can be remembered. */
export async function recordRecent(kind: SearchKind, text: string, reply: SearchReply): Promise<void> {
  const unitId = unitIdOf();
  if (unitId !== null) await recordSearch(openDb(), kind, unitId, text, reply).then(readAgain, () => {});
}

export async function removeRecent(kind: SearchKind, { searchId, unitId }: SearchRow): Promise<void> {
  const { remove, removedOffline } = searchKinds[kind];
  if (!removedOffline && !isOnline()) return toast.error(translate('offlineMessage'));
  await remove(openDb(), searchId, unitId);
  readAgain();
}
