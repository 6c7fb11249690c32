type Pending = { timer: ReturnType<typeof setTimeout>; action: () => unknown };

const pending = new Map<string, Pending>();

/**
 * Runs the action once the delay has passed without another call for the same purpose. The purpose names screen and
 * operation, and the record too where the action carries one record's change. A pending action outlives its screen.
 */
export function debounce(purpose: string, action: () => unknown, delay = 1000): void {
  drop(purpose);
  const timer = setTimeout(() => void flush(purpose), delay);
  pending.set(purpose, { timer, action });
}

export function drop(purpose: string): void {
  clearTimeout(pending.get(purpose)?.timer);
  pending.delete(purpose);
}

/** Runs the pending action now and returns its result; nothing when none is pending. */
export function flush(purpose: string): unknown {
  const action = pending.get(purpose)?.action;
  drop(purpose);
  return action?.();
}
