import { useEffect, useRef } from 'react';

import { captureScope } from '#/api/scope';

import { Thunk, useAppDispatch } from './store';

/**
 * Returns `run(key, action)`, which sends a request and waits for its outcome. It resolves with null when the screen
 * has unmounted, a newer `run` of the same key has started, or the sign-in or unit has changed: nothing late lands in a
 * newer list.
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
    const isCurrent = captureScope();
    const result = await dispatch(action);
    return !gone.current && isCurrent() && newest.current.get(key) === mine ? result : null;
  };
}
