import { useEffect, useEffectEvent, useState } from 'react';

import { toast } from '#/foundation/messages';
import { logBarcodeFound } from '#/offline/products';
import { isOnline } from '#/store/online';
import { useRequest } from '#/store/useRequest';
import { TextKey, translate } from '#/texts';

import { openRemoval, openResults, searchCatalog, searchInventory } from '../productSearch';
import { recordRecent } from '../useRecents';

/**
 * - `capture` gives the code to `onCode`, and closes. `handOver` also offers the recent codes under the camera.
 * - `catalog` searches and opens the product list. `assign` also offers to give an unknown code to a product.
 * - `inventory` searches the device and opens the removal.
 *
 * The three that search stay open below the screen that they open, and are ready for the next code after it.
 */
export type BarcodeMode = 'capture' | 'handOver' | 'catalog' | 'assign' | 'inventory';

const sources = {
  camera: { fromScreen: 'barcodeScanner', offline: 'offlineMessage' },
  typedCode: { fromScreen: 'barcodeInput', offline: 'noInternet' },
} as const;

export type CodeSource = keyof typeof sources;

type Miss = 'notFound' | 'failed';

/** The pause after a miss: the code is still in front of the camera, and would be searched again at once. */
const cameraPause = 1000;

/** Takes a scanned code to the screen with its results, or to the reason why there are none. */
export function useCodeSearch(mode: BarcodeMode, source: CodeSource, onRemovalOpened: () => void) {
  const run = useRequest();
  const [status, setStatus] = useState<'ready' | 'searching' | 'prompt' | Miss>('ready');
  const [code, setCode] = useState('');
  const [isError, setError] = useState(false);

  function finish(miss: Miss) {
    const prompts = miss === 'notFound' && mode === 'assign';
    setStatus(prompts ? 'prompt' : 'ready');
    setError(miss === 'notFound' && !prompts);
  }
  const finishLater = useEffectEvent(finish);
  useEffect(() => {
    if (status !== 'notFound' && status !== 'failed') return;
    const timer = setTimeout(() => finishLater(status), cameraPause);
    return () => clearTimeout(timer);
  }, [status]);

  const missed = source === 'camera' ? setStatus : finish;
  function fail(reason: TextKey) {
    toast.error(translate(reason));
    missed('failed');
  }

  async function findInCatalog(wanted: string) {
    const { fromScreen, offline } = sources[source];
    if (!isOnline()) return fail(offline);
    setStatus('searching');
    const hits = await run('search', searchCatalog(wanted, { by: 'code' }));
    if (hits === null) return;
    if (hits === 'failed') return fail('somethingWentWrong');
    if (hits.content.length === 0) return missed('notFound');
    if (mode === 'assign' && hits.content[0]?.barCodeSearch) logBarcodeFound();
    void recordRecent('barcode', wanted, hits);
    openResults({ searchedText: wanted, fromScreen, fromBarcode: true });
  }

  async function findInInventory(wanted: string) {
    setStatus('searching');
    const rows = await run('search', searchInventory(wanted));
    if (rows === null) return;
    if (rows.length === 0) return setStatus('prompt');
    openRemoval(rows, wanted);
    onRemovalOpened();
  }

  return {
    status,
    /** The one that was searched last. */
    code,
    isError,
    start(wanted: string) {
      // A code that stays in front of the camera is read again at once: its error would only flash.
      if (wanted !== code) setError(false);
      setCode(wanted);
      void (mode === 'inventory' ? findInInventory(wanted) : findInCatalog(wanted));
    },
    reset() {
      setStatus('ready');
      setError(false);
    },
  };
}
