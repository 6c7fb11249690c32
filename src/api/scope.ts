// A scope is one sign-in working for one unit. An answer counts only in the scope in which it was asked for.

let current = 0;

/** The session calls this at a sign-in, a sign-out and a change of unit. Restoring a stored sign-in is no change. */
export function startNewScope(): void {
  current++;
}

/** Gives a check of whether the sign-in and the unit are still those of this moment. */
export function captureScope(): () => boolean {
  const captured = current;
  return () => current === captured;
}
