import { queue } from '#/foundation/queue';

// A scope is one sign-in working for one unit. A response is only valid in the scope in which it was requested.

let current = 0;

/** The session calls this at a sign-in, a sign-out and a change of unit. Restoring a stored sign-in is no change. */
export function startNewScope(): void {
  current++;
}

/** Returns a function that tells whether the sign-in and the unit are still the same as now. */
export function captureScope(): () => boolean {
  const captured = current;
  return () => current === captured;
}

/**
 * A queue that ends with the scope: what still waits then never runs, and the next scope waits for none of it. Gives
 * null once its scope has ended.
 */
export function scopedQueue() {
  let inTurn = queue();
  let isCurrent = captureScope();
  return <Result>(operation: () => Promise<Result>): Promise<Result | null> => {
    if (!isCurrent()) [inTurn, isCurrent] = [queue(), captureScope()];
    const isInScope = isCurrent;
    return inTurn(async () => {
      const result = isInScope() ? await operation() : null;
      return isInScope() ? result : null;
    });
  };
}
