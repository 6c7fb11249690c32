import { useBusy } from '#/components/useBusy';
import { os } from '#/foundation/device';

/**
 * `useBusy` with a `pick` for the system's camera and library. On a device they always answer, though only when the
 * photographs are compressed, which can be long after they have closed. In a browser they may never answer: there
 * nothing waits for them.
 */
export function usePicker() {
  const { busy, run } = useBusy();
  return { busy, run, pick: os === 'web' ? (work: () => Promise<unknown>) => void work() : run };
}
