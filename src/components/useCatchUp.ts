import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

import { isOnline, onReconnect } from '#/store/online';

const longAbsence = 60_000;
/** In ms, until it is tried again: a device that wakes up has no network for a moment, which nothing reports. */
const pauses = [5000, 30_000];

/** A clock that was set back hides an absence from the first, and a device that sleeps from the second. */
const clocks = () => [Date.now(), performance.now()];

/**
 * For what stays open for days. `catchUp` is called when the app is in front again after more than a minute, also on
 * screens below the one in front. Nobody has asked for it: it shows no loader, and resolves with false when it has
 * failed, without a word; it is then called twice more. `afterOutage` is called as by `useOnReconnect`; when both are due
 * at once, `catchUp` alone.
 */
export function useCatchUp(catchUp: () => unknown, afterOutage: () => void = () => {}): void {
  const screen = useNavigation();
  const load = useEffectEvent(async () => (await catchUp()) !== false);
  const tell = useEffectEvent(afterOutage);

  useEffect(() => {
    let left: number[] | null = null;
    let isBehind = false;
    let hasReconnected = false;
    let isTryDue = false;
    let hasClosed = false;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function act([pause, ...others] = pauses) {
      if (left || !isOnline() || hasClosed) return; // the return of either comes here again
      const due = { load: isBehind, tell: hasReconnected };
      isBehind = hasReconnected = isTryDue = false;
      if (!due.load) return void (due.tell && screen.isFocused() && tell());
      if (await load()) return;
      isBehind = true;
      clearTimeout(timer);
      const tryAgain = () => {
        isTryDue = true; // for the next return, if the app is away again
        void act(others);
      };
      if (pause) timer = setTimeout(tryAgain, pause);
    }

    const app = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return void (left ??= clocks());
      const wasLong = clocks().some((now, index) => now - (left?.[index] ?? now) > longAbsence);
      left = null;
      isBehind ||= wasLong;
      if (wasLong || hasReconnected || isTryDue) void act();
    });
    const stopWatching = onReconnect(() => {
      hasReconnected = true;
      void act();
    });
    return () => {
      hasClosed = true;
      clearTimeout(timer);
      app.remove();
      stopWatching();
    };
  }, [screen]);
}
