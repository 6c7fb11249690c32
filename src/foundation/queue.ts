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
