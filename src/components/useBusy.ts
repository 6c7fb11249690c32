import { useState } from 'react';

import { skipWhileBusy } from '#/foundation/queue';

import { useWhenInFront } from './useGoBack';

/**
 * For work that begins with a press. `run` does nothing while an earlier press is at work, which can be before the
 * loader is rendered, nor once the work has closed the screen. `busy` is for the loader.
 */
export function useBusy() {
  const [busy, setBusy] = useState(false);
  const [once] = useState(() => skipWhileBusy(setBusy));
  const whenInFront = useWhenInFront();
  return { busy, run: whenInFront(once) };
}
