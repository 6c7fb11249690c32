import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';

import { onChange } from './db';

/**
 * What a read gives, read again after every change of the device's inventory and whenever a key or the round changes; null
 * before the first answer. A read for former keys that ends later is dropped. The user waits for the answer to
 * new keys; every further one is drawn between the keystrokes of whoever types meanwhile, also on the screens behind.
 */
export function useStored<Result>(
  read: () => Promise<Result>,
  keys: readonly (string | number | boolean | null | undefined)[],
  round = 0,
  /** For rows that are no part of the inventory: what tells of their changes instead. */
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
 * Calls that come while the work runs lead to one more run after it. Every digit announces a change, and the writes of
 * the next digits would wait behind all those reads.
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
