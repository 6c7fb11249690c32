import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

import { isOnline, onReconnect } from '#/store/online';

const longAbsence = 60_000;

/** A clock that was set back hides an absence from the first, and a device that sleeps from the second. */
const clocks = () => [Date.now(), performance.now()];

/**
 * For what stays open for days. `catchUp` is called when the app is in front again after more than a minute, also on
 * screens below the one in front. Nobody has asked for it: it shows no loader, and resolves with false when it has
 * failed, without a word. `afterOutage` is called as by `useOnReconnect`; when both are due at once, `catchUp` alone.
 */
export function useCatchUp(catchUp: () => unknown, afterOutage: () => void = () => {}): void {
  const screen = useNavigation();
  const load = useEffectEvent(async () => (await catchUp()) !== false);
  const tell = useEffectEvent(afterOutage);

  useEffect(() => {
    let left: number[] | null = null;
    let isBehind = false;
    let hasReconnected = false;

    async function act() {
      if (left || !isOnline()) return; // the return of either comes here again
      const due = { load: isBehind, tell: hasReconnected };
      isBehind = hasReconnected = false;
      if (due.load) isBehind = !(await load()) || isBehind;
      else if (due.tell && screen.isFocused()) tell();
    }

    const app = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return void (left ??= clocks());
      const wasLong = clocks().some((now, index) => now - (left?.[index] ?? now) > longAbsence);
      left = null;
      isBehind ||= wasLong;
      if (wasLong || hasReconnected) void act();
    });
    const stopWatching = onReconnect(() => {
      hasReconnected = true;
      void act();
    });
    return () => {
      app.remove();
      stopWatching();
    };
  }, [screen]);
}
