import { useEffect, useState } from 'react';

import { toastFailure } from '#/api/toastFailure';
import { atom, useAtom } from '#/foundation/atom';
import { debounce, drop, flush } from '#/foundation/debounce';
import { getItem, storeItem } from '#/foundation/storage';
import { registerPendingWrites } from '#/session/pendingWrites';
import { isOnline } from '#/store/online';
import { fetchUserPref, setUserPref } from '#/store/signInActions';
import { store } from '#/store/store';

import { ColumnKey, columnKeys, keysIn, storedText } from './columns';

const prefName = 'showHideProdTableColTab';
const purpose = 'save inventory columns';

/** The user's choice of the table's columns: kept on the device, and at the service for their other tablets. */
export function useColumns() {
  const [{ chosen, restore, choose, afterSummary }] = useState(createColumnChoice);
  useEffect(() => {
    void restore();
    return registerPendingWrites({
      flush: async () => void (await flush(purpose)),
      drop: () => drop(purpose),
    });
  }, [restore]);
  return { keys: useAtom(chosen), choose, afterSummary };
}
export type Columns = ReturnType<typeof useColumns>;

function createColumnChoice() {
  const chosen = atom(columnKeys);
  let hasAnswer = false;
  /** Counts the user's changes; `saved` is the last one whose save has finished. */
  let changes = 0;
  let saved = 0;

  async function save(keys: readonly ColumnKey[], change: number) {
    const prefValue = storedText(keys);
    await storeItem('showHideColTab', prefValue);
    if (isOnline()) {
      const answer = await store.dispatch(setUserPref({ prefName, prefValue, status: 1 }));
      if (!answer.ok && !answer.outdated) toastFailure();
    }
    saved = Math.max(saved, change);
  }

  async function ask() {
    const known = saved;
    const answer = await store.dispatch(fetchUserPref('/all'));
    if (!answer.ok || answer.outdated || !Array.isArray(answer.data)) return;
    hasAnswer = true;
    if (changes !== known) return; // the service may not have known of the last change
    const preference = answer.data.find((one) => one?.prefName === prefName);
    chosen.set(keysIn(preference && String(preference.prefValue)));
    await storeItem('showHideColTab', storedText(chosen.get()));
  }

  return {
    chosen,
    async restore() {
      const text = await getItem('showHideColTab');
      if (!hasAnswer && changes === 0) chosen.set(keysIn(text));
    },
    choose(keys: readonly ColumnKey[]) {
      const change = ++changes;
      chosen.set(keys);
      debounce(purpose, () => save(keys, change), 1000);
    },
    /** Does not wait for the answer: the download follows the summary. */
    async afterSummary() {
      if (!hasAnswer || store.getState().inventoryReducer.manualSyncInProgress) void ask();
    },
  };
}
