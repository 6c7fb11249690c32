import { recordError } from '#/foundation/analytics';
import { withTimeout } from '#/foundation/withTimeout';

// Edits that are on the screen but not yet at the service. They belong to one sign-in and one unit.

type PendingWrites = {
  /** Sends the pending edits now, and resolves when the service has answered. */
  flush: () => Promise<unknown>;
  /** Discards the pending edits, and cancels their timers. */
  drop?: () => void;
};

const registered = new Set<PendingWrites>();

const flushTimeout = 10_000;

/** Returns the function that unregisters. */
export function registerPendingWrites(writes: PendingWrites): () => void {
  registered.add(writes);
  return () => void registered.delete(writes);
}

/** Before a sign-out or a change of unit, and when the app goes to the background. Never rejects. */
export async function flushPendingWrites(): Promise<void> {
  const flushes = [...registered].map(async ({ flush }) => flush());
  await withTimeout(Promise.all(flushes.map((flushed) => flushed.catch(recordError))), flushTimeout);
}

/** At the moment of a sign-out or a change of unit: what is left must not be sent for the next one. */
export function dropPendingWrites(): void {
  for (const { drop } of [...registered]) drop?.();
}
