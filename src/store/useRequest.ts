import { useEffect, useRef } from 'react';

import { Thunk, useAppDispatch } from './store';

/**
 * Gives `run(key, action)`, which sends a request and waits for its outcome. The answer is null when the screen has gone
 * or a newer `run` of the same key has started: nothing late lands in a newer list.
 */
export function useRequest() {
  const dispatch = useAppDispatch();
  const gone = useRef(false);
  const newest = useRef(new Map<string, symbol>());

  useEffect(() => {
    gone.current = false;
    return () => {
      gone.current = true;
    };
  }, []);

  return async function run<Result>(key: string, action: Thunk<Promise<Result>>): Promise<Result | null> {
    const mine = Symbol(key);
    newest.current.set(key, mine);
    const result = await dispatch(action);
    return !gone.current && newest.current.get(key) === mine ? result : null;
  };
}
