type InTurn = <Result>(operation: () => Promise<Result>) => Promise<Result>;

/** Runs operations one after another, in the order of the calls; a failure rejects only its own caller. */
export function queue(): InTurn {
  let last: Promise<unknown> = Promise.resolve();
  return (operation) => {
    const turn = last.then(operation);
    last = turn.catch(() => undefined);
    return turn;
  };
}

/**
 * Runs an operation unless one is running; then it resolves with null. For buttons: a second press can come before the
 * loader covers them. `report` hears when one starts and ends.
 */
export function skipWhileBusy(report: (isRunning: boolean) => void = () => {}) {
  let isRunning = false;
  const setRunning = (next: boolean) => {
    isRunning = next;
    report(next);
  };
  return async <Result>(operation: () => Promise<Result>): Promise<Result | null> => {
    if (isRunning) return null;
    setRunning(true);
    try {
      return await operation();
    } finally {
      setRunning(false);
    }
  };
}
