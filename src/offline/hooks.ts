import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react';

import { onChange } from './db';

/**
 * What a read gives, read again after every change of the device's inventory and whenever a key or the round changes; null
 * before the first answer. The newest read wins: an older one that ends later is dropped. The user waits for the answer to
 * new keys; every further one is drawn between the keystrokes of whoever types meanwhile, also on the screens behind.
 */
export function useStored<Result>(
  read: () => Promise<Result>,
  keys: readonly (string | number | boolean | null | undefined)[],
  round = 0,
): Result | null {
  const [result, setResult] = useState<Result | null>(null);
  const readNow = useEffectEvent(read);
  const wanted = JSON.stringify(keys);
  const answered = useRef<string>(null);

  useEffect(() => {
    let newest = 0;
    async function refresh() {
      newest += 1;
      const mine = newest;
      const found = await readNow();
      if (mine !== newest) return;
      const show = () => setResult(() => found);
      if (answered.current === wanted) startTransition(show);
      else show();
      answered.current = wanted;
    }
    void refresh();
    const stop = onChange(() => void refresh());
    return () => {
      newest = -1;
      stop();
    };
  }, [wanted, round]);

  return result;
}
