import { useState } from 'react';

import type { Outcome } from '#/api/pipeline';
import { toastFailure } from '#/api/toastFailure';
import { isOnline } from '#/store/online';
import type { Thunk } from '#/store/store';
import { useRequest } from '#/store/useRequest';

/**
 * What a screen shows of the service, as it was loaded last. `failed` means that nothing has ever loaded, `isStale` that
 * the last load has failed, which the user is told. Long lists have `usePagedList`.
 */
export function useLoad<Data>(loadsAtOnce = true) {
  const run = useRequest();
  const [data, change] = useState<Data | null>(null);
  const [loading, setLoading] = useState(() => loadsAtOnce && isOnline());
  const [isStale, setStale] = useState(() => !isOnline());

  /** Resolves with the new data, with false after a failure, and with null where `run` does. */
  async function load(request: Thunk<Promise<Outcome<Data>>>, withLoader = true) {
    if (withLoader) setLoading(true);
    const answer = await run('load', request);
    if (!answer) return null;
    setLoading(false);
    setStale(!answer.ok);
    if (answer.ok) change(answer.data);
    else toastFailure();
    return answer.ok && answer.data;
  }

  return { data, change, load, loading, isStale, failed: data === null && !loading };
}
