import {
  useEffect,
  useInsertionEffect,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react';

/** A value outside React that components can subscribe to. */
export type Atom<T> = {
  get: () => T;
  set: (next: T) => void;
  subscribe: (listener: () => void) => () => void;
};

export function atom<T>(initial: T): Atom<T> {
  let value = initial;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set: (next) => {
      if (Object.is(value, next)) return;
      value = next;
      listeners.forEach((listener) => listener());
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

export function useAtom<T>(source: Atom<T>): T {
  const [, renderAgain] = useState<object>();
  const stopEarly = useRef(() => {});
  // React subscribes after the paint, but a field can be typed into in the very frame that shows it.
  useLayoutEffect(() => {
    stopEarly.current = source.subscribe(() => renderAgain({}));
    return stopEarly.current;
  }, [source]);
  const value = useSyncExternalStore(source.subscribe, source.get);
  useEffect(() => void stopEarly.current(), [source]);
  return value;
}

/**
 * A callback with a stable identity that always calls the latest function, so that list rows don't re-render for it.
 */
export function useStableCallback<Values extends unknown[], Result>(handler: (...values: Values) => Result) {
  const [newest] = useState(() => atom(handler));
  useInsertionEffect(() => newest.set(handler));
  const [stable] = useState(
    () =>
      (...values: Values): Result =>
        newest.get()(...values),
  );
  return stable;
}
