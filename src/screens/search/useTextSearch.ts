/*
 * Holds the state of the text search screen and carries out its searches. `search` closes the
 * keyboard and goes to the inventory or the catalog, depending on `searchLocalDb`. Hits open
 * another screen, while an empty result can stay here as `showNoResultsFound` until the text
 * changes. Both searches run under the same request key, 'search'.
 */
import { useState } from 'react';
import { Keyboard } from 'react-native';

import { toastFailure } from '#/api/toastFailure';
import { navigation, TextSearchParams } from '#/components/navigation';
import { useBarcodeOverlay } from '#/components/search/BarcodeOverlay';
import {
  openRemoval,
  openResults,
  removalRoute,
  removalSearches,
  searchCatalog,
  searchInventory,
} from '#/components/search/productSearch';
import { recordRecent } from '#/components/search/useRecents';
import { useOnReturn } from '#/components/useOnReturn';
import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/store/online';
import { useRequest } from '#/store/useRequest';

import { modeOf, resultParams } from './textSearch';

/** Only the return key and a recent search start a search; typing never does. */
export function useTextSearch(params: TextSearchParams) {
  const { searchLocalDb } = params;
  const mode = modeOf(params);
  const run = useRequest();
  const [text, setText] = useState('');
  const [isLoading, setLoading] = useState(false);
  const [showNoResultsFound, setNoResultsFound] = useState(false);
  const [round, setRound] = useState(0);

  function changeText(typed: string) {
    setText(typed);
    setNoResultsFound(false);
  }
  const clearScreenData = () => changeText('');
  const barcode = useBarcodeOverlay({ mode: 'catalog', onClose: clearScreenData });
  useOnReturn((from) => {
    // Only a return from the removal screen starts afresh. Coming back from the product list keeps
    // the text, so the user can refine it.
    if (from !== removalRoute) return;
    clearScreenData();
    setRound(round + 1);
  });

  const findInCatalog = whenOnline(async (wanted: string) => {
    // An empty text sends no catalog request; the inventory search has no such check.
    if (wanted === '') return;
    setLoading(true);
    const hits = await run('search', searchCatalog(wanted, { by: 'words', receipt: params.recevingData }));
    // A null result stops here and leaves the loader and the message untouched.
    if (hits === null) return;
    setLoading(false);
    if (hits === 'failed') return toastFailure();
    // Recorded only after the failure check, so a failed search does not enter the recent ones.
    // Recording is not awaited and does not delay the results.
    if (mode.records) void recordRecent('text', wanted, hits);
    // With no hits a tablet stays and shows the message, while a phone opens the product list even
    // when it is empty.
    const staysHere = isTablet && hits.content.length === 0;
    setNoResultsFound(staysHere);
    if (!staysHere) openResults(resultParams(params, wanted));
  });

  async function findInInventory(wanted: string) {
    setLoading(true);
    const rows = await run('search', searchInventory(wanted));
    if (rows === null) return;
    setLoading(false);
    setNoResultsFound(rows.length === 0);
    if (rows.length > 0) openRemoval(rows, wanted);
  }

  function search(wanted: string) {
    Keyboard.dismiss();
    void (searchLocalDb ? findInInventory(wanted) : findInCatalog(wanted));
  }

  // Stable, so that a typed letter does not render the recent searches.
  const repeat = useStableCallback((recent: string) => {
    // Puts the recent text in the field and clears an old message. The search gets the text as an
    // argument, because `text` still has its former value until the next render.
    changeText(recent);
    search(recent);
  });

  return {
    mode,
    /** Counts how often the user has come back from an item to search for the next. */
    round,
    text,
    isLoading,
    showNoResultsFound,
    changeText,
    clear: clearScreenData,
    submit: () => search(text),
    repeat,
    listen: searchLocalDb ? removalSearches.onPressMic : () => navigation.navigate('SpeechToText'),
    scan: searchLocalDb ? removalSearches.onPressScan : barcode.open,
    scanner: barcode.element,
  };
}
