type InTurn = <Result>(operation: () => Promise<Result>) => Promise<Result>;

/** Runs operations one after another, in the order of the calls; a failure rejects only its own caller. */
export function queue(): InTurn {
  let last: Promise<unknown> = Promise.resolve();
  return (operation) => {
    const turn = last.then(() => operation()); // the former result is no argument of this one
    last = turn.catch(() => undefined);
    return turn;
  };
}

/** An urgent operation goes before the others that wait, but no more than so many in a row: then one of them has its turn. */
const urgentInRow = 3;

/** Runs operations one after another, urgent ones first; a failure rejects only its own caller. */
export function urgentFirst() {
  type Turn = () => Promise<void>;
  const urgent: Turn[] = [];
  const others: Turn[] = [];
  let isRunning = false;

  async function run() {
    isRunning = true;
    let inRow = 0;
    while (urgent.length || others.length) {
      const isOthersTurn = others.length > 0 && (!urgent.length || inRow >= urgentInRow);
      inRow = isOthersTurn ? 0 : inRow + 1;
      await (isOthersTurn ? others : urgent).shift()?.();
    }
    isRunning = false;
  }

  return <Result>(operation: () => Promise<Result>, isUrgent: boolean): Promise<Result> =>
    new Promise((resolve, reject) => {
      (isUrgent ? urgent : others).push(() => operation().then(resolve, reject));
      if (!isRunning) void run();
    });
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
