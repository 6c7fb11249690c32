import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';

import { onChange } from './db';

/**
 * The result of `read`, which runs again after every change of the device's inventory and whenever `keys` or `round`
 * change; null before the first result. A late result for former keys is dropped. The first result for new keys renders
 * at once; later ones render as transitions, so that they don't delay typing, also on screens in the background.
 */
export function useStored<Result>(
  read: () => Promise<Result>,
  keys: readonly (string | number | boolean | null | undefined)[],
  round = 0,
  /** For rows outside the inventory: subscribes to their changes instead. */
  subscribe = onChange,
): Result | null {
  const [result, setResult] = useState<Result | null>(null);
  const readNow = useEffectEvent(read);
  const wanted = JSON.stringify(keys);
  const answered = useRef<string>(null);

  useEffect(() => {
    let isCurrent = true;
    const refresh = oneAtATime(async () => {
      if (!isCurrent) return;
      const found = await readNow();
      if (!isCurrent) return;
      const show = () => setResult(() => found);
      if (answered.current === wanted) startTransition(show);
      else show();
      answered.current = wanted;
    });
    refresh();
    const stop = subscribe(refresh);
    return () => {
      isCurrent = false;
      stop();
    };
  }, [wanted, round, subscribe]);

  return result;
}

/**
 * Calls made while the work runs are merged into one more run after it. Every digit triggers a read, and the writes of
 * the next digits would otherwise queue behind all those reads.
 */
function oneAtATime(work: () => Promise<void>): () => void {
  let state: 'idle' | 'running' | 'outdated' = 'idle';
  return function run() {
    const isIdle = state === 'idle';
    state = isIdle ? 'running' : 'outdated';
    if (!isIdle) return;
    void work().finally(() => {
      const isOutdated = state === 'outdated';
      state = 'idle';
      if (isOutdated) run();
    });
  };
}
